"""Pictures painted along whole walls. Each wall of a house has its own, so that nobody has to ask which side they face.

A picture is a list of (outline, colour, coat): places along the wall and above the floor, and how many coats of paint lie below. Doors and windows
cut it: each piece of the wall shows its part.
"""
import math
import random

from mathutils import Matrix, Vector

from kit import mix, shade

from levels.parts.emblems import disc, star, tiles
from levels.scene import turned

LOW, HIGH = 1.08, 3.04            # metres: the painted field between two rails
COAT = 0.0045                     # metres


def height_of(outline, x):
    """Where the upper edge of hills lies, which were drawn from their lower left corner round to the right."""
    top = sorted(outline[2:])
    for (x0, z0), (x1, z1) in zip(top, top[1:]):
        if x0 <= x <= x1:
            return z0 + (z1 - z0) * (x - x0) / max(1e-6, x1 - x0)
    return top[0][1] if x < top[0][0] else top[-1][1]


def pines(outline, colour, coat, numbers, apart=0.60, tall=0.28, sunk=0.10):
    """Trees along hills, each with a light and a dark half: whoever stands right before a picture sees little else."""
    x, end = min(corner[0] for corner in outline) + 0.1, max(corner[0] for corner in outline) - 0.1
    while x < end:
        high, low = tall * numbers.uniform(0.6, 1.25), height_of(outline, x) - sunk * numbers.uniform(0.2, 1.6)
        low = max(low, LOW + 0.01)
        yield [(x - 0.30 * high, low), (x, low), (x, low + high)], shade(colour, 1.22), coat
        yield [(x, low), (x + 0.30 * high, low), (x, low + high)], shade(colour, 0.78), coat
        x += apart * numbers.uniform(0.5, 1.6)


def huts(places, wall, roof, light, coat):
    """Small houses with a lit window, as (x, z, size)."""
    for x, z, size in places:
        yield [(x - size, z), (x + size, z), (x + size, z + size), (x - size, z + size)], wall, coat
        yield [(x - 1.3 * size, z + size), (x + 1.3 * size, z + size), (x, z + 1.9 * size)], roof, coat + 1
        yield [(x - 0.3 * size, z + 0.25 * size), (x + 0.25 * size, z + 0.25 * size), (x + 0.25 * size, z + 0.75 * size), (x - 0.3 * size, z + 0.75 * size)], light, coat + 1


def mountain(level):
    """A snowy peak, foothills, and kites over them."""
    rock, dark, snow = level.colour('navy'), shade(level.colour('navy'), 0.82), level.colour('white')
    shapes = []
    for summit, top, left, right in ((1.15, 2.86, -1.9, 4.6), (-4.75, 2.34, -7.4, -2.6)):
        at = (top - 0.52 - LOW) / (top - LOW)                            # where the snow ends
        west, east = summit + (left - summit) * (1 - at), summit + (right - summit) * (1 - at)
        jag = [(west + (east - west) * share, top - drop) for share, drop in ((0.22, 0.40), (0.38, 0.62), (0.52, 0.38), (0.70, 0.66), (0.84, 0.42))]
        shapes += [([(left, LOW), (right, LOW), (summit, top)], rock, 0),
                   ([(summit + 0.22 * (right - summit), LOW), (right, LOW), (summit, top)], dark, 1),
                   ([(west, top - 0.52), *jag, (east, top - 0.52), (summit, top)], snow, 2)]
    hills = [(-6.2, LOW), (6.2, LOW), (6.2, 1.52), (5.2, 1.62), (4.0, 1.34), (2.4, 1.26), (0.9, 1.46), (-0.8, 1.24), (-3.2, 1.30), (-4.6, 1.50), (-6.2, 1.28)]
    shapes.append((hills, level.colour('blue'), 3))
    shapes += pines(hills, mix(level.colour('blue'), level.colour('teal'), 0.5), 4, random.Random(4))
    shapes += huts(((-2.3, 1.12, 0.10), (0.1, 1.14, 0.12), (3.1, 1.12, 0.10)), level.colour('white'), level.colour('navy'), level.colour('yellow'), 5)
    shapes += [([(x - 0.5 * long, z), (x + 0.4 * long, z), (x + 0.5 * long, z + 0.05), (x - 0.3 * long, z + 0.09)], level.colour('white'), 0)
               for x, z, long in ((-2.2, 2.1, 0.9), (-0.6, 2.74, 0.8), (3.6, 2.72, 0.9), (4.6, 2.0, 0.7), (-5.6, 2.0, 0.8))]
    for x, z, size, first, second in ((2.42, 2.52, 0.30, 'pink2', 'white'), (-3.92, 2.62, 0.26, 'mint', 'white'), (5.55, 2.40, 0.26, 'pink2', 'white')):
        shapes += [([(x, z - size), (x + 0.7 * size, z + 0.2 * size), (x, z + size), (x - 0.7 * size, z + 0.2 * size)], level.colour(first), 3),
                   ([(x, z - size), (x, z + size), (x - 0.7 * size, z + 0.2 * size)], level.colour(second), 4)]
    return shapes


