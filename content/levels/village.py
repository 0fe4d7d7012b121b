"""The village: a mountain pass on a clear winter morning.

    y  27 ┌──────────────────────────────┐
          │ church lane     defenders    │   upper village, 2.4 m up
          │  A  church yard  lodge  east │
        5 ├─╥road╥steps╥lookout stairs╥──┤   houses hold the slope
          │ ║   inn     well │ barn: B   │   lower village
      -13 │ ║  chimney alley │  lumber   │
          │ sledge lane          lane    │
      -35 └ lift: attackers ─ ski lane ──┘
         x -24                          24

The ground plan is plans/village.json.
"""
import math
import random

from mathutils import Matrix, Vector

from kit import hex_colour

from levels.parts.blocks import build_house, build_over, plain_inner_wall, plots, roofed_plots
from levels.parts.chalets import barn, chalet_front, chapel, chimney, snow_roof
from levels.parts.covers import barrels, crate_stack, roofed_stall, upturned_table
from levels.parts.finds import hang, hang_along
from levels.parts.floors import footprints, picture, rug
from levels.parts.hills import firs, horn, ridge
from levels.parts.painters.mountain import BARN, PIECES, SITES
from levels.parts.plants import fir_tree
from levels.parts.props import bench, bunting, lamp_post, lantern, site_mark
from levels.parts.sky import BANK, TOWER, fair_cloud, haze_over, ropeway, way
from levels.parts.terrain import Paths, field, slope, stairs
from levels.parts.walls import doorway, placed
from levels.parts.winter import (HANGER, cable, drift, fence, firewood, gondola, hay_stack, ledges, lift_mast, log_stack, skis, sledge, snow_bricks, snow_heap, snowman,
                                 stone_wall, well)
from levels.plan import Box, Plan
from levels.scene import HOUSES, Atmosphere, Level, View, Zone

PALETTE = dict(
    snow='#eef2f6', field='#d5dde7', path='#bdb6b3', path2='#aea8a7', rock='#aaa9a9', timber='#a9713f', dark='#5a3a28', plank='#c99562',
    barn='#a8433a', white='#e9e4da', cream='#e6cf9f', stone='#aeb2b8', stone2='#8d929b', stone3='#eef2f6', red='#b8402f',
    green='#3f7a5a', blue='#2f6388', teal='#2f8585', mustard='#cf9436', ochre='#c98a45', umber='#8b5a3a', glass='#f4bd4f', glass2='#ffdc8a',
    night='#2c3946', iron='#39434a', yellow='#f2bd45', orange='#e8853a', boards='#cfd9dc', lining='#e6d6b4', hay='#eec866', bale='#f5c878', straws='#ffe09a', straw='#e6d9b8', post='#dcc198', bark='#9c7450',
    cut='#e0b884',
    plaster='#e8dfd2', butter='#e4cf9f', sage='#c6d4b2', ice2='#bfd2dd', wood='#a87440', wood2='#7d5233', wood3='#bd8a54', leaf='#3f7058', leaf2='#4d8064', leaf3='#2f5a4a', ice='#a9dcea',
    spire='#3f7f95', crate='#c9ccca', crate2='#6f8296',
    terra='#b8402f', pink='#d0503f', pink2='#e2705a', bloom='#d0503f', bloom2='#e2705a', brick='#a98d84')

UPPER = 2.4
RED_BARN = Box(6.0, 17.4, -8.0, 0.2)
CABIN = 1.4                                          # size of the lift's cabins: seen from below, they are the largest things over the roofs
SUMMIT = Vector((62.0, 186.0, 66.0))                 # where the lift ends, in the flank of a mountain
FRONTS = (('timber', 'green', 'butter'), ('barn', 'white', 'plaster'), ('umber', 'teal', 'ice2'),             # boards, shutters, plaster below
          ('ochre', 'blue', 'sage'), ('timber', 'blue', 'plaster'), ('teal', 'white', 'butter'), ('umber', 'green', 'sage'))


