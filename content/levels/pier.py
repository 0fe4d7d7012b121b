"""The pier: a lantern market on a lake at dusk. A half turn about the middle makes one side's half out of the other's.

    y  18 ┌── north landing: defenders ───┐
          ├───────────────╥───┬──────╥────┤
          │net │ ~~~~~~~~ lamp│ ~~~~ boat │
          │pier│ ~ sail ~ pier│ ~ sail ~  │
          │shed╞═ net ═ tea house ═ boat ═│
          │    │ ~ sail ~ ┌╨──┴~~~~~ pier │
          │    │ ~~~~~~~~ │lamp  ~~~ shed │
          ├─╨──────┴──────┴───────────────┤
      -18 └── south landing: attackers ───┘
         x -19.5                      19.5

The ground plan is plans/pier.json. Water parts the players, but neither their views nor their bullets.
"""
import math
import random

from mathutils import Matrix, Vector

from kit import hex_colour, lathe, mix, shade, slab, smoothstep, turn

from levels.parts.blocks import beams, build_house, plots, side_place
from levels.parts.covers import barrels, crate_stack, roofed_stall
from levels.parts.emblems import medallion, motif, tiles
from levels.parts.garden import garden_bench
from levels.parts.harbour import fish_crates
from levels.parts.hills import peak, ridge
from levels.parts.houses import tiled_roof
from levels.parts.floors import boards, fallen, picture, rug
from levels.parts.lake import (WATER, booth, cask, curved_roof, drum_tower, glow_on_water, lantern_post, lantern_string, moored_sail, net_heap,
                               oars_and_sails, pagoda, paper_lantern, post_in_water, ripples, rope_drum, screen, shore, wavelets)
from levels.parts.lake_fronts import Quarter, foot_panel, lake_front, lattice, moon, painted_screen, shuttered, slatted
from levels.parts.murals import blossoms, moonrise, mountain, painted_wall, waves
from levels.parts.painters.lake import PIECES
from levels.parts.plants import pot
from levels.parts.sky import BANK, FARTHEST, TOWER, across, carp, facing_middle, fair_cloud, haze_over, layer_cloud, moon as full_moon, painted_sky, patch, stars, way
from levels.parts.walls import placed
from levels.parts.wares import lanterns
from levels.plan import Box, Plan
from levels.scene import Atmosphere, Level, View, Zone, shines, turned

PALETTE = dict(
    plank='#b2a38b', white='#f4ebe0', cream='#ecd6b4', paper='#ffe9c4', screen='#f1e7d6', dusk='#8d86ad', room='#7d5360', shadow='#a2603c',
    red='#c9463f', yellow='#f5bd4a', orange='#ef8b3c', pink='#e8799a', bloom='#e8799a', bloom2='#f3a0b6', teal='#3d8f97',
    blue='#41699f', violet='#7b64a6', green='#5f9470', wood='#9a8780', wood2='#7f7276', wood3='#c9b5a2',
    gold='#f3e3bd', gold2='#efdcae', mint='#b4dccb', mint2='#c6e3cd', sky='#d5dae2', sky2='#e2e1e0', rose='#f1e2ea', rose2='#ead6e6',
    leafgold='#f5ecd2', spray='#c4e6da', air='#c3d5ee', dawn='#ecd0e4',
    sea='#4f8f8e', beam='#635158', navy='#6a83a8', plum='#9680aa', ivory='#efe2cf', honey='#cfa57c', slat='#eca964', crown='#d8a45c',
    tile='#b86a58', tile2='#ae6152', tile3='#c27463', tile4='#4d8a88', tile5='#447d7c', tile6='#599795', roof='#4b6a9e', roof2='#435f92', roof3='#5677aa',
    tile7='#7a5f96', tile8='#6f558a', tile9='#866ba2',
    stone='#a99aa6', stone2='#8c7f92', stone3='#cbbcc2', brick='#b5705c', chimney='#b9c3cf',
    mat='#cac4b0', iron='#3c3a50', glass='#f7c267', glass2='#ffe2a4', sail='#f3e6d2',
    leaf='#5d9060', leaf2='#79a868', leaf3='#467a58', pink2='#f3a0b6', terra='#b8604c',
    water='#2f6486', water2='#3a7394', water3='#6c9db4', evening='#b08fb4', deep='#28587c', foam='#b9d3de', ripple='#f4cfc6',
    bark='#7a5a48', pile='#5d5266', ochre='#dba556', cypress='#3f6f62', cypress2='#335c56', crate='#cfc6c2', crate2='#7a82a2', berth='#dfe3e2',
    moss='#8fb088', gate='#ffc531', soot='#4a2c3c', hearth='#a8492f', ember='#ff9a3c', shelves='#c6b0a8', lamp='#ffdf9e', bough='#a9929c')
