"""What floats, hangs and stands at a lantern market. Each piece fills a box of the plan, so that it hides as much as was measured."""
import math
import random

from mathutils import Matrix, Vector

from kit import cylinder, icosphere, lathe, loft, mix, shade, smoothstep

from levels.parts.emblems import motif
from levels.parts.plants import bead
from levels.parts.props import awning, fishing_boat, thick_sheet
from levels.scene import GLOW, shines, turned

WATER = -0.9                      # metres: its height
PAPER = ('red', 'yellow', 'orange', 'pink')


def paper_lantern(level, x, y, z, colour='red', size=1.0, watts=0.0):
    """Hangs with its middle at z; paper lit from inside."""
    is_near = size > 1                                                              # those on ropes are far from the eye
    belly = ((0.19, -0.07), (0.185, 0.07)) if is_near else ((0.205, 0),)
    end = 0.08 if is_near else 0.03
    body = lathe([(end, -0.2), *belly, (end, 0.2)], 7 if is_near else 6, cap_start=is_near, cap_end=False)
    shown = level.colour(colour)
    place = turned(x, y, z, 0, size)
    level.add('Round', body, lambda p, i: shines(tuple(min(1.0, 0.25 + c) for c in shade(shown, 1.15)) if i % 2 else shade(shown, 1.04)), place)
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
        paper_lantern(level, point.x, point.y, point.z - 0.36, PAPER[i % 4], 0.85, watts if i % 3 == 1 else 0)


def lantern_post(level, x, y, z=0.0, degrees=0.0, colour='red', watts=46.0):
    """A post with an arm over the way."""
    place = turned(x, y, z, degrees)
    level.block('Props', -0.07, 0.07, -0.07, 0.07, 0, 2.9, 'wood2', place, 'b')
    level.block('Props', -0.05, 0.75, -0.04, 0.04, 2.7, 2.78, 'wood2', place)
    level.solid_block('Wood', -0.07, 0.07, -0.07, 0.07, 0, 2.9, place)
    level.fence(-0.2, 0.2, -0.2, 0.2, 2.9, 8, place)
    hook = place @ Vector((0.62, 0, 2.12))
    paper_lantern(level, *hook, colour, 1.25, watts)


def moored_sail(level, box, colour, sign):
    """A boat whose sail parts the views over the water: pale cloth on battens, with the sign of the quarter it belongs to."""
    (x, y), (width, depth) = box.middle, box.size
    place, half = turned(x, y, 0, 0 if width >= depth else 90), max(width, depth) / 2
    sail_in_water(level, place, half, WATER, colour)
    fishing_boat(level, colour=colour, place=place @ Matrix.Translation((0, 0, -1.0))
                 @ Matrix.Diagonal((half / 2.0, 1.0, 1.1, 1)), solid=False)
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


