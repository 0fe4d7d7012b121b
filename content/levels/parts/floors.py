"""What one walks over: kerbs, flagstones, drains, rugs, leaves, and pictures set into the ground. All of it lies flat and is solid nowhere.

Every function takes its own `numbers` for chance, so that nothing else of a level moves.
"""
import math

from mathutils import Vector

from kit import mix, shade

from levels.parts.blocks import side_place
from levels.parts.emblems import MOTIFS, disc
from levels.plan import Box
from levels.scene import turned


def lay(level, place, outline, colour, coat=0):
    """Corners in the space of a place on the floor."""
    corners = [place @ Vector((*corner, 0)) for corner in outline]
    level.strew(corners, colour, corners[0].z, coat)


def fronts(plan):
    """(place, length) of all walls with level open ground before them. A wall runs along x, the ground lies at -y."""
    for entry in plan.data['houses']:
        box = Box(*entry['area'])
        for stretch in plan.stretches(box):
            if stretch.floor is not None and stretch.floor == stretch.foot and not stretch.roofed:
                place = side_place(box, stretch)
                place.translation.z = stretch.floor
                yield place, stretch.end - stretch.start


def kerbs(level, plan, colours, numbers, wide=0.42, long=1.5):
    """A row of paler stones along the houses."""
    for place, length in fronts(plan):
        count = max(1, round(length / long))
        cuts = [0.0, *((i + numbers.uniform(-0.25, 0.25)) * length / count for i in range(1, count)), length]
        for start, end in zip(cuts, cuts[1:]):
            edge = wide * numbers.uniform(0.92, 1.0)
            lay(level, place, ((start + 0.012, -edge), (end - 0.012, -edge), (end - 0.012, 0), (start + 0.012, 0)),
                shade(level.colour(numbers.choice(colours)), numbers.uniform(0.95, 1.04)), 1)


def drifts(level, plan, colours, numbers, share=0.45, wide=0.62):
    """What the wind has left along the houses: sand, or snow."""
    for place, length in fronts(plan):
        x = numbers.uniform(0, 1.5)
        while (long := numbers.uniform(1.3, 3.4)) and x + long < length:
            if numbers.random() < share:
                far = wide * numbers.uniform(0.5, 1.0)
                lay(level, place, [(x + along * long, -out * far) for along, out in ((0, 0), (0.16, 0.62), (0.44, 1.0), (0.72, 0.70), (1, 0))],
                    shade(level.colour(numbers.choice(colours)), numbers.uniform(0.97, 1.03)))
            x += long + numbers.uniform(0.2, 1.6)


def along(line, apart):
    """Places on a way, as (x, y, direction in radians)."""
    for (x0, y0), (x1, y1) in zip(line, line[1:]):
        long = math.hypot(x1 - x0, y1 - y0)
        count = max(1, round(long / apart))
        for i in range(count):
            part = (i + 0.5) / count
            yield x0 + (x1 - x0) * part, y0 + (y1 - y0) * part, math.atan2(y1 - y0, x1 - x0)


def is_open(plan, x, y):
    entry = plan.floor_at(x, y)
    return entry is not None and entry['name'] not in plan.roofed and max(entry['height']) == min(entry['height'])


def flagstones(level, plan, lines, colours, numbers, share=0.62, apart=0.86, rows=(-0.46, 0.46)):
    """Crooked flat stones where many walk; some are missing."""
    for line in lines:
        for x, y, angle in along(line, apart):
            for row in rows:
                aside = row + numbers.uniform(-0.10, 0.10)
                px, py = x - math.sin(angle) * aside, y + math.cos(angle) * aside
                if numbers.random() < share and is_open(plan, px, py):
                    sides, size, start = numbers.choice((4, 4, 5)), numbers.uniform(0.38, 0.52), numbers.random()
                    level.strew([(px + math.cos(a) * size * reach, py + math.sin(a) * size * reach) for a, reach in
                                 ((2 * math.pi * (k + start) / sides, numbers.uniform(0.82, 1.0)) for k in range(sides))],
                                shade(level.colour(numbers.choice(colours)), numbers.uniform(0.95, 1.05)), plan.height_at(px, py))


