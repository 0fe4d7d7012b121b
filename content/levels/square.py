"""The square: a harbour town at noon.

    y  32.5 ┌──────────────────────────────┐
            │  upper lane: attackers start │
         25 ├────╢ ╟────────╢ ╟──────╢ ╟───┤   three gates
         20 │ stairs  terrace  ramp        │
            │  A        fountain           │
            │                   cottage: B │
        -20 ├──╢ ╟──────────╢ ╟─────────╢ ╟┤   three gates
        -25 │  quay: defenders start       │
      -32.5 └────────── sea ───────────────┘
           x -20                          20
"""
import math

from mathutils import Matrix, Vector

from kit import box, hex_colour, icosphere, lathe, mix, shade, smoothstep, turn

from levels.parts.houses import House, one_sided_row, two_sided_row
from levels.parts.plants import climber, cypress, pot
from levels.parts.props import (awning, barrel, bench, bunting, cart, crate, fishing_boat, fountain, lamp_post, lantern, planter,
                         site_mark, stall)
from levels.parts.walls import doorway, frame, placed, wall, window_hole
from levels.scene import Area, Atmosphere, Level, Portal, View, Zone

PALETTE = dict(
    white='#ede3d0', cream='#e8d2ac', peach='#e6ad80', ochre='#dc9c4c', rose='#d98873', stone='#bfa27e', stone2='#ad906d',
    stone3='#d0b896', terra='#cb6540', terra2='#bb5735', terra3='#d9784c', teal='#2c8a86', blue='#2f6f9f', green='#5c8b57',
    wood='#a87440', wood2='#8a5a32', wood3='#c08d55', glass='#33566b', glass2='#4b7d92', leaf='#5f8f3e', leaf2='#7dab49',
    leaf3='#44743a', cypress='#3d6642', cypress2='#2f5238', pink='#d53f78', pink2='#ef6d9f', water='#3fb4c2', iron='#39434a',
    red='#c8402f', yellow='#f0b63a', orange='#ef8a2e')

EAST, NORTH, BLOCK, LANE = 20.0, 20.0, 5.0, 7.5       # half the square; depth of the houses; width of the lanes
EDGE = NORTH + BLOCK + LANE
TERRACE = 2.8                                        # height of the terrace
TERRACE_WEST, TERRACE_EAST, TERRACE_SOUTH, TERRACE_NORTH = -8.0, 6.0, 12.6, 16.6


def build():
    level = Level('square', 'Saltmarket', Atmosphere(towards_sun=(0.52, -0.48, 0.70)), PALETTE, seed=11)
    for name, detail in (('Ground', 1.5), ('Marks', 1.0), ('Walk', 1.0), ('Houses', 0.68), ('Roofs', 0.35)):
        level.layer(name, detail)
    level.layer('Foliage', 0.42, flatness=0.35)
    level.layer('Props')
    level.layer('Cottage')
    level.playable = (-EAST, EAST, -EDGE, EDGE)
    level.cell_edges = ([-10, 0, 10], [-22.5, -10, 0, 10, 22.5])
    paving(level)
    fountain(level)
    terrace(level)
    cottage(level)
    houses(level)
    quay(level)
    cover(level)
    decoration(level)
    bell_tower(level, -7.0, NORTH + BLOCK / 2)
    backdrop(level)
    zones(level)
    views(level)
    return level


# ---- ground -----------------------------------------------------------------
def paving(level):
    columns, rows = 28, 46
    width, depth = 2 * EAST / columns, 2 * EDGE / rows
    shades = [level.colour('stone'), level.colour('stone2'), level.colour('stone3'), mix(level.colour('stone'), level.colour('stone3'), 0.5)]
    corners = [(-EAST + i * width, -EDGE + j * depth, 0) for j in range(rows + 1) for i in range(columns + 1)]
    faces, colours = [], []
    for j in range(rows):
        same = 0                                     # slabs of one to three tiles
        for i in range(columns):
            if same == 0:
                same, colour = level.random.choice((1, 2, 2, 3)), level.vary(level.random.choice(shades), 0.02)
            same -= 1
            first = j * (columns + 1) + i
            faces.append((first, first + 1, first + columns + 2, first + columns + 1))
            colours.append(colour)
    level.add('Ground', (corners, faces), lambda _, i: colours[i])
    level.ground(-EAST, EAST, -EDGE, EDGE)
    round_plaza(level)