def build():
    air = Atmosphere(
        towards_sun=(0.50, -0.52, 0.72), sun=(1.58, 1.21, 0.89), ambient_tint=(0.84, 0.92, 1.17), character_sky=(0.60, 0.72, 0.98),
        character_ground=(0.56, 0.56, 0.62), fog=(0.92, 0.84, 0.80), fog_start=22.0, fog_density=0.004, backdrop_haze=0.0,
        sky_middle=(0.56, 0.80, 0.96), sky_top=(0.17, 0.43, 0.80), sun_glow=(0.34, 0.20, 0.06), baked_sun=(1.0, 0.86, 0.70),
        baked_sky=(0.58, 0.76, 1.0), sky_strength=1.25, lamps=(1.0, 0.85, 0.64))
    level = Level('village', 'Frostwick', air, PALETTE, 5, {**PIECES, **BARN, **SITES}, lit=('glass', 'glass2'), paint=('blue', 'green', 'teal'), bare=('rock',),
                  street=lambda x, y: PIECES)
    level.layer('Ground', 1.3, is_whole=True)
    for name, detail in (('Marks', 1.0), ('Walk', 0.9), *HOUSES, ('Props', 1.0), ('Barn', 1.0)):
        level.layer(name, detail)
    level.layer('Foliage', 0.42, flatness=0.35)
    level.layer('Round', 0.9, flatness=0.2)
    plan = Plan('village')
    plan.mark(level)
    level.cell_edges = ([-12, 0, 12], [-20, -8, 3, 14])
    snow_fields(level, plan)
    slopes(level, plan)
    houses(level, plan)
    church_yard(level, plan)
    red_barn(level, plan)
    cover(level, plan)
    decoration(level, plan)
    underfoot(level, plan)
    lift(level)
    woods(level)
    backdrop(level)
    sounds(level)
    views(level)
    return level


# ---- ground -------------------------------------------------------------------
PATHS = Paths((((-18, -32), (-7, -31.5), (-7, -22), (-22, -22), (-22, -14.5), (-18, -14), (-18, -6.5), (-22, -6), (-22, 14), (-10, 18),
                (-10, 21), (14, 23)),
               ((-7, -32.5), (2, -32.5), (2, -18), (-10, -18), (-10, -9.5), (-3, -9), (2, -3), (2, 14), (7, 18), (8, 23)),
               ((2, -32.5), (13, -32.5), (13, -19), (19, -19), (19, -10), (22, -4), (22, 7), (18, 8), (17.8, 22)),
               ((-22, 8), (2, 9.5)), ((-14, -1), (-14, 6)), ((19, -10), (14.5, -9), (14.5, -5)), ((2, -2), (7, -2))), uneven=0.09)


def snow_fields(level, plan):
    def snow(centre):
        return PATHS.colour(level, centre, 'field', 'path', 'path2')

    def lies_at(height):
        """Whether a tile is seen: somebody stands on it, at this height."""
        def is_wanted(x0, x1, y0, y1):
            entries = [plan.floor_at(x, y) for x in (x0 + 0.1, (x0 + x1) / 2, x1 - 0.1) for y in (y0 + 0.1, (y0 + y1) / 2, y1 - 0.1)]
            return any(entry and height in entry['height'] for entry in entries)
        return is_wanted
    field(level, -24, 24, -35, 1, 0, snow, wanted=lies_at(0))
    field(level, -24, 24, 5, 27, UPPER, snow, wanted=lies_at(UPPER))
    field(level, -6, -0.5, 1, 5, UPPER, snow)
    level.ground(-24, 24, -35, 5)
    level.ground(-24, 24, 5, 27, UPPER, thickness=UPPER + 2)
    level.ground(-6, -0.5, 1, 5, UPPER, thickness=UPPER + 2)
    slope(level, -24, -20, -5, 5, 0, UPPER, snow)