def footprints(level, plan, lines, tone, numbers, share=0.7):
    """Where somebody has walked on soft ground, now on one side of the way and now on the other."""
    for line in lines:
        aside, steps = numbers.uniform(-0.8, 0.8), 0
        for x, y, angle in along(line, 0.44):
            if steps == 0:
                aside, steps, shown = numbers.uniform(-0.9, 0.9), numbers.randrange(5, 12), numbers.random() < share
            steps -= 1
            out = aside + (0.11 if steps % 2 else -0.11)
            px, py = x - math.sin(angle) * out, y + math.cos(angle) * out
            if shown and is_open(plan, px, py):
                place = turned(px, py, plan.height_at(px, py), math.degrees(angle) + numbers.uniform(-8, 8))
                lay(level, place, ((-0.13, -0.045), (0.06, -0.06), (0.14, 0.0), (0.06, 0.06), (-0.13, 0.045)), tone, 1)


def drain(level, plan, lines, colours, dark, iron, numbers):
    """Two rows of setts along a dark channel, with a grate here and there. Each line is straight."""
    for line in lines:
        pieces = list(along(line, 4.16))
        half = math.dist(*line) / len(pieces) / 2
        for i, (x, y, angle) in enumerate(pieces):
            if not is_open(plan, x, y):
                continue
            place = turned(x, y, plan.height_at(x, y), math.degrees(angle))
            if i % 2:
                lay(level, place, rectangle(-0.36, 0.36, -0.30, 0.30), iron, 3)
                for k in range(4):
                    lay(level, place, rectangle(-0.30 + k * 0.16, -0.20 + k * 0.16, -0.23, 0.23), dark, 4)
            lay(level, place, rectangle(-half, half, -0.055, 0.055), dark, 1)
            for side in (-1, 1):
                near, far = sorted((side * 0.065, side * numbers.uniform(0.30, 0.36)))
                lay(level, place, rectangle(0.015 - half, half - 0.015, near, far), shade(level.colour(numbers.choice(colours)), numbers.uniform(0.93, 1.05)), 1)


def rectangle(x0, x1, y0, y1):
    return (x0, y0), (x1, y0), (x1, y1), (x0, y1)


def picture(level, x, y, degrees, figure, radius, light, second, field, z=0.0):
    """A figure of stones in a ring. Its top is what somebody sees farther off who looks along `degrees` (0 looks north)."""
    place, colours = turned(x, y, z, degrees), [level.colour(name) for name in (light, second, field)]
    lay(level, place, disc(radius, 14), colours[0], 2)
    lay(level, place, disc(radius * 0.90, 14), colours[2], 3)
    for coat, (colour, shape) in enumerate(MOTIFS[figure], 4):
        lay(level, place, [(u * radius * 0.88, v * radius * 0.88) for u, v in shape], colours[colour], coat)


def compass(level, x, y, radius, light, dark, field, z=0.0):
    """A rose of eight points, each with a light and a dark half."""
    place, colours = turned(x, y, z), [level.colour(name) for name in (light, dark, field)]
    lay(level, place, disc(radius, 16), colours[0], 2)
    lay(level, place, disc(radius * 0.93, 16), colours[2], 3)
    for count, reach in ((1, 0.62), (0, 0.90)):
        for k in range(4):
            a = math.pi * (k + count / 2) / 2
            tip, waist = (math.cos(a) * radius * reach, math.sin(a) * radius * reach), radius * reach * 0.28
            for side, colour in ((-1, colours[0]), (1, colours[1])):
                b = a + side * math.pi / 4
                lay(level, place, ((0, 0), tip, (math.cos(b) * waist, math.sin(b) * waist)), colour, 5 - count)


