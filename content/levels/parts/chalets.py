"""Timber houses under snow: closed ones to walk round, and a barn to fight through."""
import math

from mathutils import Matrix, Vector

from kit import icosphere, shade

from levels.parts.houses import WALL, door, window
from levels.parts.winter import icicles
from levels.parts.walls import Opening, doorway, frame, placed, wall, window_hole

OVERHANG, SNOW = 0.65, 0.24


def four_sides(x0, x1, y0, y1, z=0.0):
    """(matrix, length) of the walls of a house: south, east, north, west."""
    return ((placed(x0, y0, z), x1 - x0), (placed(x1, y0, z, 90), y1 - y0), (placed(x1, y1, z, 180), x1 - x0),
            (placed(x0, y1, z, -90), y1 - y0))


def chalet(level, x0, x1, y0, y1, z=0.0, eaves=4.6, colour='timber', shutters='red', along='x', doors=(), balcony=None, pitch=0.62):
    """A closed house. `along` is the axis of its ridge; `doors` and `balcony` name sides 0...3: south, east, north, west."""
    for side, (matrix, length) in enumerate(four_sides(x0, x1, y0, y1, z)):
        openings = list(chalet_openings(length, side in doors))
        wall(level, 'Houses', matrix, length, eaves, WALL, openings, colour, back=False, surface='Wood',
             reveal=shade(level.colour(colour), 0.8), caps=False)
        for opening in openings:
            if opening.bottom > 0:
                window(level, matrix, opening, shutters, upper=opening.bottom > 2, flower_box=False)
            else:
                door(level, matrix, opening, level.random.choice(('green', 'red', 'blue')))
                frame(level, 'Houses', matrix, opening, colour='dark')
        timbers(level, matrix, length, eaves, openings)
        if side == balcony:
            gallery(level, matrix, length)
    level.solid_block('Wood', x0 + WALL, x1 - WALL, y0 + WALL, y1 - WALL, z, z + eaves)
    level.occluder(x0 + 0.3, x1 - 0.3, y0 + 0.3, y1 - 0.3, z, z + eaves)
    snow_roof(level, x0, x1, y0, y1, z + eaves, along, pitch, colour)
    chimney(level, x0 + (x1 - x0) * 0.28, y0 + (y1 - y0) * 0.42, z + eaves, pitch * min(x1 - x0, y1 - y0) / 2)


def chalet_openings(length, with_door):
    count = max(1, int((length - 0.8) / 2.7))
    bay = length / count
    for i in range(count):
        middle = (i + 0.5) * bay
        if with_door and i == count // 2:
            yield Opening(middle - 0.575, middle + 0.575, 0, 2.45, 0.4, 0.2)
        else:
            yield Opening(middle - 0.45, middle + 0.45, 1.15, 2.25, 0, 0.16)


def timbers(level, matrix, length, eaves, openings):
    """Stone foot, corner posts and the beams between the floors."""
    left = 0.0
    for start, end in [(o.start - 0.14, o.end + 0.14) for o in openings if o.bottom == 0] + [(length, length)]:
        level.block('Houses', left, start, -0.07, 0, 0, 0.75, 'rock', matrix, 'bk')
        level.block('Houses', left, start, -0.10, 0, 0.75, 0.81, 'snow', matrix, 'bk')
        level.solid_block('Concrete', left, start, -0.07, 0.02, 0, 0.78, matrix)
        left = end
    for x in (-0.06, length - 0.16):
        level.block('Houses', x, x + 0.22, -0.08, 0.1, 0.81, eaves, 'dark', matrix, 'bt')
    two_floors = eaves > 4
    for height in (2.72, eaves - 0.22) if two_floors else (eaves - 0.22,):
        level.block('Houses', 0.16, length - 0.16, -0.07, 0, height, height + 0.2, 'dark', matrix, 'k')
    for k in range(1, 4) if two_floors else ():               # joints between the boards
        height = 2.92 + k * (eaves - 3.14) / 4
        level.panel('Houses', 0.16, length - 0.16, -0.008, height, height + 0.035, 'joint', matrix)


