"""Lays stones and boards on walls, as flat shapes: their edges stay sharp however near somebody stands. All have the size of real
ones, as people measure a street by them: dressed stones along the foot and at corners, and calm plaster between. Wherever a wall has room at the
height of the eyes, one large thing hangs there (parts/finds), and none is seen twice at once.

The light map has some twenty texels a metre, so what is painted there is soft. These shapes take the light of the wall that they lie on: they
need no room in the map, and no bake of their own.
"""
import collections
import math
import random
from dataclasses import dataclass

import bpy
import numpy
from mathutils import Vector

from kit import shade
from kit.scene import named_material
from kit.unwrap import UV_LAYER

from levels.parts.finds import choose, find
from levels.pipeline.chance import hashed, share
from levels.pipeline.flat import FlatFace, area, is_upright, turns_left
from levels.scene import COURSE

BEFORE_WALL = 0.004               # metres: farther than what is told apart, nearer than anything that the layout lays on a wall
SEEN_AT = 0.02                    # metres before the wall: where one looks for it, clear of faces that were parted
REACH = 0.13                      # what stands out of a wall by less hides the stones behind it
STONE, JOINT = 1.26, 0.016         # metres: length of a dressed stone in a foot, and the gap beside it
FOOT = 0.85                       # metres: a lower wall is all stones; a higher one is plastered, and calm
QUOINS, QUOIN, EDGE, CORNER = (2, 4, 6, 8), 0.46, 0.022, 1.3       # courses with a long stone at the end of a wall, how far it reaches, its shaded edge, and the narrowest wall that has them
LOWEST = 0.1                      # metres: of a course at the top of a wall; for less, the one below reaches up there
LOWEST_WALL = 0.55                # metres: ledges and kerbs are one piece
LINTEL = 0.22                     # metres: over an arch, a wall is cut into strips narrower than this; plaster is one piece there
SMALLEST = 0.008                  # square metres
NARROWEST = 0.4                   # metres: of a wall with a pattern
LEAF = 0.8                        # metres: what is narrower is a shutter, and not built of stones
EYES, BAND = 1.62, (1.08, 2.72)   # metres above the ground: of somebody who walks past, and where they look
APART, LEAST = 3.2, (0.60, 0.42) # metres between two finds, and the width and height that one needs
FIND, COAT, THIN = 0.0085, 0.0026, 0.0015      # metres before the wall, between coats, and between those that nothing hangs on
CORNER_ROOM = 1.8                 # metres beside a window or a door: on less, dressed stones would take all the room
MARGIN, LEAST_COAT = 0.12, (0.74, 1.0)       # metres round a second coat of paint, and the least width and height that it needs
FLAT = 0.036                      # metres: pictures and pipes that stand out less hang on that coat
GLARE = 0.07                      # how much deeper each coat must be in full sun to be seen there
SMALLEST_PART = 1.5e-4            # square metres of a find
SHADE = 0.30                      # of the sun: a wall with less has light joints, as dark ones can't be seen there


def clad(objects, ground, sight, light, town):
    """Returns one object with everything that lies on the walls of `objects` where `sight` reaches, and paints the joints between stones. `ground`
    knows the heights that courses are counted from, `light` is the map with the light that falls on the walls, `town` the level's colours."""
    screens, things, shapes, rooms = covers(objects), covers(objects, whole=False), [], []
    for target in objects:
        for faces in planes_of(target) if target.name in PATTERNS else ():
            wall = Wall(target.name, faces, base_of(faces[0], ground), screens[faces[0].side], light, is_bare(faces[0].colour, town))
            if wall.has_room:
                shapes += wall.pattern()
                free = list(free_parts(wall.wide, wall.base, things[faces[0].side])) if wall.is_stone or target.name == 'Upper' else []               # beside a terrace, one walks along upper floors
                rooms += [room for room in rooms_on(wall.wide, free) if room.is_over(wall.base, ground)]
                ends = list(wall.ends(free)) if town.quoins and target.name in PLASTERED else []
                shapes += wall.quoins(ends, town.colours[town.quoins]) if ends else ()
                if town.second_coat and wall.is_stone and not wall.is_bare:
                    shapes += wall.second_coat(free_parts(wall.wide, wall.base, things[faces[0].side], FLAT), ends, town)
            if wall.is_stone:
                wall.paint()
    shapes += hang(rooms, town)
    shown = sight.are_seen([[face.point(*point, SEEN_AT) for point in facing(face, outline)] for face, outline, _, _ in shapes])
    return as_object('Cladding', [shape for shape, is_shown in zip(shapes, shown) if is_shown])


