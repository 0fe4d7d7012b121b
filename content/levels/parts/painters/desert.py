"""What Starwell's walls show: stars and what measures them, and what caravans bring."""
import math

from kit import mix, shade

from levels.parts.emblems import MOTIFS, disc, star
from levels.parts.painters.strokes import COMMON, Piece, accents, clipped, faded, laid, oval, rectangle, strip, swell
from levels.scene import shines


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


def astrolabe(wall, town, numbers):
    """Brass, as large as a shield: it measures how high a star stands."""
    brass, dark = town.colours['brass'], shade(town.colours['brass'], 0.62)
    yield disc(0.60, 18), dark, 0
    yield disc(0.55, 18), brass, 1
    yield disc(0.43, 16), faded(wall, accents(town)[1], 0.8), 2
    for k in range(12):
        a = math.pi * k / 6
        yield strip(0.46 * math.cos(a), 0.46 * math.sin(a), 0.53 * math.cos(a), 0.53 * math.sin(a), 0.022), dark, 2
    yield oval(0.27, 0.27, 14, 0.0, 0.10), brass, 3
    yield oval(0.22, 0.22, 12, 0.0, 0.11), faded(wall, accents(town)[1], 0.8), 4
    yield laid([(-0.52, -0.022), (0.0, -0.045), (0.52, -0.022), (0.52, 0.022), (0.0, 0.045), (-0.52, 0.022)], 0, 0, 34), shade(brass, 1.16), 5
    yield disc(0.06, 7), dark, 6
    yield [(-0.07, 0.58), (0.07, 0.58), (0.04, 0.70), (-0.04, 0.70)], dark, 0


def second_coat(wall, trim, left, right, low, high):
    """With shoulders like the town's gates, in the hue of the trim as bright as it can be, and three rows of dunes in it."""
    cut, bright = min(0.34, 0.3 * (right - left)), tuple(0.92 * channel / max(trim[:3]) for channel in trim[:3])
    yield [(left, low), (right, low), (right, high - cut), (right - cut, high), (left + cut, high), (left, high - cut)], mix(wall, bright, 0.16)
    for height, often, share, lightness in ((0.80, 0.8, 0.34, 0.94), (0.54, 0.6, 0.50, 0.88), (0.26, 1.1, 0.66, 0.82)):
        yield swell(left, right, low, high, height, often), shade(mix(wall, bright, share), lightness)


ARCHER = ((-0.70, -0.46), (-0.44, -0.12), (-0.10, 0.02), (0.22, 0.34), (0.10, 0.62), (0.62, 0.30), (0.44, -0.10), (0.72, -0.40), (-0.16, -0.56))        # its stars
ARCHER_LINES = ((0, 1), (1, 2), (2, 3), (3, 4), (3, 5), (5, 6), (6, 2), (6, 7), (1, 8))


def archer(wall, town, numbers):
    """Somebody has painted the stars that stand over the town, and joined them."""
    gold, line, flip = faded(wall, town.colours['yellow'], 0.9), faded(wall, accents(town)[1], 0.45), numbers.choice((-1, 1))
    for a, b in ARCHER_LINES:
        yield laid(strip(*ARCHER[a], *ARCHER[b], 0.020), flip=flip), line, 0
    for i, (x, z) in enumerate(ARCHER):
        yield laid(star(4 if i % 3 else 8, 0.13 if i % 3 else 0.17, 0.05 if i % 3 else 0.08, x, z), flip=flip), gold, 1


def comet(wall, town, numbers):
    """Painted in the year it came."""
    first, second, third = accents(town)
    flip = numbers.choice((-1, 1))
    for colour, top, low, far in ((first, 0.20, 0.06, 0.76), (third, 0.06, -0.08, 0.92), (second, -0.08, -0.20, 0.70)):
        yield laid([(0.40, low), (0.40, top), (-far, top * 2.1 + 0.10), (-far * 0.90, (top + low) * 1.05 + 0.05), (-far, low * 2.1)][::-1], 0, 0, -24, 1, flip), faded(wall, colour, 0.6), 0
    yield laid(star(8, 0.34, 0.19, 0.44, 0.0), 0, 0, -24, 1, flip), faded(wall, town.colours['yellow'], 0.9), 1


