"""What hangs or is painted on a wall that one walks past: a few large things, of which each street has its own, so that nobody has to ask where they are.

Every piece is a list of (outline, colour, coat): corners along the wall and up, from its middle, and how many coats lie below. All of it is flat, so
it keeps its edges however near somebody stands. pipeline/cladding.py says where there is room for one, and keeps like pieces apart.
"""
import math
from dataclasses import dataclass
from typing import Callable

from kit import mix, shade

from levels.parts.emblems import MOTIFS, disc, leaf, star
from levels.pipeline.flat import turns_left

BRICK, BED, MORTAR = 0.36, 0.155, 0.015            # metres: a brick with its joint, along and up, and half a joint
LEAF = leaf(0, 0.62, 0, 0)         # slender, towards the right
FADED = 0.55                      # how much of its colour a painting has kept: people fight before it
SHADOW = (0.028, -0.040)          # metres, along and up: of what hangs on a wall


@dataclass(frozen=True)
class Piece:
    """`draw` takes the wall's colour, the town, chance, and yields shapes within `half` metres to both sides and `tall` up and down."""
    draw: Callable
    half: float
    tall: float
    hangs: bool = True            # throws a shadow; paintings don't


def rectangle(x0, x1, z0, z1):
    return [(x0, z0), (x1, z0), (x1, z1), (x0, z1)]


def strip(x0, z0, x1, z1, wide=0.02):
    """A straight line, as wide as a cord or a pole."""
    long = math.hypot(x1 - x0, z1 - z0)
    u, v = (z0 - z1) / long * wide / 2, (x1 - x0) / long * wide / 2
    return [(x0 - u, z0 - v), (x1 - u, z1 - v), (x1 + u, z1 + v), (x0 + u, z0 + v)]


def laid(outline, x=0.0, z=0.0, degrees=0.0, size=1.0, flip=1):
    """The same outline turned, resized and moved. `flip` -1 mirrors it."""
    a = math.radians(degrees)
    return [(x + size * (flip * u * math.cos(a) - v * math.sin(a)), z + size * (flip * u * math.sin(a) + v * math.cos(a))) for u, v in outline]


def accents(town):
    return [town.colours[name] for name in town.paint]


def faded(wall, colour, share=FADED):
    return mix(wall, colour, share)


# ---- by the water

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
    yield disc(0.50, 16), white, 0
    for k in range(4):
        angles = [math.pi * (k / 2 + 0.25) + side for side in (-0.24, 0.24)]
        yield [(r * math.cos(a), r * math.sin(a)) for r, a in ((0.27, angles[0]), (0.50, angles[0]), (0.50, angles[1]), (0.27, angles[1]))], strong, 1
    yield disc(0.27, 12), shade(wall, 0.90), 2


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


# ---- at home and at work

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


def wheat(wall, town, numbers):
    """Three painted ears."""
    gold, green = faded(wall, town.colours['yellow'], 0.75), faded(wall, town.colours['leaf'], 0.7)
    for x, degrees, top in ((-0.10, 17, 0.38), (0.0, 0, 0.50), (0.10, -17, 0.38)):
        yield laid(rectangle(-0.014, 0.014, -0.72, top - 0.40), x * 0.4, 0, degrees), green, 0
        for k in range(4):
            for side in (-1, 1):
                yield laid(LEAF, *laid([(0, top - 0.42 + 0.12 * k)], x * 0.4, 0, degrees)[0], degrees + 90 - 38 * side, 0.34), gold, 1
        yield laid(LEAF, *laid([(0, top + 0.06)], x * 0.4, 0, degrees)[0], degrees + 90, 0.32), gold, 1
    yield rectangle(-0.13, 0.13, -0.50, -0.42), faded(wall, accents(town)[0], 0.8), 2


def plates(wall, town, numbers):
    """Somebody's best, hung up to be seen."""
    for i, (x, z, radius) in enumerate(((-0.46, 0.06, 0.30), (0.08, 0.30, 0.24), (0.10, -0.28, 0.28), (0.56, 0.04, 0.22))):
        strong, white = accents(town)[i % 3], town.colours['white']
        yield disc(radius, 9, x, z), strong if i % 2 else white, 0
        yield disc(radius * 0.74, 8, x, z), white if i % 2 else strong, 1
        yield star((5, 4, 6)[i % 3], radius * 0.56, radius * 0.24, x, z), strong if i % 2 else white, 2


