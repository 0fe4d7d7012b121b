"""House fronts round a lake. Each quarter has colours, windows and doors of its own: players know by them where they look."""
import math
import random
from dataclasses import dataclass
from typing import Callable

from mathutils import Matrix, Vector

from kit import mix, shade

from levels.parts.emblems import CELLS, disc, motif
from levels.parts.finds import choose, find
from levels.parts.houses import keep_off_sills
from levels.parts.shelves import fill_board
from levels.scene import GLOW, shines

SILHOUETTES = (                   # counter-clockwise, as (aside, up) against a window's height: somebody, a branch in a vase, a cat
    ((-0.22, 0), (0.22, 0), (0.20, 0.30), (0.07, 0.38), (0.11, 0.48), (0.09, 0.60), (0, 0.66), (-0.09, 0.60), (-0.11, 0.48), (-0.07, 0.38),
     (-0.20, 0.30)),
    ((-0.08, 0), (0.08, 0), (0.11, 0.16), (0.04, 0.27), (0.16, 0.50), (0.12, 0.66), (0.02, 0.44), (-0.06, 0.78), (-0.13, 0.70), (-0.05, 0.30),
     (-0.11, 0.16)),
    ((-0.12, 0), (0.20, 0), (0.24, 0.12), (0.12, 0.07), (0.10, 0.22), (0.02, 0.32), (0.03, 0.42), (-0.03, 0.38), (-0.09, 0.42), (-0.11, 0.30),
     (-0.07, 0.20)))


@dataclass(frozen=True)
class Quarter:
    walls: tuple                  # colours of neighbouring houses
    timber: str
    band: str
    cloth: str                    # of doors, sails and whatever else carries the sign
    sign: str                     # a figure of emblems.py
    roof: tuple
    window: Callable              # (level, matrix, x0, x1, z0, z1, quarter, before)
    cell: str                     # of the tiles on its feet, see emblems.py
    street: tuple                 # what hangs on the walls of its stores, see painters/lake.py


