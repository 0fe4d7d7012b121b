"""What stands about in a harbour town. Each piece fills a box of the plan, so that cover is as large as it was measured."""
from dataclasses import replace

from mathutils import Matrix, Vector

from kit import icosphere, lathe, shade, slab, turn

from levels.parts.covers import hut
from levels.parts.emblems import motif
from levels.parts.plants import bead
from levels.parts.props import awning, boat_shell, fishing_boat
from levels.scene import turned

FISH = ('#8fb8c9', '#b9c9cf', '#d98f7a')


def fish_crates(level, box):
    """Low crates with the morning's catch on ice."""
    width, depth = box.size
    columns, rows = max(1, round(width / 0.95)), max(1, round(depth / 0.6))
    for i in range(columns):
        for k in range(rows):
            x0, y0 = box.x0 + i * width / columns, box.y0 + k * depth / rows
            x1, y1, top = x0 + width / columns - 0.03, y0 + depth / rows - 0.03, box.z + box.height
            layers = max(1, round(box.height / 0.37))
            for n in range(layers):
                low = box.z + n * box.height / layers
                level.block('Props', x0, x1, y0, y1, low + 0.02, low + box.height / layers - 0.03,
                            level.vary(('teal', 'white', 'blue')[(i + n + k) % 3], 0.04), skip='b' if n == layers - 1 else 'tb')
            level.tile('Props', x0 + 0.05, x1 - 0.05, y0 + 0.05, y1 - 0.05, top - 0.02, '#e6f1f4')
            for n in range(4):
                centre = (x0 + (x1 - x0) * (0.2 + 0.2 * n), (y0 + y1) / 2 + level.random.uniform(-0.05, 0.05), top + 0.02)
                level.add('Foliage', fish(0.2), FISH[(n + i) % 3], turned(*centre, level.random.uniform(60, 120)))
    level.solid_block('Wood', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def fish(length):
    corners = [Vector(p) for p in ((length, 0, 0), (0, -0.06, 0), (0, 0.06, 0), (0, 0, 0.06),
                      (-length * 0.7, 0, 0.01), (-length, -0.06, 0), (-length, 0.06, 0))]
    return corners, [(0, 3, 1), (0, 2, 3), (4, 1, 3), (4, 3, 2), (4, 6, 5)]


def boat(level, box, colour, upturned=False):
    """A fishing boat as long as the box, on trestles or keel up."""
    (width, depth), (x, y) = box.size, box.middle
    size = max(width, depth) / 4.1
    degrees = 0 if width >= depth else 90
    if upturned:
        place = turned(x, y, box.z + box.height, degrees) @ Matrix.Diagonal((size,
                       min(width, depth) / 1.5, box.height / 0.5, 1)) @ turn(180, 'X')
        fishing_boat(level, colour='white', bottom=(colour, 'white', colour), place=place, solid=False, seats=False)
        level.block('Props', -1.7, 1.8, -0.05, 0.05, -0.05, 0.02, 'wood2', place)
        for slant in (-9, 7):                         # its oars lie on it
            oar = turned(x, y, box.z + box.height + 0.01, degrees + slant)
            level.block('Props', -1.1, 0.75, -0.02, 0.02, 0, 0.04, 'wood3', oar)
            level.block('Props', 0.75, 1.25, -0.09, 0.09, 0, 0.03, 'yellow', oar)
    else:
        place = turned(x, y, box.z + box.height - 0.52, degrees) @ Matrix.Diagonal((size, min(width, depth) / 1.5, 1, 1))
        fishing_boat(level, colour=colour, place=place, solid=False)
        for along in (-1.0, 1.1):
            level.block('Props', along - 0.08, along + 0.08, -0.5, 0.5, 0.52 - box.height, 0.14, 'wood2', place, 'b')
        for along in (-1.0, 1.1):
            level.solid_block('Wood', along - 0.08, along + 0.08, -0.5, 0.5, 0.52 - box.height, 0.06, place)
    level.solid('Wood', boat_shell(), place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def net_rack(level, box, colours=('teal', 'orange')):
    """Nets that dry over a rail, with their floats."""
    (width, depth), (x, y) = box.size, box.middle
    place, half = turned(x, y, box.z, 0 if width >= depth else 90), max(width, depth) / 2
    for side in (-half + 0.05, 0, half - 0.05):
        level.block('Props', side - 0.05, side + 0.05, -0.06, 0.06, 0, box.height, 'wood2', place, 'b')
    level.block('Props', -half, half, -0.05, 0.05, box.height - 0.1, box.height, 'wood3', place)
    count = max(2, round(half * 2 / 0.55))
    for i in range(count):
        a, b = -half + 0.06 + i * (2 * half - 0.12) / count, -half + 0.06 + (i + 1) * (2 * half - 0.12) / count
        shown, low = level.vary(colours[i // 2 % 2], 0.05), level.random.uniform(0.05, 0.3)
        for sign in (-1, 1):
            out = min(width, depth) / 2 * level.random.uniform(0.85, 1)
            cloth = [(a, sign * out, low), (b, sign * out, low), (b, sign * 0.07, box.height + 0.02), (a, sign * 0.07, box.height + 0.02)]
            level.quad('Props', *(cloth if sign < 0 else cloth[::-1]), shown if sign < 0 else shade(shown, 0.9), place)
            meshes(level, cloth, sign, shade(shown, 0.55), place)
            level.add('Round', icosphere(0.075, 1, centre=((a + b) / 2, sign * (out + 0.02), low + 0.06)), 'yellow', place)
    foot = min(width, depth) / 2 * 0.92
    level.solid('ThinWood', slab([(-foot, 0.15), (foot, 0.15), (0.07, box.height), (-0.07, box.height)], -half, half), place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def meshes(level, cloth, sign, colour, place, columns=2, rows=5):
    """The holes of a net, a little before the cloth that it is drawn on."""
    a, b, c, d = (Vector(point) + Vector((0, sign * 0.006, 0)) for point in cloth)

    def point(u, v):
        return a.lerp(b, u / columns).lerp(d.lerp(c, u / columns), v / rows)
    for i in range(columns):
        for k in range(rows):
            hole = [point(i + 0.5 + u, k + 0.5 + v) for u, v in ((0, -0.4), (0.4, 0), (0, 0.4), (-0.4, 0))]
            level.quad('Props', *(hole if sign < 0 else hole[::-1]), colour, place)


def ice_blocks(level, box):
    width, depth = box.size
    for i in range(2):
        for k in range(2):
            for n in range(2):
                if (i, k, n) == (1, 1, 1):
                    continue
                x0, y0, low = box.x0 + i * width / 2, box.y0 + k * depth / 2, box.z + n * box.height / 2
                level.block('Props', x0 + 0.02, x0 + width / 2 - 0.02, y0 + 0.02, y0 + depth / 2 - 0.02, low, low + box.height / 2 - 0.03,
                            level.vary('#bfe6ee', 0.04), skip='b', bevel=0.05)
    (x, y), middle = box.middle, box.z + box.height / 2
    frozen = [level.colour(shown) for shown in ('#5f8fae', '#dd8a6e', '#bfe6ee')]
    for side in range(4):                             # somebody's catch shows in the ice
        long, front = (width, depth / 2) if side % 2 == 0 else (depth, width / 2)
        for along in (-long / 4, long / 4):
            motif(level, 'Props', turned(x, y, box.z + box.height * 0.25, 90 * side) @ Matrix.Translation((along, -front + 0.02, 0)), 'fish',
                  min(long, box.height) * 0.21, frozen, 0.004)
    level.solid_block('Glass', box.x0, box.x1, box.y0, box.y1, box.z, middle)
    level.solid_block('Glass', box.x0, x, box.y0, box.y1, middle, box.z + box.height)
    level.solid_block('Glass', x, box.x1, box.y0, y, middle, box.z + box.height)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def kiosk(level, box, colour='teal'):
    """Flowers all round under a striped hood."""
    hut(level, replace(box, height=box.height + 0.45), 'white', colour, sign='sun')
    (x, y), (width, depth) = box.middle, box.size
    for side in range(4):
        length, front = (width, depth / 2) if side % 2 == 0 else (depth, width / 2)
        place = turned(x, y, box.z, 90 * side)
        awning(level, place @ Matrix.Translation((0, -front + 0.02, 0)), length,
               0.75, box.height - 0.2, box.height + 0.07, colour, solid=False)
        level.block('Props', -length / 2 + 0.1, length / 2 - 0.1, -front - 0.3, -front, 0, 0.5, 'wood3', place, 'bk')
        for i in range(int(length / 0.24)):
            at = (-length / 2 + 0.2 + i * 0.24, -front - 0.15 + level.random.uniform(-0.05, 0.05), 0.6 + level.random.uniform(0, 0.1))
            bead(level, at, 0.15, level.vary(('pink', 'yellow', 'leaf', 'pink2', 'red', 'leaf2')[i % 6], 0.06), 0.24, 0.7 * i, place)


def oven(level, box, door=0):
    """A domed brick oven with its fire and a chimney."""
    (x, y), (width, depth) = box.middle, box.size
    level.block('Props', box.x0, box.x1, box.y0, box.y1, box.z, box.z + 1.0, 'white', skip='b')
    dome = [(0.98, 1.0), (0.98, 1.25), (0.86, 1.65), (0.55, 1.98), (0.2, 2.1)]
    round_place = Matrix.Translation((x, y, box.z)) @ Matrix.Diagonal((width / 2, depth / 2, 1, 1))
    level.add('Round', lathe(dome, 12, cap_start=False), 'terra3', round_place)
    level.block('Props', x - 0.2, x + 0.2, y - 0.2, y + 0.2, box.z + 1.9, box.z + 3.4, 'white', skip='b')
    place = turned(x, y, box.z, 90 * door)
    front = -(depth if door % 2 == 0 else width) / 2
    level.block('Props', -0.42, 0.42, front - 0.05, front + 0.2, 1.0, 1.62, 'stone2', place, 'k')
    level.panel('Props', -0.3, 0.3, front - 0.056, 1.06, 1.5, '#3a1d14', place)
    level.panel('Props', -0.22, 0.22, front - 0.062, 1.06, 1.24, '#ffab40', place)
    level.lamps.append((tuple(place @ Vector((0, front - 0.6, 1.3))), 12))
    level.solid_block('Brick', box.x0, box.x1, box.y0, box.y1, box.z, box.z + 1.0)
    level.solid('Brick', lathe(dome, 12), round_place)
    level.solid_block('Brick', x - 0.2, x + 0.2, y - 0.2, y + 0.2, box.z + 1.9, box.z + 3.4)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z + 1.0, box.z + 7)


def coil(level, x, y, z=0.0, radius=0.35, colour='cream'):
    """Rope that lies about."""
    for i in range(3):
        ring = [(radius - 0.04 * i - 0.05, 0.07 * i), (radius - 0.04 * i, 0.035 + 0.07 * i), (radius - 0.04 * i - 0.05, 0.07 + 0.07 * i)]
        level.add('Round', lathe(ring, 8, (x, y, z), cap_start=False, cap_end=i == 2), level.vary(colour, 0.04))


def anchor(level, x, y, degrees=0.0, colour='iron'):
    """Leans against a wall behind it (towards +y)."""
    place = turned(x, y, 0, degrees) @ turn(-14, 'X')
    level.block('Props', -0.06, 0.06, -0.06, 0.06, 0.1, 1.5, colour, place)
    level.block('Props', -0.4, 0.4, -0.05, 0.05, 1.15, 1.25, colour, place)
    for side in (-1, 1):
        for (x0, z0), (x1, z1) in (((0, 0.12), (0.32, 0.22)), ((0.32, 0.22), (0.52, 0.55))):
            level.quad('Props', *[(side * px, -0.05, pz)
                       for px, pz in ((x0, z0 - 0.07), (x1, z1 - 0.07), (x1, z1 + 0.07), (x0, z0 + 0.07))][::side], colour, place)