def shelf(wall, town, numbers):
    """Two boards of jars."""
    shown = [*accents(town), town.colours['white'], town.colours['yellow']]
    for row, z in enumerate((0.02, -0.52)):
        x = -0.58
        while x < 0.58:
            half, tall = numbers.uniform(0.12, 0.18), numbers.uniform(0.28, 0.42)
            jar = [(-0.55, 0), (0.55, 0), (1.0, 0.42), (0.45, 0.80), (0.6, 1.0), (-0.6, 1.0), (-0.45, 0.80), (-1.0, 0.42)]
            yield [(x + half + u * half, z + v * tall) for u, v in jar], shown[(numbers.randrange(5) + row) % 5], 0
            x += 2 * half + numbers.uniform(0.05, 0.12)
        yield rectangle(-0.70, 0.70, z - 0.06, z), town.colours['crate2'], 1


def sundial(wall, town, numbers):
    """Hours round a pointer."""
    strong, white = accents(town)[0], town.colours['white']
    yield disc(0.58, 16), strong, 0
    yield disc(0.50, 16), mix(white, wall, 0.3), 1
    for k in range(9):
        a = math.pi * (1 + k / 8)
        yield strip(0.36 * math.cos(a), 0.12 + 0.36 * math.sin(a), 0.47 * math.cos(a), 0.10 + 0.47 * math.sin(a), 0.035), strong, 2
    yield star(8, 0.16, 0.08, 0, 0.12), town.colours['yellow'], 2
    yield [(-0.02, 0.12), (0.13, -0.30), (0.05, 0.14)], shade(wall, 0.55), 3


def rug(wall, town, numbers):
    """Woven, on a rod, with a fringe."""
    first, second, third = accents(town)
    white, yellow = town.colours['white'], town.colours['yellow']
    yield rectangle(-0.62, 0.62, 0.70, 0.75), town.colours['crate2'], 1
    yield rectangle(-0.52, 0.52, -0.62, 0.72), first, 0
    for z in (-0.56, 0.56):
        yield rectangle(-0.52, 0.52, z - 0.05, z + 0.05), white, 1
    yield [(0, -0.44), (0.42, 0), (0, 0.44), (-0.42, 0)], second, 1
    yield star(8, 0.30, 0.15), yellow, 2
    yield disc(0.10, 8), third, 3
    for k in range(6):
        x = -0.52 + (k + 0.5) * 1.04 / 6
        yield [(x - 0.06, -0.62), (x, -0.74), (x + 0.06, -0.62)], white, 0


# ---- what grows, and who lives there

def trellis(wall, town, numbers):
    """Slats with a flowering climber."""
    wood = mix(town.colours['crate2'], wall, 0.25)
    for x in (-0.66, -0.22, 0.22, 0.66):
        yield rectangle(x - 0.022, x + 0.022, -0.74, 0.72), wood, 0
    for z in (-0.46, 0.02, 0.50):
        yield rectangle(-0.78, 0.78, z - 0.022, z + 0.022), shade(wood, 1.08), 1
    for k in range(17):
        up = (k + 0.5) / 17
        x, z = 0.60 * math.sin(k * 2.4) * (0.35 + 0.65 * up), -0.56 + 1.00 * up
        shown = shade(town.colours[('leaf', 'leaf2', 'leaf3')[k % 3]], numbers.uniform(0.92, 1.08))
        yield laid(LEAF, x, z, numbers.uniform(-70, 60) if x < 0 else numbers.uniform(120, 250), 0.62), shown, 2 + k % 2
    for k in range(5):
        x, z = 0.50 * math.sin(k * 2.1 + 1), -0.36 + 0.24 * k
        yield star(5, 0.115, 0.06, x, z), town.colours[('pink', 'pink2')[k % 2]], 4
        yield disc(0.035, 5, x, z), town.colours['yellow'], 5


def sunflower(wall, town, numbers):
    """Painted, taller than a child."""
    green, gold = faded(wall, town.colours['leaf'], 0.75), faded(wall, town.colours['yellow'], 0.85)
    yield [(-0.02, -0.76), (0.03, -0.76), (0.05, 0.2), (0.0, 0.2)], green, 0
    for x, z, degrees, size in ((0.0, -0.46, 22, 0.50), (0.02, -0.26, 152, 0.46)):
        yield laid(LEAF, x, z, degrees, size * 1.5), green, 0
    yield star(14, 0.42, 0.27, 0.03, 0.32), gold, 1
    yield disc(0.20, 10, 0.03, 0.32), faded(wall, shade(town.colours['leaf3'], 0.6), 0.8), 2


