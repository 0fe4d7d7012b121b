"""Timber houses under snow: closed ones to walk round, and a barn to fight through."""
import itertools
import math
from dataclasses import replace

from mathutils import Matrix, Vector

from kit import icosphere, mix, shade, slab, turn

from levels.parts.facades import ON_WALL, between, corner_stones, painted_foot, timbers
from levels.parts.finds import hang
from levels.parts.houses import WALL, door, keep_off_sills, window
from levels.parts.panes import church_window
from levels.parts.props import thick_sheet
from levels.parts.winter import icicles
from levels.parts.walls import LINING, Opening, frame, placed, wall, way_through

OVERHANG, SNOW = 0.65, 0.24


def chalet_front(level, matrix, width, height, colour, shutters, doors=(), balcony=False, holes=None, numbers=None, plaster='plaster', rail='snow'):
    """A plastered ground floor on a stone foot, boards and beams above. `holes` are openings that one walks through, `rail` is what lies on that of a
    balcony."""
    low = min(height, 2.75)
    openings = list(holes) if holes else list(front_openings(width, doors))
    wall(level, 'Plaster', matrix, width, low, WALL, openings, plaster, back=level.colour('boards') if holes else False, surface='Plaster',
         reveal=shade(level.colour(plaster), 0.85), caps=False, lining=LINING if holes else 0)
    for opening in openings:
        if holes:
            way_through(level, matrix, opening, 'dark')
        elif opening.bottom > 0:
            window(level, matrix, opening, shutters, upper=False, flower_box=False, kinds=('shutters', 'curtains'))
            painted_gable(level, matrix, opening, shutters, plaster)
        else:
            door(level, matrix, opening, shutters)
            frame(level, 'Houses', matrix, opening, colour='dark')
    stone_foot(level, matrix, width, openings)
    if numbers:
        wash = level.colour(shutters)
        painted_foot(level, matrix, width, openings, 0.78, 1.08, mix(wash, level.colour(plaster), 0.62), mix(wash, level.colour(plaster), 0.25))
        ground_floor(level, matrix, width, low, openings, numbers)
    if openings and not holes:
        keep_off_sills(level, matrix, width, height)
    if height - low < 0.4:
        return
    upper = matrix @ Matrix.Translation((0, 0, low))
    level.panel('Houses', 0, width, 0, 0, height - low, colour, upper)
    level.solid_block('Wood', 0, width, 0, WALL, 0, height - low, upper)
    level.block('Houses', 0, width, -0.08, 0, -0.1, 0.12, 'dark', upper, 'klr')
    for k in range(1, int((height - low) / 0.42)):            # joints between the boards
        level.panel('Houses', 0, width, -0.008, k * 0.42 + 0.06, k * 0.42 + 0.095, shade(level.colour(colour), 0.78), upper)
    for x in (0, width - 0.18) if width > 1.5 else ():
        level.block('Houses', x, x + 0.18, -0.07, 0, 0.12, height - low, 'dark', upper, 'bkt')
    if height - low > 1.7 and width > 1.7:
        for opening in front_openings(width, ()):
            if opening.end < width:
                lifted = Opening(opening.start, opening.end, 0.55, 1.5)
                window(level, upper, lifted, shutters, upper=True, flower_box=False, kinds=('shutters', 'curtains'))
    if balcony:
        gallery(level, matrix, width, rail)


def painted_gable(level, matrix, opening, colour, plaster):
    """Over a window, as people in the mountains paint them: a little roof with a heart in it."""
    middle, z, plaster, paint = (opening.start + opening.end) / 2, opening.top + 0.07, level.colour(plaster), level.colour(colour)
    outline = [(-0.62, 0), (0.62, 0), (0.50, 0.15), (0, 0.36), (-0.50, 0.15)]
    for before, grown, colour_ in ((0.012, 1.0, mix(paint, plaster, 0.25)), (0.018, 0.84, mix(paint, plaster, 0.68))):
        level.add('Houses', ([Vector((middle + x * grown, -before, z + 0.02 + (u - 0.02) * grown)) for x, u in outline], [tuple(range(5))]), colour_, matrix)
    heart = [(0, 0.05), (0.085, 0.15), (0.045, 0.205), (0, 0.17), (-0.045, 0.205), (-0.085, 0.15)]
    level.add('Houses', ([Vector((middle + x, -0.024, z + u)) for x, u in heart], [tuple(range(6))]), mix(level.colour('red'), paint, 0.2), matrix)