def gallery(level, matrix, length, height=2.75, depth=1.0):
    """A wooden balcony along a whole side, with snow on its rail."""
    level.block('Houses', 0.1, length - 0.1, -depth, 0, height, height + 0.14, 'plank', matrix, 'k')
    level.solid_block('Wood', 0.1, length - 0.1, -depth, 0, height, height + 0.14, matrix)
    level.block('Houses', 0.1, length - 0.1, -depth, -depth + 0.08, height + 0.86, height + 0.94, 'dark', matrix)
    level.block('Houses', 0.1, length - 0.1, -depth - 0.02, -depth + 0.1, height + 0.94, height + 1.02, 'snow', matrix, 'b')
    count = int(length / 0.42)
    for i in range(count):
        x = 0.2 + i * (length - 0.4) / (count - 1)
        level.block('Houses', x - 0.10, x + 0.10, -depth + 0.01, -depth + 0.05, height + 0.14, height + 0.86, 'plank', matrix, 'tblr')
    for x in (0.3, length - 0.5):
        level.quad('Houses', (x, -depth + 0.1, height), (x, 0, height - 0.9), (x, 0, height - 0.7), (x, -depth + 0.3, height), 'dark', matrix)
        level.quad('Houses', (x, -depth + 0.3, height), (x, 0, height - 0.7), (x, 0, height - 0.9), (x, -depth + 0.1, height), 'dark', matrix)


def snow_roof(level, x0, x1, y0, y1, z, along, pitch, colour, inside=None):
    """Two slopes of thick snow on a wooden roof, and the gables under them. `inside` colours the underside of a hall."""
    middle = placed((x0 + x1) / 2, (y0 + y1) / 2, z, 0 if along == 'x' else 90)
    half_long, half_wide = ((x1 - x0) / 2, (y1 - y0) / 2) if along == 'x' else ((y1 - y0) / 2, (x1 - x0) / 2)
    ridge = half_wide * pitch
    sections = max(2, round((half_long + OVERHANG) / 1.6))
    xs = [-half_long - OVERHANG + i * 2 * (half_long + OVERHANG) / sections for i in range(sections + 1)]
    for side in (-1, 1):
        slope = middle if side < 0 else middle @ Matrix.Rotation(math.pi, 4, 'Z')
        depths = [SNOW * level.random.uniform(0.8, 1.3) for _ in xs]
        snow_slope(level, slope, xs, depths, half_wide, ridge, pitch)
        icicles(level, slope, xs[0] + 0.3, xs[-1] - 0.3, -half_wide - OVERHANG - 0.02, ridge - (half_wide + OVERHANG) * pitch + 0.02)
    for end in (-1, 1):
        gable = middle if end > 0 else middle @ Matrix.Rotation(math.pi, 4, 'Z')
        x = half_long
        corners = [(x, -half_wide, 0), (x, half_wide, 0), (x, 0, ridge)]
        level.add('Houses', ([Vector(c) for c in corners], [(0, 1, 2)]), colour, gable)
        if inside:
            level.add('Houses', ([Vector((c[0] - 0.05, c[1], c[2])) for c in corners], [(2, 1, 0)]), inside, gable)
        for y in (-half_wide * 0.5, 0, half_wide * 0.5):
            height = ridge - abs(y) * pitch
            level.quad('Houses', (x + 0.01, y - 0.03, 0), (x + 0.01, y + 0.03, 0), (x + 0.01, y + 0.03, height),
                       (x + 0.01, y - 0.03, height), shade(level.colour(colour), 0.82), gable)
    if inside:
        for side in (0, math.pi):
            slope = middle @ Matrix.Rotation(side, 4, 'Z')
            level.quad('Houses', (-half_long, -half_wide, -0.02), (-half_long, 0, ridge - 0.02), (half_long, 0, ridge - 0.02),
                       (half_long, -half_wide, -0.02), inside, slope)
    solid_roof(level, middle, half_long, half_wide, ridge, pitch, hollow=bool(inside))


