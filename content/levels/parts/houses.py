"""House fronts: a ground floor and one above, under a tiled or flat roof."""
import random
from dataclasses import dataclass

from mathutils import Matrix, Vector

from kit import mix, shade, slab, turn

from levels.parts.emblems import tile_picture
from levels.parts.facades import free_places, painted_foot
from levels.parts.plants import sprig
from levels.parts.sills import cat, herb
from levels.parts.walls import LINING, Opening, frame, placed, wall, way_through
from levels.scene import airy

WINDOW_DEPTH, DOOR_DEPTH, WALL = 0.16, 0.20, 0.30
TILE_WIDTH = 2.2
EAVES, PITCH = 0.45, 0.44
TILES = ('terra', 'terra2', 'terra3')


@dataclass(frozen=True)
class House:
    width: float
    height: float
    colour: str
    shutters: str = 'teal'
    doors: tuple = ()            # bays of the ground floor that hold a door
    balcony: int = -1            # bay of the upper floor
    openings: tuple = None       # holes in the ground floor that one walks or shoots through, instead of doors and windows
    windows_apart: float = 2.8
    flowers: float = 0.22        # share of upper windows with a flower box
    blind: tuple = ()            # bays of the upper floor that have no window
    has_picture: bool = True     # of tiles, where its plaster leaves room
    wash: str = None             # of its ground floor; without one, its colour made pale


def house_front(level, matrix, house, seed=0):
    random_numbers = random.Random(seed)
    floor_height = (house.height - 0.3) / 2 if house.height > 5 else house.height
    bays = max(1, int((house.width - 0.6) / house.windows_apart)) if house.width > 1.7 else 0
    bay = house.width / max(1, bays)
    colour = level.colour(house.colour)
    pale = level.colour(house.wash) if house.wash else shade(mix(colour, level.colour('lime'), 0.56), 0.94)       # players stand before it and must stand out
    holes = house.openings is not None
    for floor, bottom, top in ((0, 0, floor_height), (1, floor_height, house.height)):
        if top - bottom < 0.1:
            continue
        lifted = matrix @ Matrix.Translation((0, 0, bottom))
        openings = list(house.openings) if holes and floor == 0 else list(floor_openings(house, floor, bays, bay))
        if floor:                                     # windows lie on the wall up there, for bullets too
            level.panel('Upper', 0, house.width, 0, 0, top - bottom, shade(colour, 0.98), lifted)
            if holes:
                inside_above(level, lifted, house.width, pale)
            level.solid_block('Plaster', 0, house.width, 0, WALL, 0, top - bottom, lifted)
        else:
            wall(level, 'Plaster', lifted, house.width, top - bottom, WALL, openings, pale,
                 back=pale if holes else False, surface='Plaster', reveal=shade(pale, 0.95), caps=False, lining=LINING if holes else 0)
            if openings and not holes:
                keep_off_sills(level, lifted, house.width, house.height)
        for opening in openings:
            if holes and floor == 0:
                open_hole(level, lifted, opening)
            else:
                fill_opening(level, lifted, house, opening, floor, random_numbers)
    ground_openings = list(house.openings) if holes else list(floor_openings(house, 0, bays, bay))
    ground_floor(level, matrix, house, ground_openings, pale, random.Random(seed + 1))
    draw_plinth(level, matrix, house, list(house.openings) if holes else list(floor_openings(house, 0, bays, bay)))
    if house.height > 5:
        level.panel('Houses', 0, house.width, -0.014, floor_height + 0.28, floor_height + 0.40, 'stone3', matrix)
        dries = random.Random(seed + 3)
        if house.balcony < 0 and not house.blind and house.width > 4 and dries.random() < 0.3:
            left = dries.uniform(0.3, house.width - 3.4)
            washing(level, matrix, left, left + 3.1, floor_height + 0.92, dries)
        if 0 <= house.balcony < bays:
            balcony(level, matrix, (house.balcony + 0.5) * bay, floor_height + 0.98, seed)


def inside_above(level, matrix, width, colour, height=0.3):
    """What whoever stands below sees of the wall between the top of a way through and the ceiling behind it."""
    level.panel('Houses', 0, width, 0, 0, height, colour, matrix @ Matrix.Translation((width, WALL, 0)) @ turn(180, 'Z'))


