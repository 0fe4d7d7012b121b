"""What a market stall sells. Each kind is known by its shape, from the other side of a street. It lies on the counter of a place whose front looks
along -y: `x` is the middle of its part, `wide` that part's width, `z` the counter's height."""
import math

from mathutils import Matrix, Vector

from kit import lathe, mix, shade

from levels.scene import turned

TRAY = 0.50                       # metres from its front to its back
RISE = 0.20                       # how much its back lies higher


def slanted(place, x, y, z, wide):
    """The space of a tray that leans towards whoever buys: x along it, y up its slope, z out of it."""
    return place @ Matrix.Translation((x, y, z)) @ Matrix.Rotation(math.atan2(RISE, TRAY), 4, 'X')


def tray(level, place, x, y, z, wide, colour):
    """Returns the space that lies on it."""
    half, shown = wide / 2 - 0.03, level.colour(colour)
    front, back = (y, z + 0.05), (y + TRAY, z + 0.05 + RISE)
    level.quad('Props', (x - half, *front), (x + half, *front), (x + half, *back), (x - half, *back), shown, place)
    level.quad('Props', (x - half, y, z), (x + half, y, z), (x + half, *front), (x - half, *front), shade(shown, 0.78), place)
    for side, order in ((-half, 1), (half, -1)):
        level.add('Props', ([Vector((x + side, *point)) for point in ((y + TRAY, z), (y, z), front, back)], [(0, 1, 2, 3)[::order]]), shade(shown, 0.86), place)
    return slanted(place, x, y, z + 0.05, wide)


def fruit(level, place, x, y, z, wide, colour):
    """Round, each with a leaf of its own."""
    on_it, radius = tray(level, place, x, y, z, wide, 'crate'), min(0.105, wide / 6.6)
    for i in range(5):
        row, column = divmod(i, 3)
        centre = ((column - 1 + 0.5 * row) * radius * 2.08, 0.12 + row * radius * 1.9, radius * 0.55)
        shown = level.vary(colour, 0.06)
        ball = lathe([(radius, -0.28 * radius), (0.66 * radius, 0.72 * radius)], 6, centre, cap_start=False)
        level.add('Round', ball, lambda _, number, shown=shown: shade(shown, 0.95 if number < 6 else 1.08), on_it)
        stalk = Vector(centre) + Vector((0, 0, 0.74 * radius))
        leaf = [stalk, stalk + Vector((0.45 * radius, -0.25 * radius, 0.10 * radius)), stalk + Vector((1.0 * radius, 0.1 * radius, 0.05 * radius)),
                stalk + Vector((0.45 * radius, 0.35 * radius, 0.10 * radius))]
        level.add('Foliage', (leaf, [(0, 1, 2, 3)]), 'leaf', on_it)


BODY, BACK, TAIL = (((-0.50, 0.0), (-0.18, -0.30), (0.30, -0.26), (0.74, 0.0), (0.30, 0.24), (-0.18, 0.26)), ((-0.50, 0.0), (0.74, 0.0), (0.30, 0.24), (-0.18, 0.26)),
                    ((-0.92, -0.30), (-0.46, 0.0), (-0.92, 0.30), (-0.78, 0.0)))


def fish(level, place, x, y, z, wide, colour):
    """Side by side on ice, with a dark back and a pale belly."""
    on_it, count, dark = tray(level, place, x, y, z, wide, '#e8f3f6'), max(3, int(wide / 0.19)), level.colour('blue')
    for i in range(count):
        shown = level.vary(colour, 0.05)
        lying = on_it @ turned((i + 0.5 - count / 2) * (wide - 0.08) / count, 0.25, 0.0, 78 + 9 * (i % 3), 0.27)
        for shape, tone, above in ((TAIL, shade(shown, 0.74), 0.05), (BODY, mix(shown, level.colour('white'), 0.45), 0.07), (BACK, mix(shown, dark, 0.45), 0.10)):
            level.add('Props', ([Vector((*point, above)) for point in shape], [tuple(range(len(shape)))]), tone, lying)
        level.quad('Props', *[(0.48 + u * 0.06, 0.05 + v * 0.06, 0.13) for u, v in ((-1, -1), (1, -1), (1, 1), (-1, 1))], 'iron', lying)


def spices(level, place, x, y, z, wide, colour):
    """A heap in a bowl, as steep as sand lies."""
    radius = min(0.27, wide / 2 - 0.03)
    bowl, heap = level.colour('crate'), level.vary(colour, 0.04)
    middle = place @ Matrix.Translation((x, y + 0.06 + radius, z))
    level.add('Props', lathe([(radius * 0.72, 0), (radius, 0.12), (radius * 0.9, 0.13)], 8, cap_start=False, cap_end=False), lambda _, number: shade(bowl, 0.84 if number < 8 else 1.05), middle)
    level.add('Props', lathe([(radius * 0.92, 0.11), (0.0, 0.11 + radius * 1.05)], 8, cap_start=False, cap_end=False),
              lambda _, number: shade(heap, (1.06, 0.94)[number % 2]), middle)


def lanterns(level, place, x, y, z, wide, colour):
    """Of folded paper, between two dark lids."""
    radius = min(0.15, wide / 4 - 0.02)
    for i, side in enumerate((-0.5, 0.5)):
        middle, tall = place @ Matrix.Translation((x + side * wide / 2, y + 0.10 + radius + 0.12 * i, z)), 2.1 * radius
        shown = level.vary(colour, 0.05)
        level.add('Round', lathe([(0.6 * radius, 0.02), (1.06 * radius, 0.5 * tall), (0.6 * radius, tall)], 6, cap_start=False, cap_end=False),
                  lambda _, number, shown=shown: shade(shown, (1.06, 0.88)[number % 2]), middle)
        level.add('Props', lathe([(0.55 * radius, tall), (0.42 * radius, tall + 0.035)], 5, cap_start=False), 'iron', middle)


def loaf(level, centre, long, colour, place):
    """Baked in a tin, with two cuts across its crust."""
    half, deep, tall = long / 2, long * 0.30, long * 0.42
    low = [Vector((x * half, y * deep, 0)) for x, y in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    high = [Vector((x * half * 0.78, y * deep * 0.72, tall)) for x, y in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    shown, at = level.colour(colour), place @ Matrix.Translation(centre)
    level.add('Props', (low + high, [(0, 1, 5, 4), (1, 2, 6, 5), (2, 3, 7, 6), (3, 0, 4, 7), (4, 5, 6, 7)]), lambda _, number: shade(shown, 1.08 if number == 4 else 0.94), at)
    for x in (-0.3, 0.22):
        cut = [((x + u * 0.09 + 0.16 * v) * half, v * deep * 0.66, tall + 0.004) for u, v in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
        level.quad('Props', *cut, mix(shown, level.colour('cream'), 0.65), at)