SOUTH = Quarter(('gold', 'gold2', 'ivory'), 'ivory', 'red', 'moss', 'cup', ('tile', 'tile2', 'tile3'), moon, 'bar', ('lamps', 'wishes', 'parasol', 'branch'))
WEST = Quarter(('mint', 'mint2'), 'sea', 'white', 'teal', 'koi', ('tile4', 'tile5', 'tile6'), shuttered, 'scale', ('streamers', 'crane', 'fans', 'wishes'))
NORTH = Quarter(('sky', 'sky2'), 'beam', 'gold', 'blue', 'swallow', ('roof', 'roof2', 'roof3'), slatted, 'dune', ('streamers', 'scrolls', 'crane', 'lamps'))
EAST = Quarter(('rose', 'rose2'), 'plum', 'pink', 'violet', 'blossom', ('tile7', 'tile8', 'tile9'), lattice, 'leaf', ('fans', 'branch', 'parasol', 'scrolls'))
SIGNS = ((-19.5, -15.5, 90, WEST), (19.5, -15.5, -90, EAST), (19.5, 15.5, -90, EAST), (-19.5, 15.5, 90, WEST))


def quarter_of(x, y):
    """The landings lie south and north, the piers between them west and east."""
    if abs(y) > 10.9:
        return SOUTH if y < 0 else NORTH
    return WEST if x < 0 else EAST


def build():
    air = Atmosphere(
        towards_sun=(-0.66, -0.34, 0.62), sun=(2.40, 1.50, 0.95), ambient_tint=(0.90, 0.92, 1.30), character_sky=(0.66, 0.58, 0.88),
        character_ground=(0.50, 0.38, 0.40),
        fog=(0.96, 0.68, 0.46), fog_start=30.0, fog_density=0.0035, backdrop_haze=0.0, sky_middle=(0.82, 0.55, 0.62),
        sky_top=(0.13, 0.19, 0.46),
        sun_glow=(0.34, 0.18, 0.06), baked_sun=(1.0, 0.76, 0.58), baked_sky=(0.78, 0.74, 1.0), sky_strength=1.3, lamps=(1.0, 0.79, 0.54))
    level = Level('pier', 'Lampwater', air, PALETTE, 41, PIECES, lit=('glass', 'glass2', 'paper'), paint=('teal', 'blue', 'violet'))
    level.layer('Ground', 1.2, is_whole=True)
    level.layer('Water', 0.5, is_whole=True)
    for name, detail in (('Marks', 0.8), ('Walk', 1.0), ('Timbered', 0.9), ('Upper', 0.5), ('Houses', 0.7), ('Roofs', 0.4),
                         ('Props', 1.0), ('Cloth', 0.9)):
        level.layer(name, detail)
    level.layer('Foliage', 0.42, flatness=0.35)
    level.layer('Round', 0.9, flatness=0.2)
    plan = Plan('pier')
    plan.mark(level)
    level.cell_edges = ([-7, 7], [-11, 0, 11])
    landings(level, plan)
    lake(level, plan)
    market(level, plan)
    gateways(level, plan)
    tea_house(level, plan)
    sheds(level, plan)
    cover(level, plan)
    lights(level)
    skyline(level)
    underfoot(level, plan)
    backdrop(level)
    sounds(level)
    views(level)
    return level


# ---- wood and water -------------------------------------------------------------------
def landings(level, plan):
    for entry in plan.floors:
        box = plan.floor(entry['name'])
        level.tile('Ground', box.x0, box.x1, box.y0, box.y1, 0, 'mat' if entry['name'] == 'Tea house' else 'plank')       # attackers wear what wood looks like
        level.block('Walk', box.x0, box.x1, box.y0, box.y1, -0.24, -0.004, 'wood2', skip='t')
        level.ground(box.x0, box.x1, box.y0, box.y1, surface='Wood')


def lake(level, plan):
    areas = plan.data['water']
    ripples(level, areas, WATER)
    for area in areas:
        box = Box(*area)
        level.solid_block('Unknown', box.x0, box.x1, box.y0, box.y1, WATER - 0.6, WATER)          # bullets leave no mark on water
        level.fence(box.x0, box.x1, box.y0, box.y1, WATER, 9)
        wavelets(level, area, WATER)
        for stretch in plan.stretches(box, with_water=True):
            place, length = side_place(box, stretch), stretch.end - stretch.start
            if stretch.floor is None or stretch.floor == stretch.foot:             # not where more water follows
                quarter = quarter_of(*(place @ Vector((length / 2, -0.3, 0))).xy)
                shore(level, place @ Matrix.Translation((0, 0, WATER)), length,
                      [('pile', 0.5), (quarter.walls[0], 1.5), (quarter.band, 1.7)] if stretch.floor is None else [('pile', 0.62)])
            if stretch.floor is not None and stretch.floor == stretch.foot:
                rail(level, place, length)
                level.quad('Walk', (length, 0.005, WATER), (0, 0.005, WATER), (0, 0.005, -0.2), (length, 0.005, -0.2), 'pile', place)


