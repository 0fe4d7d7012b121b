"""The square: a harbour town at noon.

    y  33 ┌──────────────────────────────┐
          │   upper lane: attackers      │
          │ ┌─────────── ┌─────┐         │
          │ │ bell tower │clock│ orange  │
          │ ├─ terrace ──┴gate─┤ lane    │
          │ │ tavern  fountain  bakery   │
          ├─┴┐  A     square      ┌──────┤
          │ fish    west   east   cottage│
          │ market  arch   arch      B   │
          ├──┬───── south arch ──────┬───┤
      -33 │  quay: defenders             │
          └────────── sea ───────────────┘
         x -25                          24

The ground plan is plans/square.json.
"""
import math
import random
from dataclasses import replace

from mathutils import Matrix, Vector

from kit import cylinder, hex_colour, lathe, mix, shade, smoothstep, turn

from levels.parts import wares
from levels.parts.blocks import build_house, build_over, plots, roofed_plots
from levels.parts.covers import barrels, crate_stack, hut, roofed_stall, shelf, upturned_table
from levels.parts.emblems import disc, passage_wall, tile_picture
from levels.parts.facades import ON_WALL, corner_post, free_places, painted_foot, pilaster
from levels.parts.finds import hang
from levels.parts.floors import compass, drain, fallen, hopscotch, kerbs, picture, puddle, rectangle
from levels.parts.harbour import anchor, boat, coil, fish_crates, ice_blocks, kiosk, net_rack, oven
from levels.parts.hills import SEA_FOOT, houses, ridge, surf, trees
from levels.parts.landmarks import signal_tower, tall_ship, windmill
from levels.parts.houses import House, eaves, flat_roof, house_front, notices, tiled_roof
from levels.parts.painters.harbour import PIECES, great_net, second_coat
from levels.parts.painters.strokes import swell
from levels.parts.plants import climber, cypress, pot
from levels.parts.props import awning, bench, bunting, cart, fishing_boat, fountain, lamp_post, lantern, planter, site_mark
from levels.parts.sky import BANK, TOWER, balloon, carp, fair_cloud, gull, haze_over, shown_sky, streak_cloud, way
from levels.parts.walls import Opening, doorway, frame, placed, wall, window_hole
from levels.plan import Box, Plan
from levels.scene import GLOW, HOUSES, Atmosphere, Level, View, Zone, airy, turned

PALETTE = dict(
    white='#e2d7c4', chalk='#cfc8bb', lime='#d5dcdc',
    cream='#e8d2ac', peach='#e6ad80', ochre='#dc9c4c', rose='#d98873', stone='#bfa27e', stone2='#a39b90',
    stone3='#d0b896', terra='#cb6540', terra2='#bb5735', terra3='#d9784c', teal='#2c8a86', blue='#2f6f9f', green='#5c8b57',
    wood='#a9815c', wood2='#86664c', wood3='#bd9c76', crate='#dbcaa8', crate2='#5f8793', glass='#33566b', glass2='#4b7d92', leaf='#5f8f3e', leaf2='#7dab49',
    leaf3='#44743a', cypress='#3d6642', cypress2='#2f5238', pink='#d53f78', pink2='#ef6d9f', bloom='#b29fdc', bloom2='#e9e4f2', water='#3fb4c2', iron='#39434a',
    red='#c8402f', yellow='#f0b63a', orange='#ef8a2e', sky='#b9d3da',
    lemon='#ecd184', plum='#8b6f9e', mint='#c3d9cb', berth='#dfe4de', brick='#b9917f')

SEA, TERRACE = -33.0, 2.8
WALLS = (('chalk', 'blue'), ('ochre', 'teal'), ('rose', 'green'), ('cream', 'plum'), ('peach', 'teal'), ('sky', 'plum'), ('ochre', 'plum'),
         ('rose', 'teal'), ('rose', 'white'), ('lemon', 'teal'), ('cream', 'green'))
NETS = 28                         # the house on which the fishermen dry their nets
MARKET = {21: ('lemon', 'plum'), 32: ('sky', 'teal')}               # round the fish, no two neighbours have one colour
QUAY = (('ochre', 'teal', '#a6d3cd'), ('rose', 'white', '#a9c6e2'), ('lemon', 'blue', '#b9dcc0'), ('peach', 'teal', '#c3bce0'))      # in full sun, where matches begin: a pale wall is white there

STREETS = (                       # west, east, south, north, and what hangs on their walls; the first that holds a place
    (-26, 25, -34, -27, ('whale', 'lifebelt', 'flags', 'ship', 'crab', 'gull', 'anchor', 'helm')), (-26, -11, -16, 10, ('net', 'buoys', 'oars', 'octopus', 'catch', 'bricks', 'notices', 'anchor')),
    (10, 25, -19, 1, ('ship', 'bricks', 'gull', 'flags', 'slate', 'helm', 'notices')), (-11, 10, -10, 13, ('slate', 'whale', 'catch', 'lifebelt', 'bricks', 'notices', 'helm', 'buoys', 'gull', 'oars', 'flags')),
    (-26, 25, -27, -9, ('ship', 'bricks', 'buoys', 'crab', 'oars', 'notices', 'anchor')), (10, 25, 1, 28, ('gull', 'bricks', 'octopus', 'net', 'catch', 'whale', 'anchor', 'notices')),
    (-26, -13, 10, 28, ('oars', 'lifebelt', 'crab', 'ship', 'bricks', 'flags', 'helm')), (-26, 25, 10, 34, ('slate', 'whale', 'buoys', 'bricks', 'gull', 'net', 'anchor', 'notices')))


def street_at(x, y):
    """Boats land in the south, and what they bring is sold in the west."""
    return next((things for west, east, south, north, things in STREETS if west <= x <= east and south <= y <= north), ())


def build():
    level = Level('square', 'Saltmarket', Atmosphere(towards_sun=(0.42, -0.46, 0.95), sun=(2.00, 1.65, 1.15), ambient_tint=(1.00, 1.22, 1.75), sky_strength=1.45,
                                                  backdrop_haze=0.0, sky_middle=(0.67, 0.87, 0.96), sky_top=(0.17, 0.50, 0.84)), PALETTE, 11, PIECES,
                  paint=('blue', 'teal', 'plum'), street=street_at, quoins='stone3', second_coat=lambda wall, x, y, *limits: second_coat(wall, hex_colour('#55d2ea'), *limits))
    level.layer('Ground', 1.3, is_whole=True)
    for name, detail in (('Marks', 1.0), ('Walk', 0.9), *HOUSES):
        level.layer(name, detail)
    level.layer('Foliage', 0.42, flatness=0.35)
    level.layer('Round', 0.7, flatness=0.2)
    level.layer('Props')
    level.layer('Cottage')
    plan = Plan('square')
    plan.mark(level)
    level.cell_edges = ([-12, 0, 11], [-20, -8, 4, 14, 24])
    paving(level, plan)
    town(level, plan)
    terrace(level, plan)
    cottage(level)
    quay(level)
    square(level, plan)
    fish_market(level, plan)
    rooms(level, plan)
    lanes(level, plan)
    underfoot(level, plan)
    bell_tower(level, -7.0, 24.0)
    windmill(level, 30.5, 25.0, (10, 14), height=25.0, girth=1.35)
    signal_tower(level, -31.0, -24.0)
    tall_ship(level, 33.0, -41.0, SEA_FOOT, 24)
    backdrop(level)
    sounds(level)
    views(level)
    return level


