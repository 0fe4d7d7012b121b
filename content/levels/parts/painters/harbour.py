"""What Saltmarket's walls show: nets and floats, the catch, ships, and bricks where salt has eaten the plaster."""
import math

from kit import mix, shade

from levels.parts.emblems import disc
from levels.parts.painters.strokes import COMMON, Piece, accents, faded, hole, laid, limb, oval, rectangle, ring, strip, swell

BRICK, BED, MORTAR = 0.25, 0.08, 0.011             # metres: a brick with its joint, along and up, and the joint


def second_coat(wall, sea, left, right, low, high):
    """The sea goes along the whole street, behind windows and corners, and over it the far shore."""
    behind = 0.62
    yield swell(left - behind, right + behind, low - 0.06, high, 0.72, 0.8), shade(mix(wall, sea, 0.24), 0.91)
    yield swell(left - behind, right + behind, low - 0.06, high), shade(mix(wall, sea, 0.50), 0.94)


def net(wall, town, numbers):
    """Hangs between two hooks, with its floats."""
    strong, _, _ = accents(town)
    top = [(-0.85 + 0.34 * i, 0.52 - 0.13 * math.sin(math.pi * i / 5)) for i in range(6)]
    low = [(x * 0.94, -0.46 + 0.09 * (i % 2) + 0.05 * abs(x)) for i, (x, _) in enumerate(top)]
    yield low + top[::-1], mix(wall, strong, 0.34), 0
    cord = mix(wall, strong, 0.82)
    for i in range(6):
        for k in (i - 2, i + 2):
            if 0 <= k < 6:
                yield strip(*top[i], *low[k], 0.018), cord, 1
    for a, b in zip(top, top[1:]):
        yield strip(*a, *b, 0.035), cord, 2
    for x, z in top:
        yield disc(0.072, 6, x, z), town.colours['yellow'], 3


def great_net(wall, town, half=2.5, tall=2.15, hooks=4, meshes=13):
    """A whole net, hung out to dry between the windows of an upper floor: `half` metres to both sides of its middle, and `tall` down from its hooks."""
    strong, second, _ = accents(town)
    cord, white, red, yellow = mix(wall, shade(strong, 0.8), 0.9), town.colours['white'], town.colours['red'], town.colours['yellow']

    def top(x):
        return -0.26 * abs(math.sin(math.pi * (x / half + 1) / 2 * (hooks - 1)))

    def foot(x):
        return -tall + 0.16 * math.cos(2.6 * x + 0.8) + 0.10 * math.cos(6.1 * x)
    along = [half * (2 * i / meshes - 1) for i in range(meshes + 1)]
    yield [(x, foot(x)) for x in along] + [(x, top(x)) for x in reversed(along)], mix(wall, strong, 0.36), 0
    for i, x in enumerate(along):
        for k in (i - 4, i + 4):
            reach = min(1.0, (meshes - i if k > i else i) / 4)               # those that meet its side end there
            if reach > 0.1:
                end = x + (along[1] - along[0]) * 4 * reach * (1 if k > i else -1)
                low = top(end) + (foot(end) - top(end)) * reach
                bend = ((x + end) / 2, (top(x) + low) / 2 - 0.05)
                yield strip(x, top(x), *bend, 0.026), cord, 1
                yield strip(*bend, end, low, 0.026), cord, 1
    for a, b in zip(along, along[1:]):
        yield strip(a, top(a), b, top(b), 0.05), cord, 2
        yield strip(a, foot(a), b, foot(b), 0.04), cord, 2
    for i, x in enumerate(along):
        yield disc(0.105, 7, x, top(x)), (red, white, yellow)[i % 3], 3
    for x, z, size, colour in ((-half + 0.34, -tall * 0.42, 0.25, second), (-half + 0.72, -tall * 0.60, 0.20, strong), (-half + 0.30, -tall * 0.70, 0.17, yellow)):
        yield disc(size, 10, x, z), shade(colour, 0.86), 3                    # floats of glass
        yield disc(size * 0.74, 9, x - size * 0.14, z + size * 0.14), mix(colour, white, 0.18), 4
        yield disc(size * 0.24, 6, x - size * 0.36, z + size * 0.38), white, 5