def rail(level, place, length):
    """Posts in the water with a rope between them, along a landing."""
    count = max(1, round(length / 2.3))
    for i in range(count + 1):
        x = 0.1 + i * (length - 0.2) / count
        post_in_water(level, place @ Matrix.Translation((0, 0, WATER)), x, 0.24, 'wood')
        level.block('Walk', x - 0.09, x + 0.09, 0.06, 0.24, WATER - 0.1, 0.72, 'wood', place, 'b')
        level.block('Walk', x - 0.1, x + 0.1, 0.05, 0.25, 0.56, 0.64, 'cream', place, 'tb')
        if i < count:
            following = x + (length - 0.2) / count
            middle = (x + following) / 2
            rope = [Vector((along, 0.15, z)) for along, z in ((x, 0.6), (middle, 0.42), (following, 0.6), (middle, 0.37))]
            level.add('Walk', (rope, [(0, 3, 1), (1, 3, 2), (1, 3, 0), (2, 3, 1)]), 'cream', place)


# ---- houses ------------------------------------------------------------------------------
class Lakeside:
    """Plaster and lit paper between painted posts, in the colours of each quarter."""
    surface = 'Wood'

    def quarter(self, plot):
        """At its ends, a landing already looks like the pier that begins there."""
        x, y = plot.box.middle
        return quarter_of(x, 0 if abs(x) > 15 else y)

    def colour(self, level, plot):
        walls = self.quarter(plot).walls
        return walls[plot.number % len(walls)]

    def front(self, level, place, width, height, plot):
        lake_front(level, place, width, height, self.quarter(plot), plot.number, plot.has_doors, has_signs=abs(plot.box.middle[1]) > 18)
        for sign_x, sign_y, degrees, ahead in SIGNS:
            at = place.inverted() @ Vector((sign_x, sign_y, 0))
            if abs(at.y) < 0.1 and 0.5 < at.x < width - 0.5:
                medallion(level, placed(sign_x, sign_y, 3.22, degrees), ahead.sign, 0.5, 'cream', 'ochre', ahead.cloth)

    def foundation(self, level, place, width, height):
        """Piles in the water under the boards."""
        level.panel('Houses', 0, width, 0.04, 0, height, 'wood2', place)
        for i in range(max(1, round(width / 1.9))):
            x = (i + 0.5) * width / max(1, round(width / 1.9))
            level.block('Houses', x - 0.12, x + 0.12, -0.1, 0.04, 0, height, 'wood', place, 'tbk')

    def roof(self, level, box, plot, seen):
        tiled_roof(level, box.x0, box.x1, box.y0, box.y1, plot.height, seen, self.quarter(plot).roof)


def market(level, plan):
    style = Lakeside()
    for plot in plots(level, plan):
        build_house(level, plan, plot, style)


GATEWAYS = (('Net steps', SOUTH, WEST), ('Lamp pier south', SOUTH, SOUTH), ('Boat steps', NORTH, EAST), ('Lamp pier north', NORTH, NORTH))


def gateways(level, plan):
    """Yellow posts and a beam, wherever one gets through between the houses and nowhere else: among so many painted doors, nobody found the real ones."""
    for name, landing, beyond in GATEWAYS:
        way = plan.floor(name)
        outwards = 0 if landing is SOUTH else 180
        half = way.size[0] / 2
        for y, degrees, ahead in ((13, outwards, beyond), (11, outwards + 180, landing)):
            place = turned(way.middle[0], -y if landing is SOUTH else y, 0, degrees)
            for side in (-1, 1):
                post = sorted((side * (half - 0.08), side * (half + 0.2)))
                level.block('Houses', *post, -0.11, 0.2, 0, 3.1, 'gate', place, 'tb')
                level.solid_block('Wood', *sorted((side * (half - 0.07), side * (half + 0.2))), -0.07, 0.2, 0, 3.1, place)          # no one gets nearer to a wall
            level.block('Houses', -half - 0.42, half + 0.42, -0.13, 0.14, 3.1, 3.34, 'gate', place)
            level.solid_block('Wood', -half, half, -0.13, 0.14, 3.1, 3.34, place)
            medallion(level, place @ Matrix.Translation((0, -0.13, 3.22)), ahead.sign, 0.42, 'cream', 'ochre', ahead.cloth)
            for x in (-0.62 * half, 0.62 * half):
                paper_lantern(level, *(place @ Vector((x, 0, 2.66))), 'lamp', 0.7, 40)


def timber_wall(level, box, quarter, window):
    """Posts and rails with windows between, alike on both sides; below a window only boards."""
    (x, y), (width, depth) = box.middle, box.size
    place, half, deep = turned(x, y, 0, 0 if width >= depth else 90), max(width, depth) / 2, min(width, depth) / 2
    level.block('Houses', -half, half, -0.05, 0.05, box.low, box.height, quarter.walls[-1], place, 'tblr')
    if box.low == 0:
        level.block('Houses', -half, half, -deep, deep, 0, 0.28, shade(level.colour(quarter.timber), 0.9), place, 'b')
        level.block('Houses', -half, half, -0.1, 0.1, 0.98, 1.08, quarter.timber, place)
    level.block('Houses', -half, half, -deep, deep, box.height - 0.16, box.height, quarter.band, place)
    count = max(1, round(half * 2 / 1.3))
    for i in range(count + 1):
        post = -half + i * (2 * half - 0.14) / count
        level.block('Houses', post, post + 0.14, -deep, deep, box.low, box.height - 0.16, quarter.timber, place, 'tb')
        if i < count and box.low == 0 and box.height > 2:
            for side in (0, 180):
                pane = place @ Matrix.Rotation(math.radians(side), 4, 'Z')
                a = post + 0.3 if side == 0 else -post - (2 * half - 0.14) / count + 0.16
                b = a + (2 * half - 0.14) / count - 0.46
                (window if i % 2 else painted_screen)(level, pane, a, b, 1.25, 2.45, quarter, -0.062)
                foot_panel(level, pane, a, b, 0.38, 0.90, quarter, level.colour(quarter.walls[-1]), -0.062)
    level.solid_block('ThinWood', box.x0, box.x1, box.y0, box.y1, box.low, box.height)