def slopes(level, plan):
    """Stairs between the two heights, and the lookout's front."""
    for name in ('Stairs', 'East stairs', 'Cellar steps'):
        place, steps = plan.floor(name), 12
        foot = min(place.y0, place.y1 - 4.6)                              # no steeper than people climb in a run
        stairs(level, place.x0, place.x1, place.y1, UPPER, 'rock', 'path', edge=0.35, snowy=True, steps=steps, run=(place.y1 - foot) / steps)
    # The east stairs begin before the house's foot ends: this leads round its corner, where players who came down stopped.
    corner = plan.floor('East stairs')
    level.fence_round([(corner.x1 - 0.07, corner.y0), (corner.x1 + 0.05, corner.y0), (corner.x1 + 0.05, corner.y0 + 0.7)], 0, UPPER)
    stone_wall(level, -6, -0.5, 1.0, 1.3, 0, UPPER + 0.1, 0.1)
    rail, = plan.covers('Fence')
    fence(level, (rail.x0 + 0.1, 1.14), (rail.x1 - 0.1, 1.14), UPPER)
    level.lamps.append(((-14.0, 2.5, 4.6), 40))                           # it is dark between the cellar's walls
    for entry in plan.data['walls']:
        x0, x1, y0, y1 = entry['area']
        stone_wall(level, x0, x1, y0, y1, 0, entry['height'], 0.2)
        level.fence(x0, x1, y0, y1, entry['height'], entry['height'] + 6)
        level.occluder(x0 + 0.05, x1 - 0.05, y0 + 0.05, y1 - 0.05, 0, entry['height'])


# ---- houses ---------------------------------------------------------------------
class MountainVillage:
    """Plaster below, timber above, thick snow on the roofs."""
    surface = 'Wood'

    def colour(self, level, plot):
        return FRONTS[plot.number * 3 % len(FRONTS)][0]

    def front(self, level, place, width, height, plot):
        colour, shutters, plaster = FRONTS[plot.number * 3 % len(FRONTS)]
        numbers = level.random.__class__(plot.number * 17 + int(width * 10))
        bays = int((width - 0.5) / 2.7)
        doors = (numbers.randrange(bays),) if plot.has_doors and bays > 0 and width > 2.6 and numbers.random() < 0.55 else ()
        before = place @ Vector((width / 2, -1, 0))
        is_sheltered = RED_BARN.holds(before.x, before.y)                 # one sees that balcony's rail from within the barn, under its roof
        chalet_front(level, place, width, height, colour, shutters, doors, balcony=width > 5 and height > 5.2 and numbers.random() < 0.4,
                     numbers=level.random.__class__(plot.number), plaster=plaster, rail='dark' if is_sheltered else 'snow')

    def pierced_front(self, level, place, width, height, plot, holes):
        colour, shutters, plaster = FRONTS[plot.number * 3 % len(FRONTS)]
        chalet_front(level, place, width, height, colour, shutters, holes=holes or (doorway(width / 2, width - 0.3, 2.6, 0),),
                     numbers=level.random.__class__(plot.number), plaster=plaster)

    def inner_wall(self, level, place, width, plot):
        plain_inner_wall(level, place, width, 'lining', 'rock')
        hang_along(level, place, width, 'lining')

    def foundation(self, level, place, width, height):
        level.panel('Masonry', 0, width, 0, 0, height, 'rock', place)
        ledges(level, 'Houses', place, width, height)
        level.solid_block('Concrete', 0, width, 0, 0.3, 0, height, place)

    def roof(self, level, box, plot, seen):
        width, depth = box.size
        snow_roof(level, box.x0, box.x1, box.y0, box.y1, plot.height, 'x' if width >= depth else 'y', 0.62 if min(width, depth) < 7 else 0.48,
                  self.colour(level, plot))
        if min(width, depth) > 4 and plot.number % 2:
            chimney(level, box.x0 + width * 0.3, box.y0 + depth * 0.4, plot.height, min(width, depth) * 0.25)


def houses(level, plan):
    style = MountainVillage()
    for plot in plots(level, plan, heights=(4.3, 5.3)):
        build_house(level, plan, plot, style)

    # From the west road one sees through the house on the slope, which has no lower back wall.
    level.occluders = [o for o in level.occluders if not (o[0] < 12.5 < o[1] and o[2] < 4 < o[3])]
    for name, plot in roofed_plots(plan):
        build_over(level, plan, plot, style, ceiling=2.8, watts=110 if name == 'Inn' else 0 if 'door' in name else 45)
    snow_roof(level, -16, -6, -8.5, -1, 5.0, 'x', 0.45, 'ochre')           # the inn, over all its pieces