def buoys(wall, town, numbers):
    """Three floats on their ropes, as their owners have painted them."""
    white = town.colours['white']
    for x, z, colour in zip((-0.40, 0.02, 0.42), (-0.30, 0.06, -0.18), accents(town)):
        yield strip(x, z + 0.24, x, 0.66, 0.022), town.colours['crate2'], 0
        yield [(x - 0.07, z - 0.34), (x + 0.07, z - 0.34), (x + 0.16, z - 0.08), (x + 0.12, z + 0.20), (x, z + 0.28), (x - 0.12, z + 0.20), (x - 0.16, z - 0.08)], colour, 0
        yield rectangle(x - 0.155, x + 0.155, z - 0.06, z + 0.06), white, 1
        yield rectangle(x - 0.012, x + 0.012, z - 0.52, z - 0.34), colour, 0


def oars(wall, town, numbers):
    """Two, crossed, with painted blades."""
    first, second, _ = accents(town)
    for degrees, colour, coat in ((37, first, 0), (-37, second, 1)):
        yield laid(rectangle(-0.028, 0.028, -0.80, 0.40), 0, 0, degrees), town.colours['crate'], coat
        yield laid([(-0.028, 0.34), (0.028, 0.34), (0.105, 0.50), (0.09, 0.84), (-0.09, 0.84), (-0.105, 0.50)], 0, 0, degrees), colour, coat + 1
        yield laid(rectangle(-0.098, 0.098, 0.58, 0.66), 0, 0, degrees), town.colours['white'], coat + 2


def lifebelt(wall, town, numbers):
    """White with four bands, and a line all round it."""
    strong, white = accents(town)[0], town.colours['white']
    yield ring(0.50, 0.27, 14), white, 0
    for k in range(4):
        angles = [math.pi * (k / 2 + 0.25) + side for side in (-0.24, 0.24)]
        yield [(r * math.cos(a), r * math.sin(a)) for r, a in ((0.27, angles[0]), (0.50, angles[0]), (0.50, angles[1]), (0.27, angles[1]))], strong, 1


def flags(wall, town, numbers):
    """Signals on a line: each spells something."""
    first, second, third = accents(town)
    white, yellow = town.colours['white'], town.colours['yellow']
    yield strip(-0.92, 0.30, 0.92, 0.22, 0.02), town.colours['crate2'], 0
    for i, (field, mark) in enumerate(((first, white), (yellow, first), (white, second), (third, yellow), (white, first))):
        x, z = -0.72 + 0.36 * i, 0.27 - 0.017 * i
        yield rectangle(x - 0.15, x + 0.15, z - 0.42, z), field, 0
        yield ([(x - 0.15, z - 0.42), (x + 0.15, z - 0.42), (x + 0.15, z)], rectangle(x - 0.07, x + 0.07, z - 0.28, z - 0.14), rectangle(x - 0.15, x + 0.15, z - 0.28, z - 0.14),
               [(x, z - 0.40), (x + 0.13, z - 0.21), (x, z - 0.02), (x - 0.13, z - 0.21)], rectangle(x - 0.05, x + 0.05, z - 0.42, z))[i], mark, 1


def whale(wall, town, numbers):
    """Painted as large as there was room, with its breath over it."""
    first, second, _ = accents(town)
    flip = numbers.choice((-1, 1))
    body = [(-0.62, 0.02), (-0.36, -0.22), (0.10, -0.34), (0.56, -0.30), (0.84, -0.10), (0.86, 0.12), (0.62, 0.28), (0.16, 0.26), (-0.26, 0.12)]
    yield laid(body, flip=flip), faded(wall, first), 0
    yield laid([(0.10, -0.34), (0.56, -0.30), (0.84, -0.10), (0.42, -0.12), (-0.10, -0.16)], flip=flip), faded(wall, town.colours['white'], 0.8), 1
    yield laid([(-0.56, 0.02), (-0.72, 0.34), (-0.88, 0.44), (-0.80, 0.20), (-0.98, 0.10), (-0.76, 0.02)], flip=flip), faded(wall, first), 0
    yield laid(disc(0.035, 6, 0.60, 0.02), flip=flip), shade(first, 0.5), 2
    for x, lean in ((0.40, -0.14), (0.46, 0.0), (0.52, 0.14)):
        yield laid([(x - 0.02, 0.32), (x + 0.02, 0.32), (x + lean + 0.035, 0.58), (x + lean - 0.035, 0.58)], flip=flip), faded(wall, second), 0