def tea_house(level, plan):
    paintings = {SOUTH: (blossoms(level), 'leafgold'), WEST: (waves(level), 'spray'), NORTH: (mountain(level), 'air'), EAST: (moonrise(level), 'dawn')}
    for name in ('Tea house', 'Tea house, sill', 'Tea house, lintel'):
        for box in plan.covers(name):
            (x, y), (width, depth) = box.middle, box.size                 # each wall shows the quarter that it looks to
            towards = (SOUTH if y < 0 else NORTH) if width >= depth and abs(y) > 4.5 else WEST if x < 0 else EAST
            painted_wall(level, box, towards, *paintings[towards])
    beams(level, Box(-6, 6, -5, 5), 3.2, 'cream', 'honey')
    curved_roof(level, -6, 6, -5, 5, 3.25, 1.7, 'crown', top=0.5)
    level.block('Roofs', -2.6, 2.6, -2.1, 2.1, 4.8, 5.7, 'ivory', skip='tb')
    for side in range(4):
        windows = turned(0, 0, 0, 90 * side)
        reach = 2.1 if side % 2 == 0 else 2.6
        for x in (-1.2, 0.0, 1.2):
            level.panel('Roofs', x - 0.4, x + 0.4, -reach - 0.01, 5.0, 5.5, 'paper', windows)
    curved_roof(level, -2.8, 2.8, -2.3, 2.3, 5.7, 1.5, 'crown', over=0.6, top=0.05)
    level.solid_block('Wood', -6, 6, -5, 5, 3.2, 3.5)
    level.fence(-6.6, 6.6, -5.6, 5.6, 3.5, 10)
    tea_stove(level, *plan.covers('Tea stove'))
    for x, y, colour in ((-3.6, -3.0, 'pink'), (3.6, 3.0, 'lamp'), (-3.6, 3.2, 'lamp'), (3.6, -3.2, 'pink')):
        paper_lantern(level, x, y, 2.72, colour, 0.9, 130)
    for box in plan.covers('Tea table'):
        level.block('Props', box.x0, box.x1, box.y0, box.y1, 0, 0.98, 'moss', skip='tb')
        level.block('Props', box.x0 - 0.04, box.x1 + 0.04, box.y0 - 0.04, box.y1 + 0.04, 0.94, 1.02, 'crate2')
        (x, y), deep = box.middle, box.size[1] / 2
        for side in (0, 180):                                              # a runner that hangs down on both sides
            front = turned(x, y, 0, side) @ Matrix.Translation((0, -deep - 0.045, 0))
            level.panel('Props', -0.42, 0.42, 0, 0.42, 1.025, 'screen', front)
            motif(level, 'Props', front @ Matrix.Translation((0, 0, 0.70)), 'cup', 0.22, [level.colour(name) for name in ('teal', 'navy', 'screen')], 0.004)
        kettle(level, Matrix.Translation((x - 0.5, y, 1.02)), 'teal')
        for k in range(1, 4):
            bowl = lathe([(0.04, 0), (0.09, 0.08), (0.07, 0.08)], 7, (x - 0.5 + k * 0.3, y + 0.16 * (k % 2), 1.02), cap_start=False)
            level.add('Round', bowl, 'white')
        level.solid_block('Wood', box.x0, box.x1, box.y0, box.y1, 0, 1.02)
        level.fence(box.x0, box.x1, box.y0, box.y1, 0, box.height)


def tea_stove(level, stove):
    """A fire on each of its sides under a chimney; each side has the colour and the sign of the quarter behind it."""
    level.block('Props', stove.x0 - 0.06, stove.x1 + 0.06, stove.y0 - 0.06, stove.y1 + 0.06, 0.94, 1.04, 'stone3')
    level.block('Props', stove.x0 + 0.25, stove.x1 - 0.25, stove.y0 + 0.25, stove.y1 - 0.25, 1.04, 3.2, 'chimney', skip='tb')
    for side, ahead in enumerate((NORTH, WEST, SOUTH, EAST)):
        width, depth = stove.size if side % 2 == 0 else stove.size[::-1]
        place, half = turned(*stove.middle, 0, 90 * side) @ Matrix.Translation((0, -depth / 2, 0)), width / 2 - 0.25
        hearth(level, place, width / 2, mix(level.colour(ahead.cloth), level.colour('chimney'), 0.45))
        kettle(level, place @ Matrix.Translation((0.3, 0.16, 1.04)), 'ochre')
        chimney = place @ Matrix.Translation((-half, 0.25, 0))
        for z in (1.36, 2.94):
            tiles(level, chimney, 2 * half, (), z, 0.16, (level.colour(ahead.cloth), level.colour('white')), 0.34, 'Props', ahead.cell)
        medallion(level, chimney @ Matrix.Translation((half, 0, 2.15)), ahead.sign, 0.5, 'white', 'cream', ahead.cloth, 'Props')
    level.solid_block('Brick', stove.x0, stove.x1, stove.y0, stove.y1, 0, 1.04)
    level.solid_block('Brick', stove.x0 + 0.25, stove.x1 - 0.25, stove.y0 + 0.25, stove.y1 - 0.25, 1.04, 3.2)
    level.fence(stove.x0, stove.x1, stove.y0, stove.y1, 1.04, 3.2)


