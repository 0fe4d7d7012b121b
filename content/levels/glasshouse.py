"""The glasshouse: a botanic garden after spring rain. A half turn about the middle makes one side's half out of the other's.

    y  20 ┌── fern terrace: defenders ──┐
          ├─────┐   ┌───────────┐       │
       10 ├─────┘   └───────────┴──┐  ╥ │
          │ shed  hedges           lilies│
          │      ┌── glasshouse ──┐      │
          │      │   tree fern    │      │
          │      └────────────────┘      │
          │ roses           hedges  pumps│
      -10 │ ╥ └┬───────────┐   ┌─────────┤
          │    └───────────┘   └─────────┤
      -20 └── rose terrace: attackers ───┘
         x -14                          14

The ground plan is plans/glasshouse.json.
"""
import math
import random

from mathutils import Matrix, Vector

from kit import hex_colour, mix

from levels.parts.blocks import build_house, plots
from levels.parts.covers import crate_stack, hut
from levels.parts.desert import palm_leaf
from levels.parts.floors import fallen, flagstones, picture
from levels.parts.garden import (border, garden_bench, glass_roof, glass_wall, plant_table, seedlings, tiled_floor, tree_fern, trellis, tubs, urn, wheelbarrow,
                                 yew)
from levels.parts.garden_fronts import Wing, arched_window, shuttered_window, trained_tree, wing_front
from levels.parts.houses import tiled_roof
from levels.parts.hills import peak, ridge
from levels.parts.painters.garden import PIECES
from levels.parts.plants import cherry, lime, pot, poplar, umbrella_pine
from levels.parts.props import cart, lamp_post, lantern
from levels.parts.sky import BANK, TOWER, balloon, fair_cloud, gull, through_haze, way
from levels.parts.terrain import Paths, field
from levels.plan import Plan
from levels.scene import Atmosphere, Level, View, Zone, shines, turned

PALETTE = dict(
    grass='#9cc873', grass2='#90be69', gravel='#dccbac', gravel2='#d1bf9d', edge='#c4b79d', puddle='#9bd0ec', white='#f5f3ea', cream='#f1e4c4',
    brick='#eec3ad', brick2='#e8b5a0', sage='#cbdbb2', sage2='#bfd1a6', lemon='#f5e2a4', lemon2='#efd890', ice='#d3e4ea', ice2='#c6dbe4',
    stone='#c9c4b4', stone2='#a3a593', stone3='#dcd7c6', copper='#6db3a0', copper2='#5fa392', copper3='#7cc0ad',
    slate='#7f9fb4', slate2='#7394aa', slate3='#8cabbe', clay='#dd8f6c', clay2='#d28361', clay3='#e69b79', straw='#dcb968', straw2='#d1ad5d', straw3='#e5c477',
    pane2='#d3ecee', rib='#5ea593',
    yew='#548c4e', yew2='#6dae62', moss='#7a9c4a', bark='#8a6a4c', wood='#b07c48', wood2='#97683c', wood3='#cfa468', leaf='#6fae4c', leaf2='#92c45f',
    leaf3='#4f9152', cypress='#3d7a52', cypress2='#2f6646', pink='#ea6f9f', pink2='#f7a6c0', bloom='#ea6f9f', bloom2='#f7a6c0', yellow='#f6cf4c', red='#d9506a', lilac='#b99ae0',
    orange='#f39a4a', terra='#d17a55', floor='#e3a98a', floor2='#f0dfc3', iron='#41544f',
    teal='#3f9c92', blue='#4f8fb8', glass='#5f9a9c', glass2='#a5d0cc', green='#6fb07c', water='#7cc6d2', soil='#8a6a4c', ochre='#e0b566', crate='#dbd5c2', crate2='#7d9e92')
PATHS = Paths((((-12, -18), (12, -18)), ((-12.7, -18), (-12.7, 4), (-7.6, 3.5)), ((6.8, -18), (6.8, -6), (9, 0), (9, 9)),
               ((12, 18), (-12, 18)), ((12.7, 18), (12.7, -4), (7.6, -3.5)),
               ((-6.8, 18), (-6.8, 6), (-9, 0), (-9, -9)), ((-9, -9), (5, -9)), ((9, 9), (-5, 9)), ((-3.5, -9), (-3.5, -4)),
               ((3.5, 9), (3.5, 4))), half_width=0.85, edge=0.5)
