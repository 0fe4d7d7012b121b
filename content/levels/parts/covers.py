"""Cover that any town has. Each piece fills a box of the plan, so that it hides as much as was measured."""
import math

from mathutils import Matrix, Vector

from kit import mix, shade, turn

from levels.parts.emblems import motif, stall_back
from levels.parts.props import awning, barrel, crate
from levels.parts.wares import fruit, loaf
from levels.scene import turned


def crate_stack(level, box, degrees=0.0):
    """Crates that fill a box; above 1.4 m in two layers."""
    (width, depth), (x, y) = box.size, box.middle
    layers = ((0, box.height),) if box.height < 1.4 else ((0, box.height * 0.58), (box.height * 0.58, box.height))
    for layer, (low, high) in enumerate(layers):
        count = max(1, round(max(width, depth) / (high - low) / 1.15))
        for i in range(count):
            shift = (i + 0.5) / count - 0.5
            place = (Matrix.Translation((x + (width * shift if width >= depth else 0), y + (0 if width >= depth else depth * shift),
                                         box.z + low))
                     @ turn(degrees + level.random.uniform(-0.8, 0.8) + 180 * level.random.randrange(2), 'Z'))
            long = max(width, depth) / count
            size = (long, min(width, depth)) if width >= depth else (min(width, depth), long)
            crate(level, place=place @ Matrix.Diagonal((size[0] * (0.995 - 0.025 * layer),
                  size[1] * (0.995 - 0.025 * layer), high - low, 1)), solid=False)
    level.solid_block('Wood', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def barrels(level, box, colours=('blue', 'white', 'teal')):
    """Barrels side by side, as stout as the box wants them."""
    (width, depth) = box.size
    across, along = max(1, round(width / 0.66)), max(1, round(depth / 0.66))
    for i in range(across):
        for k in range(along):
            place = (turned(box.x0 + (i + 0.5) * width / across, box.y0 + (k + 0.5) * depth / along, box.z)
                     @ Matrix.Diagonal((width / across / 0.62, depth / along / 0.62, box.height / 0.93, 1)))
            barrel(level, colour=colours[(i + 2 * k) % len(colours)], place=place)
    level.fence(box.x0 + 0.03, box.x1 - 0.03, box.y0 + 0.03, box.y1 - 0.03, box.z, box.z + box.height)


def hut(level, box, colour, roof='blue', door=0, layer='Props', sign=None):
    """A small closed shed with a tiled hood. Its walls lie in a layer; `sign` is painted on those without a door."""
    level.block(layer, box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height - 0.3, colour, skip='tb')
    level.block('Props', box.x0 - 0.03, box.x1 + 0.03, box.y0 - 0.03, box.y1 + 0.03, box.z, box.z + 0.3, shade(level.colour(colour), 0.78),
                skip='tb')
    (x, y), (width, depth) = box.middle, box.size
    top, eave = box.z + box.height + 0.25, box.z + box.height - 0.36
    corners = [Vector(p) for p in ((box.x0 - 0.18, box.y0 - 0.18, eave), (box.x1 + 0.18, box.y0 - 0.18, eave),
                                   (box.x1 + 0.18, box.y1 + 0.18, eave),
                                   (box.x0 - 0.18, box.y1 + 0.18, eave), (x, y, top))]
    hood = corners, [(0, 1, 4), (1, 2, 4), (2, 3, 4), (3, 0, 4), (3, 2, 1, 0)]
    level.add('Props', hood, lambda _, i: shade(level.colour(roof), 1 - 0.05 * (i % 3)))
    level.solid('Tile', hood)
    place = turned(x, y, box.z, 90 * door)
    front = -(depth if door % 2 == 0 else width) / 2
    level.block('Props', -0.42, 0.42, front - 0.04, front, 0, 1.85, 'crate2', place, 'bk')
    level.block('Props', -0.34, 0.34, front - 0.07, front - 0.04, 0.1, 1.76, 'teal', place, 'bk')
    for side in range(4):
        if sign and side != door:
            length, out = (width, depth / 2) if side % 2 == 0 else (depth, width / 2)
            stall_back(level, turned(x, y, box.z, 90 * side + 180), length, 0.3, box.height - 0.5, out, roof, sign, boards=shade(level.colour(colour), 0.90))
    level.solid_block('Brick', box.x0, box.x1, box.y0, box.y1, box.z, eave)
    level.fence(box.x0 - 0.18, box.x1 + 0.18, box.y0 - 0.18, box.y1 + 0.18, eave, box.z + 8)          # nobody climbs the hood


LOAF = [(math.cos(a) * 0.19, math.sin(a) * 0.11) for a in (math.radians(45 * i + 22.5) for i in range(8))]


def shelf(level, box, goods='ochre', has_signs=False):
    """Boards full of loaves. A sign on its ends tells from where one comes in what is sold."""
    (x, y), (width, depth) = box.middle, box.size
    place, half, deep = turned(x, y, box.z, 0 if width >= depth else 90), max(width, depth) / 2, min(width, depth) / 2
    level.block('Props', -half, half, -deep, deep, 0, 0.5, 'crate2', place, 'b')
    level.solid_block('ThinWood', -half, half, -deep, deep, 0, 0.56, place)
    for low in (0.5, 0.95, 1.4):
        level.block('Props', -half + 0.06, half - 0.06, -deep, deep, low, low + 0.06, 'crate', place, 'lr')
        if low > box.height - 0.35:
            continue
        level.solid_block('Cardboard', -half, half, -0.2, 0.2, low + 0.06, low + 0.26, place)
        for i in range(int(half * 2 / 0.34)):
            shown = level.vary(goods, 0.08)
            for side in (-0.17, 0.17):
                loaf(level, (-half + 0.2 + i * 0.34, side, low + 0.06), 0.31, shown, place)
    level.block('Props', -half + 0.03, half - 0.03, -0.03, 0.03, 0.5, box.height, 'crate', place)
    level.solid_block('ThinWood', -half, half, -0.03, 0.03, 0.5, box.height, place)
    for side in (-half, half - 0.06):
        level.block('Props', side, side + 0.06, -deep, deep, 0.5, box.height, 'crate2', place, 'b')
        level.solid_block('ThinWood', side, side + 0.06, -deep, deep, 0.5, box.height, place)
    for side in (90, -90) if has_signs else ():
        end = place @ turn(side, 'Z') @ Matrix.Translation((0, -half, 0))
        level.panel('Props', 0.06 - deep, deep - 0.06, -0.008, 0.58, box.height - 0.08, 'crate', end)
        level.panel('Props', 0.06 - deep, deep - 0.06, -0.008, 0.08, 0.46, shade(level.colour('crate2'), 1.25), end)
        level.add('Props', ([Vector((x, -0.014, 1.16 + z)) for x, z in LOAF], [tuple(range(8))]), level.colour(goods), end)
        for x in (-0.09, 0, 0.09):
            level.add('Props', ([Vector((x + u, -0.020, 1.16 + z)) for u, z in ((-0.035, -0.06), (-0.005, -0.06), (0.035, 0.06), (0.005, 0.06))], [(0, 1, 2, 3)]), 'white', end)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def upturned_table(level, box, colour='crate', sign='flake'):
    """Thrown over for cover: the top stands upright, the legs point away."""
    (x, y), (width, depth) = box.middle, box.size
    place, half = turned(x, y, box.z, 0 if width >= depth else 90), max(width, depth) / 2
    deep = min(width, depth) / 2
    level.block('Props', -half, half, -deep, -deep + 0.08, 0, box.height, colour, place, 'b', bevel=0.015)
    boards, runner = 5, mix(level.colour('crate2'), level.colour('blue'), 0.4)
    for i in range(0, boards, 2):
        level.panel('Props', -half + i * 2 * half / boards, -half + (i + 1) * 2 * half / boards, -deep - 0.004, 0, box.height, shade(level.colour(colour), 0.90), place)
    for low, high, shown in ((0.30, 0.70, runner), (0.34, 0.37, 'white'), (0.63, 0.66, 'white')):
        level.panel('Props', -half, half, -deep - (0.010 if shown != 'white' else 0.014), low * box.height, high * box.height, shown, place)
    motif(level, 'Props', place @ Matrix.Translation((0, -deep, box.height / 2)), sign, 0.13 * box.height, [level.colour('white')] * 2 + [runner], 0.010)
    for side in (-half + 0.1, half - 0.18):
        for up in (0.1, box.height - 0.2):
            level.block('Props', side, side + 0.08, -deep + 0.08, max(deep, -deep + 0.75), up, up + 0.08, 'crate2', place, 'f')
    level.solid_block('ThinWood', -half, half, -deep, -deep + 0.08, 0, box.height, place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def roofed_stall(level, box, colour, goods, facing=None, sign='orange', ware=fruit):
    """A market stall as high as somebody who stands, with its back closed. `sign` is painted there; `ware` lays out `goods`, which are colours."""
    (x, y), (width, depth) = box.middle, box.size
    degrees = facing if facing is not None else (0 if width >= depth else 90)
    long, deep = max(width, depth), min(width, depth)
    place = turned(x, y, box.z, degrees)
    level.block('Props', -long / 2, long / 2, -deep / 2, deep / 2 - 0.12, 0.06, 0.86, 'crate', place, 'b')
    level.panel('Props', -long / 2 + 0.09, long / 2 - 0.09, -deep / 2 - 0.004, 0.18, 0.76, mix(level.colour(colour), level.colour('crate'), 0.45), place)
    motif(level, 'Props', place @ Matrix.Translation((0, -deep / 2, 0.47)), sign, 0.26, [level.colour('white'), level.colour('crate'), level.colour(colour)], 0.006)
    level.block('Props', -long / 2 - 0.04, long / 2 + 0.04, -deep / 2 - 0.06, deep / 2 - 0.1, 0.86, 0.94, 'crate2', place)
    level.block('Props', -long / 2, long / 2, deep / 2 - 0.12, deep / 2, 0, box.height, 'crate', place, 'b')
    level.block('Props', -long / 2, long / 2, -deep / 2 + 0.35, deep / 2 - 0.12, box.height - 0.42, box.height - 0.36, 'crate2', place)
    for side in (-long / 2 + 0.03, long / 2 - 0.03):
        level.block('Props', side - 0.04, side + 0.04, -deep / 2 - 0.04, -deep / 2 + 0.04, 0, 2.3, 'crate2', place, 'tb')
        level.block('Props', side - 0.04, side + 0.04, deep / 2 - 0.1, deep / 2 - 0.02, 0, 2.75, 'crate2', place, 'tb')
    awning(level, place @ Matrix.Translation((0, deep / 2 + 0.05, 0)), long + 0.5, deep + 0.7, 2.26, 2.8, colour, solid=False)
    for end in (-long / 2 + 0.02, long / 2 - 0.07) if box.height > 2 else ():          # a tall one closes views along it, too
        board = (end, end + 0.05, -deep / 2 + 0.15, deep / 2 - 0.12, 0.94, box.height)
        level.block('Props', *board, 'crate', place, 'b')
        level.solid_block('Wood', *board, place)
    for side in (90, -90) if box.height > 2 else ():
        stall_back(level, place @ turn(side, 'Z'), deep - 0.27, 0.94, box.height, long / 2 - 0.02, colour, sign, out=0.011)
    stall_back(level, place, long, 0.12, box.height, deep / 2, colour, sign)
    columns = max(2, int(long / 0.62))
    for i in range(columns):
        ware(level, place, -long / 2 + (i + 0.5) * long / columns, -deep / 2 - 0.02, 0.94, long / columns, goods[i % len(goods)])
    level.solid_block('Wood', -long / 2, long / 2, -deep / 2, deep / 2, 0, 0.94, place)
    level.solid_block('Wood', -long / 2, long / 2, deep / 2 - 0.12, deep / 2, 0.94, box.height, place)
    level.fence(-long / 2, long / 2, -deep / 2, deep / 2, 0.94, box.height, place)