def birds(wall, town, numbers):
    """Swallows that somebody has painted, on their way south."""
    first, second, _ = accents(town)
    flip = numbers.choice((-1, 1))
    for i, (x, z, size) in enumerate(((0.50, 0.36, 0.42), (-0.02, 0.08, 0.34), (-0.44, 0.40, 0.26), (0.42, -0.34, 0.30), (-0.50, -0.30, 0.24))):
        shown = faded(wall, (first, second)[i % 2], 0.62)
        for shape in ([(0.46, 0.06), (0.30, 0.16), (-0.20, 0.02), (-0.62, 0.20), (-0.40, -0.02), (-0.62, -0.16), (-0.14, -0.08), (0.30, -0.02)],
                      [(0.20, 0.08), (0.02, 0.06), (-0.36, 0.66)], [(0.22, 0.0), (0.04, 0.0), (-0.10, -0.56)]):
            yield laid(shape, x * flip, z, 14 * flip, size, flip), shown, 0


def cat(wall, town, numbers):
    """A painted cat that watches the street."""
    shown, flip = faded(wall, accents(town)[2], 0.7), numbers.choice((-1, 1))
    body = [(-0.26, -0.60), (0.20, -0.60), (0.24, -0.20), (0.14, 0.10), (0.17, 0.34), (0.14, 0.56), (0.05, 0.44), (-0.07, 0.44), (-0.16, 0.56), (-0.18, 0.32), (-0.12, 0.10), (-0.28, -0.20)]
    yield laid(body, flip=flip), shown, 0
    yield laid([(0.16, -0.60), (0.46, -0.58), (0.56, -0.34), (0.50, -0.10), (0.44, -0.12), (0.46, -0.34), (0.40, -0.48), (0.16, -0.50)], flip=flip), shown, 0
    for x in (-0.08, 0.06):
        yield laid(disc(0.030, 6, x, 0.32), flip=flip), town.colours['yellow'], 1


def ivy(wall, town, numbers):
    """Hangs down from above in three strands."""
    for x, long in ((-0.26, 1.0), (0.02, 1.42), (0.28, 0.78)):
        yield strip(x, 0.74, x + 0.03, 0.74 - long, 0.02), shade(town.colours['leaf3'], 0.62), 0
        count = round(long / 0.16)
        for k in range(count):
            side, size = (-1, 1)[k % 2], 0.56 * (1 - 0.4 * k / count)
            shown = shade(town.colours[numbers.choice(('leaf', 'leaf2', 'leaf3'))], numbers.uniform(0.9, 1.1))
            yield laid(LEAF, x, 0.74 - long * k / count, -38 * side, size, side), shown, 1 + k % 2


# ---- of the desert and its sky

def palm(wall, town, numbers):
    """Painted, with the moon beside it."""
    for coat, (colour, shape) in enumerate(MOTIFS['palm']):
        yield laid(shape, -0.08, 0.0, 0, 0.94), faded(wall, accents(town)[0], (0.7, 0.45)[colour]), coat % 2
    yield disc(0.13, 10, 0.52, 0.50), faded(wall, town.colours['yellow'], 0.8), 0


def camel(wall, town, numbers):
    """Painted, with its load."""
    first, second, _ = accents(town)
    shown, flip = faded(wall, first, 0.62), numbers.choice((-1, 1))
    body = [(-0.50, -0.06), (0.26, -0.08), (0.42, 0.02), (0.52, 0.26), (0.56, 0.46), (0.78, 0.40), (0.80, 0.50), (0.60, 0.62), (0.46, 0.56), (0.38, 0.24), (0.24, 0.20), (0.06, 0.50),
            (-0.16, 0.50), (-0.34, 0.22), (-0.54, 0.16), (-0.62, -0.14)]
    yield laid(body, flip=flip), shown, 0
    for x, lean in ((-0.48, -0.05), (-0.32, 0.04), (0.12, -0.04), (0.28, 0.05)):
        yield laid([(x - 0.05, 0.0), (x + 0.05, 0.0), (x + lean + 0.03, -0.62), (x + lean - 0.03, -0.62)], flip=flip), shade(shown, 0.94 + 0.1 * (lean > 0)), 0
    yield laid([(-0.30, 0.02), (0.20, 0.02), (0.12, 0.44), (-0.22, 0.44)], flip=flip), faded(wall, second, 0.8), 1
    yield laid([(-0.28, 0.14), (0.18, 0.14), (0.165, 0.22), (-0.265, 0.22)], flip=flip), faded(wall, town.colours['yellow'], 0.8), 2