def round_plaza(level):
    segments, radii, z = 32, (1.9, 2.9, 3.7, 4.6, 5.5, 5.75), 0.03
    light, warm = level.colour('stone3'), mix(level.colour('terra3'), level.colour('stone3'), 0.62)
    for i in range(segments):
        a, b = 2 * math.pi * i / segments, 2 * math.pi * (i + 1) / segments
        for ring, (inner, outer) in enumerate(zip(radii, radii[1:])):
            colour = 'terra3' if ring == 4 else warm if (i // 2 + ring) % 2 else light
            corners = [(math.cos(t) * r, math.sin(t) * r, z) for t, r in ((a, inner), (a, outer), (b, outer), (b, inner))]
            level.quad('Ground', *corners, level.vary(colour, 0.015))
        rim = [(math.cos(t) * radii[-1], math.sin(t) * radii[-1], h) for t, h in ((a, 0), (b, 0), (b, z), (a, z))]
        level.quad('Ground', *rim, 'terra2')


# ---- terrace with arcade, stairs and ramp -------------------------------------
def terrace(level):
    west, east, south, north, height = TERRACE_WEST, TERRACE_EAST, TERRACE_SOUTH, TERRACE_NORTH, TERRACE
    arches, bay = 5, (TERRACE_EAST - TERRACE_WEST) / 5
    front = placed(west, south)
    openings = [doorway((i + 0.5) * bay, bay - 0.76, 2.38, 1) for i in range(arches)]
    wall(level, 'Walk', front, east - west, height - 0.22, 0.42, openings, 'white', level.colour('cream'), 'Plaster', caps=False)
    for opening in openings:
        frame(level, 'Walk', front, opening, 0.16, 0.04, 'terra3')
    level.block('Walk', west - 0.04, east + 0.04, south - 0.12, north, height - 0.22, height - 0.02, 'stone3', skip='t')
    level.solid_block('Concrete', west, east, south - 0.1, north, height - 0.22, height)
    level.loose_ground.append(('Concrete', (west, east, south - 0.1, north, height - 0.22, height)))
    tiles_x, tiles_y = arches * 2, 3
    for i in range(tiles_x):
        for j in range(tiles_y):
            colour = 'terra3' if (i + j) % 2 else mix(level.colour('terra3'), level.colour('stone3'), 0.35)
            x, y, step = west + i * bay / 2, south + 0.06 + j * (north - south - 0.06) / tiles_y, (north - south - 0.06) / tiles_y
            level.tile('Walk', x, x + bay / 2, y, y + step, height, level.vary(colour, 0.02))
    level.block('Walk', west, east, south - 0.12, south + 0.06, height - 0.03, height + 0.005, 'stone3')
    for i in range(arches + 1):
        x = west + i * bay
        level.block('Walk', x - 0.2, x + 0.2, south - 0.05, south, 0, 0.42, 'stone2', skip='bk')
        level.block('Walk', x - 0.2, x + 0.2, north - 0.45, north - 0.05, 0, height - 0.22, 'white', skip='bt')
        level.solid_block('Plaster', x - 0.2, x + 0.2, north - 0.45, north - 0.05, 0, height - 0.22)
    for start, end in ((west + 0.1, west + 5.4), (west + 8.4, east - 0.1)):
        balustrade(level, start, end, south + 0.05, height)
    balustrade(level, west + 2.9, west + 8.1, north - 0.16, height)
    stairs(level)
    ramp(level)


def balustrade(level, start, end, y, z):
    level.block('Walk', start, end, y - 0.11, y + 0.11, z, z + 0.16, 'white', skip='b')
    level.block('Walk', start - 0.02, end + 0.02, y - 0.15, y + 0.15, z + 0.86, z + 0.98, 'stone3')
    count = int((end - start) / 0.34)
    profile = [(0.055, z + 0.16), (0.085, z + 0.34), (0.045, z + 0.62), (0.070, z + 0.87)]
    for i in range(count + 1):
        x = start + 0.08 + i * (end - start - 0.16) / count
        level.add('Walk', lathe(profile, 5, (x, y, 0), cap_start=False, cap_end=False), 'white')
    for x in (start, end):
        level.block('Walk', x - 0.16, x + 0.16, y - 0.16, y + 0.16, z, z + 1.06, 'white', skip='bt')
        level.block('Walk', x - 0.20, x + 0.20, y - 0.20, y + 0.20, z + 1.06, z + 1.14, 'stone3')
    level.solid_block('Concrete', start - 0.16, end + 0.16, y - 0.15, y + 0.15, z, z + 1.0)


def stairs(level):
    steps, run = 14, 0.34
    top, south = TERRACE_WEST, TERRACE_SOUTH + 0.1
    rise, foot, north = TERRACE / steps, TERRACE_WEST - steps * run, TERRACE_SOUTH + 2.7
    for i in range(steps):
        x, z = foot + i * run, (i + 1) * rise
        level.block('Walk', x, x + run, south, north, 0, z, level.vary('stone3', 0.02), skip='br')
        level.tile('Walk', x, x + run * 0.28, south, north, z + 0.006, 'terra3')
    wedge(level, foot, top, south, north, TERRACE)
    cheek(level, foot, top, south - 0.24, 0, TERRACE)


def ramp(level):
    top, foot = TERRACE_EAST, TERRACE_EAST + 6.6
    south, north = TERRACE_SOUTH + 0.1, TERRACE_SOUTH + 3.0
    level.quad('Walk', (top, south, TERRACE), (foot, south, 0), (foot, north, 0), (top, north, TERRACE), 'stone')
    level.add('Walk', ([(foot, north, 0), (top, north, 0), (top, north, TERRACE)], [(0, 1, 2)]), 'white')
    slope = math.degrees(math.atan2(TERRACE, foot - top))
    for i in range(1, 16):
        share = i / 16
        place = Matrix.Translation((top + (foot - top) * share, (south + north) / 2, TERRACE * (1 - share) + 0.006)) @ turn(slope, 'Y')
        level.add('Walk', box(0.06, north - south - 0.1, 0.02), 'stone2', place)
    wedge(level, foot, top, south, north, TERRACE)
    cheek(level, top, foot, south - 0.24, TERRACE, 0)


def wedge(level, foot, top, south, north, height):
    """A closed slope from the foot up to the top, whichever side the top is on."""
    corners = [Vector(p) for p in ((foot, south, 0), (top, south, 0), (top, south, height), (foot, north, 0), (top, north, 0),
                                   (top, north, height))]
    faces = [(0, 1, 2), (3, 5, 4), (0, 2, 5, 3), (0, 3, 4, 1), (1, 4, 5, 2)]
    if top < foot:
        faces = [face[::-1] for face in faces]
    level.solid('Concrete', (corners, faces))
    level.loose_steps('Concrete', (foot, top, south, north), 'x', 0, height)


def cheek(level, west, east, y, west_height, east_height, above=0.42, thickness=0.24):
    """A sloping side wall with a coping stone."""
    near = [Vector(p) for p in ((west, y, 0), (east, y, 0), (east, y, east_height + above), (west, y, west_height + above))]
    far = [p + Vector((0, thickness, 0)) for p in near]
    faces = [(0, 1, 2, 3), (7, 6, 5, 4), (3, 2, 6, 7), (0, 3, 7, 4), (1, 5, 6, 2), (0, 4, 5, 1)]
    level.add('Walk', (near + far, faces[:5]), 'white')
    level.solid('Concrete', (near + far, faces))
    coping = [Vector((near[i].x, side, near[i].z)) for i in (3, 2) for side in (y - 0.05, y + thickness + 0.05)]
    coping = [coping[0], coping[2], coping[3], coping[1]]
    raised = [p + Vector((0, 0, 0.08)) for p in coping]
    level.add('Walk', (coping + raised, [(4, 5, 6, 7), (0, 1, 5, 4), (2, 3, 7, 6), (3, 0, 4, 7), (1, 2, 6, 5)]), 'stone3')


# ---- the cottage: a room to fight through --------------------------------------
def cottage(level):
    x0, y0, width, depth, height, thick = 6.5, -14.5, 8.5, 7.0, 3.3, 0.32
    north, south = placed(x0 + width, y0 + depth, 0, 180), placed(x0, y0)
    west, east = placed(x0, y0 + depth - thick, 0, -90), placed(x0 + width, y0 + thick, 0, 90)
    sides = (
        (north, width, [window_hole(1.7), doorway(4.6, 1.5), window_hole(7.0)]),
        (south, width, [window_hole(2.0), doorway(5.6)]),
        (west, depth - 2 * thick, [doorway(1.7, 1.4), window_hole(4.5, 1.5)]),
        (east, depth - 2 * thick, [window_hole(3.2, 1.7)]))
    for place, length, openings in sides:
        wall(level, 'Cottage', place, length, height, thick, openings, 'peach', level.colour('white'), 'Brick')
        for opening in openings:
            frame(level, 'Cottage', place, opening, 0.13, 0.045, 'white')
            if opening.bottom > 0:
                cottage_window(level, place, opening, thick)
        left = 0.0
        for start, end in [(o.start - 0.13, o.end + 0.13) for o in openings if o.bottom == 0] + [(length, length)]:
            level.block('Cottage', left, start, -0.04, 0, 0, 0.42, 'stone2', place, 'bk')
            left = end
    level.block('Cottage', x0, x0 + width, y0, y0 + depth, height, height + 0.18, 'cream')
    level.solid_block('Concrete', x0, x0 + width, y0, y0 + depth, height, height + 0.2)
    cottage_parapet(level, x0, x0 + width, y0, y0 + depth, height)
    for i in range(8):
        y = y0 + 0.5 + i * 0.82
        level.block('Cottage', x0 + 0.3, x0 + width - 0.3, y, y + 0.12, height - 0.16, height, 'wood2', skip='tlr')
    cottage_floor(level, x0, y0, width, depth)
    cottage_inside(level, x0, y0, width, north)
    for box_ in ((x0, x0 + width, y0 + 0.05, y0 + 0.27, 0, 0.95), (x0, x0 + width, y0 + depth - 0.27, y0 + depth - 0.05, 0, 0.95)):
        level.occluder(*box_[:4], 2.5, 3.3)


def cottage_window(level, place, opening, thick):
    level.block('Cottage', opening.start - 0.14, opening.end + 0.14, -0.12, thick + 0.04, opening.bottom - 0.07, opening.bottom + 0.012,
                'stone3', place)
    half = (opening.end - opening.start) * 0.5
    for start, end in ((opening.start - half - 0.14, opening.start - 0.14), (opening.end + 0.14, opening.end + half + 0.14)):
        level.block('Cottage', start, end, -0.075, -0.01, opening.bottom - 0.05, opening.top + 0.08, 'blue', place, 'k')
        for k in range(5):
            slat = opening.bottom + 0.04 + k * 0.24
            level.panel('Cottage', start + 0.06, end - 0.06, -0.08, slat, slat + 0.15, shade(level.colour('blue'), 0.8), place)


def cottage_parapet(level, x0, x1, y0, y1, z):
    for a, b, c, d in ((x0 - 0.06, x1 + 0.06, y0 - 0.06, y0 + 0.26), (x0 - 0.06, x1 + 0.06, y1 - 0.26, y1 + 0.06),
                       (x0 - 0.06, x0 + 0.26, y0 + 0.26, y1 - 0.26), (x1 - 0.26, x1 + 0.06, y0 + 0.26, y1 - 0.26)):
        level.block('Cottage', a, b, c, d, z - 0.06, z + 0.52, 'peach')
        level.block('Cottage', a - 0.03, b + 0.03, c - 0.03, d + 0.03, z + 0.52, z + 0.62, 'white')
        level.solid_block('Brick', a, b, c, d, z - 0.06, z + 0.62)


def cottage_floor(level, x0, y0, width, depth, columns=10, rows=8):
    for i in range(columns):
        for j in range(rows):
            x, y = x0 + 0.1 + i * (width - 0.2) / columns, y0 + 0.1 + j * (depth - 0.2) / rows
            level.tile('Cottage', x, x + (width - 0.2) / columns, y, y + (depth - 0.2) / rows, 0.02, 'teal' if (i + j) % 2 else 'white')
    level.solid_block('Tile', x0 + 0.1, x0 + width - 0.1, y0 + 0.1, y0 + depth - 0.1, -0.1, 0.02)


def cottage_inside(level, x0, y0, width, north):
    climber(level, north, 0.2, 3.2, 1.7, 3.9, 5)
    awning(level, north @ Matrix.Translation((4.6, -0.02, 0)), 2.6, 1.25, 2.62, 3.1, 'teal')
    crate(level, x0 + 1.0, y0 + 1.0, 0.02, 0, 1.0)
    crate(level, x0 + 1.05, y0 + 1.0, 1.02, 24, 0.7)
    barrel(level, x0 + width - 0.70, y0 + 0.70, 0.02, 'teal')
    barrel(level, x0 + width - 1.34, y0 + 0.68, 0.02, 'orange')
    table = (x0 + 4.2, x0 + 6.0, y0 + 4.3, y0 + 4.4)
    level.block('Props', *table, 0.02, 1.0, 'wood3', bevel=0.015)           # turned over, as cover
    level.solid_block('ThinWood', *table, 0, 1.0)
    lantern(level, x0 + 4.2, y0 + 3.5, 2.9, 0.4, watts=95)
    site_mark(level, x0 + 2.4, y0 + 4.0, 0.03, 'B', 1.25)


# ---- houses and quay ------------------------------------------------------------
def houses(level):
    north_block = (House(4, 6.6, 'ochre', 'teal'), House(5, 7.0, 'white', 'blue', gate=True), House(8, 7.6, 'rose', 'green', balcony=1),
                   House(5, 6.7, 'cream', 'blue', gate=True, flat=True), House(10, 6.4, 'peach', 'teal', doors=(1,), balcony=2),
                   House(5, 7.1, 'white', 'blue', gate=True), House(3, 6.5, 'ochre', 'green'))
    two_sided_row(level, placed(-EAST, NORTH), BLOCK, north_block, 10)
    south_block = (House(5, 6.8, 'white', 'blue', gate=True), House(7.5, 6.1, 'ochre', 'green', balcony=1),
                   House(5, 7.0, 'rose', 'teal', gate=True), House(9.5, 7.4, 'cream', 'teal', doors=(2,), flat=True),
                   House(5, 6.7, 'white', 'blue', gate=True), House(8, 6.3, 'peach', 'teal', balcony=1))
    two_sided_row(level, placed(EAST, -NORTH, 0, 180), BLOCK, south_block, 20)
    one_sided_row(level, placed(EAST, NORTH, 0, -90), (
        House(8, 7.2, 'white', 'teal', (1,), 2), House(10, 6.2, 'rose', 'blue'), House(8, 7.0, 'ochre', 'teal', (1,), flat=True),
        House(14, 6.4, 'cream', 'green', balcony=2)), 30)
    one_sided_row(level, placed(-EAST, -NORTH, 0, 90), (
        House(9, 6.4, 'cream', 'blue', (2,), 1), House(8, 7.4, 'peach', 'teal', (1,)), House(7, 6.2, 'white', 'blue', (1,), 0),
        House(9, 7.0, 'rose', 'green', flat=True), House(7, 6.4, 'white', 'teal')), 40)
    apart = dict(windows_apart=3.0)
    one_sided_row(level, placed(-EAST, EDGE), (
        House(9, 6.4, 'white', 'teal', (1,), **apart), House(8, 7.2, 'ochre', 'blue', balcony=0, **apart),
        House(10, 6.2, 'peach', 'teal', (0,), **apart),
        House(13, 7.0, 'cream', 'green', (2,), flat=True, **apart)), 50)
    for place, colour in ((placed(EAST, EDGE, 0, -90), 'rose'), (placed(-EAST, EDGE - LANE, 0, 90), 'cream'),
                          (placed(EAST, LANE - EDGE, 0, -90), 'peach'), (placed(-EAST, -EDGE, 0, 90), 'ochre')):
        one_sided_row(level, place, (House(LANE, 6.6, colour, 'blue', (1,), **apart),), 60)
    for position in level.lamp_posts:
        lantern(level, *position, 0.5, watts=38)


def quay(level):
    """The sea side: a low wall, moored boats, and a fence that keeps players ashore."""
    y = -EDGE
    level.block('Walk', -EAST, EAST, y - 0.45, y, 0, 0.82, 'white', skip='blr')
    level.block('Walk', -EAST, EAST, y - 0.50, y + 0.05, 0.82, 0.94, 'stone3', skip='lr')
    level.block('Walk', -EAST, EAST, y - 0.45, y - 0.44, -1.6, 0, 'stone2', skip='blrt')
    level.solid_block('Concrete', -EAST, EAST, y - 0.45, y + 0.05, 0, 0.94)
    level.solid_block('Unknown', -EAST, EAST, y - 0.8, y - 0.45, 0, 7)
    for x in (-15, -9, -3, 3, 9, 15):
        level.add('Walk', lathe([(0.13, 0.94), (0.10, 1.10), (0.17, 1.22), (0.15, 1.30), (0.02, 1.33)], 8, (x, y - 0.22, 0)), 'iron')
    for x, offset, degrees, colour in ((-12, 1.6, 8, 'teal'), (-4.5, 2.0, -6, 'red'), (6, 1.7, 4, 'blue'), (13.5, 2.4, 12, 'yellow')):
        fishing_boat(level, x, y - offset, degrees, colour, afloat=True)


# ---- cover, plants, flags ----------------------------------------------------------
def cover(level):
    for x, y, degrees, size in (
            (-8.2, -6.6, 0, 1), (-7.2, -6.6, 0, 1), (-14.6, -1.1, 0, 1), (-14.6, -2.25, 0, 1.25), (4.7, 7.6, 0, 1), (5.8, 7.7, 0, 1.2),
            (9.6, 4.4, 31, 1), (15.3, -3.2, 0, 1.25), (15.3, -2.05, 0, 1), (-3.4, -14.5, 0, 1.25), (-4.55, -14.5, 0, 1),
            (-13.5, 8.5, 12, 1.25), (16.6, 15.0, 0, 1.25), (16.6, 16.2, 0, 1.1), (-17.2, 16.5, 8, 1.25), (1.2, -17.0, 0, 1.2),
            (-5.2, 27.4, 15, 1.2), (7.0, 26.3, 0, 1.25), (8.2, 26.3, 0, 1.0), (-17.5, 30.5, 0, 1.25), (18.2, 31.0, 10, 1.2),
            (0.0, -27.6, 20, 1.25), (10.2, -27.0, 0, 1.2), (-9.4, -26.6, 0, 1.25), (-18.5, -31.0, 5, 1.2)):
        crate(level, x, y, 0, degrees, size)
    crate(level, -7.7, -6.6, 1, 12, 0.95)
    crate(level, 15.3, -2.9, 1.25, 25, 0.9)
    crate(level, 7.1, 26.3, 1.25, 14, 0.8)
    for x, y, colour in ((-9.05, -6.3, 'blue'), (-14.5, -3.25, 'orange'), (4.55, 8.5, 'teal'), (10.4, 4.9, 'blue'), (16.25, -2.1, 'orange'),
                         (-2.4, -14.8, 'blue'), (-18.6, 4.6, 'teal'), (-18.2, 4.05, 'orange'), (-16.3, 16.2, 'blue'),
                         (16.1, 25.9, 'teal'), (-19.3, 26.0, 'orange'), (-8.5, -26.4, 'teal'), (19.2, -31.4, 'orange')):
        barrel(level, x, y, 0, colour)
    stall(level, -8.6, 6.4, 90, 'red', ('orange', 'yellow', 'leaf2'))
    stall(level, -1.8, -8.8, 180, 'teal', ('red', 'yellow', 'orange'))
    stall(level, 12.6, 1.4, -90, 'orange', ('leaf2', 'red', 'yellow'))
    for x0, x1, y0, y1 in ((-4.6, -1.0, 8.0, 8.5), (7.2, 7.7, -4.6, -0.6), (-13.4, -9.6, 2.6, 3.1), (-14.2, -13.7, -12.6, -8.4),
                           (10.8, 14.4, 8.2, 8.7), (0.4, 3.2, -12.9, -12.4)):
        planter(level, x0, x1, y0, y1)
    fishing_boat(level, 5.2, -29.4, 78, 'red')
    fishing_boat(level, -14.4, -28.6, 100, 'teal')
    cart(level, 12.6, 29.6, 12, 'red')
    cart(level, 13.6, -28.8, -100, 'blue')
    bench(level, -10.5, 26.0, 180)
    bench(level, 1.4, 31.9, 0)
    bench(level, -5.0, -25.7, 0)
    site_mark(level, -11.5, -3.5, 0.012, 'A')


def decoration(level):
    for x, y, plant, size in (
            (-19.2, -10.6, 'flower', 1.1), (-19.2, 9.7, 'tree', 1.2), (19.2, 5.0, 'flower', 1.1), (19.1, -6.6, 'tree', 1.25),
            (5.9, -7.0, 'flower', 1.0), (5.85, -15.1, 'bush', 1.1), (-6.2, 11.9, 'flower', 0.9), (3.6, 11.9, 'bush', 1.0),
            (6.0, 3.4, 'tree', 1.35), (-6.1, -3.4, 'tree', 1.35), (-3.6, 5.6, 'tree', 1.3), (3.4, -5.9, 'tree', 1.3),
            (19.1, 12.6, 'flower', 1.2), (-19.1, -16.5, 'bush', 1.1), (-8.6, -19.1, 'flower', 1.1), (8.6, 19.1, 'flower', 1.1),
            (-19.2, 29.0, 'bush', 1.2), (5.0, 31.8, 'flower', 1.1), (-12.0, 31.8, 'bush', 1.1), (19.2, 28.0, 'bush', 1.3),
            (19.1, -27.4, 'flower', 1.2), (-19.1, -27.0, 'flower', 1.2), (5.0, -25.8, 'bush', 1.1)):
        pot(level, x, y, 0, size, plant)
    for x, y in ((-7.6, -0.2), (7.9, 6.9), (1.6, 9.7), (-12.2, -14.8), (13.4, 11.2), (3.6, 28.6), (-8.0, -31.7), (9.0, -31.7)):
        lamp_post(level, x, y)
    for x in (-5.2, 0.4, 4.6):
        lantern(level, x, 14.6, 2.33, 0.25, watts=30)
    west, east, north = placed(-EAST, -NORTH, 0, 90), placed(EAST, NORTH, 0, -90), placed(-EAST, NORTH)
    for place, start, end, low, high, seed in (
            (north, 9.6, 13.4, 3.2, 7.0, 1), (east, 12, 16.5, 1.4, 5.6, 2), (west, 17.2, 21, 1.6, 6.4, 3),
            (placed(EAST, -NORTH, 0, 180), 19, 22.5, 2.5, 7, 4), (placed(TERRACE_WEST, TERRACE_SOUTH), 0.2, 3.4, 2.2, 3.7, 6),
            (placed(TERRACE_WEST, TERRACE_SOUTH), 10.8, 13.8, 2.3, 3.7, 7), (placed(-EAST, EDGE), 17.5, 21, 2.5, 6, 8),
            (placed(EAST, LANE - EDGE, 0, -90), 0.3, 2.4, 2.0, 6, 9)):
        climber(level, place, start, end, low, high, seed)
    for start, end, sag in (((-20, 2, 5.6), (0, 12.6, 4.2), 1.1), ((-20, 2, 5.6), (-4, -20, 5.8), 1.6), ((20, 3, 5.7), (6.5, 12.6, 4.1), 0.9),
                            ((20, 3, 5.7), (8.5, -7.5, 4.0), 0.8), ((-4, -20, 5.8), (6.5, -7.5, 4.0), 0.9),
                            ((-9, 25, 5.6), (-2, 32.5, 5.6), 0.8)):
        bunting(level, start, end, sag)
    for x, y, height in ((-23.6, 12, 11), (-24.6, 8, 9.5), (-23.5, -9, 10), (23.6, 15, 10.5), (24, -11, 11.5), (25, -13.5, 9.6),
                         (8, 36.8, 11), (10, 37.6, 12), (-14, 36.8, 10.5), (23.8, 28, 10), (-23.9, -27.5, 10.5)):
        cypress(level, x, y, height)


def bell_tower(level, x, y):
    """Rises out of the northern houses and shows from everywhere where north is."""
    place = placed(x, y)
    level.block('Roofs', -2.2, 2.2, -2.2, 2.2, 5, 13.2, 'white', place, 'bt')
    level.block('Roofs', -2.45, 2.45, -2.45, 2.45, 13.1, 13.5, 'stone3', place, bevel=0.05)
    for side in range(4):
        belfry = place @ turn(90 * side, 'Z') @ Matrix.Translation((-1.9, -1.9, 13.5))
        wall(level, 'Roofs', belfry, 3.8, 3.6, 0.45, [doorway(1.9, 1.8, 2.9, 1)], 'white')
    level.block('Roofs', -2.25, 2.25, -2.25, 2.25, 17.1, 17.45, 'stone3', place, bevel=0.05)
    dome = [(1.95, 17.45), (1.95, 17.8), (1.75, 18.6), (1.25, 19.35), (0.6, 19.8), (0.1, 19.95)]
    level.add('Roofs', lathe(dome, 12), 'blue', place)
    level.add('Roofs', lathe([(0.09, 19.9), (0.05, 21)], 5), 'yellow', place)
    level.add('Roofs', lathe([(0.75, 14.3), (0.55, 14.8), (0.45, 15.5), (0.2, 15.8)], 10), 'yellow', place)
    level.solid_block('Plaster', x - 2.2, x + 2.2, y - 2.2, y + 2.2, 5, 17.4)


# ---- far away --------------------------------------------------------------------------
def backdrop(level):
    """Unlit hills, clouds, and the sea in the south."""
    random_numbers = level.random.__class__(4)
    for ring, (distance, height, colour) in enumerate(((170, 26, '#8fb3bd'), (130, 17, '#86a98f'), (100, 9, '#93ab78'))):
        steps, ridge, foot = 40, [], []
        for i in range(steps):
            angle = 2 * math.pi * i / steps
            peak = height * (0.35 + 0.65 * abs(math.sin(angle * 1.5 + ring * 1.9)) * random_numbers.uniform(0.7, 1.1))
            ridge.append(Vector((math.cos(angle) * distance, math.sin(angle) * distance, peak)))
            foot.append(Vector((math.cos(angle) * distance, math.sin(angle) * distance, -4)))
        for i in range(steps):
            j = (i + 1) % steps
            open_sea = ring > 0 and min(ridge[i].y, ridge[j].y) < -20
            if not open_sea:
                level.quad('Backdrop', foot[j], foot[i], ridge[i], ridge[j], shade(hex_colour(colour), random_numbers.uniform(0.96, 1.04)))
    shades = (('#2f9fb5', 50), ('#3aa6bb', 75), ('#55b3c4', 110), ('#7cc3cf', 175))
    near = 33.0
    for colour, far in shades:
        level.tile('Backdrop', -200, 200, -far, -near, -1.3, hex_colour(colour))
        near = far
    clouds(level, random_numbers, 9)


def clouds(level, random_numbers, count, low='#d9e8ee', high='#ffffff'):
    low, high = hex_colour(low), hex_colour(high)
    for i in range(count):
        angle, distance = i * 2.4 + 0.3, random_numbers.uniform(210, 280)
        z, size = random_numbers.uniform(46, 105), random_numbers.uniform(9, 18)
        place = Matrix.Translation((math.cos(angle) * distance, math.sin(angle) * distance, z)) @ Matrix.Rotation(angle + math.pi / 2, 4, 'Z')
        for k in range(5):
            radius = size * (1.0 - abs(k - 2) * 0.24) * random_numbers.uniform(0.85, 1.15)
            corners, faces = icosphere(radius, 2, k, 0.05, (1.15, 0.6, 0.75), ((k - 2) * size * 0.85, 0, 0))
            corners = [Vector((p.x, p.y, max(p.z, -radius * 0.18))) for p in corners]
            faces = [face for face in faces if sum(corners[i].y for i in face) > -0.3 * radius]      # the side that faces the level
            level.add('Backdrop', (corners, faces), lambda p, _, z=z, r=radius: mix(low, high, smoothstep((p.z - z) / r * 1.1 + 0.3)), place)


# ---- what the game's rules need -----------------------------------------------------------
def zones(level):
    upper, harbour = EDGE - LANE / 2, LANE / 2 - EDGE
    for x in (-13.5, 0.0, 8.8):
        level.spawn_zones.append(Zone('Tr', (x, upper + 0.6, 0), (2.4, 2.6, 2.0), 0))
    for x in (-4.0, 10.2, 17.0):
        level.spawn_zones.append(Zone('Ct', (x, harbour - 0.9, 0), (2.6, 2.8, 2.0), 180))
    level.buy_zones = [Zone('Tr', (0, upper, 0), (2 * EAST, LANE, 3)), Zone('Ct', (0, harbour, 0), (2 * EAST, LANE, 3))]
    level.bomb_sites = [Zone('A', (-11.5, -3.5, 0), (5.6, 5.6, 2.5)), Zone('B', (10.75, -11, 0), (7.8, 6.3, 2.5))]
    level.ambience_zones = [Zone('Birds', (-6, 0, 0), (9, 14, 4)), Zone('Pigeon', (-1, 14.6, 0), (14, 4, 6)),
                            Zone('RoomRadio', (10.75, -11, 0), (8, 6.5, 3)), Zone('GarbageFlies', (12.6, 1.4, 0), (5, 5, 3)),
                            Zone('Clock', (-7, 28.7, 0), (8, 7, 4))]
    house = NORTH + BLOCK
    level.areas = [Area(name, [(-EAST, EAST, y0, y1, -1, 6)]) for name, y0, y1 in (
        ('UpperLane', house, EDGE), ('UpperGates', NORTH, house), ('Square', -NORTH, NORTH), ('LowerGates', -house, -NORTH),
        ('Quay', -EDGE - 1, -house))]
    level.areas.append(Area('Everywhere', [(-200, 200, -200, 200, -10, 200)]))
    for name, y in (('upper gates', NORTH + BLOCK / 2), ('lower gates', -NORTH - BLOCK / 2)):
        level.portals.append(Portal(name, (-EAST, EAST, y - BLOCK / 2 - 0.5, y + BLOCK / 2 + 0.5, -1, 6)))


def views(level):
    level.cover_view = View('cover', (2.6, -9.6, 1.75), (-5.5, 3, 1.9), 60)
    level.views = [
        View('fountain', (2.6, -9.6, 1.62), (-5.5, 3, 1.35)), View('terrace', (-6.6, 13.2, 4.5), (6, -4, 0.6), 58),
        View('site A', (-18.2, -12.0, 1.65), (-9.5, 2.0, 1.2)), View('site B', (8.0, -8.4, 1.6), (13.5, -13.2, 1.3), 66),
        View('ramp', (17.2, 4.0, 1.65), (7.0, 16.0, 1.8)), View('upper lane', (-18.0, 29.8, 1.65), (4.0, 28.0, 1.6)),
        View('quay', (17.5, -27.0, 1.65), (-4, -30.0, 1.5)), View('cottage', (11.3, -12.9, 1.6), (8.8, -3, 1.4), 66)]