def hearth(level, place, half, colour, deep=0.26, low=0.16, high=0.74, wide=0.46):
    """One side of the stove with a fire in it: embers, two logs and what they light up round them. The game lets flames flicker there."""
    for x0, x1, z0, z1 in ((-half, -wide, 0, 0.94), (wide, half, 0, 0.94), (-wide, wide, 0, low), (-wide, wide, high, 0.94)):
        level.panel('Props', x0, x1, 0, z0, z1, colour, place)
    for x0, x1, z0, z1 in ((-wide - 0.10, -wide, low, high), (wide, wide + 0.10, low, high), (-wide - 0.10, wide + 0.10, high, high + 0.10), (-wide - 0.16, wide + 0.16, low - 0.07, low)):
        level.panel('Props', x0, x1, -0.012, z0, z1, 'stone3', place)
    soot, warm, hot = (shines(level.colour(name)) for name in ('soot', 'hearth', 'ember'))
    middle = low + 0.5 * (high - low)
    for z0, z1, shown in ((low, middle, warm), (middle, high, soot)):
        level.panel('Props', -wide, wide, deep, z0, z1, shown, place)
        for side in (-1, 1):
            wall = [(side * wide, 0, z0), (side * wide, deep, z0), (side * wide, deep, z1), (side * wide, 0, z1)]
            level.quad('Props', *wall[::-side], shines(shade(shown, 0.8)), place)
    level.tile('Props', -wide, wide, 0, deep, low, warm, place)
    level.quad('Props', (-wide, deep, high), (wide, deep, high), (wide, 0, high), (-wide, 0, high), soot, place)
    bed = [(-0.34, 0.07), (-0.10, 0.03), (0.20, 0.05), (0.36, 0.12), (0.22, 0.22), (-0.24, 0.23)]
    level.add('Props', ([Vector((x, y, low + 0.012)) for x, y in bed], [tuple(range(6))]), hot, place)
    for x0, x1, y0, y1, z in ((-0.36, 0.24, 0.05, 0.16, 0.05), (-0.20, 0.36, 0.20, 0.08, 0.12)):
        log = [Vector((x, y + out, low + z + up)) for x, y in ((x0, y0), (x1, y1)) for out, up in ((-0.045, -0.03), (0.0, 0.05), (0.045, -0.03))]
        level.add('Props', (log, [(0, 3, 4, 1), (1, 4, 5, 2), (0, 1, 2), (3, 5, 4)]), lambda _, i: shines(level.colour('soot' if i < 2 else 'ember')), place)
    for x, y in ((-0.22, 0.16), (0.02, 0.12), (0.24, 0.17)):
        level.flames.append(('Hearth', tuple(place @ Vector((x, y, low)))))
    level.lamps.append((tuple(place @ Vector((0, -0.7, 0.9))), 16))


def kettle(level, place, colour):
    """With a spout and a handle, so that nobody takes it for a stone."""
    level.add('Round', lathe([(0.10, 0), (0.155, 0.08), (0.10, 0.20), (0.03, 0.25)], 7, cap_start=False), colour, place)
    level.add('Props', slab([(0.12, 0.07), (0.25, 0.19), (0.22, 0.20), (0.11, 0.14)], -0.02, 0.02), colour, place @ turn(90, 'Z'))
    for x, y, z0, z1 in ((-0.12, -0.10, 0.17, 0.32), (0.10, 0.12, 0.17, 0.32), (-0.12, 0.12, 0.30, 0.32)):
        level.block('Props', x, y, -0.012, 0.012, z0, z1, 'wood2', place)


def sheds(level, plan):
    for name, quarter in (('Net shed', WEST), ('Boat shed', EAST)):
        for box in plan.covers(name):
            timber_wall(level, box, quarter, quarter.window)
    for x0, x1, quarter in ((-19.5, -14.5, WEST), (14.5, 19.5, EAST)):
        beams(level, Box(x0, x1, -5, 5), 3.0, 'cream', 'honey')
        curved_roof(level, x0, x1, -5, 5, 3.05, 1.3, quarter.roof[0], over=0.5, edge=quarter.band)
        level.solid_block('Wood', x0, x1, -5, 5, 3.0, 3.3)
        level.fence(x0, x1, -5.4, 5.4, 3.3, 9)
        for y in (-3.0, 3.0):
            paper_lantern(level, (x0 + x1) / 2, y, 2.56, 'lamp', 0.9, 110)