SOUTH, NORTH = ('pink', 'red', 'pink2'), ('yellow', 'white', 'lilac')          # the flowers of each half
ROSES = Wing('Masonry', ('brick', 'brick2'), 'red', 'pink', ('clay', 'clay2', 'clay3'), arched_window)
FERNS = Wing('Plaster', ('sage', 'sage2'), 'green', 'yellow', ('copper', 'copper2', 'copper3'), shuttered_window)
SUNSET = Wing('Plaster', ('lemon', 'lemon2'), 'blue', 'orange', ('straw', 'straw2', 'straw3'), shuttered_window)
SUNRISE = Wing('Masonry', ('ice', 'ice2'), 'teal', 'red', ('slate', 'slate2', 'slate3'), arched_window)


def wing_of(x, y):
    """The terraces lie south and north, the garden's own walls west and east."""
    if abs(y) > 10:
        return ROSES if y < 0 else FERNS
    return SUNSET if x < 0 else SUNRISE


def build():
    air = Atmosphere(
        towards_sun=(0.46, -0.30, 0.84), sun=(1.90, 1.68, 1.25), ambient_tint=(0.84, 0.96, 1.06), character_sky=(0.68, 0.80, 0.88),
        character_ground=(0.42, 0.46, 0.32), fog=(0.80, 0.90, 0.90), fog_start=24.0, fog_density=0.0045, backdrop_haze=0.40,
        sky_middle=(0.60, 0.82, 0.92),
        sky_top=(0.30, 0.58, 0.82), sun_glow=(0.24, 0.20, 0.10), baked_sun=(1.0, 0.95, 0.82), baked_sky=(0.66, 0.84, 1.0), sky_strength=1.35)
    level = Level('glasshouse', 'Fernhall', air, PALETTE, 31, PIECES, paint=('teal', 'green', 'blue'))
    level.layer('Ground', 1.4, is_whole=True)
    for name, detail in (('Marks', 1.0), ('Walk', 1.0), ('Masonry', 0.9), ('Plaster', 0.9), ('Upper', 0.5), ('Houses', 0.7), ('Roofs', 0.4),
                         ('Props', 1.0), ('Glasshouse', 1.0)):
        level.layer(name, detail)
    level.layer('Panes', 1.9)
    level.layer('Windows', 1.9)
    level.layer('Hedges', 2.6)
    level.layer('Foliage', 0.42, flatness=0.35)
    level.layer('Round', 0.9, flatness=0.2)
    plan = Plan('glasshouse')
    plan.mark(level)
    level.cell_edges = ([-5, 5], [-10, 0, 10])
    lawns(level, plan)
    walls(level, plan)
    glasshouse(level, plan)
    beds(level, plan)
    decoration(level)
    underfoot(level, plan)
    trees(level)
    backdrop(level)
    sounds(level)
    views(level)
    return level


def flowers_of(box):
    return SOUTH if box.middle[1] < 0 else NORTH


def lawns(level, plan):
    def colour(centre):
        return PATHS.colour(level, centre, level.random.choice(('grass', 'grass2')), 'gravel', 'gravel2')

    def is_floor(x0, x1, y0, y1):
        if -5.7 < x0 and x1 < 5.7 and -4.2 < y0 and y1 < 4.2:
            return False                              # the glasshouse has tiles
        return any(plan.floor_at(x, y) for x in (x0 + 0.1, x1 - 0.1) for y in (y0 + 0.1, y1 - 0.1))
    field(level, -14, 14, -20, 20, 0, colour, 1.25, wanted=is_floor)
    level.ground(-14, 14, -20, 20)
    for x, y, size in ((-9.0, -4.4, 0.75), (6.6, -12.4, 0.8), (-3.0, -17.4, 0.9), (11.0, -0.4, 0.6), (3.0, -9.0, 0.7)):
        for sign in (1, -1):
            puddle(level, sign * x, sign * y, size)