# ---- ground -----------------------------------------------------------------
def paving(level, plan):
    """Slabs of one to three tiles, each one rectangle, wherever somebody may look."""
    numbers, tile, (west, east, south, north) = random.Random(6), 1.4, (-25.2, 24.2, SEA - 0.4, 33.2)
    columns, rows = round((east - west) / tile), round((north - south) / tile)
    shades = [level.colour('stone'), level.colour('stone2'), level.colour('stone3'), mix(level.colour('stone'), level.colour('stone3'), 0.5)]
    width, depth = (east - west) / columns, (north - south) / rows
    for j in range(rows):
        y, same, slab_start = south + j * depth, 0, None
        for i in range(columns):
            if same == 0:
                same, colour = level.random.choice((1, 2, 2, 3)), level.vary(level.random.choice(shades), 0.02)
            same -= 1
            x = west + i * width
            if any(plan.floor_at(a, b) for a in (x + 0.01, x + width - 0.01) for b in (y + 0.01, y + depth - 0.01)):
                slab_start = x if slab_start is None else slab_start
                if same == 0 or i == columns - 1:
                    level.tile('Ground', slab_start, x + width, y, y + depth, 0, colour)
                    slab_start = None
                if (part := numbers.random()) < 0.14:                     # half a tile, darker or lighter than the rest
                    level.strew(rectangle(x + 0.01, x + width * (0.5 if part < 0.07 else 1) - 0.01, y + 0.01, y + depth * (1 if part < 0.07 else 0.5) - 0.01),
                                numbers.choice((0.87, 0.92, 1.07)))
            elif slab_start is not None:
                level.tile('Ground', slab_start, x, y, y + depth, 0, colour)
                slab_start = None
    level.tile('Backdrop', west, east, south, north, -0.03, level.colour('stone'))           # shows where a hair's breadth is open between two slabs
    level.ground(west, east, south, north, surface='Concrete')   # paved: steps sound like stone
    round_plaza(level)