# ---- cover ---------------------------------------------------------------------------------
def cover(level, plan):
    for box, quarter in zip(plan.covers('Moored sail'), (WEST, SOUTH, EAST, NORTH)):
        moored_sail(level, box, quarter.cloth, quarter.sign)
    booth(level, *plan.covers('Noodle stall'), 'moss', ('cream', 'mint', 'white'), 'cup')
    booth(level, *plan.covers('Kite stall'), 'blue', ('mint', 'teal', 'pink'), 'kite')
    for box, quarter in zip(plan.covers('Lamp gate'), (SOUTH, NORTH)):
        screen(level, box, quarter)
    for box, facing in zip(plan.covers('Lamp stall'), (180, 0)):
        roofed_stall(level, box, 'teal' if facing else 'violet', ('paper', 'pink', 'mint'), facing, 'cup' if facing else 'lamp', lanterns)
    for name in ('Crates', 'Lantern crates'):
        for box in plan.covers(name):
            crate_stack(level, box)
            if name == 'Lantern crates':
                body = lathe([(0.08, 0), (0.17, 0.09), (0.19, 0.20), (0.15, 0.31), (0.07, 0.38)], 8, (*box.middle, box.height + 0.01), cap_start=False)
                level.add('Round', body, lambda p, i: shines(level.colour('paper')) if i % 2 else level.colour('pink2'))
                level.add('Props', lathe([(0.08, 0.38), (0.08, 0.43)], 6, (*box.middle, box.height + 0.01), cap_start=False), 'iron')
    for box in plan.covers('Barrels'):
        barrels(level, box, ('violet', 'teal', 'blue'))
    for box in plan.covers('Cask'):
        cask(level, box)
    for box in plan.covers('Bench'):
        garden_bench(level, box, 'violet' if box.y0 < 0 else 'teal')
    fish_crates(level, *plan.covers('Fish crates'))
    net_heap(level, *plan.covers('Nets'))
    oars_and_sails(level, *plan.covers('Oars and sails'))
    rope_drum(level, *plan.covers('Small boat'))


def lights(level):
    for sign in (1, -1):
        for x, y, degrees, colour in ((-18.9, -12.2, 0, 'pink'), (-15.0, -7.0, 180, 'lamp'), (-15.0, 7.6, 180, 'pink'),
                                      (-5.2, -10.6, 0, 'lamp'), (-2.3, -6.2, 180, 'pink'),
                                      (-8.2, -1.2, 90, 'lamp'), (-12.6, 1.2, -90, 'pink'), (0.6, -13.4, -90, 'lamp'), (14.2, -13.4, -90, 'pink'), (-10.6, -17.6, 90, 'lamp'),
                                      (5.4, -17.6, 90, 'pink')):
            lantern_post(level, sign * x, sign * y, 0, degrees + (180 if sign < 0 else 0), colour)
        for start, end in (((-15.0, -18, 4.0), (-12.0, -13, 3.9)), ((4.6, -18, 4.0), (6.6, -13, 3.9)), ((12.0, -18, 4.0), (14.0, -13, 3.9)),
                           ((-1.5, -18, 4.0), (0.5, -13, 3.9)),
                           ((-5.5, -11, 3.9), (-2, -11, 3.9))):
            lantern_string(level, [sign * start[0], sign * start[1], start[2]], [sign * end[0], sign * end[1], end[2]], 0.4, 1.4, 16)
        for x, y in ((-13.6, -7.0), (-13.6, 7.6), (-6.4, -10.4), (-1.4, -6.4), (-8.2, -2.4), (-12.6, 2.4)):
            glow_on_water(level, sign * x, sign * y, WATER)
        for x, y, plant in ((-18.9, -17.4, 'bush'), (18.9, -13.6, 'flower'), (-8.9, -13.5, 'flower'), (8.2, -13.5, 'bush')):
            pot(level, sign * x, sign * y, 0, 1.1, plant)


def skyline(level):
    """One tower at each end of both landings."""
    pagoda(level, -30, 15.5, 'tile4')
    pagoda(level, 30, -15.5, 'tile')
    drum_tower(level, 30, 15.5, 'tile7')
    drum_tower(level, -30, -15.5, 'roof', 'gold', 'teal')


