"""What floats, hangs and stands at a lantern market. Each piece fills a box of the plan, so that it hides as much as was measured."""
import math
import random

from mathutils import Matrix, Vector

from kit import icosphere, lathe, loft, shade

from levels.parts.houses import keep_off_sills
from levels.parts.props import awning, fishing_boat, thick_sheet
from levels.scene import GLOW, shines, turned

SILHOUETTES = (                   # counter-clockwise, as (aside, up) against a window's height: somebody, a branch in a vase, a cat
    ((-0.22, 0), (0.22, 0), (0.20, 0.30), (0.07, 0.38), (0.11, 0.48), (0.09, 0.60), (0, 0.66), (-0.09, 0.60), (-0.11, 0.48), (-0.07, 0.38),
     (-0.20, 0.30)),
    ((-0.08, 0), (0.08, 0), (0.11, 0.16), (0.04, 0.27), (0.16, 0.50), (0.12, 0.66), (0.02, 0.44), (-0.06, 0.78), (-0.13, 0.70), (-0.05, 0.30),
     (-0.11, 0.16)),
    ((-0.12, 0), (0.20, 0), (0.24, 0.12), (0.12, 0.07), (0.10, 0.22), (0.02, 0.32), (0.03, 0.42), (-0.03, 0.38), (-0.09, 0.42), (-0.11, 0.30),
     (-0.07, 0.20)))
PAPER = ('red', 'yellow', 'orange', 'pink')


def paper_lantern(level, x, y, z, colour='red', size=1.0, watts=0.0):
    """Hangs with its middle at z; paper lit from inside."""
    body = lathe([(0.07, -0.2), (0.17, -0.1), (0.19, 0.02), (0.15, 0.13), (0.07, 0.2)], 7, cap_end=False)
    shown = level.colour(colour)
    place = turned(x, y, z, 0, size)
    level.add('Round', body, lambda p, i: shines(tuple(min(1.0, 0.25 + c) for c in shade(shown, 1.15)) if i % 2 else shown), place)
    level.add('Props', lathe([(0.08, 0.2), (0.08, 0.24)], 5, cap_start=False), 'iron', place)
    level.quad('Props', (-0.006, 0, 0.24), (0.006, 0, 0.24), (0.006, 0, 0.62), (-0.006, 0, 0.62), 'iron', place)
    level.quad('Props', (0.006, 0, 0.24), (-0.006, 0, 0.24), (-0.006, 0, 0.62), (0.006, 0, 0.62), 'iron', place)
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


def moored_sail(level, box, colour):
    """A boat whose sail parts the views over the water."""
    (x, y), (width, depth) = box.middle, box.size
    place, half = turned(x, y, 0, 0 if width >= depth else 90), max(width, depth) / 2
    fishing_boat(level, colour=colour, place=place @ Matrix.Translation((0, 0, -1.0))
                 @ Matrix.Diagonal((half / 2.0, 1.0, 1.1, 1)), solid=False)
    level.block('Props', -half + 0.1, -half + 0.2, -0.06, 0.06, -1.0, box.height + 0.5, 'wood2', place, 'b')
    level.block('Props', -half + 0.1, half, -0.04, 0.04, box.height - 0.05, box.height + 0.03, 'wood2', place)
    level.block('Props', -half + 0.1, half, -0.04, 0.04, 0.0, 0.08, 'wood2', place)
    battens = 5
    for i in range(battens):
        low, high = 0.08 + i * (box.height - 0.13) / battens, 0.08 + (i + 1) * (box.height - 0.13) / battens
        shown = level.vary(colour, 0.05)
        for sign in (-1, 1):
            bulge = [(-half + 0.2, sign * 0.03, low), (half, sign * 0.03, low), (half, sign * 0.12, (low + high) / 2),
                     (-half + 0.2, sign * 0.12, (low + high) / 2)]
            upper = [(-half + 0.2, sign * 0.12, (low + high) / 2), (half, sign * 0.12, (low + high) / 2),
                      (half, sign * 0.03, high), (-half + 0.2, sign * 0.03, high)]
            for part, light in ((bulge, 0.93), (upper, 1.03)):
                level.quad('Cloth', *(part if sign < 0 else part[::-1]), shade(shown, light), place)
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


def cask(level, box, staves=('wood3', 'ochre')):
    """A stout barrel of staves under iron hoops, as high as somebody who crouches."""
    (x, y), (width, depth) = box.middle, box.size
    place, sides, top = turned(x, y, box.z) @ Matrix.Diagonal((width / 2, depth / 2, 1, 1)), 14, box.height
    belly = [(0.82, 0), (0.90, 0.14 * top), (0.965, 0.38 * top), (0.965, 0.62 * top), (0.90, 0.86 * top), (0.82, top), (0.76, top), (0.75, top - 0.05)]
    level.add('Round', lathe(belly, sides, cap_start=False), lambda p, i: level.colour(staves[i % 2]) if (p - Vector((x, y, p.z))).length > 0.05
              else level.colour('wood'), place)
    for low, high, wide in ((0.10, 0.18, 0.895), (0.36, 0.43, 0.975), (0.57, 0.64, 0.975), (0.82, 0.90, 0.91)):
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