def orbits(wall, town, numbers):
    """Painted: what goes round the sun, and how far out."""
    first, second, third = accents(town)
    for k, (far, size, colour) in enumerate(((0.26, 0.055, second), (0.44, 0.085, first), (0.63, 0.070, third))):
        ring = oval(far, far, 20)
        for a, b in zip(ring, ring[1:] + ring[:1]):
            yield strip(*a, *b, 0.016), faded(wall, second, 0.45), 0
        turn = numbers.uniform(0.2, 1.4) + 2.1 * k
        yield disc(size, 9, far * math.cos(turn), far * math.sin(turn)), faded(wall, colour, 0.85), 1
    yield star(8, 0.15, 0.09), faded(wall, town.colours['yellow'], 0.9), 1


def eclipse(wall, town, numbers):
    """Painted by somebody who saw it."""
    flip, yellow = numbers.choice((-1, 1)), town.colours['yellow']
    yield star(12, 0.64, 0.46), faded(wall, yellow, 0.45), 0
    yield disc(0.40, 16), faded(wall, yellow, 0.9), 1
    yield disc(0.36, 16, 0.09 * flip, 0.06), faded(wall, accents(town)[1], 0.8), 2


def lattice(wall, town, numbers):
    """A carved screen with somebody's lamp behind it."""
    wood, glow, screen = town.colours['wood2'], shines(town.colours['glass']), [(-0.40, -0.64), (0.40, -0.64), (0.40, 0.26), (0.26, 0.50), (0, 0.62), (-0.26, 0.50), (-0.40, 0.26)]
    yield [(1.17 * x, 1.10 * z) for x, z in screen], town.colours['stone3'], 0
    yield screen, glow, 1
    for k in range(-3, 4):
        for side in (-1, 1):
            yield clipped(strip(0.26 * k - 0.7 * side, -0.7, 0.26 * k + 0.7 * side, 0.7, 0.055), screen), wood, 2
    yield disc(0.21, 8), wood, 3
    yield star(8, 0.17, 0.08), glow, 4


def lamp(wall, town, numbers):
    """A star of brass and glass on its chain."""
    brass = town.colours['brass']
    yield rectangle(-0.06, 0.06, 0.64, 0.72), shade(brass, 0.7), 0
    yield strip(0, 0.30, 0, 0.66, 0.022), shade(brass, 0.7), 1
    yield star(8, 0.42, 0.24, 0, -0.10), shade(brass, 0.78), 1
    yield star(8, 0.33, 0.18, 0, -0.10), shines(town.colours['glass2']), 2
    yield disc(0.09, 8, 0, -0.10), brass, 3
    yield [(-0.05, -0.50), (0, -0.70), (0.05, -0.50)], brass, 0


def adobe(wall, town, numbers):
    """A few blocks of sun-dried clay that the plaster has let go."""
    clay = mix(wall, town.colours['brick'], 0.75)
    for row, ends in enumerate(((-0.30, 0.52), (-0.66, 0.70), (-0.74, 0.36), (-0.34, 0.62))):
        z, x = -0.38 + 0.19 * row, ends[0]
        while x < ends[1] - 0.1:
            long = numbers.uniform(0.30, 0.42)
            yield rectangle(x, min(ends[1], x + long) - 0.016, z, z + 0.174), shade(clay, numbers.uniform(0.86, 1.02)), 0
            x += long


PIECES = {
    'palm': Piece(palm, 0.72, 0.78, False), 'camel': Piece(camel, 0.84, 0.66, False), 'rug': Piece(rug, 0.62, 0.76), 'shelf': Piece(shelf, 0.72, 0.60),
    'chart': Piece(chart, 0.78, 0.56), 'moons': Piece(moons, 0.92, 0.18), 'telescope': Piece(telescope, 0.72, 0.70, False),
    'sundial': Piece(sundial, 0.58, 0.58), 'astrolabe': Piece(astrolabe, 0.60, 0.70), 'archer': Piece(archer, 0.86, 0.78, False),
    'comet': Piece(comet, 0.92, 0.66, False), 'orbits': Piece(orbits, 0.66, 0.66, False), 'eclipse': Piece(eclipse, 0.64, 0.64, False),
    'lattice': Piece(lattice, 0.48, 0.72), 'lamp': Piece(lamp, 0.42, 0.74), 'adobe': Piece(adobe, 0.74, 0.38, False, COMMON)}