def waves(level):
    """Rows of scalloped waves, and two carp that leap out of them."""
    shapes, radius = [], 0.56
    tones = [mix(level.colour('teal'), level.colour('white'), share) for share in (0.42, 0.18, 0.0)]
    for row, tone in enumerate(tones):
        foot = LOW + 0.36 - 0.22 * row
        for i in range(-6, 7):
            middle = (i + 0.5 * (row % 2)) * 2 * radius
            if 0.6 < abs(middle) < 5.2:
                arch = [(middle + radius * math.cos(a), foot + radius * math.sin(a)) for a in (math.pi * k / 4 for k in range(5))]
                shapes += [([(middle - radius, LOW), (middle + radius, LOW), *arch], level.colour('white'), 2 * row),
                           ([(middle + (x - middle) * 0.84, LOW + (z - LOW) * (1 - 0.07 / (foot + radius - LOW))) for x, z in
                             [(middle - radius, LOW), (middle + radius, LOW), *arch]], tone, 2 * row + 1)]
    for middle, flip, colour in ((-2.75, 1, 'navy'), (2.95, -1, 'plum')):
        lean = math.radians(32)

        def carp(shape):
            """Slanting upwards, its head ahead."""
            slanted = [(middle + flip * (x * math.cos(lean) - z * math.sin(lean)), 2.38 + x * math.sin(lean) + z * math.cos(lean)) for x, z in shape]
            return slanted[::flip]
        shapes += [(disc(radius * 0.10, 6, middle + u, 1.98 + 0.9 * v), level.colour('white'), 0) for u, v in ((-1.3, 0.1), (-1.0, 0.72), (1.15, 0.05), (1.35, 0.9), (0.95, 0.5))]
        shapes += [(carp([(-0.46, 0.02), (-0.10, -0.22), (0.34, -0.20), (0.66, 0.0), (0.36, 0.20), (-0.08, 0.24)]), level.colour(colour), 1),
                   (carp([(-0.86, -0.20), (-0.44, 0.02), (-0.78, 0.32), (-0.66, 0.05)]), level.colour(colour), 0),
                   (carp([(0.02, -0.21), (0.20, -0.21), (0.12, 0.23), (-0.06, 0.24)]), level.colour('white'), 2),
                   (carp(disc(0.05, 5, 0.46, 0.04)), level.colour('iron'), 3)]
    return shapes


def moonrise(level):
    """The moon between bands of cloud, behind hills."""
    violet, pale = level.colour('violet'), level.colour('white')
    shapes = [(disc(0.82, 16, 2.85, 2.04), mix(violet, pale, 0.62), 0), (disc(0.60, 14, 2.85, 2.04), mix(violet, pale, 0.9), 1)]
    for x, z, long in ((2.2, 2.30, 0.95), (3.75, 1.96, 0.85), (-3.5, 2.62, 0.9), (-2.0, 2.28, 0.8), (-4.2, 2.02, 0.6)):
        shapes.append(([(x - long, z), (x + long * 0.8, z), (x + long, z + 0.06), (x + long * 0.8, z + 0.12), (x - long * 0.7, z + 0.12)], pale, 2))
    far = [(-5, LOW), (5, LOW), (5, 1.72), (3.9, 1.58), (2.6, 1.36), (1.2, 1.70), (-1.0, 1.62), (-2.3, 2.02), (-3.6, 1.50), (-5, 1.78)]
    near = [(-5, LOW), (5, LOW), (5, 1.34), (3.6, 1.20), (1.8, 1.42), (-1.2, 1.24), (-2.9, 1.48), (-5, 1.26)]
    shapes += [(star(4, size, size * 0.36, x, z), pale, 0) for x, z, size in
               ((-4.5, 2.74, 0.10), (-3.0, 2.34, 0.08), (-1.2, 2.72, 0.11), (-0.4, 2.20, 0.07), (0.5, 2.62, 0.10), (1.3, 2.84, 0.07), (1.7, 2.16, 0.08), (4.4, 2.60, 0.11))]
    numbers, wood = random.Random(6), mix(violet, pale, 0.20)
    return [*shapes, (far, mix(violet, pale, 0.35), 3), *pines(far, wood, 4, numbers, 0.72, 0.26), (near, violet, 5), *pines(near, shade(violet, 0.88), 6, numbers, 0.60, 0.30, 0.05),
            *huts(((-3.3, 1.42, 0.12), (-0.6, 1.38, 0.11), (0.2, 1.42, 0.13), (3.1, 1.34, 0.11)), pale, level.colour('pink'), level.colour('yellow'), 4)]


BOUGHS = (((-3.2, 1.30, 0.20), (-2.1, 1.78, 0.15), (-1.2, 1.88, 0.12), (-0.2, 2.48, 0.07), (0.6, 2.62, 0.03)),        # see bough
          ((-2.2, 1.74, 0.10), (-1.9, 2.36, 0.06), (-1.3, 2.78, 0.02)), ((6.2, 2.70, 0.18), (5.2, 2.30, 0.13), (4.5, 2.24, 0.09), (3.5, 1.70, 0.04)),
          ((5.3, 2.32, 0.08), (4.7, 1.72, 0.05), (4.6, 1.40, 0.02)), ((-6.2, 1.5, 0.12), (-5.5, 2.0, 0.08), (-4.9, 2.7, 0.03)))