def puddle(level, x, y, size):
    """A wet rim, a piece of the sky, and a cloud in it."""
    reaches = [(math.cos(a) * size * level.random.uniform(0.8, 1.15) * 1.3, math.sin(a) * size * level.random.uniform(0.8, 1.1))
               for a in (2 * math.pi * i / 10 for i in range(10))]
    for z, grown, colour in ((0.006, 1.16, 'edge'), (0.010, 1.0, shines(level.colour('puddle')))):
        level.add('Marks', ([Vector((x + dx * grown, y + dy * grown, z)) for dx, dy in reaches], [tuple(range(10))]), colour)
    for dx, dy, long in ((-0.1, 0.15, 0.5), (0.2, -0.2, 0.32)):
        cloud = [(x + (dx + u * long) * size, y + (dy + v * 0.13) * size, 0.014) for u, v in ((-1, 0), (-0.2, -1), (1, 0), (0.3, 1))]
        level.quad('Marks', *cloud, shines(mix(level.colour('puddle'), level.colour('white'), 0.4)))


# ---- walls and glass -----------------------------------------------------------------
class Orangery:
    """Each wing of the garden's walls under tiles of its own."""
    surface = 'Brick'

    def wing(self, plot):
        return wing_of(*plot.box.middle)

    def colour(self, level, plot):
        walls = self.wing(plot).walls
        return walls[plot.number % len(walls)]

    def front(self, level, place, width, height, plot):
        wing_front(level, place, width, height, self.wing(plot), plot.number)

    def roof(self, level, box, plot, seen):
        tiled_roof(level, box.x0, box.x1, box.y0, box.y1, plot.height, seen, self.wing(plot).roof)


def walls(level, plan):
    style = Orangery()
    for plot in plots(level, plan, heights=(4.3, 4.7), longest=14):
        build_house(level, plan, plot, style)


def glasshouse(level, plan):
    for name in ('Glasshouse', 'Glasshouse, sill', 'Glasshouse, lintel'):
        for box in plan.covers(name):
            glass_wall(level, box)
    glass_roof(level, -6, 6, -4.5, 4.5, 3.6, 6.0)
    tiled_floor(level, -5.85, 5.85, -4.35, 4.35, ('floor', 'floor2'), 1.17)
    level.fence(-6.1, 6.1, -4.6, 4.6, 4.8, 11)
    fern, = plan.covers('Tree fern')
    tree_fern(level, fern, palm_leaf)
    for box in plan.covers('Plant table'):
        plant_table(level, box)
    for x, y in ((-5.2, -3.7), (-5.2, 3.7), (5.2, 3.7), (5.2, -3.7), (-1.0, -3.8), (1.0, 3.8)):
        pot(level, x, y, 0, 1.0, 'bush' if abs(x) > 3 else 'flower')
    for x in (-3.2, 3.2):
        lantern(level, x, 0, 4.0, 1.4, watts=40)


# ---- the garden --------------------------------------------------------------------------
def beds(level, plan):
    for name in ('Yew hedge', 'Low hedge'):
        for box in plan.covers(name):
            yew(level, box, flowers_of(box))
    for name in ('Rose tubs', 'Lily tubs'):
        for box in plan.covers(name):
            tubs(level, box, flowers_of(box))
    for box in plan.covers('Urn'):
        urn(level, box, flowers_of(box))
    for box in plan.covers('Trellis'):
        trellis(level, box, flowers_of(box))
    for box in plan.covers('Bench'):
        garden_bench(level, box)
    for box in plan.covers('Wheelbarrow'):
        wheelbarrow(level, box)
    for box in plan.covers('Seed crates'):
        crate_stack(level, box)
    for box, colour in zip(plan.covers('Garden cart'), ('teal', 'lilac')):
        cart(level, *box.middle, 0, colour, has_sacks=False)
        seedlings(level, turned(*box.middle), 0.9, 0.58)
    for name, wing, colour, roof, door in (('Pump house', SUNRISE, 'ice', 'slate', 3), ('Potting shed', SUNSET, 'lemon', 'straw', 1)):
        for box in plan.covers(name):
            hut(level, box, colour, roof, door, 'Masonry')
            for side in {0, 1, 2, 3} - {door}:
                (width, depth) = box.size if side % 2 == 0 else box.size[::-1]
                wall = turned(*box.middle, 0, 90 * side) @ Matrix.Translation((0, -depth / 2, 0))
                arched_window(level, wall, -width / 4, 0.5, wing, spring=2.1)
                trained_tree(level, wall, width / 4, width * 0.21, wing.fruit)