def ground_floor(level, matrix, house, openings, pale, numbers):
    """Often a foot washed in the shutters' colour, and a picture of tiles."""
    if numbers.random() < 0.72:
        wash = level.colour(house.shutters)
        painted_foot(level, matrix, house.width, openings, 0.55, 1.0, mix(wash, pale, 0.62), mix(wash, pale, 0.25))
    for x in (free_places(house.width, openings, 0.55, numbers, 0.7) if house.has_picture else ()):
        at = matrix @ Vector((x, 0, 0))
        if level.may_hang('picture', at):
            tile_picture(level, matrix @ Matrix.Translation((x, 0, 1.72)), numbers.choice(('fish', 'shell', 'orange', 'boat', 'anchor')),
                         numbers.choice(('blue', 'blue', 'teal')), 'white')
        elif level.may_hang('notices', at):
            notices(level, matrix @ Matrix.Translation((x, 0, numbers.uniform(1.5, 1.75))), numbers)
    if house.width > 3:
        end = numbers.choice((0.26, house.width - 0.26))
        rain_pipe(level, matrix, end, 0.55, house.height - 0.3, mix(level.colour('iron'), pale, 0.5))


def rain_pipe(level, matrix, x, low, high, colour):
    """Painted round: a lit side, a dark one, and a narrow shadow on the wall. Its brackets are as round."""
    level.panel('Houses', x + 0.04, x + 0.075, -0.012, low, high, shade(colour, 0.62), matrix)
    for left, right, tone in ((-0.045, 0.012, 1.25), (0.012, 0.045, 0.80)):
        level.panel('Houses', x + left, x + right, -0.02, low, high, shade(colour, tone), matrix)
        for z in (1.5, 2.7):
            level.panel('Houses', x + left * 1.35, x + right * 1.35, -0.026, z, z + 0.055, shade(colour, 0.72 * tone), matrix)


