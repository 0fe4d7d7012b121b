"""What floats, hangs and stands at a lantern market. Each piece fills a box of the plan, so that it hides as much as was measured."""
import math
import random

from mathutils import Matrix, Vector

from kit import cylinder, icosphere, lathe, loft, mix, shade, smoothstep

from levels.parts.emblems import motif
from levels.parts.lake_fronts import scenery
from levels.parts.plants import bead
from levels.parts.props import awning, fishing_boat, thick_sheet
from levels.parts.shelves import fill_board
from levels.scene import shines, turned

WATER = -0.9                      # metres: its height
PAPER = ('pink', 'lamp', 'mint', 'rose')                 # of lanterns on ropes: soft, so that nobody takes one for somebody's hood


def paper_lantern(level, x, y, z, colour='pink', size=1.0, watts=0.0):
    """Hangs with its middle at z; paper lit from inside, brightest below."""
    is_near = size > 0.86                                                           # those on ropes and posts are far from the eye
    belly = ((0.19, -0.07), (0.185, 0.07)) if is_near else ((0.21, 0),)
    end = 0.08 if is_near else 0.10
    sides = 7 if is_near else 5
    body = lathe([(end, -0.2), *belly, (end, 0.2)], sides, cap_end=False)
    shown = level.colour(colour)
    place = turned(x, y, z, 0, size)
    glow = mix(shown, level.colour('lamp'), 0.72)
    level.add('Round', body, lambda _, i: shines(shade(mix(glow, shown, i // sides / len(belly) if i < sides * (len(belly) + 1) else 0), (1.0, 0.94)[i % 2])), place)
    if is_near:
        level.add('Props', lathe([(0.08, 0.2), (0.05, 0.25)], 4, cap_start=False, cap_end=False), 'iron', place)
    for side in (0.006, -0.006):
        level.add('Props', ([Vector((-side, 0, 0.24)), Vector((side, 0, 0.24)), Vector((0, 0, 0.62))], [(0, 1, 2)]), 'iron', place)
    if watts:
        level.lamps.append(((x, y, z - 0.45 * size), watts))


def lantern_string(level, start, end, sag=0.6, apart=1.5, watts=0.0):
    """A rope of lanterns between two points."""
    a, b = Vector(start), Vector(end)
    count = max(2, round((b - a).length / apart))
    rope = [a.lerp(b, i / (count * 2)) - Vector((0, 0, sag * 4 * (i / (count * 2)) * (1 - i / (count * 2)))) for i in range(count * 2 + 1)]
    for p, q in zip(rope, rope[1:]):
        for order in ((p, q, q + Vector((0, 0, 0.02)), p + Vector((0, 0, 0.02))), (p + Vector((0, 0, 0.02)), q + Vector((0, 0, 0.02)), q, p)):
            level.quad('Props', *order, 'iron')
    for i, point in enumerate(rope[1::2]):
        paper_lantern(level, point.x, point.y, point.z - 0.36, PAPER[i % 4], 0.7, watts if i % 3 == 1 else 0)


def lantern_post(level, x, y, z=0.0, degrees=0.0, colour='pink', watts=46.0):
    """A post with an arm over the way; the lantern hangs higher than anybody's head."""
    place = turned(x, y, z, degrees)
    level.block('Props', -0.07, 0.07, -0.07, 0.07, 0, 3.12, 'crate2', place, 'b')
    level.block('Props', -0.05, 0.75, -0.04, 0.04, 2.98, 3.06, 'crate2', place)
    level.solid_block('Wood', -0.07, 0.07, -0.07, 0.07, 0, 2.9, place)
    level.fence(-0.2, 0.2, -0.2, 0.2, 2.9, 8, place)
    hook = place @ Vector((0.62, 0, 2.62))
    paper_lantern(level, *hook, colour, 0.85, watts)


def moored_sail(level, box, colour, sign):
    """A boat whose sail parts the views over the water: pale cloth on battens, with the sign of the quarter it belongs to."""
    (x, y), (width, depth) = box.middle, box.size
    place, half = turned(x, y, 0, 0 if width >= depth else 90), max(width, depth) / 2
    sail_in_water(level, place, half, WATER, colour)
    fishing_boat(level, place @ Matrix.Translation((0, 0, -1.0)) @ Matrix.Diagonal((half / 2.0, 1.0, 1.1, 1)), colour)
    cloth, dyed, top = level.colour('sail'), level.colour(colour), box.height
    mast, peak = -half + 0.15, top + 1.35
    level.block('Props', mast - 0.05, mast + 0.05, -0.06, 0.06, -1.0, peak + 0.3, 'wood', place, 'b')
    level.add('Cloth', ([Vector(point) for point in ((mast, 0, peak + 0.3), (mast, 0, peak + 0.04), (mast + 0.7, 0, peak + 0.12))],
                        [(0, 1, 2), (2, 1, 0)]), colour, place)
    # From the boom up: how far the sail reaches from the mast, and at what height. Above the box it only narrows against the sky.
    edge = [(half, 0.05), (half + 0.06, 0.26 * top), (half + 0.08, 0.52 * top), (half + 0.04, 0.78 * top), (half - 0.12, top),
            (half - 1.15, top + 0.72), (mast + 0.5, peak)]
    luff = [0.05, 0.26 * top, 0.52 * top, 0.78 * top, top + 0.16, top + 0.78, peak]
    for i, ((low_out, low), (high_out, high)) in enumerate(zip(edge, edge[1:])):
        shown = shade(dyed if i in (0, 4) else cloth, (1.0, 0.955)[i % 2])
        panel = ((mast + 0.06, luff[i]), (low_out, low), (high_out, high), (mast + 0.06, luff[i + 1]))
        batten = ((mast, luff[i] - 0.025), (low_out + 0.08, low - 0.025), (low_out + 0.08, low + 0.025), (mast, luff[i] + 0.025))
        for side in (-1, 1):
            for shape, out, colour_ in ((panel, 0.03, shown), (batten, 0.05, 'wood')):
                level.quad('Cloth', *[(along, side * out, z) for along, z in shape[::-side]], colour_, place)
    for side in (0, 180):
        motif(level, 'Cloth', place @ Matrix.Rotation(math.radians(side), 4, 'Z') @ Matrix.Translation((0, 0, 0.52 * top)), sign, 0.24 * top,
              [dyed, mix(dyed, cloth, 0.5), cloth], 0.055)
    level.solid_block('Cardboard', -half + 0.1, half, -0.1, 0.1, 0, box.height, place)
    level.fence(box.x0, box.x1, box.y0, box.y1, 0, box.height)


def net_heap(level, box, colours=('teal', 'navy')):
    (x, y), (width, depth) = box.middle, box.size
    for i in range(7):
        share = i / 7
        heap = icosphere(0.5, 1, i, 0.12, (width * (0.95 - 0.5 * share), depth * (0.95 - 0.5 * share), 0.34),
                         (x, y, box.z + 0.16 + box.height * share * 0.92))
        level.add('Round', heap, level.vary(colours[i % 2], 0.07))
    for i in range(8):
        angle = i * 2.4
        bead(level, (x + math.cos(angle) * width * 0.36, y + math.sin(angle) * depth * 0.36, box.z + 0.4 + 0.08 * i), 0.11, 'white', 0.2, i)
    level.solid_heap('Cardboard', box.x0 + 0.05, box.x1 - 0.05, box.y0 + 0.05, box.y1 - 0.05, box.z, box.z + box.height, (0.5, 0.5))
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def rope_drum(level, box, colour='cream'):
    """A drum of thick rope, as high as somebody who crouches."""
    (x, y), (width, depth) = box.middle, box.size
    place, top = turned(x, y, box.z) @ Matrix.Diagonal((width / 2, depth / 2, 1, 1)), box.height
    for low, high in ((0, 0.1), (top - 0.1, top)):
        level.add('Round', cylinder(0.98, high - low, 14, centre=(0, 0, low)), lambda p, _: level.colour('crate' if p.z > box.z + 0.15 else 'crate2'), place)
    turns = 4
    for i in range(turns):
        low, high = (0.1 + (top - 0.2) * k / turns for k in (i, i + 1))
        rope = lathe([(0.74, low), (0.80, (low + high) / 2), (0.74, high)], 14, cap_start=False, cap_end=False)
        level.add('Round', rope, shade(level.colour(colour), (1.0, 0.9)[i % 2]), place)
    level.add('Round', lathe([(0.22, top), (0.22, top + 0.01)], 8, cap_start=False), 'iron', place)
    level.solid('Wood', lathe([(0.97, 0), (0.97, 0.1), (0.78, 0.1), (0.78, top - 0.1), (0.97, top - 0.1), (0.97, top)], 12), place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def cask(level, box, staves=('crate', 'crate2')):
    """A stout barrel of staves under iron hoops, as high as somebody who crouches."""
    (x, y), (width, depth) = box.middle, box.size
    place, sides, top = turned(x, y, box.z) @ Matrix.Diagonal((width / 2, depth / 2, 1, 1)), 12, box.height
    belly = [(0.82, 0), (0.945, 0.28 * top), (0.945, 0.72 * top), (0.82, top), (0.76, top), (0.75, top - 0.05)]
    level.add('Round', lathe(belly, sides, cap_start=False), lambda p, i: level.colour(staves[i % 2]) if (p - Vector((x, y, p.z))).length > 0.05
              else level.colour('crate'), place)
    for low, high, below, above in ((0.12, 0.20, 0.895, 0.93), (0.80, 0.88, 0.93, 0.895)):
        hoop = [(below, low * top), (above, high * top)]
        level.add('Round', lathe(hoop, sides, cap_start=False, cap_end=False), 'iron', place)
    level.solid('Cardboard', lathe([(0.97, 0), (0.88, box.height)], 12), place)
    level.fence(box.x0 + 0.05, box.x1 - 0.05, box.y0 + 0.05, box.y1 - 0.05, box.z, box.z + box.height)


def oars_and_sails(level, box):
    """Rolled sails in a rack, with oars that stand in it."""
    (x, y), (width, depth) = box.middle, box.size
    for i, colour in enumerate(('violet', 'cream', 'mint', 'cream')):
        roll = lathe([(0.2, 0), (0.22, box.height * 0.5), (0.16, box.height - 0.05)], 7,
                     (box.x0 + width * (0.15 + 0.235 * i), box.y0 + depth * 0.3, box.z))
        level.solid('Cardboard', roll)
        level.add('Round', roll, level.vary(colour, 0.04))
    level.block('Props', box.x0, box.x1, box.y0 + depth * 0.5, box.y1, box.z, box.z + box.height - 0.3, 'crate', skip='b')
    for i in range(5):
        px = box.x0 + 0.2 + i * (width - 0.4) / 4
        level.block('Props', px - 0.025, px + 0.025, box.y1 - 0.3, box.y1 - 0.25, box.z + 1.0, box.z + 2.4, 'crate', skip='b')
        level.block('Props', px - 0.09, px + 0.09, box.y1 - 0.295, box.y1 - 0.255, box.z + 1.95, box.z + 2.45, ('white', 'teal')[i % 2])
    level.solid_block('Wood', box.x0, box.x1, box.y0 + depth * 0.5, box.y1, box.z, box.z + box.height - 0.3)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def screen(level, box, quarter, colours=('pink', 'lamp')):
    """A gate of paper panes with lanterns: closes a view."""
    (x, y), (width, depth) = box.middle, box.size
    place, half, deep = turned(x, y, box.z, 0 if width >= depth else 90), max(width, depth) / 2, min(width, depth) / 2
    panes = max(2, round(half * 2 / 0.85))
    level.block('Props', -half + 0.06, half - 0.06, -0.06, 0.06, 0.3, box.height - 0.14, 'paper', place, 'tblr')
    for i in range(panes + 1):
        post = -half + i * (2 * half - 0.12) / panes
        level.block('Props', post, post + 0.12, -deep * 0.7, deep * 0.7, 0, box.height + (0.5 if i in (0, panes) else 0), quarter.timber, place, 'b')
    for low in (0.2, 1.2, box.height - 0.2):
        level.block('Props', -half + 0.06, half - 0.06, -deep * 0.6, deep * 0.6, low, low + 0.12, quarter.timber, place, 'lr')
    level.block('Props', -half - 0.5, half + 0.5, -deep, deep, box.height + 0.42, box.height + 0.58, quarter.band, place)
    paper, cloth = level.colour('paper'), level.colour(quarter.cloth)
    for side in (0, 180):                                                 # painted, or it would be a yellow wall to whoever stands before it
        front = place @ Matrix.Rotation(math.radians(side), 4, 'Z')
        level.panel('Props', -half + 0.06, half - 0.06, -0.066, 0.32, 1.2, shines(mix(paper, cloth, 0.45)), front)
        scenery(level, 'Props', front, -half + 0.06, half - 0.06, 1.32, box.height - 0.2, cloth, paper, 0.066, shines)
    for i in range(panes):
        hook = place @ Vector((-half + (i + 0.5) * 2 * half / panes, -deep - 0.05, box.height + 0.02))
        paper_lantern(level, *hook, colours[i % 2], 0.7, 14 if i % 2 else 0)
    level.solid_block('ThinWood', -half, half, -0.08, 0.08, 0.2, box.height, place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def soup(level, place, colour):
    """A bowl of it."""
    level.add('Props', lathe([(0.06, 0.0), (0.135, 0.11)], 6, cap_start=False), lambda _, number: shade(level.colour(colour), 0.92) if number < 6 else level.colour('honey'), place)
    level.quad('Props', (-0.05, -0.02, 0.113), (0.03, -0.06, 0.113), (0.06, 0.0, 0.113), (-0.02, 0.05, 0.113), 'leaf2', place)


def toy_kite(level, place, colour):
    """Leans against what is behind it."""
    shown = level.colour(colour)
    for side, tone in ((-1, 1.06), (1, 0.84)):
        half = [Vector(point) for point in ((0, -0.08, 0.02), (side * 0.15, 0.0, 0.22), (0, 0.04, 0.36))]
        level.add('Props', (half, [(0, 1, 2)[::side]]), shade(shown, tone), place)
    level.add('Props', ([Vector(point) for point in ((0, -0.08, 0.02), (0.09, -0.13, 0.005), (0.02, -0.14, 0.005))], [(0, 2, 1)]), 'white', place)


def booth(level, box, colour, goods, sign):
    """A tall stall that one can't see over: shelves, a striped hood and lanterns."""
    (x, y), (width, depth) = box.middle, box.size
    level.block('Props', box.x0 + 0.05, box.x1 - 0.05, box.y0 + 0.05, box.y1 - 0.05, 0, box.height, 'crate', skip='b')
    numbers = random.Random(f'{x:.1f} {y:.1f}')
    for side in range(4):
        length, front = (width, depth / 2) if side % 2 == 0 else (depth, width / 2)
        place = turned(x, y, box.z, 90 * side)
        level.block('Props', -length / 2, length / 2, -front, -front + 0.05, 0, 0.95, 'crate2', place, 'bklr')
        level.block('Props', -length / 2 - 0.03, length / 2 + 0.03, -front - 0.05, -front + 0.05, 0.95, 1.02, 'crate2', place, 'k')
        level.panel('Props', -length * 0.34, length * 0.34, -front - 0.012, 0.14, 0.86, 'screen', place)
        motif(level, 'Props', place @ Matrix.Translation((0, -front, 0.5)), sign, 0.29, [level.colour(name) for name in (colour, 'ochre', 'screen')], 0.016)
        count = int(length / 0.42)
        for i in range(count):
            at = place @ Matrix.Translation(((i + 0.5 - count / 2) * (length - 0.1) / count, -front + 0.02, 1.02))
            (soup if sign == 'cup' else toy_kite)(level, at, goods[i % len(goods)])
        back_of_booth(level, place @ Matrix.Translation((0, 0.05 - front, 0)), length / 2 - 0.05, box.height, colour, 0 if sign == 'cup' else 2, numbers)
        awning(level, place @ Matrix.Translation((0, -front + 0.06, 0)), length + 0.3, 0.7, 2.2, 2.6, colour, solid=False)
    paper_lantern(level, box.x0 - 0.4, y, 2.16, 'lamp', 0.62, 24)
    paper_lantern(level, box.x1 + 0.4, y, 2.16, 'lamp', 0.62, 24)
    level.solid_block('Wood', box.x0, box.x1, box.y0, box.y1, box.z, box.z + 1.02)
    level.solid_block('Wood', box.x0 + 0.05, box.x1 - 0.05, box.y0 + 0.05, box.y1 - 0.05, box.z + 1.02, box.z + box.height)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z + 1.02, box.z + box.height)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z + box.height, box.z + 8)


def back_of_booth(level, place, half, height, colour, trade, numbers):
    """What one sees over the counter: boards, a shelf with jars, and a curtain in strips."""
    boards, cloth = level.colour('crate'), level.colour(colour)
    count = max(2, round(half * 2 / 0.36))
    for i in range(0, count, 2):
        level.panel('Props', -half + i * 2 * half / count, -half + (i + 1) * 2 * half / count, -0.004, 1.02, height, shade(boards, 0.88), place)
    level.block('Props', -half, half, -0.16, 0, 1.52, 1.56, 'crate2', place, 'klr')
    fill_board(level, place, -half + 0.04, half - 0.04, 1.56, trade, colour, numbers, 0.009)
    for i in range(count):
        a = -half + i * 2 * half / count
        level.panel('Props', a + 0.012, a + 2 * half / count - 0.012, -0.10, 1.92 + 0.05 * (i % 2), height, shade(mix(cloth, level.colour('white'), 0.25), (1.0, 0.92)[i % 2]), place)


def curved_roof(level, x0, x1, y0, y1, z, rise, colour='roof', over=0.7, top=0.12, edge='red'):
    """A hipped roof whose slopes hollow out and turn up at the corners."""
    middle = Vector(((x0 + x1) / 2, (y0 + y1) / 2, 0))
    half = Vector(((x1 - x0) / 2, (y1 - y0) / 2, 0))
    rows = [(1 + over / min(half.x, half.y), -0.18, 0.42), (0.72, rise * 0.26, 0.1), (0.42, rise * 0.62, 0.02), (top, rise, 0.0)]
    columns = 4

    square = [Vector((sx * half.x, sy * half.y, 0)) for sx, sy in ((-1, -1), (1, -1), (1, 1), (-1, 1))]

    def point(row, side, share):
        scale, height, lift = rows[row]
        edge = square[side].lerp(square[(side + 1) % 4], share) * scale
        return middle + edge + Vector((0, 0, z + height + lift * abs(2 * share - 1) ** 3))
    tiles = level.colour(colour)
    for side in range(4):
        for row in range(len(rows) - 1):
            for i in range(columns):
                a, b = i / columns, (i + 1) / columns
                slope = [point(row, side, a), point(row, side, b), point(row + 1, side, b), point(row + 1, side, a)]
                level.quad('Roofs', *slope, shade(tiles, (1.0, 0.92)[i % 2] * (1 + 0.05 * row)))
                if row < 2:
                    level.quad('Roofs', *[p - Vector((0, 0, 0.06)) for p in reversed(slope)], 'wood2')
        for i in range(columns):
            low = [point(0, side, i / columns), point(0, side, (i + 1) / columns)]
            level.quad('Roofs', low[0] - Vector((0, 0, 0.1)), low[1] - Vector((0, 0, 0.1)), low[1], low[0], edge)
    level.add('Roofs', ([point(3, side, 0) for side in range(4)], [(0, 1, 2, 3)]), tiles)
    level.solid('Tile', loft([[middle + corner * scale + Vector((0, 0, z + height)) for corner in square] for scale, height, _ in rows[1:]]))
    eaves = [(middle + corner * rows[0][0] + Vector((0, 0, z + rows[0][1])), middle + corner * rows[1][0] + Vector((0, 0, z + rows[1][1])))
             for corner in square]
    for (low, high), (next_low, next_high) in zip(eaves, eaves[1:] + eaves[:1]):
        level.solid('Tile', thick_sheet([low, next_low, next_high, high], 0.05))


AROUND = ((-1, -1), (0, -1), (1, -1), (1, 0), (1, 1), (0, 1), (-1, 1), (-1, 0))            # a square's corners, and the middles of its sides


def pagoda(level, x, y, roof, walls='ivory', timber='navy', tiers=((0, 7.0, 2.7), (7.0, 10.4, 2.1), (10.4, 13.4, 1.5))):
    """A tower with a roof over each storey, which rises behind the end of a lane."""
    place, tiles = turned(x, y), level.colour(roof)
    for low, high, half in tiers:
        level.block('Roofs', -half, half, -half, half, low, high, walls, place, 'tb')
        for side in range(4):
            front = place @ turned(0, 0, 0, 90 * side)
            level.panel('Roofs', -0.6 * half, 0.6 * half, -half - 0.01, high - 1.75, high - 0.75, 'paper', front)
            level.panel('Roofs', -half, half, -half - 0.02, high - 0.6, high - 0.35, timber, front)
        reaches = ((half + 1.1, high + 0.05), (half * 0.62, high + 0.95))
        rings = [[Vector((u * reach, v * reach, z + (0.34 if row == 0 and u and v else 0))) for u, v in AROUND] for row, (reach, z) in enumerate(reaches)]
        level.add('Roofs', loft(rings), lambda _, i: shade(tiles, (1.0, 0.93)[i // 2 % 2]), place)
    top = tiers[-1][1] + 0.9
    level.add('Roofs', lathe([(0.16, top), (0.05, top + 1.5), (0.22, top + 1.8), (0.0, top + 2.4)], 5, cap_start=False), 'ochre', place)


def drum_tower(level, x, y, roof, walls='rose', band='violet'):
    """Round, with a gallery and a great drum's signal light: nobody takes it for the pagoda."""
    place, tiles = turned(x, y), level.colour(roof)
    body = lathe([(2.3, 0), (1.9, 9.4), (2.6, 9.9), (2.6, 10.5), (1.7, 10.6), (1.7, 12.4)], 8, cap_start=False, cap_end=False)
    shown = [level.colour(name) for name in (walls, 'wood2', band, 'wood2', 'paper')]
    level.add('Roofs', body, lambda _, i: shines(shown[4]) if i // 8 == 4 and i % 2 else shown[i // 8], place)
    level.add('Roofs', lathe([(2.9, 12.3), (1.5, 13.3), (0.5, 14.5), (0.0, 16.2)], 8), lambda _, i: shade(tiles, (1.0, 0.92)[i % 2]), place)


# ---- water: it shines by itself, for it mirrors the sky. Shadows on it would make a carpet of it.

def ripples(level, areas, z, far=0.3, long=3.4, wide=1.25):
    """Waves in and round some areas (x0, x1, y0, y1): crooked bands from west to east, dark in their troughs and paler on their crests."""
    west, east, south, north = (edge(area[k] for area in areas) for k, edge in enumerate((min, max, min, max)))
    columns, rows = round((east - west + 2 * far) / long), round((north - south + 2 * far) / wide)
    points = [[Vector((west - far + (i + level.random.uniform(-0.2, 0.2)) * long, south - far + (k + level.random.uniform(-0.3, 0.3)) * wide, z))
               for i in range(columns + 1)] for k in range(rows + 1)]
    trough, crest, evening = (level.colour(name) for name in ('water', 'water2', 'evening'))
    for k in range(rows):
        for i in range(columns):
            corners = [points[k][i], points[k][i + 1], points[k + 1][i + 1], points[k + 1][i]]
            middle = sum(corners, Vector()) / 4
            if any(x0 - far - 0.5 < middle.x < x1 + far + 0.5 and y0 - far < middle.y < y1 + far for x0, x1, y0, y1 in areas):
                swell = smoothstep(0.5 + 0.5 * math.sin(2.2 * middle.y + 0.5 * middle.x + 1.2 * math.sin(0.4 * middle.x)))
                far_out = smoothstep(0.5 + 0.5 * math.sin(0.31 * middle.x + 0.22 * middle.y))          # where the sky shows in it
                level.quad('Water', *corners, shines(mix(mix(trough, crest, swell), evening, 0.05 + 0.16 * far_out * swell)))


def wavelets(level, area, z, apart=1.45):
    """The small waves on the large ones: diamonds of sky, and now and then a stroke of the last light."""
    x0, x1, y0, y1 = area
    columns, rows = max(1, round((x1 - x0) / apart / 1.3)), max(1, round((y1 - y0) / apart))
    dark, pale, light = (level.colour(name) for name in ('deep', 'water3', 'ripple'))
    for i in range(columns):
        for k in range(rows):
            x = x0 + (i + 0.5 + 0.5 * (k % 2) + level.random.uniform(-0.3, 0.3)) * (x1 - x0) / columns
            y, chance = y0 + (k + 0.5 + level.random.uniform(-0.3, 0.3)) * (y1 - y0) / rows, level.random.random()
            long, wide, shown = ((0.26, 0.035, light) if chance < 0.16 else (0.62, 0.10, pale) if chance < 0.68 else (0.5, 0.085, dark))
            long = min(long * level.random.uniform(0.7, 1.3), x - x0 - 0.02, x1 - x - 0.02)
            if long > 0.12:
                level.strew(((x - long, y), (x - 0.2 * long, y - wide), (x + long, y + 0.02), (x + 0.1 * long, y + wide)), shines(shown), z, 3)


def mirrored(level, colour, share=0.4):
    """What a colour looks like in the water."""
    return shines(mix(level.colour('water'), level.colour(colour), share))


def shore(level, place, length, bands, foam='foam'):
    """Where water meets a wall (which looks at -y from the water's side): its picture upside down, which the waves break into strokes, and a
    crooked line of foam. `bands` are (colour, how far it reaches) from the foot of the wall up."""
    numbers = random.Random(f'{place.translation.xy} {length:.1f}')
    count = max(1, round(length / 1.7))

    def stroke(start, end, near, far, colour, coat):
        corners = [place @ Vector((x, y, 0)) for x, y in ((start, near[0]), (end, near[1]), (end, far[1]), (start, far[0]))]
        level.strew(corners, colour, corners[0].z, coat)
    widths = [0.04 + 0.07 * numbers.random() for _ in range(count + 1)]
    for i in range(count):
        a, b, near = i * length / count, (i + 1) * length / count, 0.0
        for number, (colour, reach) in enumerate(bands):
            gap, edge = 0.16 * number, reach * numbers.uniform(0.86, 1.06)
            shift = numbers.uniform(-0.5, 0.5) * gap
            stroke(max(0, a + gap + shift), min(length, b - gap + shift), (near, near + 0.05 * number), (edge - 0.05 * number, edge), mirrored(level, colour, 0.42 - 0.08 * number), 0)
            near = edge + 0.07
        stroke(a, b, (0, 0), widths[i:i + 2], mirrored(level, foam, 0.6), 2)


def post_in_water(level, place, x, near, colour, long=1.3, half=0.08):
    """The broken picture of a post that stands in the water."""
    sway = 0.03
    for start, end in ((0.0, 0.46), (0.60, 0.92)):
        sway = -sway
        corners = [place @ Vector((x + along, near + share * long, 0)) for along, share in (
            (-half + sway, start), (half + sway, start), (half + 2.0 * sway, end), (-half + 2.0 * sway, end))]
        level.strew(corners, mirrored(level, colour, 0.5), corners[0].z, 1)


def sail_in_water(level, place, half, z, dyed):
    """The picture of a sail, on both sides of its boat: strokes that grow thinner and shorter the higher on it they belong."""
    for side in (-1, 1):
        near = 0.75
        for i, (colour, thick) in enumerate(((dyed, 0.20), ('sail', 0.22), ('sail', 0.18), (dyed, 0.15), ('sail', 0.12), ('sail', 0.08))):
            lean, narrow = 0.16 * (-1) ** i, 0.16 * i
            ends = ((-half + 0.2 + narrow, near + 0.4 * thick), (-half + 0.7 + narrow, near), (half - narrow - 0.4, near + 0.2 * thick), (half - narrow, near + 0.7 * thick),
                    (half - narrow - 0.7, near + thick), (-half + 0.6 + narrow, near + 0.9 * thick))
            level.strew([place @ Vector((x + lean, side * y, 0)) for x, y in ends], mirrored(level, colour, 0.30 - 0.035 * i), z, 1)
            near += thick + 0.10 + 0.03 * i


def glow_on_water(level, x, y, z):
    """The reflection of a lantern: a few broken strokes, each as wide as a wave."""
    for i, (out, half) in enumerate(((0.0, 0.26), (0.24, 0.20), (0.44, 0.13), (-0.22, 0.18))):
        shown = shines(mix(level.colour('ripple'), level.colour('paper'), 0.5 * (i == 0)))
        level.strew(((x - half, y + out), (x + 0.3 * half, y + out - 0.045), (x + half, y + out), (x - 0.2 * half, y + out + 0.045)), shown, z, 4)