def decoration(level):
    for sign in (1, -1):
        flowers = 'flower' if sign > 0 else 'bush'
        for x, y, plant, size in ((-13.3, -16.6, 'tree', 1.3), (13.3, -19.3, flowers, 1.2), (3.4, -16.6, flowers, 1.1),
                                  (-10.9, -9.3, 'tree', 1.2), (7.0, -9.4, flowers, 1.0),
                                  (-13.3, 1.2, flowers, 1.1)):
            pot(level, sign * x, sign * y, 0, size, plant)
        for x, y in ((-8.6, -16.6), (8.8, -16.6), (-3.4, -9.6)):
            lamp_post(level, sign * x, sign * y)
        colours = SOUTH if sign > 0 else NORTH
        for start, end in (((-12, -19.995), (-2, -19.995)), ((3, -19.995), (12, -19.995)), ((11, -16.005), (8.4, -16.005)), ((5.2, -16.005), (-1, -16.005)),
                           ((5.2, -9.995), (-1.4, -9.995)),
                           ((-13.995, 5), (-13.995, -2)), ((-11.2, -9.995), (-3, -9.995))):
            a, b = ([sign * k for k in end_] for end_ in (start, end))
            border(level, a, b, 0.42, colours)


def underfoot(level, plan):
    """Stepping stones in the gravel, a flower of stones in each corner of the garden, and petals that the rain has brought down."""
    numbers = random.Random(9)
    flagstones(level, plan, PATHS.lines, ('stone3', 'edge', 'stone'), numbers, share=0.6)
    for sign, light in ((1, 'yellow'), (-1, 'white')):
        for x, y, degrees, figure, field in ((-9.2, -17.8, 0, 'tulip', 'teal'), (4.6, -18.0, 0, 'acorn', 'green'), (9.0, -3.4, 0, 'leaf', 'blue'),
                                             (-4.6, -8.4, 90, 'acorn', 'teal')):
            picture(level, sign * x, sign * y, degrees + (180 if sign < 0 else 0), figure, 1.0, 'stone3', light, field)
        for x, y in ((-13.0, -16.4), (13.0, -18.8), (3.2, -17.0), (-10.6, -9.0), (7.0, -9.0), (-12.9, 1.0), (10.4, -12.9), (-6.2, -6.4), (6.9, -13.4)):
            fallen(level, plan, sign * x, sign * y, 1.4, 7, (*(SOUTH if sign > 0 else NORTH), 'leaf2'), numbers, 0.11)


def trees(level):
    """Behind the walls, tall enough to show their trunks over the roofs: pines like umbrellas, poplars, limes and cherries in flower."""
    kinds, count = (umbrella_pine, lime, poplar, umbrella_pine, cherry, lime), 22
    for i in range(count):
        angle = 2 * math.pi * (i + level.random.uniform(-0.25, 0.25)) / count
        place = turned(math.cos(angle) * level.random.uniform(21, 24), math.sin(angle) * level.random.uniform(27, 31), 0, level.random.uniform(0, 360))
        kinds[i % len(kinds)](level, place, level.random.uniform(0.9, 1.12))