def net_heap(level, box, colours=('teal', 'orange')):
    (x, y), (width, depth) = box.middle, box.size
    for i in range(7):
        share = i / 7
        heap = icosphere(0.5, 1, i, 0.12, (width * (0.95 - 0.5 * share), depth * (0.95 - 0.5 * share), 0.34),
                         (x, y, box.z + 0.16 + box.height * share * 0.92))
        level.add('Round', heap, level.vary(colours[i % 2], 0.07))
    for i in range(8):
        angle = i * 2.4
        level.add('Round', icosphere(0.1, 1, centre=(x + math.cos(angle) * width * 0.36, y + math.sin(angle) * depth * 0.36,
                                                     box.z + 0.4 + 0.08 * i)), 'yellow')
    level.solid_heap('Cardboard', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height, (0.6, 0.6))
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def rope_drum(level, box, colour='cream'):
    """A drum of thick rope, as high as somebody who crouches."""
    (x, y), (width, depth) = box.middle, box.size
    place, top = turned(x, y, box.z) @ Matrix.Diagonal((width / 2, depth / 2, 1, 1)), box.height
    for low, high in ((0, 0.1), (top - 0.1, top)):
        level.add('Round', cylinder(0.98, high - low, 14, centre=(0, 0, low)), lambda p, _: level.colour('wood3' if p.z > box.z + 0.15 else 'wood'), place)
    turns = 4
    for i in range(turns):
        low, high = (0.1 + (top - 0.2) * k / turns for k in (i, i + 1))
        rope = lathe([(0.74, low), (0.80, (low + high) / 2), (0.74, high)], 14, cap_start=False, cap_end=False)
        level.add('Round', rope, shade(level.colour(colour), (1.0, 0.9)[i % 2]), place)
    level.add('Round', lathe([(0.22, top), (0.22, top + 0.01)], 8, cap_start=False), 'iron', place)
    level.solid('Wood', lathe([(0.97, 0), (0.97, top)], 12), place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def cask(level, box, staves=('wood3', 'ochre')):
    """A stout barrel of staves under iron hoops, as high as somebody who crouches."""
    (x, y), (width, depth) = box.middle, box.size
    place, sides, top = turned(x, y, box.z) @ Matrix.Diagonal((width / 2, depth / 2, 1, 1)), 12, box.height
    belly = [(0.82, 0), (0.93, 0.22 * top), (0.965, 0.5 * top), (0.93, 0.78 * top), (0.82, top), (0.76, top), (0.75, top - 0.05)]
    level.add('Round', lathe(belly, sides, cap_start=False), lambda p, i: level.colour(staves[i % 2]) if (p - Vector((x, y, p.z))).length > 0.05
              else level.colour('wood'), place)
    for low, high, wide in ((0.12, 0.20, 0.925), (0.80, 0.88, 0.925)):
        hoop = [(wide, low * top), (wide + 0.015, (low + high) / 2 * top), (wide, high * top)]
        level.add('Round', lathe(hoop, sides, cap_start=False, cap_end=False), 'iron', place)
    level.solid('Cardboard', lathe([(0.97, 0), (0.88, box.height)], 12), place)
    level.fence(box.x0 + 0.05, box.x1 - 0.05, box.y0 + 0.05, box.y1 - 0.05, box.z, box.z + box.height)


def oars_and_sails(level, box):
    """Rolled sails in a rack, with oars that stand in it."""
    (x, y), (width, depth) = box.middle, box.size
    for i, colour in enumerate(('red', 'cream', 'yellow', 'cream')):
        roll = lathe([(0.2, 0), (0.22, box.height * 0.5), (0.16, box.height - 0.05)], 7,
                     (box.x0 + width * (0.15 + 0.235 * i), box.y0 + depth * 0.3, box.z))
        level.solid('Cardboard', roll)
        level.add('Round', roll, level.vary(colour, 0.04))
    level.block('Props', box.x0, box.x1, box.y0 + depth * 0.5, box.y1, box.z, box.z + box.height - 0.3, 'wood', skip='b')
    for i in range(5):
        px = box.x0 + 0.2 + i * (width - 0.4) / 4
        level.block('Props', px - 0.025, px + 0.025, box.y1 - 0.3, box.y1 - 0.25, box.z + 1.0, box.z + 2.4, 'wood3', skip='b')
        level.block('Props', px - 0.09, px + 0.09, box.y1 - 0.295, box.y1 - 0.255, box.z + 1.95, box.z + 2.45, ('red', 'yellow')[i % 2])
    level.solid_block('Wood', box.x0, box.x1, box.y0 + depth * 0.5, box.y1, box.z, box.z + box.height - 0.3)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def screen(level, box, quarter, colours=('red', 'yellow')):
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
    for i in range(panes):
        hook = place @ Vector((-half + (i + 0.5) * 2 * half / panes, -deep - 0.05, box.height + 0.02))
        paper_lantern(level, *hook, colours[i % 2], 0.9, 14 if i % 2 else 0)
    level.solid_block('ThinWood', -half, half, -0.08, 0.08, 0.2, box.height, place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def booth(level, box, colour, goods, sign):
    """A tall stall that one can't see over: shelves, a striped hood and lanterns."""
    (x, y), (width, depth) = box.middle, box.size
    level.block('Props', box.x0 + 0.05, box.x1 - 0.05, box.y0 + 0.05, box.y1 - 0.05, 0, box.height, 'wood3', skip='b')
    for side in range(4):
        length, front = (width, depth / 2) if side % 2 == 0 else (depth, width / 2)
        place = turned(x, y, box.z, 90 * side)
        level.block('Props', -length / 2, length / 2, -front, -front + 0.05, 0, 0.95, 'wood2', place, 'bk')
        level.block('Props', -length / 2 - 0.03, length / 2 + 0.03, -front - 0.05, -front + 0.05, 0.95, 1.02, 'red', place, 'k')
        level.panel('Props', -length * 0.34, length * 0.34, -front - 0.012, 0.14, 0.86, 'screen', place)
        motif(level, 'Props', place @ Matrix.Translation((0, -front, 0.5)), sign, 0.29, [level.colour(name) for name in (colour, 'ochre', 'screen')], 0.016)
        for i in range(int(length / 0.3)):
            at = (-length / 2 + 0.2 + i * 0.3, -front + 0.02, 1.16)
            bead(level, at, 0.15, level.vary(goods[i % len(goods)], 0.06), 0.27, i, place)
        awning(level, place @ Matrix.Translation((0, -front + 0.06, 0)), length + 0.3, 0.7, 2.2, 2.6, colour, solid=False)
    paper_lantern(level, box.x0 - 0.35, y, 1.95, 'yellow', 1.0, 24)
    paper_lantern(level, box.x1 + 0.35, y, 1.95, 'red', 1.0, 24)
    level.solid_block('Wood', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z + box.height, box.z + 8)


def curved_roof(level, x0, x1, y0, y1, z, rise, colour='roof', over=0.7, top=0.12, edge='red'):
    """A hipped roof whose slopes hollow out and turn up at the corners."""
    middle = Vector(((x0 + x1) / 2, (y0 + y1) / 2, 0))
    half = Vector(((x1 - x0) / 2, (y1 - y0) / 2, 0))
    rows = [(1 + over / min(half.x, half.y), -0.18, 0.42), (0.72, rise * 0.26, 0.1), (0.42, rise * 0.62, 0.02), (top, rise, 0.0)]
    columns = 6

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


def planks(level, box, colours=('plank', 'plank2', 'plank'), z=0.0):
    """A landing of boards across the shorter way."""
    width, depth = box.size
    along_x = width >= depth
    long = max(width, depth)
    count = round(long / 0.62)
    for i in range(count):
        a, b = i * long / count, (i + 1) * long / count
        sides = (box.x0 + a, box.x0 + b, box.y0, box.y1) if along_x else (box.x0, box.x1, box.y0 + a, box.y0 + b)
        level.tile('Ground', *sides, z, level.vary(colours[i % len(colours)], 0.05))


# ---- water: it shines by itself, for it mirrors the sky. Shadows on it would make a carpet of it.

def ripples(level, areas, z, far=0.3, tile=1.7):
    """Facets of water in and round some areas (x0, x1, y0, y1). Long swells mirror the evening sky, the troughs between them are deep blue."""
    west, east, south, north = (edge(area[k] for area in areas) for k, edge in enumerate((min, max, min, max)))
    columns, rows = round((east - west + 2 * far) / tile), round((north - south + 2 * far) / tile)
    points = [[Vector((west - far + (i + level.random.uniform(-0.28, 0.28)) * tile, south - far + (k + level.random.uniform(-0.28, 0.28)) * tile, z))
               for i in range(columns + 1)] for k in range(rows + 1)]
    for k in range(rows):
        for i in range(columns):
            corners = [points[k][i], points[k][i + 1], points[k + 1][i + 1], points[k + 1][i]]
            middle = sum(corners, Vector()) / 4
            if not any(x0 - far < middle.x < x1 + far and y0 - far < middle.y < y1 + far for x0, x1, y0, y1 in areas):
                continue
            for half in ((0, 1, 2), (0, 2, 3)):
                x, y, _ = sum((corners[n] for n in half), Vector()) / 3
                swell = math.sin(0.62 * y + 0.23 * x + 1.4 * math.sin(0.31 * x)) + 0.5 * math.sin(1.1 * x - 0.7 * y)
                shown = level.vary(level.random.choice(('water', 'water', 'water2', 'water2', 'water3')), 0.015)
                level.add('Water', ([corners[n] for n in half], [(0, 1, 2)]), shines(mix(shown, level.colour('evening'), 0.62 * smoothstep(swell * 0.8))))


def mirrored(level, colour, share=0.5):
    """What a colour looks like in the water."""
    return shines(mix(level.colour('deep'), level.colour(colour), share))


def shore(level, place, length, bands, foam='foam'):
    """Where water meets a wall (which looks at -y from the water's side): its picture upside down, broken by the waves, and a crooked line of foam.
    `bands` are (colour, how far it reaches) from the foot of the wall up."""
    numbers = random.Random(f'{place.translation.xy} {length:.1f}')
    count = max(1, round(length / 1.7))
    edges = [[0.0] * (count + 1), *([reach * numbers.uniform(0.84, 1.12) for _ in range(count + 1)] for _, reach in bands)]
    widths = [0.05 + 0.10 * numbers.random() for _ in range(count + 1)]

    def strip(start, end, near, far, colour, coat):
        corners = [place @ Vector((x, y, 0)) for x, y in ((start, near[0]), (end, near[1]), (end, far[1]), (start, far[0]))]
        level.strew(corners, colour, corners[0].z, coat)
    for i in range(count):
        a, b = i * length / count, (i + 1) * length / count
        for (colour, _), near, far in zip(bands, edges, edges[1:]):
            strip(a, b, near[i:i + 2], far[i:i + 2], mirrored(level, colour), 0)
        strip(a, b, (0, 0), widths[i:i + 2], mirrored(level, foam, 0.7), 2)


def post_in_water(level, place, x, near, colour, long=1.5, half=0.09):
    """The broken picture of a post that stands in the water."""
    sway = 0.03
    for start, end in ((0.0, 0.52), (0.60, 1.0)):
        sway = -sway
        corners = [place @ Vector((x + along, near + share * long, 0)) for along, share in (
            (-half + sway, start), (half + sway, start), (half + 2.4 * sway, end), (-half + 2.4 * sway, end))]
        level.strew(corners, mirrored(level, colour, 0.62), corners[0].z, 1)


def sail_in_water(level, place, half, z, dyed, long=2.6):
    """The picture of a sail, on both sides of its boat."""
    for side in (-1, 1):
        for i, (near, far, colour) in enumerate(((0.75, 1.05, dyed), (1.12, 1.62, 'sail'), (1.70, 2.12, 'sail'), (2.22, long, 'sail'))):
            lean, narrow = 0.12 * (-1) ** i, 0.12 * i
            corners = [place @ Vector((x + lean, side * y, 0)) for x, y in ((-half + 0.2, near), (half - narrow, near), (half - narrow - 0.16, far), (-half + 0.26, far))]
            level.strew(corners, mirrored(level, colour, 0.5 - 0.06 * i), z, 1)


def glints(level, area, z, apart=6.0):
    """Strokes of light on the waves."""
    x0, x1, y0, y1 = area
    for _ in range(int((x1 - x0) * (y1 - y0) / apart)):
        x, y, long = level.random.uniform(x0 + 0.6, x1 - 0.6), level.random.uniform(y0 + 0.3, y1 - 0.3), level.random.uniform(0.2, 0.7)
        stroke = [(x - long, y, z), (x, y - 0.03, z), (x + long, y, z), (x, y + 0.03, z)]
        level.quad('Marks', *stroke, shines(level.colour(level.random.choice(('ripple', 'ripple', 'gold')))))


def glow_on_water(level, x, y, z, length=2.2, colour='yellow'):
    """The reflection of a lantern: a few broken strokes towards whoever looks."""
    for i in range(1, 5):
        half = 0.24 * (1 - i * 0.12)
        for turn_ in (0, math.pi / 2):
            place = turned(x, y, z, math.degrees(turn_)) @ Matrix.Translation((0, (i - 2) * length / 5, 0.004 + 0.001 * (turn_ > 0)))
            level.quad('Marks', (-half, -0.06, 0), (half, -0.05, 0), (half * 0.8, 0.06, 0),
                       (-half * 0.9, 0.05, 0), shines(level.colour(colour)) if i % 2 else GLOW, place)