def screen(level, box, colours=('red', 'yellow')):
    """A gate of paper panes with lanterns: closes a view."""
    (x, y), (width, depth) = box.middle, box.size
    place, half, deep = turned(x, y, box.z, 0 if width >= depth else 90), max(width, depth) / 2, min(width, depth) / 2
    panes = max(2, round(half * 2 / 0.85))
    level.block('Props', -half + 0.06, half - 0.06, -0.06, 0.06, 0.3, box.height - 0.14, 'paper', place, 'tblr')
    for i in range(panes + 1):
        post = -half + i * (2 * half - 0.12) / panes
        level.block('Props', post, post + 0.12, -deep * 0.7, deep * 0.7, 0, box.height + (0.5 if i in (0, panes) else 0), 'red', place, 'b')
    for low in (0.2, 1.2, box.height - 0.2):
        level.block('Props', -half + 0.06, half - 0.06, -deep * 0.6, deep * 0.6, low, low + 0.12, 'red', place, 'lr')
    level.block('Props', -half - 0.5, half + 0.5, -deep, deep, box.height + 0.42, box.height + 0.58, 'roof', place)
    for i in range(panes):
        hook = place @ Vector((-half + (i + 0.5) * 2 * half / panes, -deep - 0.05, box.height + 0.02))
        paper_lantern(level, *hook, colours[i % 2], 0.9, 14 if i % 2 else 0)
    level.solid_block('ThinWood', -half, half, -0.08, 0.08, 0.2, box.height, place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def booth(level, box, colour, goods):
    """A tall stall that one can't see over: shelves, a striped hood and lanterns."""
    (x, y), (width, depth) = box.middle, box.size
    level.block('Props', box.x0 + 0.05, box.x1 - 0.05, box.y0 + 0.05, box.y1 - 0.05, 0, box.height, 'wood3', skip='b')
    for side in range(4):
        length, front = (width, depth / 2) if side % 2 == 0 else (depth, width / 2)
        place = turned(x, y, box.z, 90 * side)
        level.block('Props', -length / 2, length / 2, -front, -front + 0.05, 0, 0.95, 'wood2', place, 'bk')
        level.block('Props', -length / 2 - 0.03, length / 2 + 0.03, -front - 0.05, -front + 0.05, 0.95, 1.02, 'red', place, 'k')
        for i in range(int(length / 0.3)):
            at = (-length / 2 + 0.2 + i * 0.3, -front + 0.02, 1.16)
            level.add('Round', icosphere(0.13, 1, i, 0.05, (1, 1, 0.9), at), level.vary(goods[i % len(goods)], 0.06), place)
        awning(level, place @ Matrix.Translation((0, -front + 0.06, 0)), length + 0.3, 0.7, 2.2, 2.6, colour, solid=False)
    paper_lantern(level, box.x0 - 0.35, y, 1.95, 'yellow', 1.0, 24)
    paper_lantern(level, box.x1 + 0.35, y, 1.95, 'red', 1.0, 24)
    level.solid_block('Wood', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z + box.height, box.z + 8)


def curved_roof(level, x0, x1, y0, y1, z, rise, colour='roof', over=0.7, top=0.12):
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
            level.quad('Roofs', low[0] - Vector((0, 0, 0.1)), low[1] - Vector((0, 0, 0.1)), low[1], low[0], 'red')
    level.add('Roofs', ([point(3, side, 0) for side in range(4)], [(0, 1, 2, 3)]), tiles)
    level.solid('Tile', loft([[middle + corner * scale + Vector((0, 0, z + height)) for corner in square] for scale, height, _ in rows[1:]]))
    eaves = [(middle + corner * rows[0][0] + Vector((0, 0, z + rows[0][1])), middle + corner * rows[1][0] + Vector((0, 0, z + rows[1][1])))
             for corner in square]
    for (low, high), (next_low, next_high) in zip(eaves, eaves[1:] + eaves[:1]):
        level.solid('Tile', thick_sheet([low, next_low, next_high, high], 0.05))


def lake_front(level, matrix, width, height, colour, band='red'):
    """Dark posts, paper windows lit from inside or behind blue boards, painted boards below."""
    level.panel('Plaster', 0, width, 0, 0, height, colour, matrix)
    level.block('Houses', 0, width, -0.06, 0, 0, 0.3, 'wood2', matrix, 'bk')
    level.block('Houses', 0, width, -0.05, 0, 1.0, 1.1, 'wood2', matrix, 'k')
    level.block('Houses', 0, width, -0.08, 0, 2.6, 2.78, band, matrix, 'k')
    level.block('Houses', width - 0.13, width, -0.07, 0, 0.3, height, 'wood2', matrix, 'tbk')
    count = max(1, round(width / 1.9)) if width > 1.2 else 0
    for i in range(count):
        a, b = i * width / count, (i + 1) * width / count
        level.block('Houses', a, a + 0.13, -0.07, 0, 0.3, height, 'wood2', matrix, 'tbk')
        if i % 3 != 2:
            paper_window(level, matrix, a + 0.3, b - 0.17, 1.2, 2.5)
            level.solid_block('Cardboard', a + 0.3, b - 0.17, -0.012, 0.05, 1.2, 2.5, matrix)
        else:
            level.panel('Houses', a + 0.24, b - 0.11, -0.012, 1.14, 2.56, 'wood2', matrix)
            for k in range(4):
                shown = shade(level.colour('roof3'), (1.0, 0.9)[k % 2])
                level.panel('Houses', a + 0.3, b - 0.17, -0.022, 1.2 + k * 0.33, 1.5 + k * 0.33, shown, matrix)
    level.solid_block('Wood', 0, width, 0, 0.3, 0, height, matrix)
    keep_off_sills(level, matrix, width, height)


def paper_window(level, matrix, x0, x1, z0, z1, columns=3, rows=3, before=-0.012):
    """Two sashes of paper on a wall. Most have a lamp behind them; at some somebody stands, has pushed a sash aside, let down a blind, or is out."""
    at = matrix @ Vector((x0, 0, z0))
    numbers = random.Random(f'{at.x:.1f} {at.y:.1f} {matrix[0][0]:.0f}')
    kind, width, height, middle = numbers.random(), x1 - x0, z1 - z0, (x0 + x1) / 2
    level.panel('Houses', x0 - 0.06, x1 + 0.06, before, z0 - 0.06, z1 + 0.06, 'wood2', matrix)
    before -= 0.01
    level.panel('Houses', x0, x1, before, z0, z1, 'dusk' if kind < 0.16 else 'paper', matrix)
    if 0.16 <= kind < 0.34:
        left, right = (x0, middle) if numbers.random() < 0.5 else (middle, x1)
        level.panel('Houses', left, right, before - 0.004, z0, z1, 'room', matrix)
        hangs = (left + right) / 2
        level.panel('Houses', hangs - 0.01, hangs + 0.01, before - 0.006, z0 + 0.62 * height, z1, 'iron', matrix)
        lamp = [Vector((hangs + math.cos(a) * width * 0.12, before - 0.008, z0 + 0.56 * height + math.sin(a) * width * 0.14))
                for a in (2 * math.pi * k / 8 for k in range(8))]
        level.add('Houses', (lamp, [tuple(range(8))]), GLOW, matrix)
    elif 0.34 <= kind < 0.58:
        shape = SILHOUETTES[int(numbers.random() * len(SILHOUETTES))]
        aside, flip = x0 + width * numbers.uniform(0.3, 0.7), numbers.choice((-1, 1))
        outline = [Vector((aside + flip * x * height, before - 0.004, z0 + z * height)) for x, z in shape]
        level.add('Houses', (outline if flip > 0 else outline[::-1], [tuple(range(len(outline)))]), 'shadow', matrix)
    elif 0.58 <= kind < 0.74:
        slats = 5
        low = z1 - height * numbers.uniform(0.4, 0.75)
        for k in range(slats):
            z = low + k * (z1 - low) / slats
            level.panel('Houses', x0, x1, before - 0.004, z + 0.014, z + (z1 - low) / slats, ('wood3', 'wood')[k % 2], matrix)
    for i in range(1, columns):
        x = x0 + width * i / columns
        level.panel('Houses', x - 0.02, x + 0.02, before - 0.013, z0, z1, 'wood2', matrix)
    for i in range(1, rows):
        z = z0 + height * i / rows
        level.panel('Houses', x0, x1, before - 0.016, z - 0.02, z + 0.02, 'wood2', matrix)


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


def glow_on_water(level, x, y, z, length=2.2, colour='yellow'):
    """The reflection of a lantern: a few broken strokes towards whoever looks."""
    for i in range(5):
        half = 0.2 * (1 - i * 0.12)
        for turn_ in (0, math.pi / 2):
            place = turned(x, y, z, math.degrees(turn_)) @ Matrix.Translation((0, (i - 2) * length / 5, 0.004 + 0.001 * (turn_ > 0)))
            level.quad('Marks', (-half, -0.06, 0), (half, -0.05, 0), (half * 0.8, 0.06, 0),
                       (-half * 0.9, 0.05, 0), colour if i % 2 else GLOW, place)