def church_yard(level, plan):
    chapel(level, plan.floor('Church yard').__class__(-19, -11.5, 9.5, 15.5, UPPER))
    site_mark(level, -21.3, 7.6, UPPER + 0.012, 'A', 1.25)
    hang(level, placed(-6, 5, UPPER, 90), 4.5, 3.75, 'A', 0.9, 'ochre')                     # over the arch, seen from all of the lodge square
    hang(level, placed(-6, 5, UPPER, 90), 1.5, 1.84, 'poster', 0.92, 'butter')
    walls = [*plan.covers('Porch'), *plan.covers('Road gatepost')]
    for box in walls:
        stone_wall(level, box.x0, box.x1, box.y0, box.y1, box.z, box.height, 0.12)
        level.fence(box.x0, box.x1, box.y0, box.y1, box.z + box.height, box.z + 7)
    porch = placed(-14.0, 6.0, UPPER + 2.4)                               # a little roof over the cellar steps
    for side in (0, math.pi):
        slope_ = porch @ Matrix.Rotation(side, 4, 'Z')
        level.quad('Roofs', (-1.7, -1.25, 0.06), (1.7, -1.25, 0.06), (1.7, 0, 0.85), (-1.7, 0, 0.85), 'snow', slope_)
        level.quad('Roofs', (-1.7, 0, 0.7), (1.7, 0, 0.7), (1.7, -1.25, -0.08), (-1.7, -1.25, -0.08), 'dark', slope_)
        level.quad('Roofs', (-1.7, -1.25, -0.08), (1.7, -1.25, -0.08), (1.7, -1.25, 0.06), (-1.7, -1.25, 0.06), 'snow', slope_)
        for x, order in ((1.7, 1), (-1.7, -1)):
            end = [Vector(p) for p in ((x, -1.25, -0.08), (x, 0, 0.7), (x, 0, 0.85), (x, -1.25, 0.06))]
            level.add('Roofs', (end[::order], [(0, 1, 2, 3)]), 'snow', slope_)
    level.fence(-15.7, -12.3, 4.8, 7.3, UPPER + 2.4, UPPER + 7)


def red_barn(level, plan):
    gates = {0: [doorway(8.5, 2.0, 2.7, 0)], 1: [doorway(5.82, 2.2, 2.7, 0)], 2: [], 3: [doorway(1.92, 2.4, 2.7, 0)]}
    tools = {0: [(5.1, 1.22, 'forks'), (7.4, 1.30, 'shelf'), (9.8, 2.86, 'B')], 1: [(4.4, 1.28, 'blanket')],
             2: [(1.6, 1.26, 'wheel'), (5.3, 1.28, 'harness'), (7.5, 1.30, 'shelf'), (7.5, 2.90, 'B'), (9.7, 1.24, 'saw')],
             3: [(1.3, 1.26, 'harness'), (3.3, 1.24, 'saw')]}
    area = RED_BARN.x0, RED_BARN.x1, RED_BARN.y0, RED_BARN.y1
    barn(level, *area, gates, tools)
    level.fence(*area, 4.4, 10)
    for box in (*plan.covers('Hay wall'), *plan.covers('Hay bales')):
        hay_stack(level, box)
    for x in (8.0, 11.0, 14.9):
        lantern(level, x, -3.9, 3.1, 3.0, watts=120)                      # from the ridge
    lantern(level, 9.5, -6.9, 3.1, 1.2, watts=40)                         # or the way round the hay would have only the light that hay throws back
    level.loose_ground.append(('Wood', (9.0, 17.2, 0.2, 1.0, -1.0, 2.6)))         # no bomb falls between the barn and the houses
    wall, = plan.covers('Wall by the barn')
    stone_wall(level, wall.x0, wall.x1, wall.y0, wall.y1, 0, wall.height, 0.15)
    site_mark(level, 12.2, -5.8, 0.04, 'B', 1.3)


