"""What is painted on walls and floors or lies flat on them takes the light of what is behind it.

In the bake, so thin a sheet would keep the sky from its wall, and the light map would show that as a soft dark stain all round it. So it is taken
off before the bake and laid on again afterwards; it needs no room in the map either.
"""
import collections

import numpy

from kit import shade

from levels.pipeline.cladding import SEEN_AT, LitFace, as_object, facing, parts_on
from levels.pipeline.flat import FlatFace, area, is_floor, is_upright, turns_left
from levels.pipeline.glass import GLASS
from levels.pipeline.visibility import polygon_normal

NEAREST, FARTHEST = 0.0025, 0.0355    # metres before the wall; what stands out farther throws a shadow that one expects
SMALLEST_WALL = 0.1               # square metres: the end of a log carries its rings
MOVED = 0.02                      # metres at most by which faces were parted since
WHOLE = 0.985                     # of a sheet must lie on its wall
ON_FLOOR, COAT = 0.004, 0.0025    # metres above a floor, and between what lies on top of each other there
SMALLEST_LITTER = 4e-4            # square metres


class Walls:
    """Faces that look one way, found by what lies before them."""

    def __init__(self, faces):
        self.faces = sorted(faces, key=lambda face: face.depth)
        self.limits = numpy.array([(face.depth, *face.low, *face.high) for face in self.faces])
        self.stands = numpy.array([abs(area(face.outline)) > SMALLEST_WALL for face in self.faces])      # small ones carry nothing

    def near(self, face, nearest, farthest):
        """The faces that lie between two distances behind this one."""
        first, last = numpy.searchsorted(self.limits[:, 0], (face.depth - farthest, face.depth - nearest))
        _, left, low, right, high = self.limits[first:last].T
        meets = self.stands[first:last] & (left < face.high[0]) & (right > face.low[0]) & (low < face.high[1]) & (high > face.low[1])
        return [self.faces[first + number] for number in numpy.flatnonzero(meets)]

    def behind(self, face):
        """The faces in the nearest plane that together cover this one from behind."""
        planes = collections.defaultdict(list)
        for wall in self.near(face, NEAREST, FARTHEST):
            planes[round(wall.depth, 3)].append(wall)
        for plane in sorted(planes, reverse=True):
            if sum(abs(area(wall.clipped(face.outline))) for wall in planes[plane]) > WHOLE * abs(area(face.outline)):
                return planes[plane]
        return []


def take_off_walls(level):
    """Moves what lies flat on walls out of the layers. Returns it as (face, colour). Panes stay: their light is their own."""
    lit, sides, paint = {level.colours[name] for name in level.lit}, collections.defaultdict(dict), []
    for layer in (layer for name, layer in level.layers.items() if name not in GLASS):
        for polygon, colour in zip(layer.polygons, layer.colours):
            normal = polygon_normal(polygon)
            if normal.length > 1e-9 and is_upright(normal.normalized()):
                face = FlatFace(polygon, normal)
                sides[face.side][face] = (polygon, colour)
    taken = set()
    for faces in sides.values():
        walls = Walls(faces)
        for number, face in enumerate(walls.faces):                     # from behind: what lies on paint lies on the same wall
            polygon, colour = faces[face]
            if colour in lit:
                walls.stands[number] = False
            elif walls.behind(face):
                walls.stands[number] = False
                taken.add(id(polygon))
                paint.append((face, colour))
    for layer in level.layers.values():
        kept = [(polygon, colour) for polygon, colour in zip(layer.polygons, layer.colours) if id(polygon) not in taken]
        layer.polygons, layer.colours = [polygon for polygon, _ in kept], [colour for _, colour in kept]
    return paint


def lay_on_walls(objects, paint, lit):
    """Returns one object with all of it, lit like the baked walls of `objects`. `lit` are the colours of panes with a lamp behind them."""
    sides, shapes = collections.defaultdict(list), []
    for target in (target for target in objects if target.name not in GLASS):
        for polygon in target.data.polygons:
            if polygon.area > SMALLEST_WALL and is_upright(polygon.normal):
                wall = LitFace(target.data, polygon)
                if not any(numpy.allclose(wall.colour[:3], colour, atol=0.002) for colour in lit):
                    sides[wall.side].append(wall)
    sides = {side: Walls(walls) for side, walls in sides.items()}
    for face, colour in paint:
        walls = sides[face.side].behind(face)
        if not walls:                                 # parts of its wall were moved: it lies on the one that carries most of it
            near = sides[face.side].near(face, -MOVED, FARTHEST + MOVED)
            walls = [max(near, key=lambda wall: abs(area(wall.clipped(face.outline))))]
        laid = parts_on(walls, face.outline) if len(walls) > 1 else [(walls[0], face.outline)]
        shapes += [(wall, part, (*colour, 1.0)[:4], max(NEAREST, face.depth - wall.depth)) for wall, part in laid]
    return as_object('Paint', shapes)


def lay_on_floors(objects, strewn, sight):
    """Returns one object with what a level has strewn on its floors, wherever there is a floor and `sight` reaches."""
    floors = [LitFace(target.data, polygon) for target in objects for polygon in target.data.polygons if is_floor(polygon.normal)]
    height, left, low, right, high = numpy.array([(floor.plane, *floor.low, *floor.high) for floor in floors]).T
    shapes = []
    for outline, z, colour, coat in strewn:
        (x0, y0), (x1, y1) = numpy.min(outline, 0), numpy.max(outline, 0)
        below = numpy.flatnonzero((numpy.abs(height - z) < FARTHEST) & (left < x1) & (right > x0) & (low < y1) & (high > y0))
        for floor, part in open_parts([floors[i] for i in below], outline if turns_left(outline) else outline[::-1]):
            shown = shade(floor.colour[:3], colour) if isinstance(colour, float) else colour
            shapes.append((floor, part, (*shown, 1.0)[:4], ON_FLOOR + coat * COAT))
    are_seen = sight.are_seen([[floor.point(*point, SEEN_AT) for point in facing(floor, part)] for floor, part, _, _ in shapes])
    return as_object('Litter', [shape for shape, is_seen in zip(shapes, are_seen) if is_seen])


def open_parts(floors, outline):
    """Where a shape lies on floors, as (floor, part): on the upper one where a bed covers another. Water, which shines, covers what is below it."""
    pieces = [outline]
    for plane in sorted({round(floor.plane, 4) for floor in floors}, reverse=True):
        level = [floor for floor in floors if round(floor.plane, 4) == plane]
        dry = [floor for floor in level if floor.colour[3] > 0]
        for piece in pieces:
            yield from parts_on(dry, piece, SMALLEST_LITTER)
        for floor in level:
            pieces = [rest for piece in pieces for rest in (floor.left_over(piece) if abs(area(floor.clipped(piece))) > SMALLEST_LITTER else [piece])]
