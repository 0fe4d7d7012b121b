"""House fronts: floors of windows and doors under a tiled or flat roof, and rows of them."""
import random
from dataclasses import dataclass, replace

from mathutils import Matrix, Vector

from kit import icosphere, mix, shade, slab

from levels.parts.walls import Opening, frame, placed, wall

WINDOW_DEPTH, DOOR_DEPTH, WALL = 0.16, 0.20, 0.30
TILE_WIDTH = 0.56


@dataclass(frozen=True)
class House:
    width: float
    height: float
    colour: str
    shutters: str = 'teal'
    doors: tuple = ()            # bays of the ground floor that hold a door
    balcony: int = -1            # bay of the upper floor
    flat: bool = False           # parapet instead of tiles
    gate: bool = False           # an archway leads through the house
    windows_apart: float = 2.3
    flowers: float = 0.33        # share of upper windows with a flower box


def house_front(level, matrix, house, seed=0, deep=2.6):
    """One front. `deep` is how far the roof runs back from it."""
    random_numbers = random.Random(seed)
    floor_height = (house.height - 0.3) / 2
    bays = max(1, int((house.width - 0.6) / house.windows_apart))
    bay = house.width / bays
    colour = level.colour(house.colour)
    for floor in range(2):
        bottom = floor * floor_height
        height = floor_height if floor == 0 else house.height - floor_height
        lifted = matrix @ Matrix.Translation((0, 0, bottom))
        openings = list(floor_openings(house, floor, bays, bay))
        wall(level, 'Houses', lifted, house.width, height, WALL, openings, shade(colour, 1 - 0.02 * floor), back=False,
             surface='Plaster', reveal=shade(colour, 0.95), caps=False)
        for opening in openings:
            fill_opening(level, lifted, house, opening, floor, random_numbers)
    draw_plinth(level, matrix, house, list(floor_openings(house, 0, bays, bay)))
    level.block('Houses', 0, house.width, -0.05, 0, floor_height + 0.28, floor_height + 0.40, 'stone3', matrix, 'k')
    if house.balcony >= 0:
        balcony(level, matrix, (house.balcony + 0.5) * bay, floor_height + 0.98, seed)
    (flat_edge if house.flat else tiled_roof)(level, matrix, house, deep)


def floor_openings(house, floor, bays, bay):
    if floor == 0 and house.gate:
        yield gateway(house)
        return
    for i in range(bays):
        middle = (i + 0.5) * bay
        if floor == 0 and i in house.doors:
            yield Opening(middle - 0.575, middle + 0.575, 0, 2.55, 1, DOOR_DEPTH)
        else:
            half, height = (0.5, 1.35) if floor else (0.475, 1.25)
            yield Opening(middle - half, middle + half, 1.05, 1.05 + height, 0, WINDOW_DEPTH)


def gateway(house):
    return Opening(house.width / 2 - 1.5, house.width / 2 + 1.5, 0, 2.95, 0.4)


def fill_opening(level, matrix, house, opening, floor, random_numbers):
    if opening.bottom > 0:
        window(level, matrix, opening, house.shutters, upper=floor > 0,
               flower_box=floor > 0 and random_numbers.random() < house.flowers)
    elif house.gate:
        frame(level, 'Houses', matrix, opening, 0.24, 0.07)
    else:
        door(level, matrix, opening, random_numbers.choice(('blue', 'teal', 'wood', 'green')))
        frame(level, 'Houses', matrix, opening)


def window(level, matrix, opening, shutters, upper, flower_box):
    x0, x1, z, height = opening.start, opening.end, opening.bottom, opening.top - opening.bottom
    width, depth = x1 - x0, WINDOW_DEPTH
    level.panel('Houses', x0, x1, depth, z, z + height, 'glass', matrix)
    glint = [(0.12, 0.35), (0.42, 0.9), (0.24, 0.9), (0.05, 0.52)]
    level.quad('Houses', *[(x0 + width * u, depth - 0.006, z + height * v) for u, v in glint], 'glass2', matrix)
    for x in (x0 + 0.035, (x0 + x1) / 2, x1 - 0.035):
        level.panel('Houses', x - 0.035, x + 0.035, depth - 0.020, z, z + height, 'white', matrix)
    for bar in (z + 0.035, z + height * 0.62, z + height - 0.035):
        level.panel('Houses', x0, x1, depth - 0.022, bar - 0.035, bar + 0.035, 'white', matrix)
    level.block('Houses', x0 - 0.10, x1 + 0.10, -0.10, 0, z - 0.09, z, 'stone3', matrix, 'k')
    level.solid_block('Glass', x0, x1, depth, WALL, z, z + height, matrix)
    if shutters:
        for left, right in ((x0 - width * 0.52, x0 - 0.02), (x1 + 0.02, x1 + width * 0.52)):
            shutter(level, matrix, left, right, z, height, shutters, upper)
    if flower_box:
        level.block('Houses', x0 - 0.02, x1 + 0.02, -0.30, -0.10, z - 0.02, z + 0.16, 'terra', matrix)
        for k in range(4):
            leaf = icosphere(0.15, 1, k, 0.25, centre=(x0 + 0.12 + k * (width - 0.24) / 3, -0.20, z + 0.21))
            level.add('Foliage', leaf, level.colour(level.random.choice(('leaf', 'pink', 'pink2', 'leaf2'))), matrix)