def rug(level, x, y, degrees, long, wide, colours, z=0.0):
    """A woven rug: a border, a field with diamonds, and fringes at both ends."""
    place, (border, field, figure) = turned(x, y, z, degrees), [level.colour(name) for name in colours]
    a, b = long / 2, wide / 2
    for end in (-1, 1):
        for k in range(4):
            v = -b + (k + 0.5) * wide / 4
            lay(level, place, ((end * a, v - wide * 0.09), (end * (a + 0.11), v), (end * a, v + wide * 0.09)), figure, 2)
    lay(level, place, rectangle(-a, a, -b, b), border, 2)
    lay(level, place, rectangle(-a + 0.13, a - 0.13, -b + 0.13, b - 0.13), field, 3)
    count = max(1, round(long / wide))
    for k in range(count):
        u, reach = (k + 0.5 - count / 2) * (long - 0.3) / count, (long - 0.3) / count / 2
        lay(level, place, ((u - reach, 0), (u, -b + 0.17), (u + reach, 0), (u, b - 0.17)), figure, 4)
        lay(level, place, ((u - reach * 0.5, 0), (u, -b * 0.42), (u + reach * 0.5, 0), (u, b * 0.42)), border, 5)


def fallen(level, plan, x, y, radius, count, colours, numbers, size=0.13):
    """Leaves, petals or scraps round a place."""
    for _ in range(count):
        a, out, lean = numbers.uniform(0, 2 * math.pi), radius * math.sqrt(numbers.random()), numbers.uniform(0, math.pi)
        px, py, grown = x + math.cos(a) * out, y + math.sin(a) * out, size * numbers.uniform(0.7, 1.2)
        if plan.height_at(px, py) is not None:
            u, v = (math.cos(lean) * grown, math.sin(lean) * grown), (-math.sin(lean) * grown * 0.42, math.cos(lean) * grown * 0.42)
            level.strew(((px - u[0], py - u[1]), (px + v[0], py + v[1]), (px + u[0], py + u[1]), (px - v[0], py - v[1])),
                        shade(level.colour(numbers.choice(colours)), numbers.uniform(0.9, 1.08)), plan.height_at(px, py), 4)


def hopscotch(level, x, y, degrees, colour='white'):
    """What children have drawn with chalk."""
    place, side, thick = turned(x, y, 0, degrees), 0.52, 0.035
    for row, wide in enumerate((1, 1, 2, 1, 2, 1)):
        low, half = row * side, wide * side / 2
        for v in (low, low + side) if row == 5 or wide == 2 else (low,):
            lay(level, place, rectangle(-half, half, v, v + thick), colour, 1)
        for u in (-half, half) if wide == 1 else (-half, 0, half):
            lay(level, place, rectangle(u - thick / 2, u + thick / 2, low, low + side), colour, 1)


def boards(level, box, numbers, wide=0.74, gap=0.72):
    """The planks of a landing, across its shorter way: gaps, and most are of two pieces, one of which is older. Darker gaps would be rows of
    dashes from afar."""
    width, depth = box.size
    along_x, long, across = width >= depth, max(width, depth), min(width, depth)
    count = round(long / wide)

    def put(a, b, c, d, colour, coat=0):
        sides = (box.x0 + a, box.x0 + b, box.y0 + c, box.y0 + d) if along_x else (box.x0 + c, box.x0 + d, box.y0 + a, box.y0 + b)
        level.strew(rectangle(*sides), colour, box.z, coat)
    for i in range(count):
        a, b = i * long / count, (i + 1) * long / count
        put(a - 0.016, a + 0.016, 0, across, gap, 1)
        if across > 2.4:
            end = across * numbers.uniform(0.2, 0.8)
            put(a + 0.016, b - 0.016, *((0, end) if numbers.random() < 0.5 else (end, across)), numbers.choice((0.87, 0.91, 0.95, 1.06)))


def puddle(level, x, y, size, sky, numbers, z=0.0):
    """Mirrors the sky, darker towards its edge."""
    reach = [numbers.uniform(0.72, 1.0) for _ in range(9)]
    for share, colour, coat in ((1.0, mix(sky, (0.1, 0.2, 0.3), 0.25), 0), (0.80, sky, 1)):
        level.strew([(x + math.cos(2 * math.pi * k / 9) * size * r * share * 1.5, y + math.sin(2 * math.pi * k / 9) * size * r * share)
                     for k, r in enumerate(reach)], (*colour[:3], 0.0), z, coat)