class Wall:
    """All faces of one plane: it is cut at every window. `screen` has what stands before it."""

    def __init__(self, layer, faces, base, screen, light, bare=False):
        self.layer, self.faces, self.base, self.screen, self.light = layer, faces, base, screen, light
        self.low, self.high = numpy.min([face.low for face in faces], 0), numpy.max([face.high for face in faces], 0)
        self.is_stone, self.is_bare = layer in JOINTS, bare or is_foot(self.low, self.high)
        self.wide = [face for face in faces if layer not in PLASTERED or face.high[0] - face.low[0] > LINTEL]

    @property
    def has_room(self):
        wide, tall = self.high - self.low
        return bool(self.wide) and not (self.layer in PLASTERED and tall < LOWEST_WALL or self.is_stone and wide < LEAF)

    def lay(self, outline, colour, lightness, warmth, before=BEFORE_WALL):
        """What can be seen of a shape, in the light that falls there."""
        for face, part in parts_on(self.wide, outline):
            if not is_covered(self.screen, face, part):
                tone = in_light(lightness, sun_on(face, part, self.light)) if self.is_stone else lightness
                yield face, part, tinted(colour, tone, warmth), before

    def pattern(self):
        pattern = plaster if self.is_stone and not self.is_bare else PATTERNS[self.layer]
        for outline, lightness, warmth in pattern(self.low, self.high, self.base, self.faces[0].axis):
            yield from self.lay(outline, self.faces[0].colour, lightness, warmth)

    def ends(self, free):
        """Where dressed stones begin, one on the other: beside the posts at both ends, unless they would leave no room for anything else there."""
        left, right = self.low[0], self.high[0]
        for start in (left, right - QUOIN) if right - left > CORNER else ():
            if self.has_post(start) and not any(b - a < CORNER_ROOM and a < start + QUOIN and b > start for a, b, *_ in free):
                yield start

    def has_post(self, start):
        """Whether a pillar covers the wall's end. Without one, its stones would look like shelves."""
        along, height = (start + 0.05 if start == self.low[0] else start + QUOIN - 0.05), self.base + EYES
        before, x0, x1, z0, z1 = ((self.screen[:, 0] - self.faces[0].plane) * self.faces[0].sign, *self.screen.T[1:])
        return bool(((before > 0.003) & (before < REACH) & (x0 <= along) & (x1 >= along) & (z0 <= height) & (z1 >= height)).any())

    def quoins(self, ends, colour):
        """Every other one is long: what is between lies behind the post of the corner. Each stands out of the plaster by a shaded edge, at its foot and its
        inner end: without one, it would be a pale patch to whoever stands before it."""
        for row in QUOINS:
            foot = self.base + row * COURSE
            light, warm, *_ = chance(row, round(self.low[0] * 10), 51)
            for start in ends:
                left, right = (start, start + QUOIN - EDGE) if start == self.low[0] else (start + EDGE, start + QUOIN)
                yield from self.lay(rectangle(start, start + QUOIN, foot, foot + COURSE), colour, 0.84, 0.0, BEFORE_WALL + COAT)
                yield from self.lay(rectangle(left, right, foot + EDGE, foot + COURSE), colour, 0.96 + 0.07 * light, 2 * warm - 1, BEFORE_WALL + 2 * COAT)

    def second_coat(self, free, ends, town):
        """What the town's painter does between windows and corners: large and calm, so that nobody stands before one endless wall."""
        for left, right, low, high in free:
            left = max([left, *(start + QUOIN for start in ends if start - 0.3 < left < start + QUOIN)])
            right = min([right, *(start for start in ends if start < right < start + QUOIN + 0.3)])
            if right - left > LEAST_COAT[0] and high - low > LEAST_COAT[1]:
                at = self.faces[0].point((left + right) / 2, low)
                shapes = town.second_coat(self.faces[0].colour[:3], at.x, at.y, left + MARGIN, right - MARGIN, low + MARGIN / 2, high - MARGIN)
                for number, (outline, colour) in enumerate(shapes):
                    for face, part, shown, _ in self.lay(outline, colour, 1.0, 0.0):
                        yield face, part, (*shade(shown[:3], 1 - GLARE * (number + 1) * sun_on(face, part, self.light)), 1.0), BEFORE_WALL + number * THIN

    def paint(self):
        """A foot shows its joints between the stones. What is higher has one tone, or one would see where windows cut it."""
        suns = [sun_on(face, face.outline, self.light) for face in self.faces]
        calm = in_light(1.0, numpy.average(suns, weights=[abs(area(face.outline)) for face in self.faces]))
        for face, sun in zip(self.faces, suns):
            face.paint((*shade(face.colour[:3], calm if not self.is_bare else JOINTS[self.layer] if sun > SHADE else LIT_JOINT), 1.0))


