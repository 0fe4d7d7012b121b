"""Walls with openings, and what sits in them.

A wall lies in its own space: it runs along +x, its front faces -y, its thickness goes towards +y.
"""
import math
from dataclasses import dataclass

from mathutils import Matrix, Vector

ARCH_STEPS, NARROW_STEPS, NARROW = 8, 6, 1.2      # of the arch over an opening, and over one narrower than so many metres
LINING = 0.06                     # metres by which the frame of a way through stands out of its wall


@dataclass(frozen=True)
class Opening:
    start: float
    end: float
    bottom: float
    top: float
    arch: float = 0.0          # height of the arch as a share of a half circle's
    depth: float = 0.0         # how deep the reveal is drawn; 0 takes the wall's thickness

    @property
    def spring(self):
        """Height at which an arch begins."""
        return self.top - (self.end - self.start) / 2 * self.arch

    def arch_points(self):
        """From the right spring over the crown to the left one."""
        half, middle = (self.end - self.start) / 2, (self.start + self.end) / 2
        steps = NARROW_STEPS if self.end - self.start < NARROW else ARCH_STEPS
        angles = [math.pi * i / steps for i in range(steps + 1)]
        return [Vector((middle + math.cos(a) * half, 0, self.spring + math.sin(a) * half * self.arch)) for a in angles]

    def outline(self):
        """Counter-clockwise seen from the front, from the left foot."""
        feet = [Vector((self.start, 0, self.bottom)), Vector((self.end, 0, self.bottom))]
        if self.arch:
            return feet + self.arch_points()
        return feet + [Vector((self.end, 0, self.top)), Vector((self.start, 0, self.top))]


def doorway(middle, width=1.3, height=2.45, arch=0.55, **more):
    return Opening(middle - width / 2, middle + width / 2, 0.0, height, arch, **more)


def window_hole(middle, width=1.3, bottom=1.0, top=2.25, **more):
    return Opening(middle - width / 2, middle + width / 2, bottom, top, **more)


def wall(level, layer, matrix, length, height, thickness, openings, colour, back=None, surface=None, reveal=None,
         caps=True, lining=0.0):
    """Draws a wall; `back` colours its rear (False leaves it out), `surface` makes it solid. Openings are lined as far as `lining` before its front."""
    openings = sorted(openings, key=lambda opening: opening.start)
    colour = level.colour(colour)
    front = list(wall_polygons(length, height, openings))
    corners = [point for polygon in front for point in polygon]
    faces, first = [], 0
    for polygon in front:
        faces.append(tuple(range(first, first + len(polygon))))
        first += len(polygon)
    level.add(layer, (corners, faces), colour, matrix)
    if back is not False:
        behind = [point + Vector((0, thickness, 0)) for point in corners]
        level.add(layer, (behind, [face[::-1] for face in faces]), back or colour, matrix)
    for opening in openings:
        draw_reveal(level, layer, matrix, opening, opening.depth or thickness, reveal or colour, lining)
    if caps:
        t, h, l = thickness, height, length
        level.quad(layer, (0, 0, h), (l, 0, h), (l, t, h), (0, t, h), colour, matrix)
        level.quad(layer, (0, t, 0), (0, 0, 0), (0, 0, h), (0, t, h), colour, matrix)
        level.quad(layer, (l, 0, 0), (l, t, 0), (l, t, h), (l, 0, h), colour, matrix)
    if surface:
        solid_wall(level, surface, matrix, length, height, thickness, openings)


def wall_polygons(length, height, openings):
    """The front as polygons that share their corners, so that light meets without seams."""
    left, before = 0.0, None
    for opening in [*openings, None]:
        right = opening.start if opening else length
        polygon = [Vector((left, 0, 0)), Vector((right, 0, 0))]
        polygon += [Vector((right, 0, z)) for z in edge_heights(opening, height)]
        polygon += [Vector((right, 0, height)), Vector((left, 0, height))]
        polygon += [Vector((left, 0, z)) for z in reversed(edge_heights(before, height))]
        if right - left > 1e-4:
            yield polygon
        if opening:
            yield from polygons_around(opening, height)
            left, before = opening.end, opening


def edge_heights(opening, height):
    return [z for z in (opening.bottom, opening.spring) if 1e-6 < z < height - 1e-6] if opening else []


def polygons_around(opening, height):
    """Below and above one opening."""
    a, b = opening.start, opening.end
    if opening.bottom > 1e-6:
        yield [Vector((a, 0, 0)), Vector((b, 0, 0)), Vector((b, 0, opening.bottom)), Vector((a, 0, opening.bottom))]
    if opening.arch:
        arch = opening.arch_points()
        for right, left in zip(arch, arch[1:]):
            yield [left, right, Vector((right.x, 0, height)), Vector((left.x, 0, height))]
    elif opening.top < height - 1e-6:
        yield [Vector((a, 0, opening.top)), Vector((b, 0, opening.top)), Vector((b, 0, height)), Vector((a, 0, height))]


