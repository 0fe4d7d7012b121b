"""What one finds on a wall that one walks past: bricks where plaster has come off, cracks, ivy, tiles, grilles, and what people have painted there.

Every find is a list of (outline, colour, coat): corners along the wall and up, from its middle, and how many coats lie below. All of it is flat, so
it keeps its edges however near somebody stands. pipeline/cladding.py says where there is room for one.
"""
import math

from kit import mix, shade

from levels.parts.emblems import MOTIFS

BRICK, BED, MORTAR = 0.36, 0.155, 0.015            # metres: a brick with its joint, along and up, and half a joint


def rectangle(x0, x1, z0, z1):
    return [(x0, z0), (x1, z0), (x1, z1), (x0, z1)]


def hole(half, tall, numbers):
    """A crooked outline."""
    reach = [numbers.uniform(0.74, 1.0) for _ in range(7)]
    return [(math.cos(2 * math.pi * (k + 0.3) / 7) * half * far, math.sin(2 * math.pi * (k + 0.3) / 7) * tall * far) for k, far in enumerate(reach)]


def is_inside(outline, x, z):
    return all((x1 - x0) * (z - z0) > (z1 - z0) * (x - x0) for (x0, z0), (x1, z1) in zip(outline, outline[1:] + outline[:1]))


def bricks(wall, half, tall, numbers, town):
    """Plaster has come off, and behind it are bricks in their mortar."""
    wide, high = min(half, 0.62), min(tall, 0.46)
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


def crack(wall, half, tall, numbers, town):
    """Runs down the wall and forks."""
    steps, way, x = 5, numbers.choice((-1, 1)), 0.0
    line = []
    for k in range(steps + 1):
        line.append((x, tall - 2 * tall * k / steps))
        x += way * numbers.uniform(-0.05, 0.14)
    middle, dark = (line[0][0] + line[-1][0]) / 2, shade(wall, 0.56)
    line = [(max(-half, min(half, x - middle)), z) for x, z in line]
    wide = [0.002, 0.014, 0.010, 0.016, 0.008, 0.0015]
    yield [(x - w, z) for (x, z), w in zip(line, wide)] + [(x + w, z) for (x, z), w in zip(line[::-1], wide[::-1])], dark, 0
    for k, side in ((2, -way), (3, way)):
        (x, z), long = line[k], numbers.uniform(0.10, 0.20)
        yield [(x, z + 0.016), (x, z - 0.016), (max(-half, min(half, x + side * long)), z - long * 0.7)], dark, 0


def tiles(wall, half, tall, numbers, town):
    """Glazed ones, of which some are missing."""
    side = 0.21
    columns, rows = min(3, max(1, int(2 * half / side))), min(2, int(2 * tall / side))
    strong, pale = town.colours[numbers.choice(town.paint)], mix(wall, town.colours['white'], 0.7)
    for i in range(columns):
        for k in range(rows):
            x, z = (i - columns / 2) * side, (k - rows / 2) * side
            if numbers.random() < 0.9:
                yield rectangle(x + 0.008, x + side - 0.008, z + 0.008, z + side - 0.008), shade(strong if (i + k) % 2 else pale, numbers.uniform(0.93, 1.06)), 0


def painted(wall, half, tall, numbers, town):
    """A figure that somebody painted long ago: the wall shows through it."""
    size, strong = min(half, tall, 0.44), town.colours[numbers.choice(town.paint)]
    shown = [mix(wall, strong, 0.62), mix(wall, strong, 0.34), wall]
    for coat, (colour, shape) in enumerate(MOTIFS[numbers.choice(town.figures)]):
        yield [(x * size, z * size) for x, z in shape], shown[colour], coat


def grille(wall, half, tall, numbers, town):
    """Lets air under a floor, in a frame of stone."""
    yield rectangle(-0.21, 0.21, -0.17, 0.17), shade(wall, 1.12), 0
    for x in (-0.10, 0.0, 0.10):
        yield rectangle(x - 0.035, x + 0.035, -0.11, 0.11), shade(wall, 0.34), 1


def ivy(wall, half, tall, numbers, town):
    """Hangs down from above, with leaves on both sides of its stem."""
    long, lean = 2 * tall * numbers.uniform(0.7, 1.0), numbers.uniform(-0.06, 0.06)
    yield [(-0.012, tall), (lean - 0.004, tall - long), (lean + 0.004, tall - long), (0.012, tall)], shade(town.colours['leaf3'], 0.62), 0
    count = max(4, round(long / 0.17))
    for k in range(count):
        x, z = lean * k / count, tall - long * k / count
        side, size = (-1, 1)[k % 2], min(half, numbers.uniform(0.22, 0.34) * (1 - 0.35 * k / count))
        shown = shade(town.colours[numbers.choice(('leaf', 'leaf2', 'leaf3'))], numbers.uniform(0.9, 1.1))
        tip, drop = (x + side * size, z - 0.55 * size), 0.42 * size
        yield [(x, z), (x + side * 0.5 * size, z + 0.10 * size), tip], shade(shown, 1.12), 1
        yield [(x, z), tip, (x + side * 0.28 * size, z - 0.30 * size - drop * 0.5)], shade(shown, 0.82), 1


# How much room each needs, from its middle to its sides and to its top.
FINDS = ((bricks, 0.30, 0.26), (painted, 0.34, 0.34), (crack, 0.12, 0.42), (ivy, 0.20, 0.45), (tiles, 0.26, 0.26), (grille, 0.22, 0.20))


def find(wall, half, tall, numbers, town):
    """One thing for a free part of a wall, which reaches `half` metres to both sides of its middle and `tall` up and down. `wall` is its colour."""
    fitting = [make for make, wide, high in FINDS if wide <= half and high <= tall]
    return numbers.choice(fitting)(wall, half, tall, numbers, town) if fitting else ()