def ship(wall, town, numbers):
    """Painted: two sails before the sun."""
    first, second, third = accents(town)
    yield disc(0.40, 14, 0.22, 0.16), faded(wall, town.colours['yellow'], 0.7), 0
    yield [(-0.04, -0.30), (0.62, -0.26), (-0.04, 0.66)], faded(wall, town.colours['white'], 0.9), 1
    yield [(-0.12, -0.30), (-0.12, 0.50), (-0.56, -0.22)], faded(wall, second, 0.7), 1
    yield [(-0.52, -0.56), (0.50, -0.56), (0.72, -0.34), (-0.66, -0.34)], faded(wall, third, 0.75), 1
    for x in (-0.62, -0.21, 0.20, 0.61):
        yield [(x - 0.24, -0.68), (x + 0.24, -0.68), (x + 0.10, -0.47), (x - 0.04, -0.54)], faded(wall, first, 0.7), 2


def slate(wall, town, numbers):
    """What there is today, in chalk."""
    white, board = town.colours['white'], mix(town.colours['crate2'], (0.16, 0.22, 0.26), 0.72)
    yield rectangle(-0.42, 0.42, -0.62, 0.62), town.colours['crate'], 0
    yield rectangle(-0.36, 0.36, -0.56, 0.56), board, 1
    loaf = [(-0.22, 0.22), (0.22, 0.22), (0.27, 0.32), (0.18, 0.44), (-0.18, 0.44), (-0.27, 0.32)]
    yield loaf, mix(board, town.colours['yellow'], 0.75), 2
    for x in (-0.10, 0.02, 0.14):
        yield strip(x - 0.03, 0.27, x + 0.03, 0.40, 0.022), board, 3
    for row in range(4):
        z = 0.08 - 0.15 * row
        yield strip(-0.28, z, numbers.uniform(-0.02, 0.10), z, 0.035), mix(board, white, 0.8), 2
        yield strip(0.18, z, 0.28, z, 0.035), mix(board, town.colours['yellow'], 0.7), 2


def gull(wall, town, numbers):
    """Stands on its post before the sea, as on every postcard."""
    first, second, _ = accents(town)
    flip, white = numbers.choice((-1, 1)), mix(wall, town.colours['white'], 0.9)
    yield oval(0.62, 0.62, 16), faded(wall, first, 0.62), 0
    yield [(-0.62, 0.0), (-0.54, -0.30), (-0.32, -0.53), (0.0, -0.62), (0.32, -0.53), (0.54, -0.30), (0.62, 0.0), (0.30, -0.07), (0.0, 0.0), (-0.30, -0.07)], faded(wall, second, 0.66), 1
    yield rectangle(-0.09, 0.09, -0.61, -0.24), town.colours['crate2'], 2
    yield laid([(-0.46, 0.02), (-0.20, -0.14), (0.10, -0.15), (0.24, -0.02), (0.26, 0.20), (0.30, 0.34), (0.22, 0.44), (0.10, 0.40), (0.07, 0.22), (-0.08, 0.12)], flip=flip), white, 2
    yield laid([(-0.56, 0.06), (-0.24, -0.06), (0.06, -0.04), (0.10, 0.08), (-0.08, 0.12)], flip=flip), shade(first, 0.78), 3
    yield laid([(0.29, 0.32), (0.44, 0.30), (0.28, 0.38)], flip=flip), town.colours['yellow'], 3
    yield laid(disc(0.022, 5, 0.21, 0.37), flip=flip), shade(first, 0.4), 3
    for x in (-0.05, 0.06):
        yield laid(strip(x, -0.24, x, -0.14, 0.02), flip=flip), town.colours['yellow'], 3