def shutter(level, matrix, left, right, z, height, colour, solid, slats=2):
    """Shutters within reach stay out of the colliders: players slide along the walls."""
    level.block('Houses', left, right, -0.055, 0, z - 0.02, z + height + 0.02, level.vary(colour), matrix, 'k')
    for k in range(slats):
        slat = z + 0.10 + k * (height - 0.2) / slats
        level.panel('Houses', left + 0.07, right - 0.07, -0.059, slat, slat + 0.82 * (height - 0.2) / slats,
                    shade(level.colour(colour), 0.80), matrix)
    if solid:
        level.solid_block('ThinWood', left, right, -0.055, 0, z - 0.02, z + height + 0.02, matrix)


def door(level, matrix, opening, colour):
    colour, depth = level.colour(colour), DOOR_DEPTH
    middle, width, height = (opening.start + opening.end) / 2, opening.end - opening.start, opening.top
    level.panel('Houses', opening.start, opening.end, depth, 0, height, shade(colour, 0.8), matrix)
    for a, b in ((opening.start + 0.03, middle - 0.015), (middle + 0.015, opening.end - 0.03)):
        level.block('Houses', a, b, depth - 0.05, depth, 0.04, height - width / 2, level.vary(colour), matrix)
        for z0, z1 in ((0.20, 0.85), (1.0, height - width / 2 - 0.14)):
            level.block('Houses', a + 0.09, b - 0.09, depth - 0.07, depth - 0.04, z0, z1, shade(colour, 1.18), matrix)
    level.block('Houses', middle - 0.055, middle - 0.03, depth - 0.11, depth - 0.05, 1.0, 1.12, 'yellow', matrix)
    step = (opening.start - 0.25, opening.end + 0.25, -0.42, 0.02, 0, 0.12)
    level.block('Houses', *step, 'stone3', matrix, 'b')
    level.solid_block('Wood', opening.start, opening.end, depth - 0.05, WALL, 0, height, matrix)
    level.solid_block('Concrete', *step, matrix)


def draw_plinth(level, matrix, house, openings):
    """A darker foot along the wall, broken at doors and gates."""
    gaps = [(o.start - 0.14, o.end + 0.14) for o in openings if o.bottom == 0]
    left = 0.0
    for start, end in [*gaps, (house.width, house.width)]:
        if start - left > 0.05:
            level.block('Houses', left, start, -0.05, 0, 0, 0.55, 'stone2', matrix, 'bk')
            level.solid_block('Concrete', left, start, -0.05, 0.02, 0, 0.55, matrix)
        left = end


def balcony(level, matrix, middle, z, seed):
    level.block('Houses', middle - 1.05, middle + 1.05, -0.85, 0, z - 0.16, z, 'stone3', matrix)
    level.solid_block('Concrete', middle - 1.05, middle + 1.05, -0.85, 0, z - 0.16, z, matrix)
    for side in (-0.8, 0.8):
        bracket = slab([(0, z - 0.16), (-0.6, z - 0.16), (0, z - 0.62)], middle + side - 0.06, middle + side + 0.06)
        level.add('Houses', bracket, 'stone3', matrix)
    for i in range(13):
        x = middle - 1.0 + i * 2.0 / 12
        level.block('Houses', x - 0.014, x + 0.014, -0.82, -0.80, z, z + 0.86, 'iron', matrix, 'tbk')
    level.block('Houses', middle - 1.04, middle + 1.04, -0.84, -0.78, z + 0.84, z + 0.89, 'iron', matrix)
    for side in (-1.02, 1.02):
        level.block('Houses', middle + side - 0.02, middle + side + 0.02, -0.82, 0, z + 0.84, z + 0.89, 'iron', matrix)
    for k in range(5):
        leaf = icosphere(0.17, 1, k + seed, 0.25, centre=(middle - 0.8 + k * 0.4, -0.74, z + 0.16))
        level.add('Foliage', leaf, level.colour(level.random.choice(('pink', 'pink2', 'leaf2', 'leaf'))), matrix)