# ---- cover ------------------------------------------------------------------------
def cover(level, plan):
    well(level, 0, -6)
    level.fence(-1.3, 1.3, -7.2, -4.8, 0, 0.95)
    for name in ('Log pile', 'Log wall'):
        for box in plan.covers(name):
            if box.middle == (20.2, -4.3):                                # a cabin of the lift, taken down for repair
                gondola(level, *box.middle, 0, 90, 'teal')
                level.solid_block('Metal', box.x0, box.x1, box.y0, box.y1, 0, box.height)
            else:
                log_stack(level, box)
    for box in plan.covers('Snow wall'):
        snow_bricks(level, box)
    for box in plan.covers('Crates'):
        crate_stack(level, box)
        snow_heap(level, Matrix.Translation((0, 0, box.z + box.height)), box.x0 + 0.02, box.x1 - 0.02, box.y0 + 0.02, box.y1 - 0.02, 0.13)
    for box in plan.covers('Barrels'):
        barrels(level, box, ('green', 'teal', 'blue'))
    for box, colour, facing in zip(plan.covers('Stall'), ('blue', 'teal', 'green'), (0, 180, 90)):
        roofed_stall(level, box, colour, ('hay', 'leaf', 'white'), facing, 'bell')
    for box in plan.covers('Sledge'):
        (x, y), (width, depth) = box.middle, box.size
        sledge(level, x, y, box.z, 0 if width >= depth else 90)
    for box in plan.covers('Snowman'):
        snowman(level, *box.middle, box.z, -60)
    upturned_table(level, *plan.covers('Tables'))


def decoration(level, plan):
    # Close to the walls: nobody gets caught between.
    for x, y, z in ((-9.0, -30.4, 0), (-5.0, -34.4, 0), (14.9, -30.0, 0), (-23.3, -23.9, 0), (-16.1, -13.1, 0), (-16.1, -5.1, 0),
                    (-8.0, -16.6, 0), (5.4, -11.9, 0), (4.4, 0.9, 0), (23.9, -13.5, 0), (18.0, 0.9, 0), (-9.1, 5.1, UPPER),
                    (-23.9, 18.9, UPPER), (8.9, 5.1, UPPER), (5.0, 22.9, UPPER), (16.1, 19.4, UPPER), (23.9, 26.9, UPPER),
                    (16.1, 5.1, UPPER)):
        lamp_post(level, x, y, z)
        level.lamps.append(((x, y, z + 3.0), 26))
    for x, y, z, degrees in ((-18.4, 18.6, UPPER, 180), (12.6, -12.62, 0, 180), (3.0, -34.1, 0, 0)):
        firewood(level, x, y, z, degrees)
    for x, y, z, degrees, colour in ((-8.2, -34.9, 0, 180, 'red'), (22.0, -17.4, 0, 180, 'teal'), (23.9, -16.0, 0, -90, 'red'),
                                     (23.9, -14.6, 0, -90, 'mustard'),
                                     (8.6, 26.9, UPPER, 0, 'blue'), (-23.9, -14.6, 0, 90, 'mustard')):
        skis(level, x, y, z, degrees, colour)
    bench(level, -3.2, 4.6, 0, z=UPPER)
    bench(level, 20.6, 26.4, 0, z=UPPER)
    for start, end, sag in (((-6, -9.1, 4.7), (5.5, -11.3, 4.5), 0.8), ((-6, -1, 5.4), (5.6, -3.3, 3.63), 0.9), ((-6, 14, 6.6), (9, 9, 6.8), 0.9),
                            ((-20, -34.9, 4.6), (-9, -29, 4.4), 0.7), ((0.5, -24, 4.2),
                             (3.5, -25, 4.2), 0.3), ((11.5, -27, 4.2), (15, -26, 4.2), 0.3),
                            ((-9, 12, 6.6), (-11.5, 14, 6.8), 0.2)):
        bunting(level, start, end, sag, ('red', 'white', 'mustard', 'white'))
    drifts(level)