def chart(wall, town, numbers):
    """Paper with a part of the sky, pinned up by somebody who looks for it."""
    night, white, yellow = mix(accents(town)[1], (0.12, 0.14, 0.30), 0.45), town.colours['white'], town.colours['yellow']
    yield rectangle(-0.78, 0.78, -0.56, 0.56), white, 0
    yield rectangle(-0.70, 0.70, -0.48, 0.48), night, 1
    places = [(-0.54, 0.28), (-0.28, 0.18), (-0.06, 0.02), (0.12, -0.14), (0.20, -0.36), (0.50, -0.30), (0.46, -0.04)]
    for a, b in zip(places, places[1:] + places[3:4]):
        yield strip(*a, *b, 0.014), mix(night, white, 0.5), 2
    for i, (x, z) in enumerate(places):
        yield star(4, 0.09 if i % 3 else 0.13, 0.035, x, z), yellow, 3
    yield disc(0.15, 12, 0.42, 0.26), white, 2
    yield disc(0.13, 12, 0.47, 0.28), night, 3


def moons(wall, town, numbers):
    """A month in five pictures."""
    pale, dark = town.colours['white'], mix(accents(town)[1], wall, 0.25)
    for k in range(5):
        x, radius = -0.76 + 0.38 * k, 0.16
        yield disc(radius, 10, x, 0), dark, 0
        lit = [(x + radius * 0.86 * math.sin(a), radius * 0.86 * math.cos(a)) for a in (math.pi * i / 6 for i in range(7))]
        inner = (-0.5, 0.1, 0.86, 0.1, -0.5)[k]                        # how far the light reaches over the middle
        edge = [(x - radius * inner * math.sin(a), radius * 0.86 * math.cos(a)) for a in (math.pi * i / 6 for i in range(5, 0, -1))]
        yield laid(lit + edge, 0, 0) if k < 3 else [(2 * x - u, v) for u, v in lit + edge], pale, 1


def telescope(wall, town, numbers):
    """Painted over the door of somebody who builds them."""
    first, second, _ = accents(town)
    for x in (-0.34, 0.0, 0.34):
        yield strip(x * 0.2, 0.02, x, -0.66, 0.05), faded(wall, first, 0.6), 0
    yield laid([(-0.52, -0.07), (0.10, -0.09), (0.10, 0.09), (-0.52, 0.07)], 0, 0.12, 28), faded(wall, second, 0.7), 1
    yield laid([(0.10, -0.12), (0.62, -0.14), (0.62, 0.14), (0.10, 0.12)], 0, 0.12, 28), faded(wall, first, 0.8), 1
    yield laid(rectangle(0.56, 0.66, -0.16, 0.16), 0, 0.12, 28), faded(wall, town.colours['yellow'], 0.85), 2
    for x, z, size in ((-0.50, 0.52, 0.14), (-0.14, 0.62, 0.09), (0.66, -0.10, 0.10)):
        yield star(4, size, size * 0.36, x, z), faded(wall, town.colours['yellow'], 0.85), 0


def scrolls(wall, town, numbers):
    """Three sheets of somebody's best writing."""
    for x, low, ink in zip((-0.44, 0.0, 0.44), (-0.50, -0.66, -0.42), accents(town)):
        yield rectangle(x - 0.17, x + 0.17, low, 0.64), town.colours['white'], 0
        for z in (low, 0.64):
            yield rectangle(x - 0.20, x + 0.20, z - 0.03, z + 0.03), ink, 1
        for column in (-0.08, 0.0, 0.08):
            yield strip(x + column, low + 0.10 + numbers.uniform(0, 0.3), x + column, 0.52, 0.026), mix(town.colours['white'], ink, 0.7), 1


# ---- where plaster has come off

def hole(half, tall, numbers):
    """A crooked outline."""
    reach = [numbers.uniform(0.74, 1.0) for _ in range(7)]
    return [(math.cos(2 * math.pi * (k + 0.3) / 7) * half * far, math.sin(2 * math.pi * (k + 0.3) / 7) * tall * far) for k, far in enumerate(reach)]