def draw_reveal(level, layer, matrix, opening, depth, colour, lining):
    """The wall's thickness, seen inside an opening."""
    outline, inward = [point - Vector((0, lining, 0)) for point in opening.outline()], Vector((0, lining + depth, 0))
    for i, point in enumerate(outline):
        following = outline[(i + 1) % len(outline)]
        if i == 0 and opening.bottom <= 1e-6:
            continue
        level.quad(layer, point, following, following + inward, point + inward, colour, matrix)


def solid_wall(level, surface, matrix, length, height, thickness, openings):
    if len(openings) > 1 and len({(o.bottom, o.top, o.arch) for o in openings}) == 1 and openings[0].bottom > 0 and not openings[0].arch:
        solid_bands(level, surface, matrix, length, height, thickness, openings)
        return
    left = 0.0
    for opening in openings:
        if opening.start - left > 1e-3:
            level.solid_block(surface, left, opening.start, 0, thickness, 0, height, matrix)
        if opening.bottom > 1e-3:
            level.solid_block(surface, opening.start, opening.end, 0, thickness, 0, opening.bottom, matrix)
        solid_lintel(level, surface, matrix, opening, thickness, height)
        left = opening.end
    if length - left > 1e-3:
        level.solid_block(surface, left, length, 0, thickness, 0, height, matrix)


def solid_bands(level, surface, matrix, length, height, thickness, openings):
    """Windows in a row: one block below them, one above, and the piers between."""
    bottom, top = openings[0].bottom, openings[0].top
    level.solid_block(surface, 0, length, 0, thickness, 0, bottom, matrix)
    level.solid_block(surface, 0, length, 0, thickness, top, height, matrix)
    for left, right in zip([0.0] + [o.end for o in openings], [o.start for o in openings] + [length]):
        level.solid_block(surface, left, right, 0, thickness, bottom, top, matrix)


def solid_lintel(level, surface, matrix, opening, thickness, height):
    """What is above an opening: a block, or for an arch a block with the arch cut out."""
    if opening.top > height - 0.02:
        return
    if not opening.arch:
        level.solid_block(surface, opening.start, opening.end, 0, thickness, opening.top, height, matrix)
        return
    level.solid(surface, arch_block(opening, thickness, height), matrix)


def arch_block(opening, thickness, height):
    """Closed block whose underside is the arch, in upright strips."""
    points = opening.arch_points()[::-1]                   # left to right
    count = len(points)
    corners = []
    for depth in (0, thickness):
        corners += [point + Vector((0, depth, 0)) for point in points]
        corners += [Vector((point.x, depth, height)) for point in points]
    low, high, back = 0, count, 2 * count
    faces = []
    for i in range(count - 1):
        faces.append((low + i, low + i + 1, high + i + 1, high + i))                                  # front
        faces.append((back + i + 1, back + i, back + high + i, back + high + i + 1))                  # rear
        faces.append((low + i + 1, low + i, back + i, back + i + 1))                                  # underside
        faces.append((high + i, high + i + 1, back + high + i + 1, back + high + i))                  # top
    last = count - 1
    faces.append((low, high, back + high, back))
    faces.append((low + last, back + last, back + high + last, high + last))
    return corners, faces


def way_through(level, matrix, opening, colour='stone3'):
    """A broad frame round an opening that its wall lines: a side of its own would be a black line to whoever looks out."""
    frame(level, 'Houses', matrix, opening, 0.2, LINING, colour, is_lined=True)


def frame(level, layer, matrix, opening, width=0.14, out=0.05, colour='stone3', is_lined=False):
    """A raised frame round an opening, open at the foot of a door."""
    outline = opening.outline()
    is_door = opening.bottom < 0.01
    points = outline[1:] + [outline[0]] if is_door else outline + [outline[0]]
    outer = [point + frame_offset(points, i, opening, is_door) * width for i, point in enumerate(points)]
    forward = Vector((0, -out, 0))
    colour = level.colour(colour)
    for (a, b), (c, d) in zip(zip(points, points[1:]), zip(outer, outer[1:])):
        level.quad(layer, a + forward, c + forward, d + forward, b + forward, colour, matrix)
        level.quad(layer, c + forward, c, d, d + forward, colour, matrix)
        if out > 0.03 and not is_lined:               # thinner ones show no side towards the opening
            level.quad(layer, a, a + forward, b + forward, b, colour, matrix)


def frame_offset(points, i, opening, is_door):
    """Direction away from the opening at one of its corners, longer where a frame is mitred."""
    ends = i in (0, len(points) - 1)
    before, after = points[max(i - 1, 0)], points[min(i + 1, len(points) - 1)]
    if not is_door and ends:
        before, after = points[-2], points[1]
    along = after - before
    mitred = (not is_door and ends) or (not opening.arch and not ends)
    return Vector((along.z, 0, -along.x)).normalized() * (1.3 if mitred else 1.0)


def placed(x, y, z=0.0, degrees=0.0):
    """Where a wall starts and which way it runs."""
    return Matrix.Translation((x, y, z)) @ Matrix.Rotation(math.radians(degrees), 4, 'Z')
