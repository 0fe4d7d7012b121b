"""What Lampwater's walls show: everything that can be made of paper."""
import math

from kit import mix, shade

from levels.parts.emblems import disc, star
from levels.parts.painters.strokes import Piece, accents, faded, laid, limb, oval, rectangle, strip

def scrolls(wall, town, numbers):
    """Three sheets of somebody's best writing."""
    for x, low, ink in zip((-0.44, 0.0, 0.44), (-0.50, -0.66, -0.42), accents(town)):
        yield rectangle(x - 0.17, x + 0.17, low, 0.64), town.colours['white'], 0
        for z in (low, 0.64):
            yield rectangle(x - 0.20, x + 0.20, z - 0.03, z + 0.03), ink, 1
        for column in (-0.08, 0.0, 0.08):
            yield strip(x + column, low + 0.10 + numbers.uniform(0, 0.3), x + column, 0.52, 0.026), mix(town.colours['white'], ink, 0.7), 1


def fans(wall, town, numbers):
    """Two, open, with a painted edge."""
    for x, z, degrees, size, colour, coat in ((-0.26, -0.36, 14, 0.74, accents(town)[2], 0), (0.30, -0.42, -12, 0.62, accents(town)[0], 3)):
        angles = [math.radians(20 + 140 * i / 8) for i in range(9)]
        pale = mix(colour, town.colours['white'], 0.72)

        def part(inner, outer, first=0, last=8):
            return laid([(outer * math.cos(a), outer * math.sin(a)) for a in angles[first:last + 1]] + [(inner * math.cos(a), inner * math.sin(a)) for a in angles[first:last + 1][::-1]],
                        x, z, degrees, size)
        yield part(0.30, 1.0), pale, coat
        yield part(0.80, 1.0), colour, coat + 1
        for k in (0, 2, 4, 6):
            yield part(0.30, 0.80, k, k + 1), shade(pale, 0.92), coat + 1
        for a in angles[::2]:
            yield laid(strip(0.02 * math.cos(a), 0.02 * math.sin(a), 0.31 * math.cos(a), 0.31 * math.sin(a), 0.035), x, z, degrees, size), town.colours['crate2'], coat


def streamers(wall, town, numbers):
    """Carp of cloth on a pole, one for each child of the house."""
    flip, white = numbers.choice((-1, 1)), town.colours['white']
    yield strip(-0.72 * flip, -0.74, -0.72 * flip, 0.74, 0.035), town.colours['crate2'], 0
    for z, long, colour in zip((0.50, 0.08, -0.28), (1.30, 1.08, 0.82), accents(town)):
        body = [(0.0, -0.10), (0.14, -0.13), (0.62, -0.10), (0.82, -0.05), (1.0, -0.15), (0.93, 0.0), (1.0, 0.13), (0.82, 0.04), (0.62, 0.09), (0.14, 0.13), (0.0, 0.10)]

        def placed(shape):
            return laid([(-0.70 + u * long, z + v * long - 0.10 * u * long) for u, v in shape], flip=flip)
        yield placed(body), colour, 1
        yield placed([(0.23, -0.125), (0.27, -0.123), (0.27, 0.123), (0.23, 0.125)]), white, 2
        yield placed(disc(0.062, 7, 0.125, 0.025)), white, 2
        yield placed(disc(0.034, 6, 0.115, 0.025)), shade(colour, 0.4), 3
        for u in (0.34, 0.48, 0.62):
            yield placed([(u, -0.085), (u + 0.06, 0.0), (u, 0.085), (u - 0.035, 0.0)]), mix(colour, white, 0.55), 2


def branch(wall, town, numbers):
    """Painted: it flowers all year."""
    flip, wood = numbers.choice((-1, 1)), faded(wall, town.colours['bough'], 0.9)
    yield laid(limb([(-0.86, -0.44, 0.060), (-0.40, -0.16, 0.046), (0.06, -0.10, 0.034), (0.46, 0.20, 0.022), (0.80, 0.30, 0.008)]), flip=flip), wood, 0
    yield laid(limb([(-0.44, -0.18, 0.034), (-0.30, 0.16, 0.024), (0.0, 0.46, 0.008)]), flip=flip), wood, 0
    for i, (x, z, size) in enumerate(((-0.56, 0.02, 0.13), (-0.22, 0.22, 0.17), (0.04, 0.48, 0.12), (0.10, -0.26, 0.15), (0.28, 0.10, 0.14), (0.54, 0.34, 0.17), (0.76, 0.18, 0.11), (-0.12, -0.02, 0.10))):
        yield laid(star(5, size, size * 0.62, x, z), flip=flip), faded(wall, town.colours[('pink2', 'pink')[i % 2]], 0.85), 1
        yield laid(disc(size * 0.26, 5, x, z), flip=flip), town.colours['white'], 2