def lake_front(level, matrix, width, height, quarter, number=0, has_doors=True, has_signs=True):
    """Painted plaster between timbers; of three bays, two have a window and one a door, or over water boards with the quarter's sign. Every third
    house is a shop and every third a store: a lane of windows alone doesn't tell anybody where in it they stand."""
    timber = quarter.timber
    level.block('Houses', 0, width, -0.06, 0, 0, 0.3, shade(level.colour(timber), 0.9), matrix, 'bk')
    level.block('Houses', 0, width, -0.05, 0, 1.0, 1.1, timber, matrix, 'k')
    level.block('Houses', 0, width, -0.08, 0, 2.6, 2.78, quarter.band, matrix, 'k')
    level.block('Houses', width - 0.13, width, -0.07, 0, 0.3, height, timber, matrix, 'tbk')
    count = max(1, round(width / 1.9)) if width > 1.2 else 0
    plaster, tones = level.colour(quarter.walls[number % len(quarter.walls)]), chance_at(matrix, 0, 1)
    level.panel('Timbered', 0, width, 0, 0, height, plaster, matrix)                       # in one piece it hides what is behind it
    boards = mix(plaster, level.colour('honey'), 0.55)
    level.panel('Timbered', 0, width, -0.004, 0.3, 1.0, boards, matrix)                    # warm below the rail: in the shade, plaster is as blue as the sky
    for i in range(number % 2, count, 2):             # every other bay was washed on another day
        level.panel('Timbered', i * width / count, (i + 1) * width / count, -0.004, 1.1, height, shade(plaster, tones.uniform(0.90, 0.96)), matrix)
    for i in range(count):
        a, b = i * width / count, (i + 1) * width / count
        level.block('Houses', a, a + 0.13, -0.07, 0, 0.3, height, timber, matrix, 'tbk')
        if i % 3 != 2:
            numbers = chance_at(matrix, a, 0)
            if not has_doors or number % 3 < 2:
                foot_panel(level, matrix, a + 0.3, b - 0.17, 0.38, 0.92, quarter, boards)
            if has_doors and number % 3:
                if number % 3 == 1:
                    open_shop(level, matrix, a + 0.16, b - 0.03, quarter, number * 2 // 5, numbers)
                else:
                    store_wall(level, matrix, a + 0.16, b - 0.03, quarter, numbers)
            else:
                (painted_screen if numbers.random() < 0.18 else quarter.window)(level, matrix, a + 0.3, b - 0.17, 1.2, 2.5, quarter)
                if numbers.random() < 0.24:
                    quilt(level, matrix, (a + b + 0.13) / 2, 1.1, numbers)
            before = 0.07 if has_doors and number % 3 == 1 else 0.012     # boards stand out of a shop, as far as nobody is caught in them
            level.solid_block('Cardboard', a + 0.3, b - 0.17, -before, 0.05, 1.2, 2.5, matrix)
        elif has_doors:
            cloth_door(level, matrix, (a + b + 0.13) / 2, quarter, has_signs)
        else:
            sign_boards(level, matrix, a + 0.3, b - 0.17, 1.2, 2.5, quarter)
    level.solid_block('Wood', 0, width, 0, 0.3, 0, height, matrix)
    keep_off_sills(level, matrix, width, height)


def foot_panel(level, matrix, x0, x1, z0, z1, quarter, wall, before=-0.012):
    """What is below a window: a board with the quarter's tiles."""
    cloth, middle, reach = level.colour(quarter.cloth), (z0 + z1) / 2, (z1 - z0) * 0.34
    level.panel('Houses', x0, x1, before, z0, z1, mix(cloth, wall, 0.84), matrix)
    count = max(1, round((x1 - x0) / 0.62))
    for i in range(count):
        x = x0 + (i + 0.5) * (x1 - x0) / count
        outline = [Vector((x + u * reach * 0.8, before - 0.007, middle + v * reach)) for u, v in CELLS[quarter.cell]]
        level.add('Houses', (outline, [tuple(range(len(outline)))]), mix(cloth, wall, 0.58 + 0.12 * (i % 2)), matrix)


def open_shop(level, matrix, x0, x1, quarter, trade, numbers, foot=1.1, top=2.5, deep=0.15):
    """Two boards of what its trade sells, as deep as a hand is long, in the shade of a small awning with the quarter's colour."""
    cloth = level.colour(quarter.cloth)
    level.panel('Houses', x0, x1, -0.012, foot, top, shade(mix(cloth, level.colour('shelves'), 0.62), 0.72), matrix)
    for z in (foot + 0.02, foot + 0.52):
        level.block('Houses', x0, x1, -deep, 0, z, z + 0.05, 'crate', matrix, 'klr')
        fill_board(level, matrix, x0, x1, z + 0.05, trade, quarter.cloth, numbers, 0.017)
    width, out, drop = x1 - x0, 0.40, 0.26
    for i in range(4):
        a, b, shown = x0 + i * width / 4, x0 + (i + 1) * width / 4, cloth if i % 2 == 0 else mix(cloth, level.colour('white'), 0.7)
        level.quad('Houses', (a, -out, top - drop), (b, -out, top - drop), (b, -0.02, top + 0.06), (a, -0.02, top + 0.06), shown, matrix)
        level.quad('Houses', (a, -out, top - drop - 0.13), (b, -out, top - drop - 0.13), (b, -out, top - drop), (a, -out, top - drop), shade(shown, 0.95), matrix)
    below = (x1, -out, top - drop - 0.01), (x0, -out, top - drop - 0.01), (x0, -0.02, top + 0.05), (x1, -0.02, top + 0.05)
    level.quad('Houses', *below, shade(mix(cloth, level.colour('white'), 0.35), 0.8), matrix)


def store_wall(level, matrix, x0, x1, quarter, numbers, rail=1.1, top=2.56):
    """Pale plaster with one large thing that belongs to the quarter; where all of it hangs near, a small shut window."""
    cloth, middle = level.colour(quarter.cloth), (x0 + x1) / 2
    white = shade(mix(level.colour('white'), level.colour(quarter.walls[-1]), 0.6), 0.93)          # in the last sun, a paler one has no shape
    level.panel('Houses', x0, x1, -0.012, 0.3, 1.0, mix(cloth, mix(white, level.colour('honey'), 0.6), 0.86), matrix)
    level.panel('Houses', x0, x1, -0.012, rail, top, white, matrix)
    place = matrix @ Matrix.Translation((middle, 0, (rail + top) / 2))
    name, size = choose(level, quarter.street, (x1 - x0) / 2 - 0.04, (top - rail) / 2 - 0.03, place.translation, numbers)
    if name:
        for outline, colour, coat in find(name, size, white, level, numbers):
            level.add('Houses', ([Vector((x, -0.017 - 0.0028 * coat, z)) for x, z in outline], [tuple(range(len(outline)))]), colour, place)
        return
    level.panel('Houses', middle - 0.42, middle + 0.42, -0.018, 1.62, 2.36, quarter.timber, matrix)
    for a, b, tone in ((-0.36, -0.01, 1.0), (0.01, 0.36, 0.9)):
        level.panel('Houses', middle + a, middle + b, -0.024, 1.68, 2.30, shade(cloth, tone), matrix)


def quilt(level, matrix, middle, top, numbers):
    """Bedding that airs on a sill."""
    half, low = numbers.uniform(0.24, 0.36), top - numbers.uniform(0.42, 0.6)
    first, second = (level.colour(name) for name in numbers.choice((('moss', 'cream'), ('teal', 'white'), ('pink', 'white'), ('violet', 'cream'), ('navy', 'white'))))
    level.panel('Houses', middle - half, middle + half, -0.056, low, top, first, matrix)
    for k in (0.18, 0.52):
        level.panel('Houses', middle - half, middle + half, -0.062, low + k * (top - low), low + (k + 0.16) * (top - low), second, matrix)


def cloth_door(level, matrix, middle, quarter, has_sign, half=0.56, top=2.36):
    """Two sliding leaves, darker than all round them, behind a short pale cloth. Only some carry the quarter's sign: on each door, it told nobody anything."""
    cloth, white = level.colour(quarter.cloth), level.colour('white')
    leaf = shade(cloth, 0.78)
    level.block('Houses', middle - half - 0.09, middle + half + 0.09, -0.075, 0, 0, top + 0.09, quarter.timber, matrix, 'bk')
    for a, b, tone in ((middle - half, middle - 0.01, 1.0), (middle + 0.01, middle + half, 0.94)):
        level.panel('Houses', a, b, -0.082, 0.04, top, shade(leaf, tone), matrix)
        level.panel('Houses', a + 0.08, b - 0.08, -0.088, 0.14, 0.72, shade(leaf, 1.2 * tone), matrix)
    for i in range(3):
        a, b = (middle + half * (-1 + 2 * (i + share) / 3) for share in (0.03, 0.97))
        low = 1.66 + 0.04 * (i % 2), 1.66 + 0.04 * ((i + 1) % 2)
        level.quad('Houses', (a, -0.10, low[0]), (b, -0.10, low[1]), (b, -0.10, top), (a, -0.10, top), shade(white, (1.0, 0.95, 1.0)[i]), matrix)
        if not has_sign:
            level.quad('Houses', (a, -0.104, low[0] + 0.10), (b, -0.104, low[1] + 0.10), (b, -0.104, low[1] + 0.24), (a, -0.104, low[0] + 0.24), mix(cloth, white, 0.25), matrix)
    if has_sign:
        motif(level, 'Houses', matrix @ Matrix.Translation((middle, 0, 2.04)), quarter.sign, 0.27, [cloth, mix(cloth, white, 0.4), white], 0.104)


def sign_boards(level, matrix, x0, x1, z0, z1, quarter, before=-0.012):
    """A shut window: boards with the quarter's sign."""
    cloth, middle = level.colour(quarter.cloth), (x0 + x1) / 2
    level.panel('Houses', x0 - 0.06, x1 + 0.06, before, z0 - 0.06, z1 + 0.06, quarter.timber, matrix)
    for k in range(4):
        z = z0 + k * (z1 - z0) / 4
        level.panel('Houses', x0, x1, before - 0.008, z, z + (z1 - z0) / 4 - 0.02, shade(cloth, (1.0, 0.92)[k % 2]), matrix)
    motif(level, 'Houses', matrix @ Matrix.Translation((middle, 0, (z0 + z1) / 2)), quarter.sign, min(x1 - x0, z1 - z0) * 0.42,
          [level.colour('white'), level.colour('cream'), cloth], 0.012 - before)


# ---- windows: paper with a lamp behind it, and what else can be seen there

def against_light(level, colour):
    """What stands before a lamp: as dark in the sun as in shade."""
    return shines(shade(level.colour(colour), 0.72))


def chance_at(matrix, x, z):
    at = matrix @ Vector((x, 0, z))
    return random.Random(f'{at.x:.1f} {at.y:.1f} {matrix[0][0]:.0f}')


def lattice(level, matrix, x0, x1, z0, z1, quarter, before=-0.012, columns=3, rows=3):
    """Two sashes of paper. At some somebody stands, has pushed a sash aside, let down a blind, or is out."""
    numbers = chance_at(matrix, x0, z0)
    kind, width, height, middle = numbers.random(), x1 - x0, z1 - z0, (x0 + x1) / 2
    level.panel('Houses', x0 - 0.06, x1 + 0.06, before, z0 - 0.06, z1 + 0.06, quarter.timber, matrix)
    before -= 0.01
    is_lit = kind >= 0.16
    level.panel('Houses', x0, x1, before, z0, z1, 'paper' if is_lit else 'dusk', matrix)
    if is_lit and kind < 0.34:
        left, right = (x0, middle) if numbers.random() < 0.5 else (middle, x1)
        level.panel('Houses', left, right, before - 0.004, z0, z1, against_light(level, 'room'), matrix)
        hangs = (left + right) / 2
        level.panel('Houses', hangs - 0.01, hangs + 0.01, before - 0.006, z0 + 0.62 * height, z1, against_light(level, 'iron'), matrix)
        lamp = [Vector((hangs + x, before - 0.008, z0 + 0.56 * height + z)) for x, z in disc(width * 0.13, 8)]
        level.add('Houses', (lamp, [tuple(range(8))]), GLOW, matrix)
    elif is_lit and kind < 0.58:
        silhouette(level, matrix, x0, x1, z0, z1, before - 0.004, numbers)
    elif is_lit and kind < 0.74:
        slats, low = 5, z1 - height * numbers.uniform(0.4, 0.75)
        for k in range(slats):
            z = low + k * (z1 - low) / slats
            level.panel('Houses', x0, x1, before - 0.004, z + 0.014, z + (z1 - low) / slats, against_light(level, ('wood3', 'wood')[k % 2]), matrix)
    bars(level, matrix, (x0, x1, z0, z1), columns, rows, before - 0.013, against_light(level, quarter.timber) if is_lit else quarter.timber)


def bars(level, matrix, pane, columns, rows, before, colour, half=0.02):
    x0, x1, z0, z1 = pane
    for i in range(1, columns):
        x = x0 + (x1 - x0) * i / columns
        level.panel('Houses', x - half, x + half, before, z0, z1, colour, matrix)
    for i in range(1, rows):
        z = z0 + (z1 - z0) * i / rows
        level.panel('Houses', x0, x1, before - 0.003, z - half, z + half, colour, matrix)


def silhouette(level, matrix, x0, x1, z0, z1, before, numbers, colour='shadow'):
    shape = SILHOUETTES[int(numbers.random() * len(SILHOUETTES))]
    aside, flip = x0 + (x1 - x0) * numbers.uniform(0.3, 0.7), numbers.choice((-1, 1))
    outline = [Vector((aside + flip * x * (z1 - z0), before, z0 + z * (z1 - z0))) for x, z in shape]
    level.add('Houses', (outline if flip > 0 else outline[::-1], [tuple(range(len(outline)))]), against_light(level, colour), matrix)


def moon(level, matrix, x0, x1, z0, z1, quarter, before=-0.012):
    """A round window."""
    middle, height, radius = (x0 + x1) / 2, (z0 + z1) / 2, min(x1 - x0, z1 - z0) / 2 - 0.06
    for out, grow, colour in ((before, 0.09, quarter.timber), (before - 0.01, 0.0, 'paper')):
        outline = [Vector((x, out, z)) for x, z in disc(radius + grow, 12, middle, height)]
        level.add('Houses', (outline, [tuple(range(12))]), colour, matrix)
    timber = against_light(level, quarter.timber)
    for side in (-0.36, 0.36):
        reach = radius * math.sqrt(1 - side * side)
        level.panel('Houses', middle + side * radius - 0.02, middle + side * radius + 0.02, before - 0.022, height - reach, height + reach,
                    timber, matrix)
    level.panel('Houses', middle - radius * 0.98, middle + radius * 0.98, before - 0.025, height - 0.14, height - 0.10, timber, matrix)


def shuttered(level, matrix, x0, x1, z0, z1, quarter, before=-0.012):
    """A narrow window between painted shutters; one in four is shut."""
    numbers, wide = chance_at(matrix, x0, z0), x1 - x0
    is_shut, cloth = numbers.random() < 0.25, level.colour(quarter.cloth)
    a, b = x0 + wide * 0.25, x1 - wide * 0.25
    if not is_shut:
        level.panel('Houses', a - 0.05, b + 0.05, before, z0 - 0.05, z1 + 0.05, 'white', matrix)
        level.panel('Houses', a, b, before - 0.01, z0, z1, 'paper', matrix)
        if numbers.random() < 0.4:
            silhouette(level, matrix, a + 0.06, b - 0.06, z0, z1, before - 0.014, numbers)
        bars(level, matrix, (a, b, z0, z1), 2, 3, before - 0.022, against_light(level, 'white'))
    for left, right in ((a, (a + b) / 2 - 0.01), ((a + b) / 2 + 0.01, b)) if is_shut else ((x0, a - 0.05), (b + 0.05, x1)):
        level.panel('Houses', left, right, before - 0.016, z0 - 0.04, z1 + 0.04, cloth, matrix)
        for low, high in ((0.06, 0.46), (0.54, 0.94)):
            level.panel('Houses', left + 0.06, right - 0.06, before - 0.022, z0 + low * (z1 - z0), z0 + high * (z1 - z0), shade(cloth, 0.82), matrix)


def slatted(level, matrix, x0, x1, z0, z1, quarter, before=-0.012):
    """Light through upright slats, below a clear strip. Some are pushed aside, and others are a lattice."""
    numbers, top = chance_at(matrix, x0, z0), z1 - 0.32
    kind = numbers.random()
    if kind < 0.36:
        lattice(level, matrix, x0, x1, z0, z1, quarter, before, 2, 4)
        return
    level.panel('Houses', x0 - 0.06, x1 + 0.06, before, z0 - 0.06, z1 + 0.06, quarter.timber, matrix)
    level.panel('Houses', x0, x1, before - 0.01, z0, z1, 'paper', matrix)
    start, end = (x0, x1) if kind > 0.62 else (x0, (x0 + x1) / 2) if kind > 0.49 else ((x0 + x1) / 2, x1)
    if kind <= 0.62:
        open_start, open_end = (end, x1) if start == x0 else (x0, start)
        level.panel('Houses', open_start, open_end, before - 0.014, z0, top, against_light(level, 'room'), matrix)
        silhouette(level, matrix, open_start, open_end, z0, top, before - 0.018, numbers, 'crown')
    count = max(2, round((end - start) / 0.26))
    for i in range(count):
        x = start + (i + 0.5) * (end - start) / count
        level.panel('Houses', x - 0.065, x + 0.065, before - 0.02, z0, top, against_light(level, 'slat'), matrix)
    level.panel('Houses', x0, x1, before - 0.024, top - 0.03, top + 0.03, against_light(level, quarter.timber), matrix)


SCENERY = (                       # what paper shows, as shares of its width and height: the moon, far hills and near ones, and how much paper shines through
    ([(0.68 + 0.13 * x, 0.74 + 0.13 * z) for x, z in disc(1.0, 10)], 0.45), ([(0, 0), (1, 0), (1, 0.38), (0.74, 0.54), (0.46, 0.34), (0.22, 0.47), (0, 0.36)], 0.72),
    ([(0, 0), (1, 0), (1, 0.20), (0.66, 0.14), (0.34, 0.29), (0, 0.17)], 0.48))


def scenery(level, layer, matrix, x0, x1, z0, z1, ink, paper, before, dressed=lambda colour: colour):
    """The hills behind the lake in one quarter's ink."""
    for coat, (shape, share) in enumerate(SCENERY):
        outline = [Vector((x0 + x * (x1 - x0), -before - 0.004 * coat, z0 + z * (z1 - z0))) for x, z in shape]
        level.add(layer, (outline, [tuple(range(len(outline)))]), dressed(mix(ink, paper, share)), matrix)


def painted_screen(level, matrix, x0, x1, z0, z1, quarter, before=-0.012):
    """A calm sliding screen."""
    paper = level.colour('screen')
    level.panel('Houses', x0 - 0.05, x1 + 0.05, before, z0 - 0.05, z1 + 0.05, quarter.timber, matrix)
    level.panel('Houses', x0, x1, before - 0.01, z0, z1, paper, matrix)
    scenery(level, 'Houses', matrix, x0, x1, z0, z1, level.colour(quarter.cloth), paper, 0.014 - before)