def is_foot(low, high):
    return high[1] - low[1] < FOOT


def is_bare(colour, town):
    return any(numpy.allclose(colour[:3], town.colours[name], atol=0.002) for name in town.bare)


# ---- light: what is bright shows fewer differences than what lies in the shade

def sun_on(face, outline, light):
    """The share of the sun that falls on a shape, from 0 to 1, measured at its middle and towards its corners."""
    corners = numpy.array(outline)
    middle = corners.mean(0)
    points = numpy.concatenate([[middle], middle + (corners - middle) * 0.6])
    places = numpy.concatenate([points, numpy.ones((len(points), 1))], 1) @ face.light
    rows, columns = ((1 - places[:, 1]) * light.shape[0]).astype(int), (places[:, 0] * light.shape[1]).astype(int)
    return float(((light[rows.clip(0, len(light) - 1), columns.clip(0, light.shape[1] - 1), 3] / 255.0) ** 2).mean())


def in_light(lightness, sun):
    """Stones differ more than they would by themselves, and are darker in the sun, where the brightest all look white."""
    return 0.97 - 0.15 * sun + (lightness - 1) * (1.9 - 0.3 * sun)


# ---- finds

@dataclass(frozen=True)
class Room:
    """A free part of a wall: its middle, along and up, and how far it reaches to both sides."""
    faces: list
    along: float
    height: float
    half: float
    tall: float

    @property
    def middle(self):
        return self.faces[0].point(self.along, self.height)

    def is_over(self, base, ground):
        """Whether the ground before it is level: a ramp would bury what hangs there."""
        before = [self.faces[0].point(self.along + side * self.half, self.height, 0.6) for side in (-1, 0, 1)]
        return abs(ground.under(numpy.array([(point.x, point.z, -point.y) for point in before])) - base).max() < 0.2


def rooms_on(faces, free):
    """Where something could hang on the free parts of a wall, about every APART metres."""
    for left, right, low, high in free:
        count = max(1, round((right - left) / APART))
        half, tall, height = min(1.12, (right - left) / count / 2 - 0.06), (high - low) / 2 - 0.03, (low + high) / 2
        for i in range(count):
            along = left + (i + 0.5) * (right - left) / count
            wanted = rectangle(along - half, along + half, height - tall, height + tall)
            if sum(abs(area(face.clipped(wanted))) for face in faces) >= 0.97 * area(wanted):             # not on a slanting wall
                yield Room(faces, along, height, half, tall)