def ground_floor(level, matrix, width, low, openings, numbers):
    """Timbers in the plaster, or dressed corners."""
    if numbers.random() < 0.75:
        timbers(level, matrix, width, openings, 0.78, low - 0.1, 'dark', numbers)
    elif width > 2.2:
        corner_stones(level, matrix, width, 0.78, low - 0.1, 'rock', numbers)


def front_openings(width, doors):
    count = int((width - 0.5) / 2.7) if width > 1.8 else 0
    for i in range(count):
        middle = (i + 0.5) * width / count
        if i in doors:
            yield Opening(middle - 0.575, middle + 0.575, 0, 2.3, 0.4, 0.2)
        else:
            yield Opening(middle - 0.45, middle + 0.45, 1.15, 2.2, 0, 0.16)


def stone_foot(level, matrix, width, openings):
    left = 0.0
    for start, end in [(o.start - 0.14, o.end + 0.14) for o in openings if o.bottom == 0] + [(width, width)]:
        if start - left > 0.05:
            level.block('Masonry', left, start, -0.07, 0, 0, 0.7, 'rock', matrix, 'bk')
            level.block('Houses', left, start, -0.10, 0, 0.7, 0.78, 'snow', matrix, 'bk')
            level.solid_block('Concrete', left, start, -0.07, 0.02, 0, 0.75, matrix)
        left = end


def gallery(level, matrix, length, rail, height=2.75, depth=1.0):
    """A wooden balcony along a whole side."""
    level.block('Houses', 0.1, length - 0.1, -depth, 0, height, height + 0.14, 'plank', matrix, 'k')
    level.solid_block('Wood', 0.1, length - 0.1, -depth, 0, height, height + 0.14, matrix)
    level.fence(0.1, length - 0.1, -depth, 0, height + 0.14, height + 3, matrix)
    level.block('Houses', 0.1, length - 0.1, -depth, -depth + 0.08, height + 0.86, height + 0.94, 'dark', matrix)
    level.block('Houses', 0.1, length - 0.1, -depth - 0.02, -depth + 0.1, height + 0.94, height + 1.02, rail, matrix, 'b')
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
    for x, depth, order in ((xs[0], depths[0], (4, 3, 2, 1, 0)), (xs[-1], depths[-1], (0, 1, 2, 3, 4))):
        edge = [Vector((x, 0, ridge)), Vector((x, 0, ridge + depth * 1.15)), Vector((x, -out + 0.22, low + 0.22 * pitch + depth * 1.1)),
                Vector((x, -out - 0.05, low + depth * 0.7)), Vector((x, -out, low))]
        level.add('Roofs', (edge, [order]), 'snow', matrix)
        board = [Vector((x * 1.003, 0, ridge - 0.16)), Vector((x * 1.003, 0, ridge + 0.03)), Vector((x * 1.003, -out, low + 0.03)),
                 Vector((x * 1.003, -out, low - 0.16))]
        level.add('Roofs', (board, [(0, 1, 2, 3), (3, 2, 1, 0)]), 'dark', matrix)


def solid_roof(level, matrix, half_long, half_wide, ridge, pitch, hollow):
    """Two slabs, and the attic under them unless one looks up into it."""
    long, out, low = half_long + OVERHANG, half_wide + OVERHANG, ridge - (half_wide + OVERHANG) * pitch
    for side in (0, math.pi):
        slope = [(-long, -out, low), (long, -out, low), (long, 0, ridge), (-long, 0, ridge)]
        level.solid('Wood' if hollow else 'Ground', thick_sheet(slope, SNOW), matrix @ Matrix.Rotation(side, 4, 'Z'))
    if not hollow:
        level.solid('Wood', slab([(-half_wide, 0), (half_wide, 0), (0, ridge)], -half_long, half_long), matrix)