def tiled_roof(level, matrix, house, deep=2.6, rise=None, over=0.45, colours=('terra', 'terra2', 'terra3')):
    """A slope with one ridge of tiles every half metre."""
    rise = deep * 0.44 if rise is None else rise
    z, length = house.height, house.width
    count = max(1, round((length + 0.2) / TILE_WIDTH))
    width = (length + 0.2) / count
    profile = ((0, 0), (0.24, 0.11), (0.66, 0.11), (1, 0))
    shades = (0.9, 1.0, 0.80)
    drop = rise * over / deep
    for i in range(count):
        x, colour = -0.1 + i * width, level.vary(level.random.choice(colours), 0.05)
        for (u0, h0), (u1, h1), factor in zip(profile, profile[1:], shades):
            level.quad('Roofs', (x + u0 * width, -over, z - drop + h0), (x + u1 * width, -over, z - drop + h1),
                       (x + u1 * width, deep, z + rise + h1), (x + u0 * width, deep, z + rise + h0),
                       shade(colour, factor), matrix)
        level.quad('Roofs', (x, -over, z - drop), (x + width, -over, z - drop),
                   (x + 0.66 * width, -over, z - drop + 0.11), (x + 0.24 * width, -over, z - drop + 0.11),
                   shade(colour, 0.55), matrix)
    level.block('Roofs', -0.1, length + 0.1, -over + 0.05, 0.02, z - drop - 0.14, z - drop - 0.005, 'wood2', matrix)
    for x, order in ((-0.1, (2, 1, 0)), (length + 0.1, (0, 1, 2))):
        gable = [Vector((x, -over, z - drop)), Vector((x, deep, z - drop)), Vector((x, deep, z + rise))]
        level.add('Roofs', (gable, [order]), 'cream', matrix)


def flat_edge(level, matrix, house, deep=2.6):
    z, length = house.height, house.width
    level.block('Roofs', -0.06, length + 0.06, -0.10, 0.32, z - 0.02, z + 0.16, 'stone3', matrix, bevel=0.03)
    level.block('Roofs', 0, length, -0.06, 0, z - 0.32, z - 0.22, 'stone3', matrix, 'k')
    level.tile('Roofs', 0, length, 0.3, deep, z, shade(level.colour(house.colour), 0.96), matrix)


def one_sided_row(level, matrix, houses, seed=0):
    """Fronts along the edge of the level, with nothing to reach behind them."""
    x = 0.0
    for number, house in enumerate(houses):
        place = matrix @ Matrix.Translation((x, 0, 0))
        house_front(level, place, house, seed + number)
        level.block('Houses', 0, house.width, 0.31, 2.6, 2.2, house.height, shade(level.colour(house.colour), 0.93),
                    place, 'fkbt')
        level.solid_block('Plaster', 0, house.width, WALL, 2.6, 0, house.height, place)
        x += house.width


def two_sided_row(level, matrix, depth, houses, seed=0):
    """A block of houses with a front on both sides; gates lead through it. Returns the gates as (start, end)."""
    x, gates = 0.0, []
    for number, house in enumerate(houses):
        front = matrix @ Matrix.Translation((x, 0, 0))
        rear = front @ placed(house.width, depth, 0, 180)
        house_front(level, front, house, seed + number, depth / 2)
        house_front(level, rear, replace(house, windows_apart=max(3.0, house.windows_apart)), seed + 50 + number, depth / 2)
        level.block('Houses', 0, house.width, 0.31, depth - 0.31, 3.2, house.height,
                    shade(level.colour(house.colour), 0.93), front, 'fkbt')
        if house.gate:
            gates.append((x + gateway(house).start, x + gateway(house).end))
            passage(level, front, house, depth)
        else:
            level.solid_block('Plaster', 0, house.width, WALL, depth - WALL, 0, house.height, front)
            level.occluder_in(front, 0.2, house.width - 0.2, 0.3, depth - 0.3, 0, house.height)
        x += house.width
    return gates


def passage(level, matrix, house, depth):
    """The way through a gate house: side walls, a beamed ceiling and a lantern."""
    gate = gateway(house)
    a, b, top, inside = gate.start, gate.end, 3.05, (WALL, depth - WALL)
    wall_colour = mix(level.colour(house.colour), level.colour('white'), 0.5)
    level.quad('Houses', (a, inside[0], 0), (a, inside[1], 0), (a, inside[1], top), (a, inside[0], top), wall_colour, matrix)
    level.quad('Houses', (b, inside[1], 0), (b, inside[0], 0), (b, inside[0], top), (b, inside[1], top), wall_colour, matrix)
    level.quad('Houses', (a, inside[0], top), (a, inside[1], top), (b, inside[1], top), (b, inside[0], top), 'wood3', matrix)
    for i in range(4):
        y = inside[0] + 0.4 + i * (inside[1] - inside[0] - 0.8) / 3
        level.block('Houses', a, b, y - 0.08, y + 0.08, top - 0.14, top, 'wood2', matrix, 'tlr')
    level.solid_block('Plaster', 0, a, *inside, 0, house.height, matrix)
    level.solid_block('Plaster', b, house.width, *inside, 0, house.height, matrix)
    level.solid_block('Wood', a, b, *inside, top, house.height, matrix)
    middle = matrix @ Vector(((a + b) / 2, depth / 2, top - 0.55))
    level.lamp_posts.append(tuple(middle))
    level.occluder_in(matrix, 0.2, a - 0.1, 0.3, depth - 0.3, 0, house.height)
    level.occluder_in(matrix, b + 0.1, house.width - 0.2, 0.3, depth - 0.3, 0, house.height)