def snow_slope(level, matrix, xs, depths, half_wide, ridge, pitch):
    """One slope in sections of uneven depth; its eaves hang over in a soft edge."""
    out = half_wide + OVERHANG
    low = ridge - out * pitch
    for (a, depth_a), (b, depth_b) in zip(zip(xs, depths), zip(xs[1:], depths[1:])):
        white = level.vary('snow', 0.012)
        rows = [[Vector((x, -out, low)), Vector((x, -out - 0.05, low + depth * 0.7)),
                 Vector((x, -out + 0.22, low + 0.22 * pitch + depth * 1.1)),
                 Vector((x, 0, ridge + depth * 1.15))] for x, depth in ((a, depth_a), (b, depth_b))]
        for i in range(3):
            level.quad('Roofs', rows[0][i], rows[1][i], rows[1][i + 1], rows[0][i + 1], shade(white, 0.94) if i == 0 else white, matrix)
        level.quad('Roofs', (a, 0, ridge), (b, 0, ridge), (b, -out, low), (a, -out, low), 'dark', matrix)
    for x, depth, order in ((xs[0], depths[0], (0, 1, 2, 3, 4)), (xs[-1], depths[-1], (4, 3, 2, 1, 0))):
        edge = [Vector((x, 0, ridge)), Vector((x, 0, ridge + depth * 1.15)), Vector((x, -out + 0.22, low + 0.22 * pitch + depth * 1.1)),
                Vector((x, -out - 0.05, low + depth * 0.7)), Vector((x, -out, low))]
        level.add('Roofs', (edge, [order]), 'snow', matrix)
        board = [Vector((x * 1.003, 0, ridge - 0.16)), Vector((x * 1.003, 0, ridge + 0.03)), Vector((x * 1.003, -out, low + 0.03)),
                 Vector((x * 1.003, -out, low - 0.16))]
        level.add('Roofs', (board, [(0, 1, 2, 3) if x < 0 else (3, 2, 1, 0)]), 'dark', matrix)


def solid_roof(level, matrix, half_long, half_wide, ridge, pitch, hollow):
    """A prism, or over a hall two slabs."""
    long, out, low = half_long + OVERHANG, half_wide + OVERHANG, ridge - (half_wide + OVERHANG) * pitch
    if hollow:
        for side in (0, math.pi):
            below = [Vector(p) for p in ((-long, -out, low), (long, -out, low), (long, 0, ridge), (-long, 0, ridge))]
            points = below + [p + Vector((0, 0, SNOW)) for p in below]
            faces = [(3, 2, 1, 0), (4, 5, 6, 7), (0, 1, 5, 4), (1, 2, 6, 5), (2, 3, 7, 6), (3, 0, 4, 7)]
            level.solid('Wood', (points, faces), matrix @ Matrix.Rotation(side, 4, 'Z'))
        return
    corners = [Vector((x, y, h)) for x in (-long, long) for y,
               h in ((-out, low), (out, low), (out, low + SNOW), (0, ridge + SNOW), (-out, low + SNOW))]
    faces = [(0, 4, 3, 2, 1), (5, 6, 7, 8, 9)] + [(i, (i + 1) % 5, (i + 1) % 5 + 5, i + 5) for i in range(5)]
    level.solid('Ground', (corners, faces), matrix)


def chimney(level, x, y, eaves, ridge):
    level.block('Roofs', x - 0.35, x + 0.35, y - 0.35, y + 0.35, eaves, eaves + ridge + 0.9, 'rock', skip='b')
    level.block('Roofs', x - 0.42, x + 0.42, y - 0.42, y + 0.42, eaves + ridge + 0.9, eaves + ridge + 1.12, 'snow')