def underfoot(level, plan):
    """Planks with gaps between them, each quarter's sign painted where one enters it, mats before the stalls, and petals that the wind has brought."""
    numbers = random.Random(5)
    for entry in plan.floors:
        boards(level, plan.floor(entry['name']), numbers)
    for x, y, degrees, quarter in ((0.0, -16.6, 0, SOUTH), (-13.2, -16.2, 0, SOUTH), (15.6, -15.0, 90, EAST), (0.0, 16.6, 180, NORTH), (13.2, 16.2, 180, NORTH),
                                   (-15.6, 15.0, -90, WEST), (-17.0, -7.4, 0, WEST), (-17.0, 7.2, 180, WEST), (17.0, 7.4, 180, EAST), (17.0, -7.2, 0, EAST)):
        picture(level, x, y, degrees, quarter.sign, 1.1, 'white', 'ochre', quarter.cloth)
    for x, y, degrees, long, wide, colours in (
            (-11.1, -15.2, 0, 2.6, 1.1, ('red', 'cream', 'yellow')), (11.1, 15.2, 0, 2.6, 1.1, ('blue', 'cream', 'yellow')),
            (5.4, -14.6, 90, 2.2, 1.1, ('teal', 'cream', 'red')), (-5.4, 14.6, 90, 2.2, 1.1, ('violet', 'cream', 'yellow')),
            (-3.6, -3.2, 0, 2.6, 1.3, ('red', 'cream', 'teal')), (3.6, 3.2, 0, 2.6, 1.3, ('blue', 'cream', 'red')),
            (-10.2, -0.6, 0, 2.8, 0.9, ('teal', 'cream', 'white')), (10.2, 0.6, 0, 2.8, 0.9, ('violet', 'cream', 'pink'))):
        rug(level, x, y, degrees, long, wide, colours)
    for sign in (1, -1):
        for x, y in ((-17.6, -15.2), (-7.6, -16.6), (7.4, -14.2), (17.6, -16.2), (-16.8, -9.8), (-3.6, -11.4), (-15.6, 3.6), (1.6, -14.0)):
            fallen(level, plan, sign * x, sign * y, 1.7, 9, ('pink', 'pink2', 'white'), numbers, 0.09)


# ---- far away --------------------------------------------------------------------------------
CARPS = (                         # azimuth and height as way() takes them, size, how they lean, where they swim, and the colour of their marks
    (196, 20, 21, 0.16, 1, '#e0435c'), (18, 20, 21, 0.12, -1, '#3f6fd0'))            # over the eaves, and below the scores: there most places show them whole


DUSK = (                          # what the sky shows at some heights in degrees, where the sun goes down and on the other side
    (0, '#ffd79a', '#f0b39c'), (9, '#ffb77c', '#d497a6'), (18, '#f58d78', '#a380b2'), (28, '#c76b92', '#6f69ab'), (42, '#7a539a', '#454c94'),
    (64, '#3f4187', '#2b3474'), (90, '#2c3371', '#252d68'))


def dusk(towards, west):
    """`west` is 1 where the sun goes down, and 0 on the other side."""
    height = math.degrees(math.asin(max(-1.0, min(1.0, towards.normalized().z))))
    for (low, *below), (high, *above) in zip(DUSK, DUSK[1:]):
        if height < high:
            share = max(0.0, (height - low) / (high - low))
            lit, far = (mix(hex_colour(a), hex_colour(b), share) for a, b in zip(below, above))
            return mix(far, lit, west)
    return hex_colour(DUSK[-1][1])


def backdrop(level):
    """The evening for which people come here. Its sky lies in layers, from gold to night, and over the end of each lane is one thing to remember: great
    carps of lit paper west and east, the moon over the snowy mountain in the north, and in the south all the lanterns that the market has let go."""
    numbers, air = level.random.__class__(9), level.atmosphere
    rock, snow = (hex_colour('#b98fb8'), hex_colour('#6c62a4')), (hex_colour('#fff0e4'), hex_colour('#a79bd2'))
    for azimuth, height, width, distance in ((88, 88, 74, 205), (170, 50, 48, 208)):
        peak(level, numbers, azimuth, distance, height, width, rock, snow, hex_colour('#ffdcae'))
    for start, distance, height, lit, dark, peaks in ((0, 150, 22, '#b48abb', '#7568ac', 12), (7, 104, 9, '#946f9f', '#5b5290', 14)):
        ridge(level, numbers, start, start + 360, distance, height, hex_colour(lit), hex_colour(dark), peaks=peaks, step=13, open_ends=False)
    level.tile('Backdrop', -220, 220, -220, 220, -1.4, hex_colour('#5f8fb6'))
    haze_over(level, 0.12)
    sunset, lights = Vector((*air.towards_sun[:2], 0)).normalized(), [way(azimuth, height) for azimuth, height, *_ in CARPS]

    def sky(towards):
        """With the glow of the carps: a disc round each would end somewhere."""
        west = towards.xy.normalized().dot(sunset.xy) if towards.xy.length > 0.01 else 0.0
        shown = dusk(towards, smoothstep(0.5 + 0.62 * west))
        for middle in lights:
            away = math.degrees(middle.angle(towards)) / 13
            shown = mix(shown, hex_colour('#e9d6ff'), 0.34 * math.exp(-away * away))
        return shown
    painted_sky(level, sky, columns=24)
    towards = Vector(air.towards_sun).normalized()
    patch(level, towards * FARTHEST, 62, 20, mix(sky(towards), hex_colour('#ffd9a2'), 0.62), sky)
    patch(level, towards * (FARTHEST * 0.99), 17, 24, hex_colour('#fff0cf'))
    full_moon(level, way(86, 36), 17, hex_colour('#fff4dc'), hex_colour('#e6d3d6'))
    stars(level, numbers, 34, hex_colour('#fff2e4'), sky, lambda towards: smoothstep(towards.z * 1.8 - 0.3), size=1.8)
    for azimuth, height, width, tall in ((206, 38, 70, 3.4), (62, 38, 84, 4.0), (318, 40, 90, 4.0)):
        behind = sky(way(azimuth, height))
        west = smoothstep(0.5 + 0.5 * way(azimuth, 0).dot(sunset))
        edge = mix(hex_colour('#e7b6c4'), hex_colour('#ffd9a0'), west)
        layer_cloud(level, numbers, azimuth, height, width, tall, mix(behind, hex_colour('#7d5a9c'), 0.55), mix(behind, edge, 0.80), sky, columns=9)
    for azimuth, height, width, backs in ((225, 18, 48, BANK), (160, 18, 36, TOWER), (120, 22, 42, BANK), (50, 17, 44, TOWER), (338, 20, 46, BANK), (298, 23, 32, BANK)):
        west, behind = smoothstep(0.5 + 0.5 * way(azimuth, 0).dot(sunset)), sky(way(azimuth, height))
        fair_cloud(level, numbers, azimuth, height, width, mix(behind, hex_colour('#7c5c9e'), 0.50), mix(hex_colour('#dcb4d2'), hex_colour('#ffcfa0'), west), backs)
    for azimuth, height, size, lean, facing, marks in CARPS:
        paper_carp(level, azimuth, height, size, lean, facing, hex_colour(marks))
    for i in range(15):                               # they rise in one long bend, and grow small
        share = i / 14
        azimuth, up = 262 + 17 * math.sin(4.4 * share) * (0.4 + share) + numbers.uniform(-2.4, 2.4), 13 + 37 * share ** 0.85 + numbers.uniform(-0.5, 0.5)
        sky_lantern(level, way(azimuth, up) * (257 + 0.5 * i), 5.6 - 4.0 * share, numbers, sky)