# ---- far away ----------------------------------------------------------------------------
def backdrop(level):
    """Soft hills, a mountain in the north-east, the last clouds, and a rainbow in the north-west. Balloons and birds are up again after the rain."""
    numbers = level.random.__class__(5)
    for start, distance, height, lit, dark, peaks in ((0, 180, 34, '#bcd6d8', '#8db4c2', 11), (5, 135, 22, '#b2d6a2', '#7fb396', 13),
                                                      (9, 100, 12, '#a9cf83', '#6fa678', 15)):
        ridge(level, numbers, start, start + 360, distance, height, hex_colour(lit), hex_colour(dark), peaks=peaks, step=6, open_ends=False)
    centre, along = Vector((-150, 130, -20)), Vector((130, 150, 0)).normalized()
    for band, colour in enumerate(('#f2b8b2', '#f6d3ae', '#f5eab4', '#bfe3c2', '#b5d4ee', '#cfc3ea')):
        outer = 96 - band * 3.2
        for i in range(18):
            a, b = math.pi * i / 18, math.pi * (i + 1) / 18
            corners = [centre + along * (math.cos(t) * r) + Vector((0, 0, math.sin(t) * r))
                                         for t, r in ((a, outer), (b, outer), (b, outer - 3.2), (a, outer - 3.2))]
            level.quad('Backdrop', *corners, mix(hex_colour(colour), hex_colour('#bfe0ea'), 0.25))
    dim, bright = (through_haze(level.atmosphere, hex_colour(colour)) for colour in ('#a3c6de', '#ffffff'))
    for azimuth, height, width, backs in ((14, 13, 46, TOWER), (58, 20, 28, BANK), (104, 14, 42, TOWER), (150, 23, 30, BANK), (190, 13, 46, TOWER), (236, 20, 28, BANK),
                                          (282, 14, 42, TOWER), (328, 23, 30, BANK)):
        fair_cloud(level, numbers, azimuth, height, width, dim, bright, backs)


    wood, meadow = ([hex_colour(colour) for colour in pair] for pair in (('#93c19f', '#6fa3a4'), ('#a9d0ae', '#7db0b4')))
    peak(level, numbers, 62, 200, 92, 56, wood, meadow)
    for azimuth, height, size, colours in ((12, 24, 10, ('#ea6f9f', '#fff6ea', '#6fb07c')), (118, 21, 9, ('#f6cf4c', '#fff6ea', '#3f9c92')),
                                           (196, 25, 11, ('#b99ae0', '#fff6ea', '#f6cf4c')), (262, 20, 9, ('#3f9c92', '#fff6ea', '#ea6f9f')),
                                           (318, 24, 8, ('#fff6ea', '#6fb07c', '#b99ae0'))):
        balloon(level, azimuth, height, size, colours)
    for azimuth, height in ((88, 24), (222, 19), (290, 26)):
        for _ in range(6):
            gull(level, way(azimuth + numbers.uniform(-8, 8), height + numbers.uniform(-3, 3)), numbers.uniform(1.4, 2.2), numbers.uniform(-0.12, 0.12), bright, dim)


def sounds(level):
    level.ambience = 'LevelGlasshouse'
    level.ambience_zones = [Zone('Birds', (0, 0, 0), (28, 20, 4)), Zone('Building', (0, 0, 0), (12, 9, 4)),
                            Zone('Pigeon', (0, 18, 0), (20, 4, 4)),
                            Zone('Pigeon', (0, -18, 0), (20, 4, 4))]


def views(level):
    level.cover_view = View('cover', (-9.6, -9.2, 1.8), (2, 0, 2.4), 62)
    level.views = [
        View('garden', (-9.6, -9.2, 1.65), (2, 0, 2.4), 64), View('glasshouse', (-5.0, 3.4, 1.65),
             (3, -2, 2.2), 72), View('west walk', (-9.3, 6.6, 1.65), (-9.6, -6, 1.4)),
        View('rose terrace', (12.6, -17.4, 1.65), (-4, -18.2, 1.6)), View('rose gate',
             (6.8, -15.6, 1.65), (6.0, -4, 1.8)), View('fern terrace', (-12.4, 17.6, 1.65), (4, 18, 1.8)),
        View('lilies', (11.4, 9.0, 1.65), (4, 2, 1.8)), View('fern steps', (12.7, 15.4, 1.65), (12.2, 4, 1.6))]