def parasol(wall, town, numbers):
    """Oiled paper, open to dry."""
    colour = accents(town)[numbers.randrange(3)]
    pale = mix(colour, town.colours['white'], 0.5)
    yield disc(0.60, 16), colour, 0
    for k in range(8):
        a, b = math.pi * k / 4, math.pi * (k + 0.5) / 4
        yield [(0, 0), (0.60 * math.cos(a), 0.60 * math.sin(a)), (0.60 * math.cos(b), 0.60 * math.sin(b))], pale, 1
    yield disc(0.20, 10), town.colours['white'], 2
    yield disc(0.07, 7), town.colours['crate2'], 3


def crane(wall, town, numbers):
    """Stands in painted reeds before the moon."""
    first, second, _ = accents(town)
    flip, white = numbers.choice((-1, 1)), town.colours['white']
    yield laid(disc(0.58, 18, 0.0, 0.12), flip=flip), faded(wall, mix(second, town.colours['yellow'], 0.5), 0.6), 0
    yield laid([(-0.56, -0.10), (-0.20, -0.26), (0.12, -0.18), (0.20, 0.02), (0.02, 0.12), (-0.26, 0.08)], flip=flip), white, 1
    yield laid([(-0.66, -0.22), (-0.30, -0.20), (-0.10, -0.02), (-0.40, 0.02)], flip=flip), faded(wall, second, 0.8), 2
    yield laid(limb([(0.12, -0.06, 0.070), (0.30, 0.10, 0.042), (0.20, 0.32, 0.034), (0.30, 0.50, 0.040)]), flip=flip), white, 1
    yield laid([(0.30, 0.46), (0.56, 0.42), (0.31, 0.54)], flip=flip), faded(wall, second, 0.9), 2
    yield laid(disc(0.045, 6, 0.28, 0.54), flip=flip), town.colours['pink'], 3
    for x in (-0.10, 0.02):
        yield laid(strip(x, -0.20, x + 0.02, -0.70, 0.022), flip=flip), faded(wall, second, 0.9), 1
    for x, top in ((-0.62, 0.0), (-0.50, -0.24), (0.44, -0.12), (0.58, 0.10), (0.68, -0.26)):
        yield laid([(x - 0.03, -0.70), (x + 0.03, -0.70), (x + 0.05, top)], flip=flip), faded(wall, first, 0.7), 0


def lamps(wall, town, numbers):
    """Paper lanterns of three makers, hung up to be chosen."""
    yield strip(-0.74, 0.60, 0.74, 0.60, 0.03), town.colours['crate2'], 0
    for x, z, half, tall, colour in zip((-0.46, 0.02, 0.48), (0.06, -0.12, 0.10), (0.20, 0.24, 0.16), (0.26, 0.24, 0.32), accents(town)):
        yield strip(x, z + tall, x, 0.60, 0.014), town.colours['crate2'], 0
        yield oval(half, tall, 10, x, z), mix(colour, town.colours['white'], 0.55), 1
        for k in (-0.5, 0.0, 0.5):
            reach = half * math.sqrt(1 - k * k) * 0.98
            yield strip(x - reach, z + k * tall, x + reach, z + k * tall, 0.016), colour, 2
        for end in (-1, 1):
            yield rectangle(x - half * 0.42, x + half * 0.42, z + end * tall - 0.03, z + end * tall + 0.03), shade(colour, 0.8), 2


def wishes(wall, town, numbers):
    """Small boards on which people have written what they hope for."""
    ink = accents(town)
    for z in (0.44, -0.10):
        yield strip(-0.74, z + 0.10, 0.74, z + 0.10, 0.026), town.colours['crate2'], 0
        for k in range(4):
            x, lean = -0.54 + 0.36 * k + numbers.uniform(-0.02, 0.02), numbers.uniform(-6, 6)
            yield laid([(-0.13, -0.32), (0.13, -0.32), (0.13, -0.04), (0.0, 0.06), (-0.13, -0.04)], x, z + 0.04, lean), mix(town.colours['crate'], town.colours['white'], 0.35 * (k % 2)), 1
            yield laid((disc(0.07, 7, 0, -0.16), star(5, 0.10, 0.05, 0, -0.17), rectangle(-0.07, 0.07, -0.20, -0.14))[numbers.randrange(3)], x, z + 0.04, lean), ink[numbers.randrange(3)], 2


PIECES = {
    'scrolls': Piece(scrolls, 0.66, 0.70), 'fans': Piece(fans, 0.94, 0.46), 'streamers': Piece(streamers, 0.76, 0.74),
    'branch': Piece(branch, 0.88, 0.62, False), 'parasol': Piece(parasol, 0.60, 0.60), 'crane': Piece(crane, 0.72, 0.70, False),
    'lamps': Piece(lamps, 0.76, 0.62), 'wishes': Piece(wishes, 0.76, 0.56)}