def paper_carp(level, azimuth, height, size, lean, facing, marks):
    """Lit from inside: brightest along its belly, with marks on its back. It is as pale as the moon: in the town's gold one would take it for a roof's."""
    bright, paper = hex_colour('#f6fdff'), hex_colour('#bfe4f2')

    def scales(along, up):
        shown = mix(paper, bright, smoothstep(0.75 - abs(up + 0.3)))
        return mix(shown, marks, 0.88) if up > 0.1 and int(along * 6 + 8) % 2 or along > 0.8 else shown
    carp(level, azimuth, height, size, scales, lambda out: mix(mix(marks, bright, 0.45), marks, min(1.0, max(0.0, out * 1.2 - 0.3))), lean, facing)


def sky_lantern(level, middle, size, numbers, sky):
    """Paper over a flame: wide above, bright below, in a halo. So far away that the sky behind it is the same from everywhere."""
    patch(level, middle * 1.01, size * 2.6, 6, mix(sky(middle.normalized()), hex_colour('#ffc07a'), 0.5), sky)
    side, up = across(middle)
    lean = numbers.uniform(-0.08, 0.08)
    rows = [(-1.0, 0.48, '#fff6cf'), (-0.45, 0.66, '#ffdf8f'), (0.45, 0.86, '#f9a552'), (1.0, 0.58, '#e2793f')]
    for (low, narrow, bright), (high, wide, dim) in zip(rows, rows[1:]):
        corners = [middle + side * (size * (x + lean * z)) + up * (size * z * 1.15)
                   for x, z in ((-narrow, low), (narrow, low), (wide, high), (-wide, high))]
        facing_middle(level, corners, [hex_colour(bright)] * 2 + [hex_colour(dim)] * 2)


def sounds(level):
    level.ambience = 'LevelPier'
    level.ambience_zones = [Zone('Building', (0, 0, 0), (12, 10, 4)), Zone('Birds', (-17, 0, 0), (5, 20, 4)),
                            Zone('Birds', (17, 0, 0), (5, 20, 4)),
                            Zone('RoomRadio', (3, -14.5, 0), (6, 5, 3)), Zone('RoomRadio', (-3, 14.5, 0), (6, 5, 3))]


def views(level):
    level.cover_view = View('cover', (4.3, 10.3, 2.2), (1.3, 0.0, 3.6), 64)
    level.views = [
        View('net pier', (-14.9, -10.6, 1.65), (-1.5, 1.0, 2.8), 62), View('tea house',
             (-5.2, -4.0, 1.65), (3, 2, 1.8), 72), View('net bridge', (-14.0, 0.2, 1.65), (0, 0, 2.4)),
        View('south landing', (18.6, -14.0, 1.65), (0, -16, 1.8)), View('lamp gate', (1.4, -16.8, 1.65),
             (-8, -13.8, 1.8)), View('lamp pier', (-3.8, -12.4, 1.65), (-3, 2, 2.2)),
        View('net shed', (-17.0, -4.0, 1.65), (-16, 4, 1.5), 70), View('boat steps', (17.5, 12.6, 1.65), (16.6, 2, 1.8))]