def hang(rooms, town):
    """The largest rooms come first. Each gets what belongs to its street and hangs nowhere near; where all of it does, the wall stays calm."""
    for room in sorted(rooms, key=lambda room: -round(room.half * room.tall, 2)):
        at = room.middle
        numbers = random.Random(f'{at.x:.1f} {at.y:.1f} {at.z:.1f}')
        name, size = choose(town, town.street(at.x, at.y), room.half, room.tall, at, numbers)
        for outline, colour, coat in find(name, size, room.faces[0].colour[:3], town, numbers) if name else ():
            for face, part in parts_on(room.faces, [(room.along + x, room.height + z) for x, z in outline], SMALLEST_PART):
                yield face, part, (*(min(1.0, channel) for channel in colour), 1.0)[:4], FIND + coat * COAT


def free_parts(faces, base, things, flat=0.002, step=0.06, margin=0.05):
    """Rectangles of a wall round the height of the eyes before which nothing hangs, as (left, right, low, high). What stands out by less than `flat`
    metres may be there."""
    wall, eyes = faces[0], base + EYES
    before = (things[:, 0] - wall.plane) * wall.sign
    near = things[(before > flat) & (before < REACH)]
    start = low = high = None
    ends = min(face.low[0] for face in faces), max(face.high[0] for face in faces)
    for along in numpy.arange(ends[0] + margin, ends[1] + step, step):
        here = next((face for face in faces if face.low[0] + margin <= along <= face.high[0] - margin and face.low[1] < eyes < face.high[1]), None)
        foot, top = (max(here.low[1], base + BAND[0]), min(here.high[1] - margin, base + BAND[1])) if here else (eyes, eyes)
        for _, x0, x1, z0, z1 in near[(near[:, 1] < along + margin) & (near[:, 2] > along - margin)] if here else ():
            if z0 < eyes + 0.12 and z1 > eyes - 0.12:
                foot = top = eyes
                break
            foot, top = (max(foot, z1 + margin), top) if z1 < eyes else (foot, min(top, z0 - margin))
        joined = (max(low, foot), min(high, top)) if start is not None else (foot, top)
        if start is not None and joined[1] - joined[0] < LEAST[1]:
            if along - step - start > LEAST[0]:
                yield start, along - step, low, high
            start, joined = None, (foot, top)
        if top - foot >= LEAST[1]:
            start = along if start is None else start
            low, high = joined


def facing(wall, outline):
    """The outline in the order that makes its face look away from the wall."""
    return outline if turns_left(outline) == (wall.sign * (-1 if wall.axis == 1 else 1) > 0) else outline[::-1]


def planes_of(target):
    """The faces of each wall together. Reveals are too narrow for a pattern."""
    walls = collections.defaultdict(list)
    for polygon in target.data.polygons:
        if is_upright(polygon.normal):
            face = LitFace(target.data, polygon)
            walls[(*face.side, round(face.plane, 3), face.colour)].append(face)
    for faces in walls.values():
        left = sorted(faces, key=lambda face: face.low[0])
        while left:
            joined = [left.pop(0)]
            end = joined[0].high[0]
            while left and left[0].low[0] < end + 0.01:
                joined.append(left.pop(0))
                end = max(end, joined[-1].high[0])
            if end - joined[0].low[0] > NARROWEST:
                yield joined


def parts_on(faces, outline, smallest=SMALLEST):
    """Where a shape lies on a wall: on one of its faces, whole if nothing is cut out of it, or in pieces beside an opening."""
    parts = [(face, part) for face in faces if abs(area(part := face.clipped(outline))) > smallest]
    if len(parts) > 1 and abs(sum(area(part) for _, part in parts) - area(outline)) < 0.004 * area(outline) and alike(parts):
        return [(parts[0][0], outline)]
    return parts


