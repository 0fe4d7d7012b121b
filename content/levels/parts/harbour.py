"""What stands about in a harbour town. Each piece fills a box of the plan, so that cover is as large as it was measured."""
import math
import random
from dataclasses import replace

from mathutils import Matrix, Vector

from kit import hex_colour, lathe, loft, mix, shade, slab, turn

from levels.parts.covers import hut
from levels.parts.emblems import motif
from levels.parts.plants import bead, sprig
from levels.parts.props import awning, boat_ribs, boat_shell, fishing_boat
from levels.plan import Box
from levels.scene import airy, shines, turned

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
                fish_box(level, Box(x0, x1, y0, y1, low + 0.02, box.height / layers - 0.05), level.vary(('teal', 'berth', 'sky')[(i + n + k) % 3], 0.04))
            level.tile('Props', x0 + 0.05, x1 - 0.05, y0 + 0.05, y1 - 0.05, top - 0.02, '#e6f1f4')
            for n in range(4):
                centre = (x0 + (x1 - x0) * (0.2 + 0.2 * n), (y0 + y1) / 2 + level.random.uniform(-0.05, 0.05), top + 0.02)
                level.add('Foliage', fish(0.2), FISH[(n + i) % 3], turned(*centre, level.random.uniform(60, 120)))
    level.solid_block('Wood', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def fish_box(level, box, colour):
    """One that is carried by two slots, under a rim."""
    (x, y), (width, depth) = box.middle, box.size
    level.block('Props', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height, colour, skip='b')
    for side in range(4):
        long, front = (width, depth / 2) if side % 2 == 0 else (depth, width / 2)
        place = turned(x, y, box.z, 90 * side)
        level.panel('Props', -long / 2, long / 2, -front - 0.004, box.height - 0.06, box.height, shade(colour, 1.18), place)
        level.panel('Props', -0.13, 0.13, -front - 0.004, box.height * 0.52, box.height * 0.52 + 0.055, shade(colour, 0.42), place)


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
        keel_up(level, place, colour)
        for slant in (-9, 7):                         # its oars lie on it
            oar = turned(x, y, box.z + box.height + 0.01, degrees + slant)
            level.block('Props', -1.1, 0.75, -0.02, 0.02, 0, 0.04, 'crate', oar)
            level.block('Props', 0.75, 1.25, -0.09, 0.09, 0, 0.03, 'berth', oar)
    else:
        place = turned(x, y, box.z + box.height - 0.52, degrees) @ Matrix.Diagonal((size, min(width, depth) / 1.5, 1, 1))
        fishing_boat(level, place, colour)
        for along in (-1.0, 1.1):
            level.block('Props', along - 0.08, along + 0.08, -0.5, 0.5, 0.52 - box.height, 0.14, 'crate2', place, 'b')
        for along in (-1.0, 1.1):
            level.solid_block('Wood', along - 0.08, along + 0.08, -0.5, 0.5, 0.52 - box.height, 0.06, place)
    level.solid('Wood', boat_shell(), place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


STRAKES = (                       # of an upturned boat, from the gunwale to the keel: where each begins, whether it is painted, and its tone
    (0.0, True, 0.92), (0.16, False, 1.0), (0.34, False, 0.84), (0.52, False, 1.0), (0.70, False, 0.84), (0.86, True, 1.04))
ROCKER = (0.30, 0.09, 0.0, 0.0, 0.07, 0.13)           # how much its keel drops towards both ends, for each rib


def keel_up(level, place, colour, gunwale=0.49, out=0.035, thick=0.05):
    """The planks of an upturned boat, in the space of `boat_ribs`. It rests on its gunwale, whatever its sheer, and each strake has a tone of its
    own: with wide stripes, and an edge above the ground, it looked like a stiff cloth."""
    hull, _ = boat_ribs()
    paint, bare = level.colour(colour), level.colour('berth')
    tones = [shade(paint if is_painted else bare, tone) for _, is_painted, tone in STRAKES]
    tones += tones[::-1]

    def strakes(edge, bilge, keel):
        edge = Vector((edge.x, edge.y, gunwale))
        return [edge.lerp(bilge, share / 0.6) if share < 0.6 else bilge.lerp(keel, (share - 0.6) / 0.4) for share, *_ in STRAKES]
    skin = []
    for (left, bilge, keel, other, right), drop in zip(hull, ROCKER):
        keel, bilge, other = keel + Vector((0, 0, drop)), bilge + Vector((0, 0, 0.4 * drop)), other + Vector((0, 0, 0.4 * drop))
        skin.append([*strakes(left, bilge, keel), keel, *strakes(right, other, keel)[::-1]])
    level.add('Props', loft(skin, False, False, closed=False), lambda _, i: tones[i % len(tones)], place)
    for end, order in ((skin[0], -1), (skin[-1], 1)):
        level.add('Props', (end, [tuple(range(len(end)))[::order]]), shade(paint, 0.8), place)
    for near, far in zip(hull, hull[1:]):
        for side, sign in ((0, -1), (4, 1)):
            outer, inner = [[Vector((rib[side].x, rib[side].y + sign * reach, gunwale - thick)) for rib in (near, far)] for reach in (out, -0.02)]
            drop = Vector((0, 0, thick))
            for face, tone in (((*outer, outer[1] + drop, outer[0] + drop), 0.78), ((*inner, *outer[::-1]), 1.0)):
                level.quad('Props', *face[::-sign], shade(paint, tone), place)
    keels = [[Vector((rib[2].x, side, drop + rise)) for side in (-0.045, 0.045) for rise in (0.01, -0.04)] for rib, drop in zip(hull, ROCKER)]
    for near, far in zip(keels, keels[1:]):
        for a, b in ((1, 0), (3, 1), (2, 3)):
            level.quad('Props', near[a], far[a], far[b], near[b], 'crate2', place)


def net_rack(level, box, colours=('teal', 'blue')):
    """Two nets that dry over a rail, the shorter one on top, with its floats. They hang down to both sides and are closed at their ends, like what bullets
    meet: a single cloth can't be seen from behind."""
    (width, depth), (x, y) = box.size, box.middle
    place, half, out = turned(x, y, box.z, 0 if width >= depth else 90), max(width, depth) / 2, min(width, depth) / 2 * 0.92
    low, top, edge, (long, short) = 0.15, box.height, half - 0.05, [level.colour(name) for name in colours]
    for side in (0.05 - half, half - 0.05):
        level.block('Props', side - 0.05, side + 0.05, -0.06, 0.06, 0, top + 0.06, 'crate2', place, 'b')
    for side in (0, 180):
        front = place @ turn(side, 'Z')

        def hung(along, up, before=0.0):
            """A point of the net: `up` goes from 0 at its edge to 1 at the rail."""
            return Vector((along, -out + (out - 0.07) * up - before, low + (top - low) * up))
        level.quad('Props', *[hung(*corner) for corner in ((-edge, 0), (edge, 0), (edge, 1), (-edge, 1))], long, front)
        for start, end in cords(edge, math.hypot(out, top - low)):
            cord = [hung(along + wide, up, 0.006) for (along, up), wide in ((start, -0.014), (start, 0.014), (end, 0.014), (end, -0.014))]
            level.quad('Props', *cord, airy(mix(long, level.colour('white'), 0.24)), front)
        swags = max(2, round(2 * half / 0.55))
        ends = [-edge + 2 * edge * i / swags for i in range(swags + 1)]
        for left, right in zip(ends, ends[1:]):
            sags = level.random.uniform(0.10, 0.16)
            hem = [hung(left + (right - left) * k / 4, 0.62 - sags * share, 0.02) for k, share in enumerate((0, 0.75, 1, 0.75, 0))]
            level.add('Props', ([*hem, hung(right, 1, 0.02), hung(left, 1, 0.02)], [tuple(range(7))]), airy(level.vary(short)), front)
        for along in ends[1:-1]:
            bead(level, hung(along, 0.62, 0.05), 0.07, 'yellow', 0.14, along, front)
        level.quad('Props', *[Vector(corner) for corner in ((edge, -out, low), (edge, out, low), (edge, 0.07, top), (edge, -0.07, top))], shade(long, 0.86), front)
    level.block('Props', -half, half, -0.09, 0.09, top - 0.01, top + 0.03, airy(short), place, 'b')
    level.solid('ThinWood', slab([(-out, 0.15), (out, 0.15), (0.07, box.height), (-0.07, box.height)], -half, half), place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def cords(half, tall, apart=0.26):
    """The meshes of a net that reaches `half` metres to both sides: both ends of each cord, as (along, up), where `up` goes from 0 to 1 over `tall` metres."""
    for lean in (-1, 1):
        for i in range(math.ceil((2 * half + tall) / apart)):
            foot = lean * (i * apart - half - tall)                         # where it would meet the lower edge
            rises = sorted(((lean * edge - lean * foot) / tall for edge in (-half, half)))
            start, end = max(0.0, rises[0]), min(1.0, rises[1])
            if end - start > 0.05:
                yield (foot + lean * start * tall, start), (foot + lean * end * tall, end)


def ice_blocks(level, box):
    width, depth = box.size
    for i in range(2):
        for k in range(2):
            for n in range(2):
                if (i, k, n) == (1, 1, 1):
                    continue
                x0, y0, low = box.x0 + i * width / 2, box.y0 + k * depth / 2, box.z + n * box.height / 2
                ice_block(level, Box(x0 + 0.02, x0 + width / 2 - 0.02, y0 + 0.02, y0 + depth / 2 - 0.02, low, box.height / 2 - 0.03), 3 * i + 5 * k + 2 * n)
    (x, y), middle = box.middle, box.z + box.height / 2
    level.solid_block('Glass', box.x0, box.x1, box.y0, box.y1, box.z, middle)
    level.solid_block('Glass', box.x0, x, box.y0, box.y1, middle, box.z + box.height)
    level.solid_block('Glass', x, box.x1, box.y0, y, middle, box.z + box.height)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def ice_block(level, box, number):
    """Clear inside a rim of frost, with cracks. In every other one somebody's catch is frozen in."""
    (x, y), (width, depth), tall = box.middle, box.size, box.height
    frost, deep, glint = level.vary('#e3f1f4', 0.03), level.colour('#8fc3d6'), level.colour('#c4e4ec')
    level.block('Props', box.x0, box.x1, box.y0, box.y1, box.z, box.z + tall, frost, skip='b')
    for side in range(4):
        long, front = (width, depth / 2) if side % 2 == 0 else (depth, width / 2)
        place, half, numbers = turned(x, y, box.z, 90 * side), long / 2 - 0.05, random.Random(number * 4 + side)
        clear = [(-half + 0.05, 0.05), (half - 0.02, 0.04), (half, 0.12), (half - 0.03, tall - 0.09), (half - 0.12, tall - 0.05), (-half + 0.02, tall - 0.06), (-half, 0.14)]
        level.add('Props', ([Vector((u, -front - 0.004, v)) for u, v in clear], [tuple(range(len(clear)))]), shade(deep, numbers.uniform(0.92, 1.06)), place)
        start, wide = numbers.uniform(-0.6, 0.0) * half, numbers.uniform(0.10, 0.20) * half
        level.quad('Props', *[(start + u * wide + v * half * 0.5, -front - 0.008, 0.09 + v * (tall - 0.19)) for u, v in ((0, 0), (1, 0), (1, 1), (0, 1))], glint, place)
        if (number + side) % 2:
            motif(level, 'Props', place @ Matrix.Translation((half * 0.1, -front, tall * 0.45)), 'fish', min(half, tall / 2) * 0.72,
                  [level.colour(shown) for shown in ('#4f7f9f', '#6c93a8', '#c4e4ec')], 0.006)


def kiosk(level, box, colour='teal'):
    """Flowers all round under a striped hood."""
    hut(level, replace(box, height=box.height + 0.45), 'white', colour, sign='shell')
    (x, y), (width, depth) = box.middle, box.size
    for side in range(4):
        length, front = (width, depth / 2) if side % 2 == 0 else (depth, width / 2)
        place = turned(x, y, box.z, 90 * side)
        awning(level, place @ Matrix.Translation((0, -front + 0.02, 0)), length,
               0.75, box.height - 0.2, box.height + 0.07, colour, solid=False)
        level.block('Props', -length / 2 + 0.1, length / 2 - 0.1, -front - 0.3, -front, 0, 0.5, 'crate', place, 'bk')
        for i in range(int(length / 0.24)):
            at = (-length / 2 + 0.2 + i * 0.24, -front - 0.15 + level.random.uniform(-0.05, 0.05), 0.6 + level.random.uniform(0, 0.1))
            sprig(level, at, (0.3 * (i % 3 - 1), -0.8, 0.8), 0.17, ('bloom', 'leaf', 'bloom2', 'leaf2')[i % 4], i, place)


def oven(level, box, door=0):
    """A domed brick oven with its fire and a chimney."""
    (x, y), (width, depth) = box.middle, box.size
    level.block('Props', box.x0, box.x1, box.y0, box.y1, box.z, box.z + 1.0, 'white', skip='b')
    dome = [(0.98, 1.0), (0.98, 1.25), (0.86, 1.65), (0.55, 1.98), (0.2, 2.1)]
    round_place = Matrix.Translation((x, y, box.z)) @ Matrix.Diagonal((width / 2, depth / 2, 1, 1))
    level.add('Round', lathe(dome, 12, cap_start=False), lambda _, i: shade(level.colour('berth'), 0.97 + 0.04 * (i // 12 % 2)), round_place)
    level.block('Props', x - 0.2, x + 0.2, y - 0.2, y + 0.2, box.z + 1.9, box.z + 3.4, 'white', skip='b')
    place = turned(x, y, box.z, 90 * door)
    front = -(depth if door % 2 == 0 else width) / 2
    level.block('Props', -0.42, 0.42, front - 0.05, front + 0.2, 1.0, 1.62, 'stone2', place, 'k')
    level.panel('Props', -0.3, 0.3, front - 0.056, 1.06, 1.5, shines(hex_colour('#5a2a26')), place)
    level.panel('Props', -0.22, 0.22, front - 0.062, 1.06, 1.24, shines(hex_colour('#b4502c')), place)
    level.flames.append(('Hearth', tuple(place @ Vector((0, front - 0.07, 1.06)))))
    level.lamps.append((tuple(place @ Vector((0, front - 0.6, 1.3))), 12))
    level.solid_block('Brick', box.x0, box.x1, box.y0, box.y1, box.z, box.z + 1.0)
    level.solid('Brick', lathe(dome, 12), round_place)
    level.solid_block('Brick', x - 0.2, x + 0.2, y - 0.2, y + 0.2, box.z + 1.9, box.z + 3.4)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z + 1.0, box.z + 7)


def coil(level, x, y, z=0.0, radius=0.35, colour='cream'):
    """Rope that lies about."""
    for i in range(3):
        ring = [(radius - 0.04 * i - 0.05, 0.07 * i), (radius - 0.04 * i, 0.035 + 0.07 * i), (radius - 0.04 * i - 0.05, 0.07 + 0.07 * i)]
        level.add('Round', lathe(ring, 6, (x, y, z), cap_start=False, cap_end=i == 2), level.vary(colour, 0.04))


def anchor(level, x, y, degrees=0.0, colour='iron'):
    """Leans against a wall behind it (towards +y)."""
    place = turned(x, y, 0, degrees) @ turn(-14, 'X')
    level.block('Props', -0.06, 0.06, -0.06, 0.06, 0.1, 1.5, colour, place)
    level.block('Props', -0.4, 0.4, -0.05, 0.05, 1.15, 1.25, colour, place)
    for side in (-1, 1):
        for (x0, z0), (x1, z1) in (((0, 0.12), (0.32, 0.22)), ((0.32, 0.22), (0.52, 0.55))):
            level.quad('Props', *[(side * px, -0.05, pz)
                       for px, pz in ((x0, z0 - 0.07), (x1, z1 - 0.07), (x1, z1 + 0.07), (x0, z0 + 0.07))][::side], colour, place)