def underfoot(level, plan):
    """Footprints in the snow, and pictures of stones where ways meet."""
    numbers = random.Random(7)
    footprints(level, plan, PATHS.lines, 0.82, numbers, share=0.3)
    for x, y, degrees, figure, radius, field in (
            (-3.4, -9.4, 0, 'flake', 1.15, 'blue'), (-13.0, -31.8, 0, 'heart', 1.3, 'red'), (4.4, -32.4, 90, 'fir', 1.1, 'teal'), (20.4, -9.2, 0, 'bell', 1.2, 'red'),
            (-18.2, -14.4, 90, 'fir', 1.0, 'blue'), (2.0, 12.8, 0, 'heart', 1.3, 'red'), (-13.8, 17.4, 0, 'bell', 1.2, 'blue'), (14.0, 23.4, 90, 'flake', 1.3, 'red'),
            (18.6, -19.2, 90, 'heart', 1.0, 'teal'), (-3.2, 21.4, 90, 'fir', 1.1, 'blue')):
        picture(level, x, y, degrees, figure, radius, 'stone3', 'mustard', field, plan.height_at(x, y))
    for x, y, degrees, colours in ((-12.6, -2.2, 0, ('red', 'cream', 'mustard')), (-9.2, -5.6, 90, ('blue', 'cream', 'red'))):
        rug(level, x, y, degrees, 2.3, 1.2, colours)


def drifts(level):
    """Snow gathers along walls."""
    for x0, x1, y, z in ((-20, -9, -34.7, 0), (-5, 11, -34.3, 0), (-23, -9, -23.8, 0), (-10, 0, -16.7, 0), (-5, 3, -11.8, 0),
                         (7, 17, -12.8, 0),
                         (13, 23, -20.8, 0), (-22, -13, 18.8, UPPER), (-5, 8, 15.8, UPPER), (-11, 5, 22.8, UPPER), (8, 23, 26.8, UPPER)):
        count = int((x1 - x0) / 2.6)
        for i in range(count):
            drift(level, x0 + (i + level.random.uniform(0.2, 0.8)) * (x1 - x0) / count, y, z, level.random.uniform(0.6, 1.0),
                  level.random.uniform(0.14, 0.24), 1.5)
    for x, y0, y1, z in ((-23.8, -23, -13, 0), (-23.8, 6, 18, UPPER), (23.8, -12, 0, 0), (23.8, 21, 26, UPPER), (14.8, -30, -22, 0)):
        count = int((y1 - y0) / 2.6)
        for i in range(count):
            drift(level, x, y0 + (i + level.random.uniform(0.2, 0.8)) * (y1 - y0) / count, z, level.random.uniform(0.6, 1.0),
                  level.random.uniform(0.14, 0.24), 1.5, 90)


def lift(level):
    """The cable from the valley station, where the attackers arrive, over the village."""
    start, end = Vector((-13.0, -38.0, 13.0)), Vector((14.0, 44, 25.0))
    for side in (0, 2.6):
        beside = Vector((side, 0, 0))
        cable(level, start + beside, end + beside, 1.2)
        cable(level, start + beside, start + beside + Vector((-5, -16, -10)), 0.2, parts=2)              # down to the valley, behind the roofs
        far_cable(level, end + beside, SUMMIT + beside * 0.4)
    for place, foot in ((start, 4.0), (end, UPPER)):
        lift_mast(level, place.x + 1.3, place.y, foot, place.z, 2.6)
    for share, side, colour in ((0.10, 2.6, 'red'), (0.36, 0, 'teal'), (0.58, 2.6, 'mustard'), (0.84, 0, 'red')):
        place = start.lerp(end, share) + Vector((side, 0, -HANGER * CABIN - 1.2 * 4 * share * (1 - share)))
        gondola(level, place.x, place.y, place.z, -72, colour, CABIN)


def far_cable(level, start, end):
    """Goes on up to the rocks, where it is too far away to be lit."""
    aside = (end - start).cross(Vector((0, 0, 1))).normalized()
    for wide in (aside, Vector((0, 0, 1))):
        near, far = wide * 0.03, wide * 0.12
        for order in (1, -1):
            level.quad('Backdrop', *[start - near, start + near, end + far, end - far][::order], 'night')


def woods(level):
    """Firs behind the houses, tall enough to show over the roofs."""
    edge = [(side * (31.5 + (i % 3) * 1.8), -37 + i * 4.6) for i in range(16) for side in (-1, 1)]
    edge += [(-24 + i * 4.4, 34.5 + (i % 3) * 1.8) for i in range(12)] + [(-22 + i * 4.6, -41.5 - (i % 2) * 1.8) for i in range(10)]
    for x, y in edge:
        fir_tree(level, x, y, (UPPER if y > 5 else 0) - 0.2, level.random.uniform(9.0, 13.0), level.random.uniform(1.9, 2.6), 'snow', sides=5)