def alike(parts):
    """Whether all these faces have one piece of the light map."""
    return all(numpy.abs(face.light - parts[0][0].light).max() < 1e-4 for face, _ in parts[1:])


class LitFace(FlatFace):
    """One wall or floor of a baked mesh, with the place in the light map of each of its points."""

    def __init__(self, mesh, polygon):
        super().__init__([mesh.vertices[i].co for i in polygon.vertices], polygon.normal)
        self.mesh, self.polygon = mesh, polygon
        self.colour = tuple(mesh.color_attributes['Col'].data[polygon.loop_start].color)
        light = mesh.uv_layers[UV_LAYER].data
        places = numpy.array([(a, z, 1) for a, z in self.outline])
        self.light = numpy.linalg.lstsq(places, numpy.array([light[i].uv for i in polygon.loop_indices]), rcond=None)[0]

    def point(self, along, height, before=BEFORE_WALL):
        """In the level, a little before the wall."""
        result = Vector()
        result[self.axis] = self.plane + self.sign * before
        result[self.across[0]], result[self.across[1]] = along, height
        return result

    def light_at(self, along, height):
        return tuple(numpy.array((along, height, 1)) @ self.light)

    def paint(self, colour):
        for i in self.polygon.loop_indices:
            self.mesh.color_attributes['Col'].data[i].color = colour


# ---- what nobody sees behind frames, feet of walls and shutters

def covers(objects, whole=True):
    """For each side that faces may look to: (plane, from, to, low, high) of all rectangles, or of whatever there is."""
    found = collections.defaultdict(list)
    for target in objects:
        for polygon in target.data.polygons:
            if is_upright(polygon.normal) and (not whole or len(polygon.vertices) == 4):
                wall = LitFace(target.data, polygon)
                if not whole or abs(area(wall.outline)) > 0.98 * numpy.prod(wall.high - wall.low):
                    found[wall.side].append((wall.plane, wall.low[0], wall.high[0], wall.low[1], wall.high[1]))
    return collections.defaultdict(lambda: numpy.empty((0, 5)), {side: numpy.array(rectangles) for side, rectangles in found.items()})


def is_covered(screens, wall, outline):
    """Whether something stands before each corner and the middle of a shape, and between them."""
    before = (screens[:, 0] - wall.plane) * wall.sign
    near = screens[(before > 0.003) & (before < REACH)]
    if not len(near):
        return False
    corners = numpy.array(outline)
    middle = corners.mean(0)
    points = numpy.concatenate([middle + (corners - middle) * 0.9, (corners + numpy.roll(corners, 1, 0)) * 0.45 + middle * 0.1, [middle]])
    along, height = points[:, :1], points[:, 1:]
    return bool(((near[:, 1] <= along) & (near[:, 2] >= along) & (near[:, 3] <= height) & (near[:, 4] >= height)).any(1).all())


def base_of(wall, ground):
    """The level ground that the stones are counted from, so that a stair between two heights doesn't shift them."""
    middle = wall.point(*(wall.low + wall.high) / 2)
    return float(ground.level(ground.under(numpy.array([(middle.x, middle.z, -middle.y)])))[0])


# ---- patterns: outlines on a wall between two corners, each with how light and how warm it is

def chance(*cell):
    """Four numbers from 0 to 1 that always belong to the same place."""
    number = hashed(numpy.array([cell], numpy.int64))
    return [float(share(number, shift)[0]) for shift in (0, 8, 16, 24)]


def tinted(colour, lightness, warmth):
    return tuple(min(1.0, channel * lightness * (1 + warmth * more)) for channel, more in zip(colour, (0.035, 0.0, -0.05))) + (1.0,)


