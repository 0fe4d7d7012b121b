"""What Fernhall's walls show: what grows there, and what gardeners know about it."""
import math

from kit import mix, shade

from levels.parts.emblems import disc, star
from levels.parts.painters.strokes import LEAF, Piece, accents, faded, hole, laid, oval, rectangle, strip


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


def ivy(wall, town, numbers):
    """Hangs down from above in three strands."""
    for x, long in ((-0.26, 1.0), (0.02, 1.42), (0.28, 0.78)):
        yield strip(x, 0.74, x + 0.03, 0.74 - long, 0.02), shade(town.colours['leaf3'], 0.62), 0
        count = round(long / 0.16)
        for k in range(count):
            side, size = (-1, 1)[k % 2], 0.56 * (1 - 0.4 * k / count)
            shown = shade(town.colours[numbers.choice(('leaf', 'leaf2', 'leaf3'))], numbers.uniform(0.9, 1.1))
            yield laid(LEAF, x, 0.74 - long * k / count, -38 * side, size, side), shown, 1 + k % 2


def sunflower(wall, town, numbers):
    """Painted years ago, taller than a child."""
    green, gold = faded(wall, town.colours['leaf']), faded(wall, town.colours['yellow'])
    yield [(-0.02, -0.76), (0.03, -0.76), (0.05, 0.2), (0.0, 0.2)], green, 0
    for x, z, degrees, size in ((0.0, -0.46, 22, 0.50), (0.02, -0.26, 152, 0.46)):
        yield laid(LEAF, x, z, degrees, size * 1.5), green, 0
    yield star(14, 0.42, 0.27, 0.03, 0.32), gold, 1
    yield disc(0.20, 10, 0.03, 0.32), faded(wall, shade(town.colours['leaf3'], 0.6)), 2
    yield from flakes(wall, ((-0.22, 0.50), (0.30, 0.16), (0.10, -0.24)), numbers)


def pressed(wall, town, numbers):
    """Three leaves, pressed and framed."""
    for x, kind, colour in zip((-0.56, 0.0, 0.56), (0, 1, 2), ('leaf3', 'leaf', 'leaf2')):
        green = shade(town.colours[colour], 0.9)
        yield rectangle(x - 0.24, x + 0.24, -0.36, 0.36), town.colours['crate2'], 0
        yield rectangle(x - 0.20, x + 0.20, -0.32, 0.32), town.colours['white'], 1
        yield strip(x, -0.25, x, 0.20, 0.014), green, 2
        if kind == 1:
            yield [(x, -0.14), (x + 0.17, 0.04), (x + 0.12, 0.20), (x + 0.02, 0.14), (x - 0.02, 0.14), (x - 0.12, 0.20), (x - 0.17, 0.04)], green, 2
            continue
        for k in range(5):
            for side in (-1, 1):
                yield laid(LEAF, x, -0.16 + 0.085 * k, 90 - side * (62, 48)[kind // 2], (0.30 - 0.035 * k, 0.24 - 0.02 * k)[kind // 2]), green, 2


def seeds(wall, town, numbers):
    """A chart of what is sown in which month."""
    white, ink = town.colours['white'], accents(town)
    yield rectangle(-0.72, 0.72, -0.52, 0.52), town.colours['crate2'], 0
    yield rectangle(-0.68, 0.68, -0.48, 0.48), white, 1
    for row in range(2):
        for column in range(4):
            x, z = -0.50 + 0.335 * column, 0.24 - 0.47 * row
            shown = mix(town.colours[('brick', 'leaf', 'yellow', 'leaf3')[(row + column) % 4]], white, 0.1)
            seed = (disc(0.085, 8, x, z), laid(LEAF, x - 0.10, z, 0, 0.36), [(x, z - 0.11), (x + 0.09, z), (x, z + 0.12), (x - 0.09, z)], oval(0.055, 0.11, 8, x, z))[(column + 2 * row) % 4]
            yield seed, shown, 2
            yield rectangle(x - 0.10, x + numbers.uniform(0.02, 0.10), z - 0.20, z - 0.175), mix(white, ink[row], 0.6), 2


def tools(wall, town, numbers):
    """Spade, rake and fork on their hooks."""
    steel, wood = mix(town.colours['iron'], town.colours['white'], 0.35), town.colours['crate']
    yield rectangle(-0.66, 0.66, 0.50, 0.58), town.colours['crate2'], 0
    for x in (-0.44, 0.0, 0.44):
        yield rectangle(x - 0.018, x + 0.018, -0.36, 0.66), wood, 1
    yield [(-0.57, -0.38), (-0.55, -0.62), (-0.44, -0.74), (-0.33, -0.62), (-0.31, -0.38)], steel, 2
    yield rectangle(-0.20, 0.20, -0.44, -0.37), steel, 2
    for k in range(6):
        yield rectangle(-0.19 + 0.068 * k, -0.165 + 0.068 * k, -0.60, -0.42), steel, 2
    yield rectangle(0.32, 0.56, -0.42, -0.36), steel, 2
    for x in (0.335, 0.43, 0.525):
        yield rectangle(x - 0.015, x + 0.02, -0.74, -0.40), steel, 2


def butterflies(wall, town, numbers):
    """Painted years ago, as large as cats."""
    for i, (x, z, size, degrees) in enumerate(((-0.34, 0.20, 0.60, 18), (0.34, -0.22, 0.66, -14))):
        shown = faded(wall, accents(town)[i], 0.42)
        for side in (-1, 1):
            yield laid([(0.04, 0.0), (0.30, 0.10), (0.62, 0.44), (0.50, 0.62), (0.22, 0.52)], x, z, degrees, size, side), shown, 0
            yield laid([(0.04, 0.0), (0.14, -0.36), (0.34, -0.46), (0.50, -0.26), (0.34, 0.04)], x, z, degrees, size, side), shade(shown, 0.93), 0
        yield laid(rectangle(-0.03, 0.03, -0.34, 0.34), x, z, degrees, size), shade(shown, 0.8), 1
    yield from flakes(wall, ((-0.52, 0.40), (-0.16, 0.30), (0.20, -0.02), (0.50, -0.36)), numbers)


def flakes(wall, places, numbers):
    """Where the paint has come off."""
    for x, z in places:
        yield laid(hole(0.075, 0.05, numbers), x, z, numbers.uniform(0, 180)), wall, 3


PIECES = {
    'trellis': Piece(trellis, 0.80, 0.78), 'ivy': Piece(ivy, 0.56, 0.76), 'sunflower': Piece(sunflower, 0.48, 0.78, False),
    'pressed': Piece(pressed, 0.82, 0.38), 'seeds': Piece(seeds, 0.74, 0.54), 'tools': Piece(tools, 0.68, 0.76),
    'butterflies': Piece(butterflies, 0.80, 0.72, False)}