FLOWERS = ((-2.62, 2.02, 0.24), (-1.92, 2.50, 0.20), (-1.42, 2.78, 0.15), (-1.45, 1.60, 0.22), (-0.72, 2.34, 0.25), (-0.10, 2.74, 0.16),
           (-0.30, 2.16, 0.15), (-2.35, 1.38, 0.15), (5.62, 2.16, 0.24), (4.92, 2.58, 0.22), (4.30, 1.98, 0.25), (3.82, 2.20, 0.15),
           (4.72, 1.52, 0.19), (-5.60, 2.34, 0.22), (-5.34, 1.70, 0.16))


def blossoms(level):
    """A branch in flower, pale as seen through mist: people fight before it."""
    shapes = [(bough(points), level.colour('bough'), 0) for points in BOUGHS]
    for i, (x, z, size) in enumerate(FLOWERS):
        shapes += [(star(5, size, size * 0.66, x, z), level.colour(('pink2', 'rose')[i % 2]), 1), (disc(size * 0.28, 5, x, z), level.colour('white'), 2)]
    numbers = random.Random(5)
    for _ in range(16):                                                   # petals in the wind
        x, z, a = numbers.uniform(-5.9, 5.9), numbers.uniform(LOW + 0.08, HIGH - 0.1), numbers.uniform(0, math.pi)
        shapes.append(([(x + u * math.cos(a) - v * math.sin(a), z + u * math.sin(a) + v * math.cos(a)) for u, v in ((-0.07, 0), (0, -0.03), (0.07, 0), (0, 0.03))],
                       level.colour(numbers.choice(('pink2', 'pink2', 'pink'))), 0))
    return shapes


def bough(points):
    """The outline of a bent branch through points (along, height, half its width)."""
    (x0, z0, _), (x1, z1, _) = points[0], points[-1]
    long = math.hypot(x1 - x0, z1 - z0)
    aside, up = (z0 - z1) / long, (x1 - x0) / long
    return [(x - aside * wide, z - up * wide) for x, z, wide in points] + [(x + aside * wide, z + up * wide) for x, z, wide in points[::-1]]


def painted_wall(level, box, quarter, picture, ground):
    """A wall with posts, a washed foot, and its part of a picture on both sides. `ground` is what the picture is painted on."""
    (x, y), (width, depth) = box.middle, box.size
    is_across = width >= depth
    place, half, deep = turned(x, y, 0, 0 if is_across else 90), max(width, depth) / 2, min(width, depth) / 2
    middle, timber = (x if is_across else y), level.colour(quarter.timber)
    level.block('Houses', -half, half, -0.05, 0.05, box.low, box.height, ground, place, 'tblr')
    level.block('Houses', -half, half, -deep, deep, box.height - 0.16, box.height, quarter.cloth, place)
    posts = max(1, round(half * 2 / 1.9))
    for i in range(posts + 1):
        post = -half + i * (2 * half - 0.14) / posts
        level.block('Houses', post, post + 0.14, -deep, deep, box.low, box.height - 0.16, timber, place, 'tb')
    if box.low == 0:
        level.block('Houses', -half, half, -deep, deep, 0, 0.28, shade(timber, 0.85), place, 'b')
        level.block('Houses', -half, half, -0.1, 0.1, 0.98, LOW, timber, place)
        for side in (0, math.pi):
            front = place @ Matrix.Rotation(side, 4, 'Z')
            foot = mix(level.colour(quarter.cloth), level.colour(ground), 0.22)
            level.panel('Houses', -half, half, -0.05 - COAT, 0.28, 0.98, foot, front)
            tiles(level, front @ Matrix.Translation((-half, -0.05, 0)), 2 * half, (), 0.64, 0.15, (mix(foot, level.colour(ground), 0.55), shade(foot, 0.80)), 0.56, cell=quarter.cell)
            for outline, colour, coat in picture if box.height > 2 else ():
                sign = -1 if side else 1
                shape = clipped([(sign * (along - middle), z) for along, z in outline][::sign], -half, half, LOW, min(HIGH, box.height))
                if shape:
                    level.add('Houses', ([Vector((along, -0.05 - COAT * (coat + 1), z)) for along, z in shape], [tuple(range(len(shape)))]), colour, front)
    level.solid_block('ThinWood', box.x0, box.x1, box.y0, box.y1, box.low, box.height)


def clipped(shape, left, right, low, high):
    """The part of an outline within a rectangle."""
    for axis, limit, sign in ((0, left, 1), (0, right, -1), (1, low, 1), (1, high, -1)):
        inside, kept = [sign * (point[axis] - limit) for point in shape], []
        for i, point in enumerate(shape):
            following, here, there = shape[(i + 1) % len(shape)], inside[i], inside[(i + 1) % len(shape)]
            if here >= 0:
                kept.append(point)
            if here * there < 0:
                kept.append(tuple(a + here / (here - there) * (b - a) for a, b in zip(point, following)))
        shape = kept
    return shape