def octopus(wall, town, numbers):
    """Painted, with an arm for each thing in its way."""
    _, second, third = accents(town)
    shown = faded(wall, third, 0.66)
    for x, bend in ((-1, 1.0), (-0.72, 0.6), (-0.3, 0.9), (0.3, 0.9), (0.72, 0.6), (1, 1.0)):
        yield limb([(0.16 * x, 0.02, 0.085), (0.42 * x, -0.22 * bend, 0.070), (0.62 * x, -0.44, 0.052), (0.66 * x + 0.14 * bend, -0.62, 0.032), (0.52 * x + 0.20 * bend, -0.68, 0.012)]), shown, 0
    yield [(-0.22, -0.06), (0.0, -0.12), (0.22, -0.06), (0.26, 0.10), (0.34, 0.34), (0.26, 0.58), (0.0, 0.68), (-0.26, 0.58), (-0.34, 0.34), (-0.26, 0.10)], shown, 1
    for x in (-0.12, 0.12):
        yield disc(0.070, 7, x, 0.10), town.colours['white'], 2
        yield disc(0.034, 6, x + 0.015, 0.09), shade(third, 0.45), 3
    for x, z, size in ((-0.12, 0.46, 0.05), (0.10, 0.52, 0.04), (0.16, 0.36, 0.03)):
        yield disc(size, 6, x, z), faded(wall, second, 0.4), 2


def crab(wall, town, numbers):
    """Painted over the door of whoever cooks them."""
    first, _, third = accents(town)
    shown = faded(wall, mix(third, town.colours['pink'], 0.4), 0.66)
    for side in (-1, 1):
        for k in range(3):
            yield limb([(side * 0.26, -0.10 - 0.05 * k, 0.032), (side * (0.56 - 0.06 * k), -0.10 - 0.14 * k, 0.026), (side * (0.66 - 0.10 * k), -0.34 - 0.13 * k, 0.008)]), shown, 0
        yield limb([(side * 0.26, 0.08, 0.045), (side * 0.54, 0.14, 0.040), (side * 0.56, 0.34, 0.035)]), shown, 0
        yield laid([(0.44, 0.32), (0.66, 0.30), (0.76, 0.50), (0.66, 0.66), (0.62, 0.46), (0.52, 0.64), (0.42, 0.52)], flip=side), shown, 1
        yield strip(side * 0.10, 0.14, side * 0.13, 0.28, 0.03), shown, 0
        yield disc(0.045, 6, side * 0.13, 0.30), shade(first, 0.5), 1
    yield [(-0.22, -0.24), (0.22, -0.24), (0.38, -0.06), (0.34, 0.12), (0.0, 0.20), (-0.34, 0.12), (-0.38, -0.06)], shade(shown, 0.95), 1


def catch(wall, town, numbers):
    """Three fish on a line, to dry."""
    white = town.colours['white']
    yield strip(-0.62, 0.56, 0.62, 0.60, 0.022), town.colours['crate2'], 0
    for x, long, colour in zip((-0.38, 0.02, 0.40), (1.0, 1.16, 0.9), accents(town)):
        body = [(0.0, 0.0), (0.10, -0.16), (0.15, -0.38), (0.10, -0.62), (0.03, -0.74), (0.12, -0.92), (-0.12, -0.92), (-0.03, -0.74), (-0.10, -0.62), (-0.15, -0.38), (-0.10, -0.16)]
        yield [(x + u, 0.56 + v * long) for u, v in body[::-1]], mix(colour, white, 0.15), 1
        yield [(x + u, 0.56 + v * long) for u, v in ((0.0, -0.18), (0.08, -0.38), (0.0, -0.64), (-0.08, -0.38))][::-1], mix(colour, white, 0.55), 2
        yield disc(0.022, 5, x + 0.035, 0.56 - 0.10 * long), shade(colour, 0.4), 2


def helm(wall, town, numbers):
    """The wheel of a ship that has come home for good."""
    wood, first = town.colours['wood2'], accents(town)[0]
    for k in range(4):
        yield laid(rectangle(-0.62, 0.62, -0.030, 0.030), 0, 0, 45 * k + 10), shade(wood, (0.86, 1.0)[k % 2]), k % 2
    yield ring(0.45, 0.30), wood, 2
    yield ring(0.41, 0.34), first, 3
    yield disc(0.11, 8), first, 2
    yield disc(0.045, 6), town.colours['yellow'], 3