def chimney(level, x, y, eaves, ridge):
    level.block('Roofs', x - 0.35, x + 0.35, y - 0.35, y + 0.35, eaves, eaves + ridge + 0.9, 'rock', skip='b')
    level.block('Roofs', x - 0.42, x + 0.42, y - 0.42, y + 0.42, eaves + ridge + 0.9, eaves + ridge + 1.12, 'snow')
    level.flames.append(('Smoke', (x, y, eaves + ridge + 1.05)))


def barn(level, x0, x1, y0, y1, gates, tools, eaves=3.7, pitch=0.6):
    """A hall to fight through. `gates` are the openings of its sides: south, east, north, west; `tools` is what hangs inside on each, as
    (along, up, name)."""
    thick = 0.28
    for side, (matrix, length) in enumerate(((placed(x0, y0), x1 - x0), (placed(x1, y0 + thick, 0, 90), y1 - y0 - 2 * thick),
                                             (placed(x1, y1, 0, 180), x1 - x0), (placed(x0, y1 - thick, 0, -90), y1 - y0 - 2 * thick))):
        wall(level, 'Barn', matrix, length, eaves, thick, gates[side], 'barn', level.colour('plank'), 'ThinWood')
        for opening in gates[side]:
            frame(level, 'Barn', matrix, opening, 0.16, 0.05, 'white')
            if opening.bottom > 0:
                level.block('Barn', opening.start - 0.1, opening.end + 0.1, -0.1, thick + 0.04, opening.bottom - 0.07,
                            opening.bottom + 0.012, 'white', matrix)
        barn_boards(level, matrix, length, eaves, gates[side])
        whitewash(level, matrix, length, gates[side])
        inner = matrix @ Matrix.Translation((length, thick, 0)) @ turn(180, 'Z')
        whitewash(level, inner, length, [replace(gate, start=length - gate.end, end=length - gate.start) for gate in gates[side]], 'lining', 2.12, 1.5)
        for x, z, name in tools[side]:
            hang(level, inner, x, z, name, wall='lining' if z < 2 else 'plank')
    snow_roof(level, x0, x1, y0, y1, eaves, 'x', pitch, 'barn', inside=level.colour('plank'))
    half, ridge = (y1 - y0) / 2, (y1 - y0) / 2 * pitch
    for i in range(1, 4):
        x = x0 + i * (x1 - x0) / 4
        level.block('Barn', x - 0.1, x + 0.1, y0 + thick, y1 - thick, eaves - 0.1, eaves + 0.12, 'dark')
        level.block('Barn', x - 0.08, x + 0.08, y0 + half - 0.09, y0 + half + 0.09, eaves + 0.12, eaves + ridge, 'dark', skip='tb')
        for y in (y0 + half - 1.9, y0 + half + 1.9):
            level.block('Barn', x - 0.08, x + 0.08, y - 0.08, y + 0.08, 0, eaves - 0.1, 'post', skip='tb')       # pale and slim: people fight beyond them
            level.solid_block('Wood', x - 0.11, x + 0.11, y - 0.11, y + 0.11, 0, eaves - 0.1)
    level.tile('Barn', x0 + 0.1, x1 - 0.1, y0 + 0.1, y1 - 0.1, 0.03, 'straw')
    level.solid_block('Wood', x0 + 0.1, x1 - 0.1, y0 + 0.1, y1 - 0.1, -0.2, 0.03)


def whitewash(level, matrix, length, gates, colour='boards', top=2.28, wide=0.92):
    """Boards painted pale as high as a brush reaches: attackers stand out before them, and the barn keeps its colour above."""
    for start, end in between(length, gates, ground_only=True):
        count = max(1, round((end - start) / wide))
        for i in range(count):
            a, b = (start + k * (end - start) / count for k in (i, i + 1))
            level.panel('Houses', a + 0.008, b - 0.008, ON_WALL, 0, top - 0.05 * (i % 2), shade(level.colour(colour), (1.0, 0.88, 0.95)[i % 3]), matrix)