def is_inside(outline, x, z):
    return all((x1 - x0) * (z - z0) > (z1 - z0) * (x - x0) for (x0, z0), (x1, z1) in zip(outline, outline[1:] + outline[:1]))


def bricks(wall, town, numbers):
    """Whole ones in their mortar, as far as the plaster lets one see them."""
    wide, high = 0.80, 0.56
    outline, clay = hole(wide, high, numbers), town.colours['brick']
    yield outline, shade(wall, 0.52), 0
    inner = [(x + 0.009, z - 0.016) for x, z in outline]                  # the edge throws a shadow at its top
    yield inner, shade(wall, 0.80), 1
    for row in range(math.floor(-high / BED), math.ceil(high / BED)):
        x = -wide - BRICK * (0.5 * (row % 2) + 0.3)
        while x < wide:
            x0, x1, z0, z1 = x + MORTAR, x + BRICK - MORTAR, row * BED + MORTAR / 2, (row + 1) * BED - MORTAR / 2
            x += BRICK
            ends = [u for u in (x0 + (x1 - x0) * k / 6 for k in range(7)) if is_inside(inner, u, z0) and is_inside(inner, u, z1)]
            if ends and ends[-1] - ends[0] > 0.07:                       # one that the plaster half covers is shorter
                yield rectangle(ends[0], ends[-1], z0, z1), shade(mix(wall, clay, 0.62), numbers.uniform(0.84, 1.02)), 2


PIECES = {
    'net': Piece(net, 0.92, 0.62), 'buoys': Piece(buoys, 0.60, 0.82), 'oars': Piece(oars, 0.62, 0.76), 'lifebelt': Piece(lifebelt, 0.50, 0.50),
    'flags': Piece(flags, 0.92, 0.32), 'whale': Piece(whale, 0.98, 0.58, False), 'ship': Piece(ship, 0.86, 0.70, False),
    'slate': Piece(slate, 0.42, 0.62), 'wheat': Piece(wheat, 0.36, 0.76, False), 'plates': Piece(plates, 0.80, 0.60), 'shelf': Piece(shelf, 0.72, 0.60),
    'sundial': Piece(sundial, 0.58, 0.58), 'rug': Piece(rug, 0.62, 0.76),
    'trellis': Piece(trellis, 0.80, 0.78), 'sunflower': Piece(sunflower, 0.48, 0.78, False), 'birds': Piece(birds, 0.84, 0.68, False), 'cat': Piece(cat, 0.56, 0.60, False),
    'ivy': Piece(ivy, 0.56, 0.76), 'palm': Piece(palm, 0.72, 0.78, False), 'camel': Piece(camel, 0.84, 0.66, False), 'chart': Piece(chart, 0.78, 0.56),
    'moons': Piece(moons, 0.92, 0.18), 'telescope': Piece(telescope, 0.72, 0.70, False), 'scrolls': Piece(scrolls, 0.66, 0.70), 'bricks': Piece(bricks, 0.80, 0.56, False)}
ANYWHERE = ('trellis', 'birds', 'plates', 'bricks', 'sunflower', 'shelf', 'cat', 'ivy', 'wheat', 'sundial')         # for towns whose streets have nothing of their own
SMALLEST, LARGEST = 0.70, 1.15                         # of a piece's own size


def size_in(name, half, tall):
    """How large a piece can be in a room that reaches `half` metres to both sides and `tall` up and down; 0 where it would be too small."""
    size = min(LARGEST, half / PIECES[name].half, tall / PIECES[name].tall)
    return size if size >= SMALLEST else 0.0


def choose(town, names, half, tall, place, numbers):
    """One of these pieces that fits into a room and hangs nowhere near, with its size, or nothing."""
    names = list(names)
    numbers.shuffle(names)
    for name in names:
        size = size_in(name, half, tall)
        if size and town.is_new(name, place):
            return name, size
    return None, 0.0


def find(name, size, wall, town, numbers):
    """The shapes of a piece on a wall of a colour. What hangs there throws a shadow on it."""
    piece = PIECES[name]
    shapes = [([(x * size, z * size) for x, z in (outline if turns_left(outline) else outline[::-1])], colour, coat)
              for outline, colour, coat in piece.draw(wall, town, numbers)]
    for outline, _, coat in shapes if piece.hangs else ():
        if coat == 0:
            yield [(x + SHADOW[0], z + SHADOW[1]) for x, z in outline], shade(wall, 0.78), 0
    for outline, colour, coat in shapes:
        yield outline, colour, coat + piece.hangs