def anchor(wall, town, numbers):
    """Painted in the colour of its boat, with a rope round it."""
    first, rope = accents(town)[numbers.randrange(2)], town.colours['crate']
    yield ring(0.12, 0.065, 8, 0, 0.58), first, 0
    yield [(-0.045, -0.56), (0.045, -0.56), (0.035, 0.48), (-0.035, 0.48)], first, 0
    yield rectangle(-0.26, 0.26, 0.28, 0.36), first, 1
    for side in (-1, 1):
        yield limb([(0.0, -0.58, 0.06), (side * 0.24, -0.52, 0.05), (side * 0.42, -0.26, 0.035)]), first, 0
        yield [(side * 0.30, -0.28), (side * 0.50, -0.30), (side * 0.45, -0.06)][::side], first, 1
    yield limb([(0.02, 0.52, 0.018), (0.22, 0.20, 0.018), (-0.14, -0.04, 0.018), (0.14, -0.34, 0.018), (0.30, -0.66, 0.018)]), rope, 2


def notices(wall, town, numbers):
    """Who sails when, what was lost, and a cat that was found."""
    first, second, third = accents(town)
    white = town.colours['white']
    yield rectangle(-0.70, 0.70, -0.46, 0.46), town.colours['crate2'], 0
    yield rectangle(-0.64, 0.64, -0.40, 0.40), town.colours['crate'], 1
    for x, z, half, tall, degrees, colour in ((-0.40, 0.04, 0.17, 0.25, 4, white), (0.02, 0.10, 0.19, 0.20, -3, mix(town.colours['yellow'], white, 0.45)), (0.42, -0.02, 0.16, 0.27, 2, white),
                                              (0.04, -0.24, 0.16, 0.10, 5, mix(third, white, 0.7))):
        yield laid(rectangle(-half, half, -tall, tall), x, z, degrees), colour, 2
        yield disc(0.022, 6, x, z + tall - 0.04), first, 4
    yield laid([(-0.09, -0.02), (0.09, -0.02), (0.12, 0.12), (-0.12, 0.12)], -0.40, 0.02), second, 3
    for x, z in ((-0.40, -0.08), (-0.40, -0.14), (0.42, 0.10), (0.42, 0.03), (0.42, -0.04), (0.42, -0.11), (0.02, 0.16), (0.02, 0.09)):
        yield rectangle(x - 0.11, x + 0.10, z, z + 0.025), shade(first, 0.8), 3


def is_inside(outline, x, z):
    return all((x1 - x0) * (z - z0) > (z1 - z0) * (x - x0) for (x0, z0), (x1, z1) in zip(outline, outline[1:] + outline[:1]))


def bricks(wall, town, numbers):
    """Where plaster has come off: whole bricks of real size, as far as its clean edge lets one see them."""
    outline, clay = hole(0.86, 0.60, numbers), mix(wall, town.colours['brick'], 0.62)
    yield outline, shade(wall, 0.60), 0
    inner = [(x + 0.008, z - 0.014) for x, z in outline]                  # the edge throws a shadow at its top
    yield inner, shade(clay, 0.80), 1
    for row in range(-8, 8):
        x = -1.0 + 0.5 * BRICK * (row % 2)
        while x < 0.9:
            ends = [u for u in (x + (BRICK - MORTAR) * k / 5 for k in range(6)) if is_inside(inner, u, row * BED) and is_inside(inner, u, (row + 1) * BED - MORTAR)]
            if ends and ends[-1] - ends[0] > 0.05:                       # one that the plaster half covers is shorter
                yield rectangle(ends[0], ends[-1], row * BED, (row + 1) * BED - MORTAR), shade(clay, numbers.uniform(0.92, 1.10)), 2
            x += BRICK


PIECES = {
    'net': Piece(net, 0.92, 0.62), 'buoys': Piece(buoys, 0.60, 0.82), 'oars': Piece(oars, 0.62, 0.76), 'lifebelt': Piece(lifebelt, 0.50, 0.50),
    'flags': Piece(flags, 0.92, 0.32), 'whale': Piece(whale, 0.98, 0.58, False), 'ship': Piece(ship, 0.86, 0.70, False),
    'slate': Piece(slate, 0.42, 0.62), 'gull': Piece(gull, 0.62, 0.62, False), 'octopus': Piece(octopus, 0.86, 0.70, False),
    'helm': Piece(helm, 0.64, 0.64), 'anchor': Piece(anchor, 0.52, 0.72), 'notices': Piece(notices, 0.72, 0.48),
    'crab': Piece(crab, 0.76, 0.66, False), 'catch': Piece(catch, 0.62, 0.62), 'bricks': Piece(bricks, 0.86, 0.60, False, COMMON)}