def notices(level, matrix, numbers):
    """Two sheets of paper, one half over the other: a regatta, a lost cat, fish for sale."""
    for k, (x, z, half, tall) in enumerate(((-0.16, 0.0, 0.19, 0.27), (0.15, -0.10, 0.15, 0.20))):
        ink = level.colour(numbers.choice(('blue', 'red', 'teal', 'yellow')))
        lean, out = numbers.uniform(-0.03, 0.03), 0.010 + 0.009 * k
        corners = [(x + u * half - v * lean, -out, z + v * tall + u * lean) for u, v in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
        level.quad('Houses', *corners, 'white', matrix)
        if numbers.random() < 0.5:
            sail = [Vector((x + u * half, -out - 0.005, z + v * tall)) for u, v in ((-0.6, -0.5), (0.7, -0.5), (-0.1, 0.75))]
            level.add('Houses', (sail, [(0, 1, 2)]), ink, matrix)
        else:
            level.panel('Houses', x - half * 0.75, x + half * 0.75, -out - 0.005, z - tall * 0.1, z + tall * 0.75, ink, matrix)


def keep_off_sills(level, matrix, width, height):
    """Nobody climbs onto the foot of a wall or into the recess of a window, and from there higher."""
    level.fence(0, width, -0.07, 0.2, 0.4, height, matrix)


def floor_openings(house, floor, bays, bay):
    for i in range(bays):
        middle = (i + 0.5) * bay
        if floor and i in house.blind:
            continue
        if floor == 0 and i in house.doors:
            yield Opening(middle - 0.575, middle + 0.575, 0, 2.55, 1, DOOR_DEPTH)
        else:
            half, height = (0.5, 1.35) if floor else (0.475, 1.25)
            yield Opening(middle - half, middle + half, 1.05, 1.05 + height, 0, 0 if floor else WINDOW_DEPTH)


def fill_opening(level, matrix, house, opening, floor, random_numbers):
    if opening.bottom > 0:
        window(level, matrix, opening, house.shutters, upper=floor > 0, flower_box=floor > 0 and random_numbers.random() < house.flowers,
               kinds=('shutters', 'shutters', 'curtains', 'hood', 'surround'))
    else:
        door(level, matrix, opening, random_numbers.choice(('blue', 'teal', 'plum', 'green')))
        frame(level, 'Houses', matrix, opening)


def open_hole(level, matrix, opening):
    """A way through, or a window to shoot from: a frame, and a sill where there is one."""
    way_through(level, matrix, opening)
    if opening.bottom > 0:
        level.block('Houses', opening.start - 0.12, opening.end + 0.12, -0.12, WALL + 0.05, opening.bottom - 0.08, opening.bottom + 0.012,
                    'stone3', matrix)


def window(level, matrix, opening, shutters, upper, flower_box, kinds=('shutters',)):
    """Glass and bars in an opening; the upper ones lie flat on the wall. Its place decides which of some kinds it is."""
    x0, x1, z, height = opening.start, opening.end, opening.bottom, opening.top - opening.bottom
    width, depth = x1 - x0, opening.depth
    at = matrix @ Vector((x0, 0, z))
    numbers = random.Random(f'{at.x:.1f} {at.y:.1f} {at.z:.1f} {matrix[0][0]:.0f}')
    kind = numbers.choice(kinds) if shutters else 'plain'
    if upper:
        if kind != 'shutters':
            level.panel('Houses', x0 - 0.05, x1 + 0.05, -0.012, z, z + height + 0.05, 'white', matrix)
        depth = -0.02
    level.panel('Houses', x0, x1, depth, z, z + height, 'glass', matrix)
    glint = [(0.12, 0.35), (0.42, 0.9), (0.24, 0.9), (0.05, 0.52)]
    if not upper:
        level.quad('Houses', *[(x0 + width * u, depth - 0.006, z + height * v) for u, v in glint], 'glass2', matrix)
    x = (x0 + x1) / 2
    if kind == 'curtains':
        cloth = level.colour(numbers.choice(('white', 'cream', 'pink2', 'yellow')))
        for edge, inner in ((x0, x - 0.06), (x1, x + 0.06)):
            drape = [Vector((along, depth - 0.012, z + up * height)) for along, up in ((edge, 0), (edge + (inner - edge) * 0.35, 0), (edge + (inner - edge) * 0.45, 0.45), (inner, 1), (edge, 1))]
            level.add('Houses', (drape if edge < inner else drape[::-1], [tuple(range(5))]), cloth, matrix)
    level.panel('Houses', x - 0.035, x + 0.035, depth - 0.020, z, z + height, 'white', matrix)
    for bar in (z + height * 0.62,) if upper else (z + height * 0.62, z + height - 0.035):
        level.panel('Houses', x0, x1, depth - 0.022, bar - 0.035, bar + 0.035, 'white', matrix)
    level.block('Houses', x0 - 0.10, x1 + 0.10, -0.10, 0, z - 0.09, z, 'stone3', matrix, 'ktlrb' if upper else 'kb')
    level.solid_block('Glass', x0, x1, depth, 0.05 if upper else WALL, z, z + height, matrix)
    if not upper:
        lives = random.Random(f'{at.x:.1f} {at.y:.1f}')
        if (here := lives.random()) < 0.26:
            (cat if here < 0.11 else herb)(level, matrix @ Matrix.Translation((lives.uniform(x0 + 0.2, x1 - 0.2), 0.05, z)), lives)
    if kind in ('hood', 'surround'):
        dressed = level.colour('stone3')
        for left, right, low, high in ((x0 - 0.17, x0 - 0.02, z, z + height), (x1 + 0.02, x1 + 0.17, z, z + height), (x0 - 0.24, x1 + 0.24, z + height + 0.03, z + height + 0.20)):
            level.panel('Houses', left, right, -0.02, low, high, dressed, matrix)
    if kind == 'hood':
        hood(level, matrix @ Matrix.Translation((x, 0, z + height + 0.18)), width + 0.3, level.colour(shutters))
    elif kind == 'surround':
        key = [Vector((x + u, -0.03, z + height + v)) for u, v in ((-0.07, 0.0), (0.07, 0.0), (0.12, 0.28), (-0.12, 0.28))]
        level.add('Houses', (key, [(0, 1, 2, 3)]), shutters, matrix)
    elif shutters:
        for left, right, hidden in ((x0 - width * 0.52, x0 - 0.02, 'r'), (x1 + 0.02, x1 + width * 0.52, 'l')):
            shutter(level, matrix, left, right, z, height, shutters, 1 if upper else 2, hidden)
    if flower_box:
        level.block('Houses', x0 - 0.02, x1 + 0.02, -0.30, -0.10, z - 0.02, z + 0.16, 'terra', matrix)
        window_flowers(level, matrix, x0 + 0.14, x1 - 0.14, -0.22, z + 0.20, 3, 0.21, numbers)


def window_flowers(level, matrix, start, end, y, z, count, size, numbers):
    """Leaves that hang over an edge, and flowers between them, as one sees them from the street."""
    for k in range(count):
        centre = (start + k * (end - start) / (count - 1), y, z + numbers.uniform(-0.05, 0.05))
        colour = numbers.choice(('pink', 'pink2') if k % 2 else ('leaf', 'leaf2'))
        sprig(level, centre, (numbers.uniform(-0.4, 0.4), -1, numbers.uniform(-0.3, 0.5)), size * (0.9 if k % 2 else 1.25), colour, k, matrix)


def hood(level, matrix, width, colour, out=0.42, drop=0.34, stripes=5):
    """A small striped awning over a window, seen from below and from both sides."""
    pale, each = level.colour('cream'), width / stripes
    for i in range(stripes):
        a, b = -width / 2 + i * each, -width / 2 + (i + 1) * each
        level.quad('Houses', (a, -out, -drop), (b, -out, -drop), (b, 0, 0), (a, 0, 0), pale if i % 2 else colour, matrix)
    level.quad('Houses', (-width / 2, -0.01, -0.02), (width / 2, -0.01, -0.02), (width / 2, -out, -drop - 0.02), (-width / 2, -out, -drop - 0.02), shade(colour, 0.8), matrix)


def washing(level, matrix, start, end, z, numbers, out=0.36):
    """Clothes on a line before an upper floor."""
    rope = airy(level.colour('stone3'))
    level.quad('Houses', (start, -out, z - 0.012), (end, -out, z - 0.012), (end, -out, z + 0.012), (start, -out, z + 0.012), rope, matrix)
    x = start + 0.12
    while x < end - 0.5:
        wide, long = numbers.uniform(0.26, 0.52), numbers.uniform(0.42, 0.78)
        shown = level.colour(numbers.choice(('white', 'sky', 'pink2', 'yellow', 'teal', 'white', 'red')))
        if numbers.random() < 0.4:                    # a shirt
            shape = ((0.2, 0), (0.8, 0), (0.8, 0.62), (1.05, 0.55), (1.05, 0.9), (0.75, 1), (0.25, 1), (-0.05, 0.9), (-0.05, 0.55), (0.2, 0.62))
        else:
            shape = ((0, 0.03), (1, 0), (1, 1), (0, 1))
        corners = [Vector((x + u * wide, -out - 0.012, z - long * (1 - v))) for u, v in shape]
        level.add('Houses', (corners, [tuple(range(len(corners)))]), airy(shown), matrix)
        level.add('Houses', ([corner + Vector((0, 0.012, 0)) for corner in corners[::-1]], [tuple(range(len(corners)))]), airy(shade(shown, 0.85)), matrix)
        x += wide + numbers.uniform(0.08, 0.3)


def shutter(level, matrix, left, right, z, height, colour, slats=2, hidden=''):
    """Stays out of the colliders: players slide along the walls."""
    level.block('Houses', left, right, -0.055, 0, z - 0.02, z + height + 0.02, airy(level.vary(colour)), matrix, hidden + 'ktb')          # its shadow would be a blot
    for k in range(slats):
        slat = z + 0.10 + k * (height - 0.2) / slats
        level.panel('Houses', left + 0.07, right - 0.07, -0.059, slat, slat + 0.82 * (height - 0.2) / slats,
                    shade(level.colour(colour), 0.80), matrix)


def door(level, matrix, opening, colour):
    """Two leaves that fill their frame, and glass in the arch over them, between bars that spread like rays."""
    colour, depth = level.colour(colour), DOOR_DEPTH
    start, end, foot = opening.start, opening.end, opening.spring
    middle, half = (start + end) / 2, (end - start) / 2
    level.panel('Houses', start, end, depth - 0.02, foot, opening.top, 'glass', matrix)
    level.panel('Houses', start, end, depth - 0.06, foot - 0.05, foot + 0.05, shade(colour, 1.18), matrix)
    for along, up in ((-0.72, 0.72), (0, 1), (0.72, 0.72)):
        root, aside = Vector((middle, depth - 0.03, foot)), Vector((up, 0, -along)) * 0.035
        level.add('Houses', ([root - aside, root + aside, root + Vector((along * half, 0, up * (opening.top - foot)))], [(0, 1, 2)]), shade(colour, 1.1), matrix)
    for a, b in ((start, middle - 0.012), (middle + 0.012, end)):
        level.panel('Houses', a, b, depth - 0.05, 0.12, foot, level.vary(colour), matrix)
        for z0, z1 in ((0.26, 0.88), (1.0, foot - 0.14)):
            level.panel('Houses', a + 0.1, b - 0.1, depth - 0.06, z0, z1, shade(colour, 1.18), matrix)
    level.panel('Houses', middle - 0.012, middle + 0.012, depth - 0.05, 0.12, foot, shade(colour, 0.6), matrix)
    level.block('Houses', middle - 0.055, middle - 0.03, depth - 0.11, depth - 0.05, 1.0, 1.12, 'yellow', matrix)
    step = (start - 0.25, end + 0.25, -0.42, depth, 0, 0.12)
    level.block('Houses', *step, 'stone3', matrix, 'b')
    level.solid_block('Wood', start, end, depth - 0.05, WALL, 0, opening.top, matrix)
    level.solid_block('Concrete', *step, matrix)


def draw_plinth(level, matrix, house, openings):
    """A darker foot along the wall, broken at doors and gates."""
    gaps = [(o.start - 0.14, o.end + 0.14) for o in openings if o.bottom == 0]
    left = 0.0
    for start, end in [*gaps, (house.width, house.width)]:
        if start - left > 0.05:
            level.block('Masonry', left, start, -0.05, 0, 0, 0.55, 'stone2', matrix, 'bk')
            level.solid_block('Concrete', left, start, -0.05, 0.02, 0, 0.55, matrix)
        left = end


def balcony(level, matrix, middle, z, seed):
    level.block('Houses', middle - 1.05, middle + 1.05, -0.85, 0, z - 0.16, z, 'stone3', matrix)
    level.solid_block('Concrete', middle - 1.05, middle + 1.05, -0.85, 0, z - 0.16, z, matrix)
    level.fence(middle - 1.05, middle + 1.05, -0.85, 0, z, z + 2.4, matrix)
    for side in (-0.8, 0.8):
        bracket = slab([(0, z - 0.16), (-0.6, z - 0.16), (0, z - 0.62)], middle + side - 0.06, middle + side + 0.06)
        level.add('Houses', bracket, 'stone3', matrix)
    for i in range(8):
        x = middle - 1.0 + i * 2.0 / 7
        level.panel('Houses', x - 0.016, x + 0.016, -0.82, z, z + 0.86, 'iron', matrix)
    level.block('Houses', middle - 1.04, middle + 1.04, -0.84, -0.78, z + 0.84, z + 0.89, 'iron', matrix)
    for side in (-1.02, 1.02):
        level.block('Houses', middle + side - 0.02, middle + side + 0.02, -0.82, 0, z + 0.84, z + 0.89, 'iron', matrix)
    window_flowers(level, matrix, middle - 0.82, middle + 0.82, -0.86, z + 0.20, 5, 0.27, random.Random(seed))


def tiled_roof(level, x0, x1, y0, y1, z, seen=(True,) * 4, colours=TILES):
    """Four slopes up to a ridge, or to a flat top on a deep house. Sides that nobody sees from the ground get no tiles.
    Counts sides as everywhere: south, east, north, west."""
    deep = min(x1 - x0, y1 - y0, 6.4) / 2
    for side, (matrix, length) in enumerate(((placed(x0, y0, z), x1 - x0), (placed(x1, y0, z, 90), y1 - y0),
                                             (placed(x1, y1, z, 180), x1 - x0),
                                             (placed(x0, y1, z, -90), y1 - y0))):
        tiled_slope(level, matrix, length, deep, seen[side], colours)
    top = [max(0.02, (side - 2 * deep) / (side + 2 * EAVES)) for side in (x1 - x0, y1 - y0)]
    level.solid_heap('Tile', x0 - EAVES, x1 + EAVES, y0 - EAVES, y1 + EAVES, z - EAVES * PITCH + 0.05, z + deep * PITCH + 0.05, top)
    if min(x1 - x0, y1 - y0) > 2 * deep + 0.01:
        level.tile('Roofs', x0 + deep, x1 - deep, y0 + deep, y1 - deep, z + deep * PITCH, shade(level.colour(colours[0]), 0.95))


def eaves(level, matrix, width, height):
    """The edge of a roof that nobody can look onto: a cornice under one row of tiles."""
    level.block('Houses', 0, width, -0.1, 0, height - 0.3, height - 0.06, 'stone3', matrix, 'k')
    count = max(1, round(width / 0.62))
    each = width / count
    for i in range(count):
        shown = shade(level.colour(TILES[i * 7 % 3]), 0.95 + 0.05 * (i % 3))
        low, high = [[((i + share) * each, y, height + lift + rise) for share, lift in ((0, 0), (0.45, 0.11), (1, 0))]
                     for y, rise in ((-0.4, -0.06), (0.5, 0.34))]
        for k, tone in ((0, 1.0), (1, 0.84)):
            level.quad('Roofs', low[k], low[k + 1], high[k + 1], high[k], shade(shown, tone), matrix)
        level.add('Roofs', ([Vector(point) for point in (low[0], low[2], low[1])], [(0, 1, 2)]), shade(shown, 0.55), matrix)
    level.quad('Roofs', (0, 0, height - 0.07), (width, 0, height - 0.07), (width, -0.4, height - 0.07), (0, -0.4, height - 0.07), 'wood2', matrix)


def tiled_slope(level, matrix, length, deep, seen, colours):
    """One slope, cut at both ends where it meets its neighbours, with a ridge of tiles every half metre."""
    def point(x, y, lift):
        return Vector((x, y, y * PITCH + lift))

    def top(x):
        """Where the slope ends against its neighbours', also over the corners of the eaves."""
        return min(deep, x, length - x)
    if not seen:
        corners = [point(0, 0, 0), point(length, 0, 0), point(length - deep, deep, 0), point(deep, deep, 0)]
        level.add('Roofs', (corners, [(0, 1, 2, 3)] if length > 2 * deep + 0.01 else [(0, 1, 2)]), colours[0], matrix)
        return
    count = max(1, round((length + 2 * EAVES) / TILE_WIDTH))
    width = (length + 2 * EAVES) / count
    profile = ((0, 0), (0.42, 0.13), (1, 0))
    for i in range(count):
        x, colour = -EAVES + i * width, level.vary(level.random.choice(colours), 0.05)
        for (u0, h0), (u1, h1), factor in zip(profile, profile[1:], (0.97, 0.80)):
            a, b = x + u0 * width, x + u1 * width
            level.quad('Roofs', point(a, -EAVES, h0), point(b, -EAVES, h1), point(b, top(b), h1), point(a, top(a), h0),
                       shade(colour, factor), matrix)
        end = [point(x, -EAVES, 0), point(x + width, -EAVES, 0), point(x + 0.42 * width, -EAVES, 0.13)]
        level.add('Roofs', (end, [(0, 1, 2)]), shade(colour, 0.55), matrix)
    low = -EAVES * PITCH
    level.block('Roofs', -EAVES, length + EAVES, -EAVES, 0.02, low - 0.14, low - 0.002, 'wood2', matrix)          # up to the tiles' edge: one sees the sky through any gap


def flat_roof(level, x0, x1, y0, y1, z, colour):
    """A parapet with a coping stone."""
    level.tile('Roofs', x0, x1, y0, y1, z, shade(level.colour(colour), 0.96))
    level.solid_block('Plaster', x0, x1, y0, y1, z, z + 0.45)
    for a, b, c, d in ((x0, x1, y0, y0 + 0.3), (x0, x1, y1 - 0.3, y1), (x0, x0 + 0.3, y0, y1), (x1 - 0.3, x1, y0, y1)):
        level.block('Roofs', a - 0.04, b + 0.04, c - 0.04, d + 0.04, z - 0.02, z + 0.34, colour, skip='b')
        level.block('Roofs', a - 0.14, b + 0.14, c - 0.14, d + 0.14, z + 0.34, z + 0.46, 'terra3')
        level.block('Roofs', a - 0.09, b + 0.09, c - 0.09, d + 0.09, z - 0.16, z - 0.02, 'stone3', skip='t')