def barn_boards(level, matrix, length, eaves, openings):
    """Upright joints between the boards, broken at openings."""
    colour = shade(level.colour('barn'), 0.82)
    for i in range(1, int(length / 0.7)):
        x = i * 0.7
        if any(o.start - 0.2 < x < o.end + 0.2 for o in openings):
            continue
        level.panel('Barn', x - 0.02, x + 0.02, -0.006, 0, eaves, colour, matrix)


def chapel(level, box):
    """The village's landmark: a white nave, and a tower with a tall blue spire."""
    x0, x1, y0, y1, z = box.x0, box.x1, box.y0, box.y1, box.z
    kinds = itertools.cycle(('fir', 'heart', 'bell'))
    for side, (matrix, length) in enumerate(((placed(x0, y0, z), x1 - x0), (placed(x1, y0, z, 90), y1 - y0),
                                             (placed(x1, y1, z, 180), x1 - x0),
                                             (placed(x0, y1, z, -90), y1 - y0))):
        middles = [length * share for share in ((0.22, 0.5, 0.78) if side % 2 == 0 else (0.22, 0.78))]
        openings = [Opening(middle - 0.45, middle + 0.45, 1.5, 3.5, 1.0, 0.2) for middle in middles]
        if side == 3:
            openings.insert(1, Opening(length / 2 - 0.7, length / 2 + 0.7, 0, 2.6, 0.8, 0.2))
        wall(level, 'Masonry', matrix, length, 4.6, WALL, openings, 'white', back=False, surface='Plaster', reveal='stone', caps=False)
        for opening in openings:
            frame(level, 'Houses', matrix, opening, 0.14, 0.05, 'stone')
            if opening.bottom:
                church_window(level, matrix, opening, 0.18, next(kinds))
            else:
                door(level, matrix, opening, 'blue')
        stone_foot(level, matrix, length, openings)
        painted_foot(level, matrix, length, openings, 0.78, 1.34, mix(level.colour('stone'), level.colour('white'), 0.30), 'stone')
    level.solid_block('Plaster', x0 + WALL, x1 - WALL, y0 + WALL, y1 - WALL, z, z + 4.6)
    level.fence(x0, x1, y0, y1, z + 0.9, z + 12)
    level.occluder(x0 + 0.3, x1 - 0.3, y0 + 0.3, y1 - 0.3, z, z + 4.4)
    snow_roof(level, x0, x1, y0, y1, z + 4.6, 'x', 0.95, 'white')
    spire(level, x1 - 1.9, (y0 + y1) / 2, z)


def spire(level, x, y, z):
    tower = placed(x, y, z)
    level.block('Roofs', -1.6, 1.6, -1.6, 1.6, 4.6, 11.5, 'white', tower, 'bt')
    for side in range(4):
        belfry = tower @ Matrix.Rotation(side * math.pi / 2, 4, 'Z')
        level.block('Roofs', -1.7, 1.7, -1.7, -1.56, 7.6, 7.85, 'dark', belfry, 'k')
        level.panel('Roofs', -0.6, 0.6, -1.62, 8.4, 10.6, 'night', belfry)
        for slat in range(4):
            level.block('Roofs', -0.6, 0.6, -1.68, -1.62, 8.5 + slat * 0.52, 8.78 + slat * 0.52, 'dark', belfry, 'klr')
    base = [Vector((sx * 2.0, sy * 2.0, 11.4)) for sx, sy in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    waist = [Vector((p.x * 0.52, p.y * 0.52, 13.2)) for p in base]
    tip = Vector((0, 0, 20.0))
    for i in range(4):
        k = (i + 1) % 4
        level.add('Roofs', ([base[i], base[k], waist[k], waist[i]], [(0, 1, 2, 3)]), 'snow', tower)
        level.add('Roofs', ([waist[i], waist[k], tip], [(0, 1, 2)]), 'spire', tower)
    level.add('Roofs', (base, [(3, 2, 1, 0)]), 'dark', tower)
    level.add('Roofs', icosphere(0.26, 1, centre=(0, 0, 20.1)), 'yellow', tower)