def cells(low, high, wide, tall):
    for column in range(math.floor(low[0] / wide) - 1, math.ceil(high[0] / wide) + 1):
        for row in range(math.floor(low[1] / tall) - 1, math.ceil(high[1] / tall) + 1):
            yield column, row


def stones(low, high, base, _):
    """Courses of long stones."""
    gap = JOINT / 2
    for row in range(math.floor((low[1] - base) / COURSE), math.ceil((high[1] - base) / COURSE)):
        foot, top = base + row * COURSE, base + (row + 1) * COURSE
        if high[1] - foot < LOWEST < high[1] - low[1]:
            continue
        z0, z1 = max(low[1], foot + gap), high[1] if high[1] - top < LOWEST else top - gap
        for start, end, number in lengths(low[0], high[0], row):
            x0, x1 = max(low[0], start + gap), min(high[0], end - gap)
            if x1 - x0 > gap and z1 - z0 > gap:
                light, warm, *_ = chance(number, row, 7)
                yield rectangle(x0, x1, z0, z1), 0.88 + 0.22 * light, 2 * warm - 1


def lengths(left, right, row):
    """Where the stones of a course begin and end, with a number for each."""
    shift = (row % 2 + 0.6 * chance(row, 0, 0)[0]) * STONE / 2
    for pair in range(math.floor((left + shift) / STONE / 2), math.ceil((right + shift) / STONE / 2)):
        start = pair * 2 * STONE - shift
        middle = start + STONE * (0.75 + 0.5 * chance(pair, row, 6)[0])
        yield start, middle, pair
        yield middle, start + 2 * STONE, pair + 500


def plaster(*_):
    """One calm field. Places that were plastered on another day looked like shadows of things that aren't there."""
    return ()


def rectangle(x0, x1, z0, z1):
    return [(x0, z0), (x1, z0), (x1, z1), (x0, z1)]


def planks(low, high, _, axis):
    """Boards of two widths, every other one darker."""
    for pair in range(math.floor(low[0] / 0.9), math.ceil(high[0] / 0.9)):
        light, warm, start, wide = chance(pair, axis, 31)
        x = (pair + 0.15 * start) * 0.9
        x0, x1 = max(low[0], x), min(high[0], x + 0.34 + 0.2 * wide)
        if x1 > x0 + 0.05:
            yield [(x0, low[1]), (x1, low[1]), (x1, high[1]), (x0, high[1])], 0.86 + 0.06 * light, 2 * warm - 1


PATTERNS = {'Barn': planks, 'Cottage': stones, 'Masonry': stones, 'Plaster': plaster, 'Upper': plaster, 'Walls': plaster}
JOINTS = {'Masonry': 0.72, 'Cottage': 0.74, 'Plaster': 0.74, 'Walls': 0.74}         # how dark the joints are against the stones
LIT_JOINT = 1.17                  # how light they are in the shade
PLASTERED = ('Plaster', 'Walls')


def as_object(name, shapes):
    """`shapes` are (wall, outline, colour, metres before the wall)."""
    mesh, corners, faces = bpy.data.meshes.new(name), [], []
    for wall, outline, _, before in shapes:
        ordered = facing(wall, outline)
        faces.append(range(len(corners), len(corners) + len(ordered)))
        corners += [(wall, *point, before) for point in ordered]
    mesh.from_pydata([wall.point(a, z, before) for wall, a, z, before in corners], [], [tuple(face) for face in faces])
    mesh.update()
    colours = [channel for _, outline, colour, _ in shapes for _ in outline for channel in colour]
    mesh.color_attributes.new('Col', 'FLOAT_COLOR', 'CORNER').data.foreach_set('color', colours)
    mesh.uv_layers.new(name=UV_LAYER).data.foreach_set('uv', [channel for wall, a, z, _ in corners for channel in wall.light_at(a, z)])
    result = bpy.data.objects.new(name, mesh)
    mesh.materials.append(named_material('Level'))
    bpy.context.scene.collection.objects.link(result)
    return result