def round_plaza(level):
    segments, radii, z = 24, (1.9, 3.1, 4.4, 5.5, 5.75), 0.03
    light, warm = level.colour('stone3'), mix(level.colour('terra3'), level.colour('stone3'), 0.62)
    for i in range(segments):
        a, b = 2 * math.pi * i / segments, 2 * math.pi * (i + 1) / segments
        for ring, (inner, outer) in enumerate(zip(radii, radii[1:])):
            colour = 'terra3' if ring == 3 else warm if (i // 2 + ring) % 2 else light
            corners = [(math.cos(t) * r, math.sin(t) * r, z) for t, r in ((a, inner), (a, outer), (b, outer), (b, inner))]
            level.quad('Ground', *corners, level.vary(colour, 0.015))
        rim = [(math.cos(t) * radii[-1], math.sin(t) * radii[-1], h) for t, h in ((a, 0), (b, 0), (b, z), (a, z))]
        level.quad('Ground', *rim, 'terra2')


# ---- houses --------------------------------------------------------------------
class HarbourTown:
    """Plaster fronts in warm colours under red tiles."""
    surface = 'Plaster'

    def __init__(self, plan):
        self.plan = plan

    def look(self, plot):
        """Colours of its upper floor, its shutters and, at the quay, its ground floor."""
        return QUAY[plot.number % len(QUAY)] if plot.box.y0 == -28 else (*MARKET.get(plot.number, WALLS[plot.number * 4 % len(WALLS)]), None)

    def colour(self, level, plot):
        return self.look(plot)[0]

    def front(self, level, place, width, height, plot):
        colour, shutters, wash = self.look(plot)
        bays = int((width - 0.6) / 2.5)
        numbers = level.random.__class__(plot.number * 31 + int(width * 10))
        doors = (numbers.randrange(bays),) if plot.has_doors and bays > 1 and numbers.random() < 0.6 else ()
        balcony = numbers.randrange(bays) if bays > 1 and height > 6 and numbers.random() < 0.3 else -1
        house_front(level, place, House(width, height, colour, shutters, doors, balcony, wash=wash, blind=(1,) if plot.number == NETS else ()), plot.number)
        if not plot.has_roof:
            eaves(level, place, width, height)
        bay = width / max(1, bays)
        for door in doors:
            middle = (door + 0.5) * bay
            if numbers.random() < 0.45:
                awning(level, place @ Matrix.Translation((middle, -0.02, 0)), 2.0, 0.85, 2.72, 3.05,
                       numbers.choice(('plum', 'teal', 'green', 'blue')), 'cream', solid=False)          # white stripes vanish before white walls
            else:
                wall_lamp(level, place, middle + 1.05, 2.35)
        if not doors and bays > 1 and numbers.random() < 0.25:
            wall_lamp(level, place, bay, 2.6)

    def pierced_front(self, level, place, width, height, plot, holes):
        colour, shutters, wash = self.look(plot)
        arch = (Opening(0.1, width - 0.1, 0, 2.95, 0.42),)
        house_front(level, place, House(width, height, colour, shutters, openings=holes or arch, wash=wash), plot.number)
        if not plot.has_roof:
            eaves(level, place, width, height)

    def parting(self, level, place, height):
        pilaster(level, place, height, 'stone3')

    def corner(self, level, place, height):
        corner_post(level, place, height, 'stone3')

    def inner_wall(self, level, place, width, plot):
        """Both sides of a passage look alike, whichever houses they belong to."""
        x, y = (place @ Vector((width / 2, -0.3, 0))).xy
        x0, x1, y0, y1 = self.plan.floor_at(x, y)['area']
        number = int(x0 + x1 + 2 * (y0 + y1)) % 4
        passage_wall(level, place, width, 'lime', ('blue', 'teal', 'plum', 'green')[number], 'stone2', ('scale', 'tile', 'dune', 'leaf')[number])

    def roof(self, level, box, plot, seen):
        if plot.number % 5 == 3 and min(box.size) > 2.5:
            flat_roof(level, box.x0, box.x1, box.y0, box.y1, plot.height, self.colour(level, plot))
        else:
            tiled_roof(level, box.x0, box.x1, box.y0, box.y1, plot.height, seen)


def wall_lamp(level, place, x, z):
    """A lantern on an iron arm."""
    iron = airy(level.colour('iron'))                 # or the wall below would have a blot
    level.block('Props', x - 0.015, x + 0.015, -0.42, 0, z + 0.12, z + 0.15, iron, place, 'kbt')
    head = lathe([(0.06, -0.24), (0.14, 0.02), (0.0, 0.13)], 4, cap_end=False)
    level.add('Props', head, lambda p, _: GLOW if p.z < z else iron, place @ Matrix.Translation((x, -0.4, z)))


def town(level, plan):
    style = HarbourTown(plan)
    for plot in plots(level, plan):
        build_house(level, plan, plot, style)
    shop_door = (doorway(1.0, 1.5, 2.5, 0.5),)
    holes = {'Tavern': {2: (window_hole(1.5, 1.7, 1.1, 2.3), doorway(3.7, 1.9, 2.7, 0.5))}, 'Bakery east door': {1: shop_door},
             'Bakery west door': {3: shop_door}}
    for name, plot in roofed_plots(plan):
        is_room = name in ('Tavern', 'Bakery')
        build_over(level, plan, plot, style, openings=holes.get(name), watts=90 if is_room else 0 if 'door' in name else 38,
                   lanterns=2 if is_room else 1)


# ---- terrace over closed shops ---------------------------------------------------
def terrace(level, plan):
    place = plan.floor('Terrace')
    west, east, south, north, height = place.x0, place.x1, place.y0, place.y1, TERRACE
    shops, bay = 5, (east - west) / 5
    front, back = placed(west, south), placed(east, north, 0, 180)
    openings = [Opening((i + 0.5) * bay - 0.72, (i + 0.5) * bay + 0.72, 0 if i % 2 else 0.8, 2.3, 0.8, 0.24) for i in range(shops)]
    wall(level, 'Plaster', front, east - west, height - 0.22, 0.42, openings, 'white', False, 'Plaster', caps=False)
    for i, opening in enumerate(openings):
        shop_front(level, front, opening, ('blue', 'teal', 'plum', 'green', 'blue')[i])
    level.panel('Plaster', 0, east - west, 0, 0, height - 0.22, 'white', back)
    painted_foot(level, back, east - west, (), 0.55, 1.0, mix(level.colour('teal'), level.colour('white'), 0.62), mix(level.colour('teal'), level.colour('white'), 0.25))
    tile_picture(level, back @ Matrix.Translation((5.5, 0, 1.76)), 'boat', 'blue', 'white', 0.5)
    level.may_hang('picture', back @ Vector((5.5, 0, 0)))
    level.block('Masonry', 0, east - west, -0.05, 0, 0, 0.55, 'stone2', back, 'bk')
    level.block('Walk', west, east, south - 0.12, north + 0.1, height - 0.22, height - 0.02, 'stone3', skip='t')
    level.solid_block('Concrete', west, east, south + 0.42, north, -0.5, height)
    level.solid_block('Concrete', west, east, south - 0.1, south + 0.42, height - 0.22, height)
    level.loose_ground.append(('Concrete', (west, east, south - 0.1, north, height - 2, height)))
    columns, rows = 10, 4
    for i in range(columns):
        for j in range(rows):
            colour = 'terra3' if (i + j) % 2 else mix(level.colour('terra3'), level.colour('stone3'), 0.35)
            x, y = west + i * (east - west) / columns, south + 0.06 + j * (north - south - 0.06) / rows
            level.tile('Walk', x, x + (east - west) / columns, y, y + (north - south - 0.06) / rows, height, level.vary(colour, 0.02))
    level.block('Walk', west, east, south - 0.12, south + 0.06, height - 0.03, height + 0.005, 'stone3')
    balustrade(level, west + 0.1, east - 0.1, south + 0.1, height)
    balustrade(level, west + 0.1, east - 0.1, north - 0.1, height)
    stairs(level, plan.floor('Stairs'))
    for box_ in plan.covers('Flower boxes'):
        planter(level, box_.x0, box_.x1, box_.y0, box_.y1, z=height)
    court_wall(level)
    climber(level, front, 0.2, 3.0, 2.2, 3.7, 6)


def shop_front(level, matrix, opening, colour):
    """A closed shop: a boarded door or a shuttered window under a fanlight, and an awning."""
    a, b, depth = opening.start, opening.end, opening.depth
    boards = mix(level.colour(colour), level.colour('lime'), 0.42)            # pale: people fight before them, and are seen from across the square
    level.panel('Walk', a, b, depth, opening.bottom, opening.top, shade(boards, 0.8), matrix)
    count = 5
    for i in range(count):
        x = a + 0.05 + i * (b - a - 0.1) / count
        level.block('Walk', x + 0.015, x + (b - a - 0.1) / count - 0.015, depth - 0.05, depth,
                    opening.bottom + 0.02, opening.spring, level.vary(boards, 0.04), matrix, 'k')
    frame(level, 'Walk', matrix, opening, 0.16, 0.04, 'stone3')
    level.solid_block('Wood', a, b, depth - 0.05, 0.42, opening.bottom, opening.top, matrix)
    if opening.bottom:
        awning(level, matrix @ Matrix.Translation(((a + b) / 2, -0.02, 0)), b - a + 0.5, 0.9, 2.12, 2.5, colour, solid=False)


def balustrade(level, start, end, y, z):
    level.block('Walk', start, end, y - 0.11, y + 0.11, z, z + 0.16, 'white', skip='b')
    level.block('Walk', start - 0.02, end + 0.02, y - 0.15, y + 0.15, z + 0.86, z + 0.98, 'stone3')
    count = int((end - start) / 0.54)
    profile = [(0.05, z + 0.16), (0.09, z + 0.38), (0.05, z + 0.87)]
    for i in range(count + 1):
        x = start + 0.08 + i * (end - start - 0.16) / count
        level.add('Walk', lathe(profile, 4, (x, y, 0), cap_start=False, cap_end=False), 'white')
    for x in (start, end):
        level.block('Walk', x - 0.16, x + 0.16, y - 0.16, y + 0.16, z, z + 1.06, 'white', skip='bt')
        level.block('Walk', x - 0.20, x + 0.20, y - 0.20, y + 0.20, z + 1.06, z + 1.14, 'stone3')
    level.fence(start - 0.16, end + 0.16, y - 0.15, y + 0.15, z, z + 1.0)


def stairs(level, place):
    """Up to the terrace, between two walls that hide who climbs."""
    steps, south, north = 14, place.y0, place.y1
    run, rise = (place.x1 - place.x0) / steps, TERRACE / steps
    for i in range(steps):
        x, z = place.x0 + i * run, (i + 1) * rise
        level.block('Walk', x, x + run, south, north, 0, z, level.vary('stone3', 0.02), skip='brfk')
        level.tile('Walk', x, x + run * 0.28, south, north, z + 0.006, 'terra3')
    wedge(level, place.x0, place.x1, south, north, TERRACE, steps)
    for y in (south - 0.5, north):
        stair_wall(level, place.x0, place.x1, y, 0.5)


def stair_wall(level, west, east, y, thickness, above=1.75):
    """Follows the stairs, as high as somebody who stands on them."""
    near = [Vector(p) for p in ((west, y, 0), (east, y, 0), (east, y, TERRACE + above), (west, y, above + 0.2))]
    far = [p + Vector((0, thickness, 0)) for p in near]
    faces = [(0, 1, 2, 3), (7, 6, 5, 4), (3, 2, 6, 7), (0, 3, 7, 4), (1, 5, 6, 2), (0, 4, 5, 1)]
    level.add('Plaster', (near + far, faces[:5]), 'white')
    level.solid('Concrete', (near + far, faces))
    level.block('Masonry', west - 0.02, east, y - 0.05, y + thickness + 0.05, 0, 0.55, 'stone2', skip='b')
    coping = [near[3], near[2], far[2], far[3]]
    low = [p + Vector((0, -0.05 if i < 2 else 0.05, 0)) for i, p in enumerate(coping)]
    high = [p + Vector((0, 0, 0.09)) for p in low]
    level.add('Walk', (low + high, [(4, 5, 6, 7), (0, 1, 5, 4), (2, 3, 7, 6), (3, 0, 4, 7), (1, 2, 6, 5), (3, 2, 1, 0)]), 'stone3')


def wedge(level, foot, top, south, north, height, steps):
    """A closed slope from the foot up to the top, whichever side the top is on."""
    corners = [Vector(p) for p in ((foot, south, 0), (top, south, 0), (top, south, height), (foot, north, 0), (top, north, 0),
                                   (top, north, height))]
    faces = [(0, 1, 2), (3, 5, 4), (0, 2, 5, 3), (0, 3, 4, 1), (1, 4, 5, 2)]
    if top < foot:
        faces = [face[::-1] for face in faces]
    level.solid('Concrete', (corners, faces))
    level.loose_steps('Concrete', (foot, top, south, north), 'x', 0, height, steps)


def court_wall(level):
    """Parts the foot of the stairs from the fountain square."""
    place, gate = placed(-9.0, 9.0, 0, 90), doorway(1.0, 1.9, 2.6, 0.6)
    wall(level, 'Plaster', place, 3.0, 3.3, 0.3, [gate], 'cream', surface='Plaster')
    frame(level, 'Walk', place, gate, 0.16, 0.05, 'teal')
    level.block('Walk', 0, 3.0, -0.06, 0.36, 3.3, 3.42, 'stone3', place)
    level.fence(0, 3.0, 0, 0.3, 3.3, 6.5, place)


# ---- the cottage: a room to fight through --------------------------------------
def cottage(level):
    x0, y0, width, depth, height, thick = 12.7, -14.5, 8.5, 7.0, 3.3, 0.32
    north, south = placed(x0 + width, y0 + depth, 0, 180), placed(x0, y0)
    west, east = placed(x0, y0 + depth - thick, 0, -90), placed(x0 + width, y0 + thick, 0, 90)
    sides = ((north, width, [doorway(2.85, 1.5)]), (south, width, [doorway(2.05, 1.5)]),
             (west, depth - 2 * thick, [window_hole(3.93, 1.5, 1.1)]), (east, depth - 2 * thick, [doorway(3.43, 1.5)]))
    shut_windows = (5.3,), (4.4, 6.6), (1.6,), (1.2, 5.4)
    for place, middles in zip((north, south, west, east), shut_windows):
        for middle in middles:
            closed_window(level, place, middle)
    hang(level, north, 7.25, 1.86, 'octopus', 1.15, 'mint')
    numbers = random.Random(3)
    for (place, length, openings), middles in zip(sides, shut_windows):
        wall(level, 'Cottage', place, length, height, thick, openings, 'mint', level.colour('berth'), 'Brick')
        for opening in openings:
            frame(level, 'Cottage', place, opening, 0.13, 0.045, 'white')
            if opening.bottom > 0:
                cottage_window(level, place, opening, thick)
        within = [replace(one, start=length - one.end, end=length - one.start) for one in openings]
        inside = place @ Matrix.Translation((length, thick, 0)) @ turn(180, 'Z')
        for side, holes, foot, colour in ((place, openings, 0.42, 'blue'), (inside, within, 0.0, 'teal')):
            painted_foot(level, side, length, holes, foot, 1.02, mix(level.colour(colour), level.colour('white'), 0.6),
                         mix(level.colour(colour), level.colour('white'), 0.2))
        bounds = [0.0, *(edge for one in openings for edge in (one.start - 0.13, one.end + 0.13)), length]
        for left, right in zip(bounds[::2], bounds[1::2]):                # the sea, as along the streets
            outline = [Vector((x, ON_WALL, z)) for x, z in swell(left, right, 1.02, 2.9)]
            level.add('Cottage', (outline, [tuple(range(len(outline)))]), shade(mix(level.colour('mint'), level.colour('blue'), 0.30), 0.97), place)
        shut = [Opening(middle - 0.75, middle + 0.75, 0.98, 2.3) for middle in (*middles, *((7.25,) if place is north else ()))]
        hang_pictures(level, place, length, [*openings, *shut], numbers, 0.5)
        hang_pictures(level, inside, length, within, numbers, 0.8)
        level.panel('Cottage', 0, length, ON_WALL, 2.56, 2.74, mix(level.colour('teal'), level.colour('white'), 0.45), inside)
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
    level.fence(x0 - 0.1, x0 + width + 0.1, y0 - 0.1, y0 + depth + 0.1, height, height + 5)


def hang_pictures(level, place, length, openings, numbers, room):
    """Tiles and notices wherever a wall has nothing else at the height of the eyes."""
    figures = ['fish', 'boat', 'shell', 'anchor']
    for x in free_places(length, openings, room, numbers, 0.95):
        at = place @ Vector((x, 0, 0))
        if level.may_hang('notices', at):
            notices(level, place @ Matrix.Translation((x, 0, 1.66)), numbers)
        elif level.may_hang('picture', at):
            tile_picture(level, place @ Matrix.Translation((x, 0, 1.78)), numbers.choice(figures), 'blue', 'white', 0.40)


def closed_window(level, place, middle):
    """Shutters that stay closed: it looks like a house, and nobody shoots through."""
    level.block('Cottage', middle - 0.72, middle + 0.72, -0.1, 0, 0.98, 1.05, 'stone3', place, 'k')
    for left in (middle - 0.62, middle + 0.01):
        level.block('Cottage', left, left + 0.61, -0.05, 0, 1.05, 2.3, 'blue', place, 'k')
        for k in range(5):
            level.panel('Cottage', left + 0.06, left + 0.55, -0.055, 1.1 + k * 0.24, 1.26 + k * 0.24, shade(level.colour('blue'), 0.8), place)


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
        level.block('Cottage', a, b, c, d, z - 0.06, z + 0.52, 'mint')
        level.block('Cottage', a - 0.03, b + 0.03, c - 0.03, d + 0.03, z + 0.52, z + 0.62, 'white')
        level.solid_block('Brick', a, b, c, d, z - 0.06, z + 0.62)


def cottage_floor(level, x0, y0, width, depth, columns=10, rows=8):
    for i in range(columns):
        for j in range(rows):
            x, y = x0 + 0.1 + i * (width - 0.2) / columns, y0 + 0.1 + j * (depth - 0.2) / rows
            level.tile('Cottage', x, x + (width - 0.2) / columns, y, y + (depth - 0.2) / rows, 0.02, 'teal' if (i + j) % 2 else 'white')
    level.solid_block('Tile', x0 + 0.1, x0 + width - 0.1, y0 + 0.1, y0 + depth - 0.1, -0.1, 0.02)


def cottage_inside(level, x0, y0, width, north):
    climber(level, north, 4.4, 8.0, 2.2, 3.9, 5)
    awning(level, north @ Matrix.Translation((2.85, -0.02, 0)), 2.4, 1.1, 2.62, 3.1, 'teal', solid=False)
    for x, y in ((x0 + 2.7, y0 + 5.3), (x0 + 5.9, y0 + 1.9)):            # on both sides of the table
        lantern(level, x, y, 2.9, 0.4, watts=105)
    site_mark(level, x0 + 2.6, y0 + 3.2, 0.045, 'B', 1.25)


def quay(level):
    """The sea side: a low wall, moored boats, and a fence that keeps players ashore."""
    y, west, east = SEA, -17.5, 24.0
    level.block('Plaster', west, east, y - 0.45, y, 0, 0.82, 'white', skip='blr')
    level.block('Walk', west, east, y - 0.50, y + 0.05, 0.82, 0.94, 'stone3', skip='lr')
    level.solid_block('Concrete', west, east, y - 0.45, y + 0.05, 0, 0.94)
    level.fence(west - 1, east + 1, y - 0.9, y - 0.45, 0, 9)
    for x in (-14, -7.5, -1, 5.5, 14, 20):
        level.add('Walk', lathe([(0.13, 0.94), (0.10, 1.10), (0.17, 1.22), (0.15, 1.30), (0.02, 1.33)], 8, (x, y - 0.22, 0)), 'iron')
    for x, offset, degrees, colour in ((-12, 2.2, 8, 'teal'), (-4.5, 2.6, -6, 'plum'), (4, 2.4, 4, 'blue'), (16.5, 2.8, 12, 'lemon')):
        fishing_boat(level, turned(x, y - offset, -1.05, degrees), colour)
        mast = turned(x, y - offset, -0.9, degrees)
        level.block('Roofs', -0.35, -0.27, -0.04, 0.04, 0, 4.2, 'wood2', mast, 'tb')
        sail = [Vector(p) for p in ((-0.2, 0, 1.0), (1.6, 0.1, 1.05), (-0.2, 0, 4.0))]
        level.add('Roofs', (sail, [(0, 1, 2)]), 'white', mast)
        level.add('Roofs', (sail, [(2, 1, 0)]), 'cream', mast)


# ---- places, from their covers on the plan ---------------------------------------
def square(level, plan):
    """The fountain square and the clock court."""
    fountain(level)
    for box_ in plan.covers('Planter'):
        planter(level, box_.x0 + 0.05, box_.x1 - 0.05, box_.y0 + 0.05, box_.y1 - 0.05, box_.height)
    kiosk(level, *plan.covers('Flower kiosk'))
    for box_, colour, goods, facing, sign, ware in zip(plan.covers('Stall'), ('plum', 'blue'), (('lemon', 'leaf2', 'plum'), ('#b9c9cf', '#d7e2e4', '#8fb8c9')), (180, 90),
                                                       ('orange', 'fish'), (wares.fruit, wares.fish)):
        roofed_stall(level, box_, colour, goods, facing, sign, ware)
    for x, y, size in ((5.3, 4.2, 1.35), (-3.9, 3.2, 1.35), (4.6, -2.9, 1.3), (8.2, 10.9, 1.2), (-12.4, 18.9, 1.3)):
        pot(level, x, y, 0, size, 'tree')
    for x, y, plant, size in ((-8.3, 11.3, 'flower', 1.1), (8.3, -7.3, 'flower', 1.1), (-8.3, -7.2, 'bush', 1.1),
                              (-14.3, 19.3, 'flower', 1.1),
                              (5.6, 17.1, 'flower', 1.0), (-14.3, 15.6, 'bush', 1.1)):
        pot(level, x, y, 0, size, plant)
    bench(level, -3.0, 11.4, 0)
    bench(level, -1.6, 19.5, 0)
    for x, y in ((-8.4, 6.0), (7.6, 8.8), (-7.9, -1.6), (-3.0, 17.0)):
        lamp_post(level, x, y)
    for start, end, sag in (((-9, -3, 5.8), (9, -2, 5.6), 1.5),
                            ((-5, -8, 5.8), (9, 3, 5.4), 1.2), ((-15, 18, 5.4), (-6, 20, 5.6), 0.6)):
        bunting(level, start, end, sag)


def fish_market(level, plan):
    weigh_house(level, Box(-22, -14, -5.5, -2.5, 0, 4.2))
    fish_crates(level, *plan.covers('Fish crates'))
    boat(level, *plan.covers('Upturned boat'), 'blue', upturned=True)
    net_rack(level, *plan.covers('Net store'))
    porch, = plan.covers('Tavern porch')
    level.block('Masonry', porch.x0, porch.x1, porch.y0, porch.y1, 0, porch.height, 'cream', skip='tb')
    level.block('Walk', porch.x0 - 0.05, porch.x1, porch.y0 - 0.06, porch.y1 + 0.06, porch.height, porch.height + 0.12, 'terra3')
    level.block('Masonry', porch.x0 - 0.04, porch.x1, porch.y0 - 0.04, porch.y1 + 0.04, 0, 0.45, 'stone2', skip='b')
    level.solid_block('Plaster', porch.x0, porch.x1, porch.y0, porch.y1, 0, porch.height + 0.1)
    climber(level, placed(porch.x0, porch.y0), 0.3, 2.6, 1.4, 2.5, 3)
    for outline, colour, coat in great_net(level.colour('rose'), level):
        level.add('Houses', ([Vector((x, ON_WALL - 0.003 * coat, z)) for x, z in outline], [tuple(range(len(outline)))]), colour, placed(-24, -8.5, 5.72, 90))
    site_mark(level, -20.0, -9.2, 0.012, 'A', 1.45)
    anchor(level, -13.0, -13.95, 180)
    coil(level, -21.4, -13.2)
    coil(level, -12.6, 1.4, 0, 0.3)
    pot(level, -12.6, -4.6 + 2.2, 0, 1.1, 'flower')
    for start, end in (((-24, -1, 5.2), (-12, -3, 5.2)), ((-24, -12, 5.2), (-12, -10, 5.2))):
        bunting(level, start, end, 0.9)


def weigh_house(level, box_):
    """Where the catch is weighed: closed, with a big scale on its south side."""
    for side, (matrix, length) in enumerate(((placed(box_.x0, box_.y0), 8), (placed(box_.x1, box_.y0, 0, 90), 3),
                                             (placed(box_.x1, box_.y1, 0, 180), 8),
                                             (placed(box_.x0, box_.y1, 0, -90), 3))):
        house_front(level, matrix, House(length, 3.5, 'white', 'teal', (1,) if side in (0, 2) else (), has_picture=side != 0), 70 + side)
    level.solid_block('Plaster', box_.x0 + 0.3, box_.x1 - 0.3, box_.y0 + 0.3, box_.y1 - 0.3, -0.5, 3.6)
    level.fence(box_.x0, box_.x1, box_.y0, box_.y1, 3.5, 9)
    tiled_roof(level, box_.x0, box_.x1, box_.y0, box_.y1, 3.5, colours=('blue', 'blue', 'blue'))
    level.occluder(box_.x0 + 0.3, box_.x1 - 0.3, box_.y0 + 0.3, box_.y1 - 0.3, 0, 3.2)
    x, y, iron, brass = box_.x0 + 4.0, box_.y0 - 0.42, airy(level.colour('iron')), airy(level.colour('yellow'))
    level.block('Props', x - 0.05, x + 0.05, y - 0.05, y + 0.05, 2.5, 3.3, iron, skip='t')
    level.block('Props', x - 0.8, x + 0.8, y - 0.04, y + 0.04, 2.42, 2.5, brass)
    for side in (-0.72, 0.72):
        level.add('Props', lathe([(0.05, 1.92), (0.28, 2.0), (0.3, 2.06)], 9, (x + side, y, 0)), brass)
        for k in (-0.2, 0.2):
            level.block('Props', x + side + k - 0.01, x + side + k + 0.01, y - 0.01, y + 0.01, 2.05, 2.45, iron, skip='tb')


def rooms(level, plan):
    """What stands in tavern, bakery and cottage, and in the cottage's yard."""
    tables, = plan.covers('Tables')
    upturned_table(level, tables, 'sky', 'fish')
    shelf(level, *plan.covers('Bread shelf'), has_signs=True)
    upturned_table(level, *plan.covers('Table'), 'sky', 'boat')
    oven(level, *plan.covers('Bread oven'), door=0)
    orange, = plan.covers('Orange stall')
    roofed_stall(level, orange, 'green', ('orange', 'leaf2', 'lemon'), 0)
    hut(level, *plan.covers('Ice house'), 'white', 'blue', door=2, sign='fish')
    barrels_in = level.colour('wood2')
    for k in range(3):                                # kegs on the tavern's wall
        level.add('Props', cylinder(0.3, 0.5, 10, centre=(-14.95, 7.3 - k * 0.72, 1.7), axis='x'), shade(barrels_in, 1 + 0.06 * k))
        level.add('Props', cylinder(0.04, 0.12, 5, centre=(-14.45, 7.3 - k * 0.72, 1.55), axis='x'), 'yellow')
    level.block('Props', -15.0, -14.4, 5.5, 7.7, 1.3, 1.38, 'wood3')
    for x, y, plant, size in ((23.4, -3.7, 'bush', 1.1), (11.6, -16.4, 'flower', 1.1),
                              (21.7, -14.0, 'bush', 1.0), (23.4, -16.4, 'flower', 1.1)):
        pot(level, x, y, 0, size, plant)
    bunting(level, (11, -6, 5.2), (24, -5, 5.4), 0.9)
    bunting(level, (12.7, -14.4, 3.7), (24, -16, 5.2), 0.5)


def lanes(level, plan):
    """The ways from both starts, and all crates and barrels."""
    for box_ in plan.covers('Crates'):
        crate_stack(level, box_)
    for box_ in plan.covers('Barrels'):
        barrels(level, box_)
    net_rack(level, *plan.covers('Net racks'))
    ice_blocks(level, *plan.covers('Ice blocks'))
    for box_, colour in zip(plan.covers('Boat'), ('teal', 'blue')):
        boat(level, box_, colour)
    for box_, colour in zip(plan.covers('Cart'), ('blue', 'teal')):
        cart(level, *box_.middle, 0, colour)
    for x, y, size in ((16.4, 26.4, 1.25), (14.2, 17.6, 1.25), (16.4, 11.0, 1.25), (21.3, 8.2, 1.25)):
        pot(level, x, y, 0, size, 'tree')
    for x, y, plant, size in ((-24.4, 32.3, 'bush', 1.2), (16.4, 32.3, 'flower', 1.2), (3.0, 32.4, 'flower', 1.1), (-24.4, 13.4, 'bush', 1.1),
                              (-9.5, -16.6, 'flower', 1.1), (4.4, -19.4, 'bush', 1.1), (23.4, -28.6, 'flower', 1.1),
                              (-16.9, -28.7, 'bush', 1.1),
                              (0.4, -28.6, 'flower', 1.1), (19.6, 4.3, 'flower', 1.0)):
        pot(level, x, y, 0, size, plant)
    for x, y in ((-14.0, 32.3), (5.6, 32.4), (-13.0, -32.4), (1.6, -32.4), (18.0, -32.4)):
        lamp_post(level, x, y)
    bench(level, -4.4, -28.35, 180)
    bench(level, 16.6, -28.35, 180)
    anchor(level, -24.9, 24.6, 90)
    for x, y in ((-21.9, 15.2), (3.8, -32.3), (-6.0, -16.6)):
        coil(level, x, y)
    for start, end in (((-21.5, 25, 5.4), (-25, 24, 5.4)), ((-21.5, 18, 5.4), (-25, 19, 5.4)), ((13.5, 24, 5.4), (17, 25, 5.4)),
                       ((13.5, 14, 5.4), (17, 13, 5.4)), ((-12, 29, 5.4), (-9, 33, 5.4)), ((4, 28, 5.4), (6, 33, 5.4)),
                       ((-17.5, -19, 5.4), (-14, -18, 5.4)), ((21, -24, 5.4), (24, -25, 5.4))):
        bunting(level, start, end, 0.5)
    for place, start, end, low, high, seed in (
            (placed(17, 33, 0, -90), 8, 11, 2.5, 5.8, 1), (placed(-25, 10, 0, 90), 9, 12, 2.5, 6, 2),
            (placed(24, -3, 0, -90), 6, 9, 2.4, 6, 4), (placed(-9, 4, 0, 90), 0.4, 3, 2.6, 6, 8)):
        climber(level, place, start, end, low, high, seed)
    for x, y, height in ((-31, 12, 11), (-31, -9, 10), (31, 13, 10.5), (31.4, -11, 11.5), (8, 39, 11),
                         (-14, 39, 10.5)):
        cypress(level, x, y, height)


DRAINS = (((-24, 31), (16.4, 31)), ((-23.3, 28.6), (-23.3, 15)), ((15.2, 28.4), (15.2, 9.6)), ((-15.8, -27.6), (-15.8, -14.4)),
          ((22.5, -27.6), (22.5, -17.6)), ((-16.8, -29.3), (9.8, -29.3)), ((13, -29.3), (23.4, -29.3)), ((-14.6, 17.4), (9, 17.4)),
          ((-9.6, -18.9), (-2.6, -18.9)), ((20.5, 4.6), (20.5, -2.6)), ((-18.5, 9.6), (-18.5, 2.4)), ((11.6, -5.4), (16.0, -5.4)))


def underfoot(level, plan):
    """Kerbs and drains, pictures of stones where ways meet, chalk, leaves under the trees, and water where fish is sold."""
    numbers = random.Random(12)
    kerbs(level, plan, ('stone3', 'chalk', 'stone3'), numbers, long=5.0)
    drain(level, plan, DRAINS, ('stone2', 'chalk', 'stone'), shade(level.colour('stone2'), 0.62), 'iron', numbers)
    compass(level, 3.6, -31.0, 1.35, 'chalk', 'blue', mix(level.colour('teal'), level.colour('white'), 0.35))
    for x, y, degrees, figure, radius, field in (
            (-13.4, -31.0, 0, 'fish', 1.2, 'blue'), (18.6, -31.0, 0, 'anchor', 1.2, 'blue'), (-5.6, 18.7, 0, 'shell', 1.05, 'blue'),
            (-12.0, 13.6, 90, 'boat', 1.15, 'teal'), (15.6, 6.6, 90, 'orange', 1.1, 'green'), (-14.6, -6.0, 90, 'fish', 1.15, 'blue'),
            (-21.0, 11.9, 90, 'anchor', 1.1, 'terra3'), (13.2, 30.6, 90, 'orange', 1.05, 'blue'), (-17.0, 30.8, 90, 'shell', 1.05, 'teal'),
            (3.0, -12.2, 0, 'boat', 1.0, 'terra3')):
        picture(level, x, y, degrees, figure, radius, 'chalk', 'yellow', mix(level.colour(field), level.colour('chalk'), 0.18))
    for x, y, degrees in ((1.8, -18.9, 4), (16.2, 19.2, 92)):
        hopscotch(level, x, y, degrees)
    for x, y in ((5.3, 4.2), (-3.9, 3.2), (4.6, -2.9), (8.2, 10.4), (-12.4, 18.6), (16.2, 26.2), (14.4, 17.4), (16.2, 11.2), (21.0, 8.0)):
        fallen(level, plan, x, y, 1.5, 5, ('leaf', 'leaf2', 'yellow'), numbers, 0.16)
    for x, y in ((-8.0, 11.0), (8.0, -7.0), (-14.0, 19.0), (5.4, 17.4), (16.2, 32.0), (-9.2, -16.9), (23.0, -28.9), (0.6, -28.9), (-9.0, 5.0), (-16.6, -0.6)):
        fallen(level, plan, x, y, 1.1, 4, ('bloom', 'bloom2'), numbers, 0.12)
    for x, y, size in ((-17.2, -10.4, 0.7), (-21.6, -5.9, 0.62), (-22.0, -12.2, 0.55), (22.6, -21.2, 0.7), (-22.4, -0.9, 0.5), (0.3, -31.8, 0.5)):
        puddle(level, x, y, size, hex_colour('#9fd0e6'), numbers)


def bell_tower(level, x, y):
    """Rises out of the northern houses and shows from everywhere where north is, and what time it is."""
    place, shaft = placed(x, y), shade(level.colour('cream'), 0.88)
    level.block('Roofs', -2.2, 2.2, -2.2, 2.2, 5, 13.2, shaft, place, 'bt')
    level.block('Roofs', -2.45, 2.45, -2.45, 2.45, 13.1, 13.5, 'stone3', place, bevel=0.05)
    for side in range(4):
        clock_face(level, place @ turn(90 * side, 'Z') @ Matrix.Translation((0, -2.2, 0)))
        belfry = place @ turn(90 * side, 'Z') @ Matrix.Translation((-1.9, -1.9, 13.5))
        wall(level, 'Roofs', belfry, 3.8, 3.6, 0.45, [doorway(1.9, 1.8, 2.9, 1)], 'white')
    level.block('Roofs', -2.25, 2.25, -2.25, 2.25, 17.1, 17.45, 'stone3', place, bevel=0.05)
    dome = [(1.95, 17.45), (1.95, 17.8), (1.75, 18.6), (1.25, 19.35), (0.6, 19.8), (0.1, 19.95)]
    level.add('Roofs', lathe(dome, 12), 'blue', place)
    level.add('Roofs', lathe([(0.09, 19.9), (0.05, 21)], 5), 'yellow', place)
    level.add('Roofs', lathe([(0.75, 14.3), (0.55, 14.8), (0.45, 15.5), (0.2, 15.8)], 10), 'yellow', place)
    level.solid_block('Plaster', x - 2.2, x + 2.2, y - 2.2, y + 2.2, 5, 17.4)


def clock_face(level, matrix):
    """One side of the tower between its corners of stone: a band, the clock, and a window below."""
    for left in (-2.2, 1.65):
        level.panel('Roofs', left, left + 0.55, -0.012, 5, 13.1, 'stone3', matrix)
    level.panel('Roofs', -1.65, 1.65, -0.012, 12.55, 13.1, 'teal', matrix)
    for radius, before, shown in ((1.18, 0.018, 'blue'), (0.98, 0.024, 'white')):
        level.add('Roofs', ([Vector((x, -before, 11.1 + z)) for x, z in disc(radius, 16)], [tuple(range(16))]), shown, matrix)
    for x, z, wide in ((0.42, 0.34, 0.075), (-0.30, 0.76, 0.055)):                       # ten to two
        long = math.hypot(x, z)
        u, v = z / long * wide, -x / long * wide
        level.quad('Roofs', (u, -0.030, 11.1 + v), (x, -0.030, 11.1 + z), (-u, -0.030, 11.1 - v), (-x * 0.15, -0.030, 11.1 - z * 0.15), 'glass', matrix)
    arch = [(-0.42, 7.5), (0.42, 7.5), (0.42, 8.75), (0.22, 9.08), (-0.22, 9.08), (-0.42, 8.75)]
    for grown, before, shown in ((1.35, 0.018, 'white'), (1.0, 0.024, 'glass')):
        level.add('Roofs', ([Vector((x * grown, -before, 8.3 + (z - 8.3) * (grown + 1) / 2)) for x, z in arch], [tuple(range(6))]), shown, matrix)


# ---- far away --------------------------------------------------------------------------
def backdrop(level):
    """Unlit hills, clouds, and the sea in the south with its far shores. Clouds stand higher there than the masts at the quay."""
    numbers = level.random.__class__(4)
    foam, sand = hex_colour('#bfe0e2'), hex_colour('#e2d2a6')
    walls = [hex_colour(colour) for colour in ('#fbf3e6', '#f6e3c2', '#f3cfae', '#e9ddd6', '#f0d9a0')]
    roofs = [hex_colour(colour) for colour in ('#cf7452', '#dd8a62', '#b9654d')]
    woods = [hex_colour(colour) for colour in ('#4c7d58', '#5d8f5c', '#3f6f5a')]
    ridge(level, numbers, -8, 188, 172, 32, hex_colour('#93bddb'), hex_colour('#5f8fbc'), peaks=9)
    for distance, height, peaks, lit, dark, fields in ((134, 20, 11, '#7fb49c', '#3f7f92', ('#8fbd92', '#5f9c8c', '#6fa496')), (112, 11, 13, '#93bd58', '#35764a', ('#bfd05a', '#679c48', '#dccb72'))):
        ridge(level, numbers, -14, 194, distance, height, hex_colour(lit), hex_colour(dark), peaks=peaks, step=8, fields=[hex_colour(colour) for colour in fields])
    for start, end, distance, height, lit, dark, peaks, homes, fields in (
            (186, 354, 192, 32, '#93bddb', '#5f8fbc', 13, 0, ()), (190, 280, 176, 21, '#7fb49c', '#3f7f92', 9, 0, ('#8fbd92', '#6fa496')),
            (196, 272, 160, 14, '#84bd70', '#2f7a74', 8, 18, ('#a9cc62', '#5c9c5c', '#d3d074')),
            (303, 350, 154, 16, '#8abb68', '#357a66', 6, 15, ('#b4cc62', '#5f9854', '#d6cb72')),
            (178, 224, 132, 11, '#9cc04c', '#35764a', 5, 20, ('#bfd05a', '#679c48', '#dccb72'))):
        on_slope = ridge(level, numbers, start, end, distance, height, hex_colour(lit), hex_colour(dark), foot=SEA_FOOT, peaks=peaks, step=5,
                         fields=[hex_colour(colour) for colour in fields])
        if homes:
            surf(level, start + 2, end - 2, distance * 0.899, sand, thick=0.6)
            surf(level, start + 2, end - 2, distance * 0.898, foam, thick=0.10)
            trees(level, numbers, on_slope, start + 4, end - 4, homes, woods)
            houses(level, numbers, on_slope, start + 0.16 * (end - start), start + 0.84 * (end - start), homes, walls, roofs)
    sea(level, numbers)
    haze_over(level, 0.13)
    festival(level)
    dim, bright = hex_colour('#8fb0e0'), hex_colour('#fffdf8')
    for azimuth, height, width, backs in ((74, 20, 44, BANK), (142, 20, 52, TOWER), (236, 18, 58, BANK), (330, 20, 54, TOWER)):               # well over the roofs: on them, a cloud is a dome
        fair_cloud(level, numbers, azimuth, height, width, dim, bright, backs)
    for azimuth, height, width in ((12, 36, 40), (96, 34, 44), (142, 38, 40), (262, 38, 44), (318, 38, 38)):
        behind = shown_sky(level.atmosphere, way(azimuth, height))
        streak_cloud(level, numbers, azimuth, height, width, mix(behind, bright, 0.16), mix(behind, bright, 0.34))               # ice, high above the others
    for middle, height, count in ((214, 15, 5), (282, 9, 6), (330, 18, 4)):
        for _ in range(count):
            gull(level, way(middle + numbers.uniform(-7, 7), height + numbers.uniform(-2.5, 3.5)), numbers.uniform(1.1, 1.9), numbers.uniform(-0.12, 0.12),
                 bright, dim)


def festival(level):
    """Saltmarket's great fish is carried round on its day, and balloons follow it: something of it hangs over the end of each lane."""
    belly = hex_colour('#fdf3dc')
    for azimuth, height, size, lean, facing, back, marks in ((204, 24, 25, 0.10, 1, '#3f8fc4', '#f2b33f'), (64, 25, 22, 0.14, -1, '#2f9c98', '#ef7fa0')):
        back, marks = hex_colour(back), hex_colour(marks)

        def scales(along, up, back=back, marks=marks):
            shown = belly if up < -0.25 or along > 0.8 else marks if int(along * 7 + 9) % 3 == 0 else back
            return shade(shown, 0.84 + 0.18 * smoothstep(0.5 + 0.5 * up))
        carp(level, azimuth, height, size, scales, lambda out, marks=marks: mix(marks, belly, 0.5 * min(1.0, max(0.0, out - 0.4))), lean, facing)
    for azimuth, height, size, colours in (
            (184, 15, 9, ('#e8574a', '#fff3de', '#f6c445')), (270, 24, 11, ('#3f7fc0', '#fff3de', '#e8574a')), (284, 15, 8, ('#e77fa4', '#fff3de', '#8b6f9e')),
            (322, 23, 10, ('#2f9c98', '#fff3de', '#f6c445')), (2, 17, 10, ('#e8574a', '#f6c445', '#fff3de')), (88, 15, 9, ('#3f7fc0', '#f6c445', '#fff3de')),
            (128, 22, 11, ('#e8574a', '#fff3de', '#2f9c98'))):
        balloon(level, azimuth, height, size, colours)


def sea(level, random_numbers):
    """Bands that grow paler towards the sky, with swell, sails and a lighthouse on its rock."""
    near = -SEA + 0.4
    for colour, far in (('#2a93aa', 44), ('#2f9fb5', 58), ('#3aa6bb', 78), ('#55b3c4', 110), ('#7cc3cf', 190)):
        level.tile('Backdrop', -200, 200, -far, -near, -1.3, hex_colour(colour))
        for _ in range(9):
            y = -random_numbers.uniform(near + 0.5, far - 0.5)
            x, long, wide = random_numbers.uniform(-1.5, 1.5) * far, random_numbers.uniform(0.05, 0.16) * far, 0.006 * far
            wave = [(x - long, y, -1.28), (x, y - wide, -1.28), (x + long, y, -1.28), (x, y + wide, -1.28)]
            level.quad('Backdrop', *wave, mix(hex_colour(colour), hex_colour('#ffffff'), random_numbers.uniform(0.14, 0.34)))
        near = far
    for x, y, size, colour in ((-26, -74, 3.4, '#f4efe4'), (22, -96, 4.2, '#e8694a'),
                               (64, -120, 4.6, '#f4efe4'), (-78, -128, 5.0, '#f0b63a')):
        hull = [(x - size * 0.5, y, -1.2), (x + size * 0.5, y, -1.2), (x + size * 0.62, y, -0.5 + size * 0.05),
                (x - size * 0.6, y, -0.5 + size * 0.05)]
        level.quad('Backdrop', *hull[::-1], hex_colour('#7c5436'))
        for tip in ((x + size * 0.55, x + size * 0.06), (x - size * 0.5, x - size * 0.02)):
            sail = [Vector(p) for p in ((tip[0], y, size * 0.1), (tip[1], y, size * 0.1), (tip[1], y, size * 1.5))]
            level.add('Backdrop', (sail, [(0, 1, 2), (2, 1, 0)]), hex_colour(colour))
    lighthouse = Matrix.Translation((44, -84, -1.3))
    level.add('Backdrop', lathe([(7, 0), (5.6, 1.6), (3.2, 2.6)], 7), hex_colour('#8f9a8c'), lighthouse)
    for i in range(5):
        low, high = 2.4 + i * 2.4, 4.8 + i * 2.4
        tower = lathe([(1.5 - i * 0.13, low), (1.37 - i * 0.13, high)], 9)
        level.add('Backdrop', tower, hex_colour('#f4efe4' if i % 2 else '#cf5a44'), lighthouse)
    level.add('Backdrop', lathe([(1.1, 14.4), (0.7, 14.6), (0.7, 16.0), (1.0, 16.1), (0, 17.2)], 8), hex_colour('#39434a'), lighthouse)


# ---- what is heard, and pictures --------------------------------------------------------------
def sounds(level):
    level.ambience_zones = [Zone('Birds', (0, 2, 0), (18, 18, 4)), Zone('Pigeon', (-3, 18, 0), (20, 4, 6)),
                            Zone('RoomRadio', (17, -11, 0), (8, 6.5, 3)),
                            Zone('GarbageFlies', (-18, -9, 0), (10, 7, 3)), Zone('Clock', (-7, 30.5, 0), (10, 5, 4))]


def views(level):
    level.cover_view = View('cover', (2.4, -7.3, 1.75), (-2.2, 6, 2.9), 62)
    level.views = [
        View('fountain', (7.8, 0.4, 1.65), (-4.4, 5.4, 2.2)), View('terrace', (-2.6, 13.2, 4.45), (4, -3, 0.8), 62),
        View('site A', (-15.8, -13.2, 1.65), (-20, -4.0, 1.5), 66), View('site B', (15.2, -13.7, 1.6), (18.4, -8.4, 1.3), 70),
        View('rope walk', (-23.4, 28.2, 1.65), (-22.6, 14, 1.6)), View('upper lane', (-18.0, 30.8, 1.65), (4.0, 30.6, 1.7)),
        View('quay', (20.5, -29.4, 1.65), (-4, -31.0, 1.5)), View('cottage yard', (11.8, -6.4, 1.65), (22, -6.2, 1.7), 66)]