# ---- far away ----------------------------------------------------------------------
def backdrop(level):
    """Snowy peaks over dark woods, rosy where the sun strikes them, and clouds that hang between them."""
    numbers = level.random.__class__(8)
    rock, snow = (hex_colour('#8b7a92'), hex_colour('#465a94')), (hex_colour('#ffe2c6'), hex_colour('#7894d8'))
    for azimuth, height, width in ((56, 112, 62), (97, 100, 58), (139, 114, 62), (182, 98, 60), (224, 112, 62), (263, 100, 58), (303, 114, 62), (342, 102, 60), (18, 98, 56)):
        horn(level, numbers, azimuth, 228, height, width, rock, snow)
    haze_over(level, 0.16)
    for azimuth, distance, height, width in ((76, 205, 132, 46), (118, 212, 108, 42), (36, 214, 98, 42), (160, 208, 120, 44), (204, 212, 98, 42), (243, 206, 122, 44),
                                             (284, 212, 104, 42), (322, 206, 124, 44), (0, 212, 108, 42)):
        horn(level, numbers, azimuth, distance, height, width, rock, snow)
    haze_over(level, 0.10)
    for start, distance, height, peaks, size, apart in ((0, 150, 60, 13, 15.0, 2.9), (5, 116, 32, 15, 12.0, 2.2)):
        on_slope = ridge(level, numbers, start, start + 360, distance, height, hex_colour('#e6ebf4'), hex_colour('#7f9ccb'), peaks=peaks, step=6, open_ends=False)
        firs(level, numbers, on_slope, start, start + 360, apart, size, hex_colour('#4a8075'), hex_colour('#24495a'), hex_colour('#dfe9f2'))
        haze_over(level, 0.05)
    dim, bright = hex_colour('#9fb6e6'), hex_colour('#fffaf4')
    for azimuth, height, width, backs in ((186, 17, 44, TOWER), (354, 17, 44, TOWER), (94, 18, 44, TOWER), (268, 18, 44, TOWER),               # at the ends of the lanes
                                          (48, 27, 31, BANK), (140, 26, 34, BANK), (228, 27, 30, BANK), (312, 26, 33, BANK)):
        fair_cloud(level, numbers, azimuth, height, width, dim, bright, backs)
    for end, colours in ((way(-8, 25) * 150, ('#e8b13c', '#e8b13c', '#e8b13c')), (way(188, 25) * 150, ('#2f8f96', '#2f8f96', '#2f8f96'))):
        ropeway(level, SUMMIT * 0.72, end, 7.0, colours, (0.34, 0.62, 0.9))


# ---- what is heard, and pictures --------------------------------------------------------
def sounds(level):
    level.ambience = 'LevelWinter'
    level.ambience_zones = [Zone('Birds', (-16, 12, UPPER), (16, 14, 4)), Zone('Building', (11.7, -3.9, 0), (11, 8, 4)),
                            Zone('Clock', (-11, 16.5, UPPER), (10, 5, 4)), Zone('RoomRadio', (-11.2, -4.0, 0), (8, 6, 3)),
                            Zone('Pigeon', (0, -6, 0), (11, 12, 4))]


def views(level):
    level.cover_view = View('cover', (3.2, -11.5, 2.6), (-4.4, 4, 3.4), 64)
    level.views = [
        View('well', (3.2, -11.5, 1.65), (-4.4, 4, 3.0)), View('from the lookout', (-3.0, 2.0, 4.05), (1.6, -9, 0.8), 64),
        View('site A', (-22.9, 5.4, 4.05), (-12, 10, 4.0), 66), View('site B', (16.4, -1.0, 1.65), (9.0, -7.0, 1.6), 68),
        View('road', (-22.2, -7.4, 1.65), (-21.6, 8, 3.6)), View('lodge square', (8.2, 6.0, 4.05), (-6, 14, 4.0)),
        View('lift station', (-7.0, -29.8, 1.65), (-19, -33.8, 2.4)), View('lumber yard', (23.0, -20.2, 1.65), (13.0, -18.6, 2.0))]