def barn(level, x0, x1, y0, y1, eaves=3.7, pitch=0.6):
    """A hall with wide doors on three sides: south, north, west."""
    thick = 0.28
    gates = {0: [doorway(3.6, 3.0, 2.9, 0), window_hole(8.2, 1.4, 1.1, 2.2)],
             1: [window_hole(2.4, 1.4, 1.1, 2.2), window_hole(6.6, 1.4, 1.1, 2.2)],
             2: [window_hole(2.6, 1.4, 1.1, 2.2), doorway(7.6, 2.2, 2.6, 0)], 3: [doorway(5.2, 2.2, 2.6, 0), window_hole(2.0, 1.2, 1.1, 2.2)]}
    for side, (matrix, length) in enumerate(((placed(x0, y0), x1 - x0), (placed(x1, y0 + thick, 0, 90), y1 - y0 - 2 * thick),
                                             (placed(x1, y1, 0, 180), x1 - x0), (placed(x0, y1 - thick, 0, -90), y1 - y0 - 2 * thick))):
        wall(level, 'Barn', matrix, length, eaves, thick, gates[side], 'barn', level.colour('boards'), 'ThinWood')
        for opening in gates[side]:
            frame(level, 'Barn', matrix, opening, 0.16, 0.05, 'white')
            if opening.bottom > 0:
                level.block('Barn', opening.start - 0.1, opening.end + 0.1, -0.1, thick + 0.04, opening.bottom - 0.07,
                            opening.bottom + 0.012, 'white', matrix)
        barn_boards(level, matrix, length, eaves, gates[side])
    snow_roof(level, x0, x1, y0, y1, eaves, 'x', pitch, 'barn', inside=level.colour('boards'))
    half, ridge = (y1 - y0) / 2, (y1 - y0) / 2 * pitch
    for i in range(1, 4):
        x = x0 + i * (x1 - x0) / 4
        level.block('Barn', x - 0.1, x + 0.1, y0 + thick, y1 - thick, eaves - 0.1, eaves + 0.12, 'dark')
        level.block('Barn', x - 0.08, x + 0.08, y0 + half - 0.09, y0 + half + 0.09, eaves + 0.12, eaves + ridge, 'dark', skip='tb')
        for y in (y0 + half - 1.9, y0 + half + 1.9):
            level.block('Barn', x - 0.11, x + 0.11, y - 0.11, y + 0.11, 0, eaves - 0.1, 'dark', skip='tb')
            level.solid_block('Wood', x - 0.11, x + 0.11, y - 0.11, y + 0.11, 0, eaves - 0.1)
    level.tile('Barn', x0 + 0.1, x1 - 0.1, y0 + 0.1, y1 - 0.1, 0.03, 'straw')
    level.solid_block('Wood', x0 + 0.1, x1 - 0.1, y0 + 0.1, y1 - 0.1, -0.2, 0.03)


def barn_boards(level, matrix, length, eaves, openings):
    """Upright joints between the boards, broken at openings."""
    colour = shade(level.colour('barn'), 0.82)
    for i in range(1, int(length / 0.7)):
        x = i * 0.7
        if any(o.start - 0.2 < x < o.end + 0.2 for o in openings):
            continue
        level.panel('Barn', x - 0.02, x + 0.02, -0.006, 0, eaves, colour, matrix)


def church(level, x, y, z=0.0):
    """The village's landmark: a stone nave, and a tower with a tall blue spire."""
    chalet(level, x - 4.5, x + 4.5, y - 3.2, y + 3.2, z, 5.2, 'white', None, 'x', (0,), pitch=1.05)
    tower = placed(x + 5.9, y, z)
    level.block('Roofs', -1.9, 1.9, -1.9, 1.9, 0, 11.5, 'white', tower, 'bt')
    for side in range(4):
        belfry = tower @ Matrix.Rotation(side * math.pi / 2, 4, 'Z')
        level.block('Roofs', -2.0, 2.0, -2.0, -1.86, 7.6, 7.85, 'dark', belfry)
        level.panel('Roofs', -0.7, 0.7, -1.92, 8.4, 10.6, 'night', belfry)
        for slat in range(4):
            level.block('Roofs', -0.7, 0.7, -1.98, -1.92, 8.5 + slat * 0.52, 8.78 + slat * 0.52, 'dark', belfry, 'k')
        level.block('Roofs', -0.8, 0.8, -2.05, -1.9, 8.24, 8.4, 'snow', belfry, 'bk')
    level.solid_block('Concrete', x + 4.0, x + 7.8, y - 1.9, y + 1.9, z, z + 11.5)
    level.occluder(x + 4.2, x + 7.6, y - 1.7, y + 1.7, z, z + 11)
    base = [Vector((sx * 2.35, sy * 2.35, 11.4)) for sx, sy in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    waist = [Vector((p.x * 0.52, p.y * 0.52, 13.4)) for p in base]
    tip = Vector((0, 0, 20.5))
    for i in range(4):
        k = (i + 1) % 4
        level.add('Roofs', ([base[i], base[k], waist[k], waist[i]], [(0, 1, 2, 3)]), 'snow', tower)
        level.add('Roofs', ([waist[i], waist[k], tip], [(0, 1, 2)]), 'spire', tower)
    level.add('Roofs', (base, [(3, 2, 1, 0)]), 'dark', tower)
    level.add('Roofs', icosphere(0.28, 1, centre=(0, 0, 20.6)), 'yellow', tower)
