"""The observatory: a desert town when the lamps are lit.

    y  31 ┌──────────────────────────────┐
          │  upper town: defenders       │
          ├ramp┐   moon alley   scribes  │
          │bastion, 2.4 m        lane    │
       14 ├─stairs──┐  ╥  ┌─────╥────────┤
          │ A: pool │ dome│  B: bazaar   │
          │ garden  ╡globe╞  scale house │
       -5 ├─╥──╥────┘     └────╥──╥──────┤
          │palm cistern  tile  carpets   │
          │ lane         bend   potters  │
      -35 └─ caravan street: attackers ──┘
         x -24                          24

The ground plan is plans/observatory.json.
"""
import math
import random
from dataclasses import dataclass, replace

from mathutils import Matrix, Vector

from kit import cylinder, hex_colour, icosphere, lathe, mix, shade, smoothstep, turn

from levels.parts.blocks import build_house, build_over, plots, roofed_plots
from levels.parts.covers import barrels, crate_stack, hut, roofed_stall, shelf
from levels.parts.desert import (LOW, brazier, canopy, carpet, carpet_rolls, clay_front, dome, flat_roof, jar, jars, loom, palm, pool, sacks,
                                 trough_palm,
                                 wagon, wing_wall)
from levels.parts.emblems import passage_wall, star, tiles
from levels.parts.facades import ON_WALL, corner_post, painted_foot, pilaster
from levels.parts.floors import drifts, fallen, flagstones, picture, rug
from levels.parts.hills import houses, ridge
from levels.parts.landmarks import stepped_tower, windmill
from levels.parts.painters.desert import ARCHER, ARCHER_LINES, PIECES, second_coat
from levels.parts.plants import pot
from levels.parts.props import cart, lantern, planter, site_mark
from levels.parts.sky import constellation, haze_over, layer_cloud, milky_way, moon, painted_sky, planet, stars, way
from levels.parts.terrain import Paths, add_grid, field, stairs
from levels.parts.walls import Opening, doorway, frame, placed, wall
from levels.parts.wares import spices
from levels.plan import Plan
from levels.scene import HOUSES, Atmosphere, Level, View, Zone, shines, turned

PALETTE = dict(
    sand='#e3bf8c', paver='#c9a27a', paver2='#bd946c', sandstone='#dcb384', clay='#c98a5c',
    plaster='#efdcbc',
    ochre='#d8a056', rose='#cb7c62',
    mint='#8cc4ae', sky='#6f93c4', turquoise='#2f9c98', blue='#2f5f8f', night='#27305a', brass='#e0a63c', glass='#f7bb58', glass2='#ffdf94',
    red='#b63c38', mustard='#dd9f3a', purple='#74508a', teal='#2f8c88', green='#5f8f57', white='#efdcbc', cream='#ecd2a2', peach='#e0a27c',
    stone='#c9a27a', stone2='#a89684', stone3='#e3c8a0', brick='#d3ab86', crate='#d6c8ae', crate2='#5f8794', terra='#b85c3c', terra2='#a84f34', wood='#a06c3c', wood2='#74492c', wood3='#b98450',
    bark='#8f6844', leaf='#6f9440', leaf2='#88a94a', leaf3='#4f7a3a', pink='#cf4a6c', pink2='#e8788c', bloom='#cf4a6c', bloom2='#e8788c', orange='#ef8f34', yellow='#f2bd45',
    iron='#3b3a46', slate='#7f9fae', mist='#bfd3d6', silver='#dfe9e8', water='#38a8b4', glow='#ffd27a')

HEIGHT = 2.4                                            # of the bastion
NARROW = 2.0                                            # metres: a strip of strong colour in a corner looks like a forgotten pane of glass
HALL = (-6.5, 6.5, -6.5, 6.5)


@dataclass(frozen=True)
class Quarter:
    """A part of the town with colours of its own, so that everybody knows where they are. Ground floors are pale and cool: attackers wear what
    clay and brick look like."""
    uppers: tuple                 # of neighbours in turn
    pale: str                     # of ground floors
    trim: str
    cell: str                     # of the tiles on their feet, see emblems.py
    street: tuple                 # what hangs on walls, see painters/desert.py


CARAVANS = Quarter(('ochre', 'clay'), '#f0e0c6', 'blue', 'dune', ('camel', 'rug', 'shelf', 'adobe', 'archer', 'lattice', 'lamp'))
PALMS = Quarter(('mint', 'plaster'), '#e8ead2', 'turquoise', 'leaf', ('palm', 'camel', 'comet', 'sundial', 'adobe', 'lattice', 'lamp'))
POTTERS = Quarter(('rose', 'ochre'), '#f2dccb', 'purple', 'scale', ('shelf', 'rug', 'adobe', 'palm', 'moons', 'lattice', 'lamp'))
STARS = Quarter(('sky', 'plaster'), '#cfdff0', 'night', 'tile', ('chart', 'moons', 'telescope', 'astrolabe', 'archer', 'comet', 'orbits', 'eclipse', 'adobe', 'lamp'))
SCRIBES = Quarter(('plaster', 'peach'), '#f0e6d6', 'green', 'bar', ('sundial', 'astrolabe', 'adobe', 'archer', 'rug', 'camel', 'lattice', 'lamp'))


def quarter_at(x, y):
    if y < -24.4:
        return CARAVANS
    if -9 < x < 12 and y < 21:
        return STARS
    return SCRIBES if y > 14 else PALMS if x < 0 else POTTERS


# What hangs over the ends of lanes: x, y, height, where its wall looks to, figure, field
SIGNS = ((-24, -26.2, 3.75, 90, 'sun', 'blue'), (-22.2, -14.5, 3.75, 0, 'palm', 'turquoise'),
         (-22.2, -28, 3.75, 180, 'comet', 'red'), (22.2, -14.5, 3.75, 0, 'jar', 'red'), (22.2, -28, 3.75, 180, 'star', 'turquoise'),
         (10.5, -15, 3.75, 0, 'star', 'night'), (10.5, -28, 3.75, 180, 'jar', 'purple'), (-8.5, -16.5, 3.75, 90, 'comet', 'purple'),
         (12, -16.5, 3.75, -90, 'sun', 'red'), (0.5, 21, 3.75, 0, 'moon', 'night'), (9, 19.5, 3.75, -90, 'planet', 'turquoise'),
         (7.5, 18, 3.75, 180, 'palm', 'red'), (16.8, 14, 3.75, 180, 'comet', 'purple'),
         (16.8, 31, 3.75, 0, 'sun', 'turquoise'), (-15, 29.2, 3.75, 90, 'star', 'red'), (18.5, 29.2, 3.75, -90, 'moon', 'blue'))
PATHS = Paths((((0, -33), (-2.5, -29), (-2.5, -26), (-22, -26), (-22, -16), (-16, -15), (-16.5, -9.5), (-21, -9), (-21, 4), (-20, 12)),
               ((2.5, -33), (2.5, -26), (22, -26), (22, -16), (18.7, -15), (18.7, -2), (21, 3), (22, 12), (17, 16), (17, 29), (0, 29.5)),
               ((10.5, -26), (10.5, -16.5), (-7, -16.5), (-7, -9.5), (8, -9.5),
                (13, -10), (13, -3)), ((-7, -9.5), (-12, -10), (-12.5, -4), (-18, -2)),
               ((2.7, -9), (-2.7, 9), (0.5, 12), (0.5, 19.5), (7.5, 19.5), (7.5, 29)), ((-6, 2.7), (-21, 3)), ((6, -2.7), (21, -2)),
               ((0, 29.5), (-13, 29.5))))


def build():
    air = Atmosphere(
        towards_sun=(-0.60, -0.46, 0.84), sun=(2.50, 1.50, 0.84), ambient_tint=(1.00, 0.90, 1.12), character_sky=(0.66, 0.56, 0.82),
        character_ground=(0.56, 0.38, 0.28), fog=(0.93, 0.60, 0.42), fog_start=28.0, fog_density=0.0035, backdrop_haze=0.0,
        sky_middle=(0.80, 0.56, 0.60), sky_top=(0.25, 0.26, 0.52), sun_glow=(0.30, 0.16, 0.04), baked_sun=(1.0, 0.72, 0.48),
        baked_sky=(0.86, 0.74, 0.94), sky_strength=1.35, lamps=(1.0, 0.79, 0.54))
    level = Level('observatory', 'Starwell', air, PALETTE, 21, PIECES, lit=('glass', 'glass2'), paint=('turquoise', 'blue', 'purple'),
                  street=lambda x, y: quarter_at(x, y).street, quoins='stone3',
                  second_coat=lambda wall, x, y, *limits: second_coat(wall, level.colour(quarter_at(x, y).trim), *limits))
    level.layer('Ground', 1.3, is_whole=True)
    for name, detail in (('Marks', 1.0), ('Walk', 0.9), ('Walls', 0.8), *HOUSES, ('Props', 1.0), ('Hall', 1.0)):
        level.layer(name, detail)
    level.layer('Brass', 1.0, flatness=0.2, is_whole=True)
    level.layer('Cloth', 0.8, flatness=0.5)
    level.layer('Foliage', 0.42, flatness=0.35)
    level.layer('Round', 0.9, flatness=0.2)
    plan = Plan('observatory')
    plan.mark(level)
    level.cell_edges = ([-12, 0, 12], [-22, -8, 7, 19])
    ground(level, plan)
    bastion(level, plan)
    town(level, plan)
    hall(level)
    garden(level, plan)
    bazaar(level, plan)
    rooms(level, plan)
    lanes(level, plan)
    underfoot(level, plan)
    skyline(level)
    backdrop(level)
    sounds(level)
    views(level)
    return level


# ---- ground ---------------------------------------------------------------------
def ground(level, plan):
    def sand(centre):
        return PATHS.colour(level, centre, 'sand', 'paver', 'paver2')

    def is_wanted(x0, x1, y0, y1):
        entries = [plan.floor_at(x, y) for x in (x0 + 0.1, (x0 + x1) / 2, x1 - 0.1) for y in (y0 + 0.1, (y0 + y1) / 2, y1 - 0.1)]
        return any(entry and 0 in entry['height'] for entry in entries)
    field(level, -24, 24, -35, 31, 0, sand, wanted=is_wanted)
    level.ground(-24, 24, -35, 31)


def bastion(level, plan):
    """A raised corner of the town that looks over the garden."""
    place, ramp, steps = plan.floor('Bastion'), plan.floor('Bastion ramp'), plan.floor('Bastion stairs')
    x0, x1, y0, y1 = place.x0, place.x1, place.y0, place.y1
    field(level, x0, x1, y0, y1, HEIGHT, lambda _: level.vary(level.random.choice(('paver', 'paver2', 'sandstone')), 0.02), 1.4)
    level.ground(x0, x1, y0, y1, HEIGHT, thickness=HEIGHT + 2)
    level.solid_block('Concrete', x0, x1, y0, y1, 0, HEIGHT - 0.5)
    columns, rows = 3, 7
    corners = [(ramp.x0 + (ramp.x1 - ramp.x0) * i / columns, ramp.y0 + (ramp.y1 - ramp.y0) * j / rows, HEIGHT * (1 - j / rows))
               for j in range(rows + 1) for i in range(columns + 1)]
    add_grid(level, corners, columns, rows, lambda _: level.vary('paver', 0.03))
    level.slope('Ground', ramp.x0, ramp.x1, ramp.y1, ramp.y0, 0, HEIGHT)
    stairs(level, steps.x0, steps.x1, steps.y1, HEIGHT, 'sandstone', 'paver', run=(steps.y1 - steps.y0) / 12)
    for start, end in ((x0, steps.x0), (steps.x1, x1)):
        matrix, length = placed(start, y0), end - start
        level.panel('Masonry', 0, length, 0, 0, HEIGHT, 'sandstone', matrix)
        level.block('Walls', 0, length, -0.06, 0, 0, 0.4, 'stone2', matrix, 'bk')
        level.block('Walls', 0, length, -0.08, 0, HEIGHT - 0.2, HEIGHT + 0.01, 'turquoise', matrix, 'k')
    for box in plan.covers('Parapet'):
        level.block('Walls', box.x0, box.x1, box.y0, box.y1, HEIGHT, HEIGHT + 0.9, 'sandstone', skip='b')
        level.block('Walls', box.x0 - 0.04, box.x1 + 0.04, box.y0 - 0.04, box.y1 + 0.04, HEIGHT + 0.9, HEIGHT + 1.0, 'plaster', skip='b')
        level.solid_block('Concrete', box.x0, box.x1, box.y0, box.y1, HEIGHT, HEIGHT + 1.0)
    side, = [box for box in plan.covers('Stair cheek') if box.height < 2]
    low = [Vector((x, y, z)) for x in (side.x0, side.x1) for y, z in ((side.y0, 0), (side.y1, 0), (side.y1, HEIGHT + 1.0), (side.y0, 1.0))]
    faces = [(0, 3, 2, 1), (4, 5, 6, 7), (0, 4, 7, 3), (1, 2, 6, 5), (3, 7, 6, 2), (0, 1, 5, 4)]
    level.add('Walls', (low, faces), lambda _, i: level.colour('plaster' if i == 4 else 'sandstone'))
    level.solid('Concrete', (low, faces))


# ---- houses ------------------------------------------------------------------------
class DesertTown:
    """Pale plaster below, coloured clay above, flat roofs."""
    surface = 'Plaster'

    def __init__(self, plan):
        self.plan = plan

    def colour(self, level, plot):
        return quarter_at(*plot.box.middle).uppers[plot.number % 2]

    def look(self, level, place, width, plot):
        """Colours of a wall, after the ground before its middle."""
        quarter = quarter_at(*(place @ Vector((width / 2, -0.3, 0))).xy)
        upper = quarter.uppers[plot.number % 2] if width > NARROW else 'plaster'
        pale = mix(level.colour(quarter.pale), level.colour(('plaster', quarter.trim, 'yellow')[plot.number % 3]), (0.0, 0.12, 0.13)[plot.number % 3])
        return {'colour': upper, 'trim': quarter.trim, 'pale': pale, 'cell': quarter.cell, 'signs': signs_on(place, width),
                'numbers': random.Random(plot.number)}

    def front(self, level, place, width, height, plot):
        numbers = random.Random(plot.number * 13 + int(width * 10))
        bays = int((width - 0.6) / 3.0)
        doors = (numbers.randrange(bays),) if plot.has_doors and bays > 0 and width > 3 and numbers.random() < 0.5 else ()
        look = self.look(level, place, width, plot)
        clay_front(level, place, width, height, doors=doors, **look)
        if width > 4.5 and height > LOW and not doors and numbers.random() < 0.45:
            shown = numbers.choice((('red', 'mustard', 'purple', 'mustard', 'red'), ('turquoise', 'plaster', 'blue', 'plaster', 'turquoise')))
            carpet(level, place @ Matrix.Translation((width / 2, -0.05, min(height - 0.7, 4.6))), 1.9, shown)

    def pierced_front(self, level, place, width, height, plot, holes):
        clay_front(level, place, width, height, holes=holes or (doorway(width / 2, width - 0.24, 2.8, 0.7),), **self.look(level, place, width, plot))

    def parting(self, level, place, height):
        pilaster(level, place, height, 'plaster', foot=0.4)

    def corner(self, level, place, height):
        corner_post(level, place, height, 'plaster')

    def inner_wall(self, level, place, width, plot):
        """Both sides of a passage look alike, whichever houses they belong to."""
        x, y = (place @ Vector((width / 2, -0.3, 0))).xy
        x0, x1, y0, y1 = self.plan.floor_at(x, y)['area']
        quarter = quarter_at((x0 + x1) / 2, (y0 + y1) / 2)
        passage_wall(level, place, width, quarter.pale, quarter.trim, 'stone3', quarter.cell)

    def foundation(self, level, place, width, height):
        level.panel('Masonry', 0, width, 0, 0, height, 'sandstone', place)
        level.solid_block('Concrete', 0, width, 0, 0.3, 0, height, place)

    def roof(self, level, box, plot, seen):
        flat_roof(level, box.x0, box.x1, box.y0, box.y1, plot.height, 'plaster')
        if min(box.size) > 4.5 and plot.number % 4 == 1:
            dome(level, *box.middle, plot.height, min(box.size) * 0.32, 'turquoise' if plot.number % 8 == 1 else 'blue', ribs=False)


def signs_on(place, width):
    """The signs that hang on a wall, as (along, height above its foot, figure, field)."""
    for x, y, z, degrees, figure, field in SIGNS:
        at = place.inverted() @ Vector((x, y, z))
        if abs(at.y) < 0.1 and 0.5 < at.x < width - 0.5 and place.to_3x3().col[0].dot(placed(0, 0, 0, degrees).to_3x3().col[0]) > 0.9:
            yield at.x, at.z, figure, field


def town(level, plan):
    style = DesertTown(plan)
    for plot in plots(level, plan):
        build_house(level, plan, plot, style)
    for name, plot in roofed_plots(plan):
        watts = 80 if name in ('Cistern', 'Carpet store') else 42 if min(plot.box.size) > 1 else 0
        build_over(level, plan, plot, style, ceiling=2.95, watts=watts)
    flat_roof(level, -14.5, -8.5, -12.5, -5.0, 4.4, 'clay')
    flat_roof(level, 8.5, 15.0, -12.5, -5.0, 4.6, 'plaster')


def hall(level):
    """The observatory: a tall hall with doors on all sides under a painted sky. Up to the heads of those who fight there it is pale and cool, as they are
    orange and dark: its gold hangs above them."""
    x0, x1, y0, y1 = HALL
    height, thick = 4.4, 0.4
    openings = [[doorway(middle, 2.5, 2.9, 0.9)] for middle in (9.25, 3.35, 9.25, 3.35)]
    inner = ((placed(x0, y0), x1 - x0), (placed(x1, y0 + thick, 0, 90), y1 - y0 - 2 * thick), (placed(x1, y1, 0, 180), x1 - x0),
             (placed(x0, y1 - thick, 0, -90), y1 - y0 - 2 * thick))
    for number, ((matrix, length), holes) in enumerate(zip(inner, openings)):
        wall(level, 'Plaster', matrix, length, height, thick, holes, STARS.pale, level.colour('#e2edf2'), 'Brick')
        inside = matrix @ Matrix.Translation((length, thick, 0)) @ turn(180, 'Z')
        mirrored = [replace(hole, start=length - hole.end, end=length - hole.start) for hole in holes]
        for side, doors, colour in ((matrix, holes, 'turquoise'), (inside, mirrored, 'slate')):
            painted_foot(level, side, length, doors, 0, 1.06, mix(level.colour(colour), level.colour('plaster'), 0.5), colour)
        tiles(level, matrix, length, (), 3.6, 0.16, (level.colour('turquoise'),), apart=0.9)
        level.panel('Hall', 0, length, ON_WALL, 3.3, 3.9, 'blue', inside)
        tiles(level, inside, length, (), 3.6, 0.17, (level.colour('glass2'),), apart=0.9)
        frame(level, 'Hall', matrix, holes[0], 0.2, (0.06, 0.03)[number % 2], 'turquoise')           # flat in the passages: their walls would cut it
        for middle in (length * 0.2, length * 0.5, length * 0.8):                # blind windows under the cornice
            if not holes[0].start - 0.8 < middle < holes[0].end + 0.8:
                blind_window(level, matrix, middle, thick)
        level.block('Hall', 0, length, -0.05, 0, height - 0.5, height - 0.32, 'turquoise', matrix, 'k')
    level.block('Hall', x0, x1, y0, y1, height, height + 0.2, 'night', skip='tb')
    painted_ceiling(level, height)
    level.solid_block('Concrete', x0, x1, y0, y1, height, height + 0.3)
    level.fence(x0, x1, y0, y1, height + 0.3, height + 8)
    flat_roof(level, x0, x1, y0, y1, height + 0.22, 'sandstone')
    dome(level, (x0 + x1) / 2, (y0 + y1) / 2, height + 0.25, 5.3, slit=True)
    hall_floor(level)
    hall_inside(level, height)


def blind_window(level, matrix, middle, thick):
    """Closed shutters, inside and outside: nobody shoots through."""
    for place in (matrix, matrix @ Matrix.Translation((2 * middle, thick, 0)) @ turn(180, 'Z')):
        opening = Opening(middle - 0.7, middle + 0.7, 1.2, 2.9, 1.0)
        outline = [Vector((point.x, -0.015, point.z)) for point in opening.outline()]
        level.add('Hall', (outline, [tuple(range(len(outline)))]), 'turquoise', place)
        level.panel('Hall', middle - 0.03, middle + 0.03, -0.025, 1.2, 2.85, 'night', place)
        for z in (1.5, 1.9, 2.3):
            for side in (-0.36, 0.36):
                level.panel('Hall', middle + side - 0.24, middle + side + 0.24, -0.022,
                            z, z + 0.24, shade(level.colour('turquoise'), 0.75), place)
        frame(level, 'Hall', place, opening, 0.14, 0.05, 'plaster')


def hall_floor(level):
    """Rings of tiles round the middle of the hall."""
    x0, x1, y0, y1 = HALL
    level.tile('Hall', x0 + 0.1, x1 - 0.1, y0 + 0.1, y1 - 0.1, 0.02, 'silver')
    level.solid_block('Tile', x0 + 0.1, x1 - 0.1, y0 + 0.1, y1 - 0.1, -0.2, 0.02)
    x, y, sides = (x0 + x1) / 2, (y0 + y1) / 2, 24
    for inner, outer, colours in ((1.2, 2.2, ('turquoise', 'silver')), (2.2, 2.5, ('slate', 'slate')), (3.9, 4.7, ('mist', 'silver')),
                                  (4.7, 4.95, ('slate', 'slate'))):
        for i in range(sides):
            a, b = 2 * math.pi * i / sides, 2 * math.pi * (i + 1) / sides
            ring = [(x + math.cos(t) * r, y + math.sin(t) * r, 0.026) for t, r in ((a, inner), (a, outer), (b, outer), (b, inner))]
            level.quad('Hall', *ring, level.vary(colours[i % 2], 0.02))


COFFERS = 6                                            # of the hall's ceiling, along each side


def painted_ceiling(level, height):
    """Coffers between beams, with a star of brass in each, rose at the walls and blue in the middle. They shine a little, or lamps would leave them
    black; without the beams one would take them for the open sky."""
    x0, x1, y0, y1 = HALL
    wide, deep = (x1 - x0) / COFFERS, (y1 - y0) / COFFERS
    tones = [shines(hex_colour(colour)) for colour in ('#7a4f74', '#50508a', '#33488a')]
    brass, pale = shines(level.colour('brass')), shines(level.colour('glass2'))
    for i in range(COFFERS):
        for k in range(COFFERS):
            x, y = x0 + i * wide, y0 + k * deep
            level.quad('Hall', (x, y + deep, height), (x + wide, y + deep, height), (x + wide, y, height), (x, y, height),
                       tones[min(i, k, COFFERS - 1 - i, COFFERS - 1 - k)])
            outline = [Vector((x + wide / 2 + u, y + deep / 2 - v, height - 0.02)) for u, v in (star(8, 0.46, 0.20) if (i + k) % 2 else star(4, 0.40, 0.15))]
            level.add('Hall', (outline, [tuple(range(len(outline)))]), brass if (i + k) % 2 else pale)
    for i in range(1, COFFERS):
        x, y = x0 + i * wide, y0 + i * deep
        level.block('Hall', x - 0.09, x + 0.09, y0, y1, height - 0.2, height, 'slate', skip='tfk')
        level.block('Hall', x0, x1, y - 0.09, y + 0.09, height - 0.17, height, 'mist', skip='tlr')


def hall_inside(level, height):
    x, y = (HALL[0] + HALL[1]) / 2, (HALL[2] + HALL[3]) / 2
    for dx in (-3.6, 3.6):
        for dy in (-3.2, 3.2):
            column(level, x + dx, y + dy, height)
            lantern(level, x + dx * 0.62, y + dy * 0.62, 3.5, height - 3.5, watts=150)
    globe(level, x, y)
    carpet(level, placed(HALL[1] - 0.42, 3.4, 3.7, -90), 2.4, ('blue', 'plaster', 'turquoise', 'plaster', 'blue'))
    carpet(level, placed(HALL[0] + 0.42, -3.4, 3.7, 90), 2.4, ('turquoise', 'plaster', 'blue', 'plaster', 'turquoise'))


def column(level, x, y, height):
    level.block('Hall', x - 0.34, x + 0.34, y - 0.34, y + 0.34, 0, 0.4, 'mist', skip='b')
    level.block('Hall', x - 0.22, x + 0.22, y - 0.22, y + 0.22, 0.4, height - 0.5, 'plaster', skip='tb')
    level.block('Hall', x - 0.34, x + 0.34, y - 0.34, y + 0.34, height - 0.5, height, 'turquoise', skip='t')
    for side in range(4):                                    # slate up to the hips, bands at the height of the eyes, then a painted field
        face = turned(x, y, 0, 90 * side) @ Matrix.Translation((0, -0.22, 0))
        level.panel('Hall', -0.22, 0.22, -0.006, 0.4, 0.9, 'slate', face)
        for z, colour in ((0.9, 'silver'), (1.36, 'mist'), (1.82, 'mist'), (2.1, 'turquoise')):
            level.panel('Hall', -0.22, 0.22, -0.012, z, z + (0.08 if colour != 'mist' else 0.024), colour, face)
        level.panel('Hall', -0.13, 0.13, -0.006, 2.34, height - 0.72, 'turquoise', face)
    level.solid_block('Concrete', x - 0.34, x + 0.34, y - 0.34, y + 0.34, 0, 0.4)
    level.solid_block('Concrete', x - 0.22, x + 0.22, y - 0.22, y + 0.22, 0.4, height)


GLOBE = 2.96                                           # metres above the floor: its middle


def globe(level, x, y):
    """The heavens in silver, on a slender foot over a stone drum. The drum is cover for those who crouch; the globe hangs over the heads, so that everybody
    sees who stands behind."""
    drum = lathe([(1.15, 0), (1.15, 0.16), (0.95, 0.22), (0.95, 0.78), (1.08, 0.84), (1.08, 0.96)], 10)
    level.add('Hall', drum, lambda p, _: level.colour('mist' if 0.2 < p.z < 0.8 else 'silver'), turned(x, y))
    level.solid('Concrete', drum, turned(x, y))
    foot = lathe([(0.34, 0.96), (0.30, 1.04), (0.07, 1.16), (0.055, 2.20), (0.20, 2.36)], 8, cap_start=False, cap_end=False)
    level.add('Hall', foot, lambda p, _: level.colour('turquoise' if p.z < 1.1 else 'silver'), turned(x, y))
    level.add('Round', icosphere(0.56, 2, centre=(0, 0, GLOBE)), lambda _, i: shade(level.colour('turquoise'), (0.94, 1.0, 1.06)[i % 3]), turned(x, y))
    for tilt in (12, 62, -48):
        ring = turned(x, y, GLOBE) @ Matrix.Rotation(math.radians(tilt), 4, 'X')
        band = [(0.72, -0.045), (0.79, -0.045), (0.79, 0.045), (0.72, 0.045), (0.72, -0.045)]
        level.add('Brass', lathe(band, 20, cap_start=False, cap_end=False), shines(shade(level.colour('silver'), 0.86)), ring)
    level.solid('Metal', cylinder(0.055, 1.4, 6, centre=(0, 0, 0.96)), turned(x, y))
    level.solid('Metal', icosphere(0.55, 1, centre=(0, 0, GLOBE)), turned(x, y))
    level.fence(x - 0.62, x + 0.62, y - 0.62, y + 0.62, 0.96, 6)         # nobody climbs it


# ---- places, from their covers on the plan ---------------------------------------------
def garden(level, plan):
    """Site A: a pool, palms, and the sundial on its house."""
    water, = plan.covers('Pool')
    pool(level, water.x0, water.x1, water.y0, water.y1)
    for box in plan.covers('Planter'):
        planter(level, box.x0 + 0.05, box.x1 - 0.05, box.y0 + 0.05, box.y1 - 0.05, box.height, 'plaster')
    for name, lean in (('Palm trough', (-0.36, -0.43)), ('Palm and wall', (-0.44, -0.28))):
        trough_palm(level, *plan.covers(name), lean)
    for x, y, height, lean in ((-23.3, 8.3, 6.6, (-0.05, 0.46)), (-18.6, 13.4, 6.0, (0.23, 0.12)), (-11.6, 8.3, 6.8, (-0.47, -0.44)),
                               (-23.4, -4.4, 6.2, (-0.22, -0.11))):
        palm(level, x, y, 0, height, lean=lean)
    for name in ('Palm trellis', 'Cistern porch', 'Carpet porch', 'Potters porch'):
        box, = plan.covers(name)
        wing_wall(level, box, quarter_at(*box.middle).trim)
    wing_wall(level, next(box for box in plan.covers('Stair cheek') if box.height > 2), PALMS.trim)
    site_mark(level, -21.0, 1.4, 0.012, 'A', 1.4)
    dial = placed(-15.5, -0.56, 3.45)                                     # the sundial, on the south side of its house
    level.add('Walls', ([Vector((math.cos(a) * 0.95, 0, math.sin(a) * 0.95)) for a in (2 * math.pi * i / 16 for i in range(16))],
                        [tuple(range(16))]),
              'brass', dial)
    for i in range(7):
        mark = dial @ Matrix.Rotation(math.pi * (0.16 + i * 0.113), 4, 'Y')
        level.panel('Walls', 0.68, 0.88, -0.012, -0.025, 0.025, 'night', mark)
    level.add('Walls', ([Vector(p) for p in ((0, -0.5, -0.1), (0, 0, 0.5), (0, 0, -0.1))], [(0, 1, 2), (2, 1, 0)]), 'night', dial)


def bazaar(level, plan):
    """Site B: spices and carpets round the scale house."""
    loom(level, *plan.covers('Loom stall'))
    roofed_stall(level, *plan.covers('Spice stall'), 'purple', ('mustard', 'pink2', 'leaf2'), 270, 'jar', spices)
    shelf(level, *plan.covers('Spice cupboard'), 'mustard')
    carpet_rolls(level, *plan.covers('Carpet pile'))
    hut(level, *plan.covers('Scribes booth'), 'plaster', 'turquoise', door=3, sign='comet')
    site_mark(level, 20.0, 3.0, 0.012, 'B', 1.35)
    for corners, colours in (
            (((17.5, -1.0, 4.3), (24.0, -1.0, 4.6), (24.0, 4.0, 4.6), (17.5, 4.0, 4.3)), ('red', 'plaster', 'mustard', 'plaster')),
            (((11.0, 7.0, 4.4), (15.0, 7.0, 4.5), (15.0, 9.0, 4.8), (11.0, 9.0, 4.8)), ('turquoise', 'plaster')),
            (((17.0, -14.0, 4.4), (20.5, -14.0, 4.4), (20.5, -10.4, 4.6), (17.0, -10.4, 4.6)), ('purple', 'mustard')),
            (((-23.0, -11.0, 4.5), (-18.0, -11.0, 4.5), (-18.0, -8.2, 4.5), (-23.0, -8.2, 4.5)), ('turquoise', 'plaster')),
            (((9.0, -24.0, 4.4), (12.0, -24.0, 4.4), (12.0, -20.0, 4.4), (9.0, -20.0, 4.4)), ('red', 'mustard')),
            (((15.0, 23.0, 4.6), (18.5, 23.0, 4.6), (18.5, 26.6, 4.6), (15.0, 26.6, 4.6)), ('blue', 'plaster')),
            (((6.0, 22.0, 4.6), (9.0, 22.0, 4.6), (9.0, 26.0, 4.6), (6.0, 26.0, 4.6)), ('mustard', 'red')),
            (((-24.0, -23.4, 4.5), (-20.5, -23.4, 4.5), (-20.5, -19.6, 4.5), (-24.0, -19.6, 4.5)), ('purple', 'plaster'))):
        canopy(level, corners, colours)


def rooms(level, plan):
    """Cistern and carpet store."""
    sacks(level, *plan.covers('Sacks'))
    carpet_rolls(level, *plan.covers('Carpet rolls'))
    lantern(level, 11.6, -8.8, 2.45, 0.5, watts=45)                         # shines at the rolls from the side: under the other one they were black
    level.tile('Props', -13.9, -12.6, -12.4, -11.0, 0.03, 'water')
    for x, size, colour in ((9.4, 0.9, 'blue'), (10.2, 0.8, 'terra')):
        jar(level, x, -12.1, 0, size, colour)
    carpet(level, placed(11.0, -8.03, 2.7), 1.7)
    carpet(level, placed(10.6, -12.47, 2.7, 180), 1.9, ('turquoise', 'plaster', 'blue', 'plaster', 'turquoise'))


def lanes(level, plan):
    """The ways from both starts, and all crates, jars and carts."""
    for box in plan.covers('Crates'):
        crate_stack(level, box)
    for box in plan.covers('Jars'):
        jars(level, box)
    barrels(level, *plan.covers('Barrels'), ('turquoise', 'purple', 'blue'))
    for number, box in enumerate(plan.covers('Cart')):
        if box.height > 1.4:
            wagon(level, box, ('turquoise', 'purple')[number % 2])
        else:
            cart(level, *box.middle, 0 if box.size[0] > box.size[1] else 90, ('turquoise', 'blue')[number % 2])
    for box, colour, facing in zip(plan.covers('Awning stall'), ('blue', 'turquoise'), (90, 270)):
        roofed_stall(level, box, colour, ('leaf2', 'mustard', 'pink2'), facing, 'sun')
    for x, y, z in ((-7.4, -34.4, 0), (7.4, -34.4, 0), (-23.4, -27.4, 0), (23.4, -27.4, 0), (-15.2, -17.4, 0), (15.6, -17.4, 0),
                    (-7.9, -17.4, 0), (11.4, -15.6, 0),
                    (-7.9, -11.4, 0), (7.9, -11.4, 0), (7.9, 10.9, 0), (-0.4, 20.4,
                     0), (-14.4, 30.4, 0), (17.9, 30.4, 0), (23.0, 16.9, 0), (23.4, 8.4, 0),
                    (-12.1, 19.9, HEIGHT), (-11.7, -4.4, 0), (11.6, -4.4, 0)):
        brazier(level, x, y, z, 34)
    for x, y, size, plant in ((-2.2, -34.4, 1.0, 'bush'), (14.6, -27.4, 1.1, 'flower'), (-16.6, -27.4, 1.1, 'flower'),
                              (8.0, 7.1, 1.0, 'flower'),
                              (-8.0, -7.1, 1.0, 'bush'), (11.6, 8.4, 1.1, 'flower'), (12.6, 30.4, 1.1, 'bush'),
                              (-23.4, 13.4, 1.1, 'flower'), (8.4, 18.6, 1.0, 'bush')):
        pot(level, x, y, 0, size, plant)


def underfoot(level, plan):
    """Flagstones in the sand where many walk, drifts along the houses, rugs before the stalls, and the sky in stone wherever ways meet."""
    numbers = random.Random(8)
    drifts(level, plan, ('stone3', 'sand'), numbers)
    flagstones(level, plan, PATHS.lines, ('stone3', 'sandstone', 'paver2'), numbers)
    for x, y, degrees, figure, radius, field in (
            (0.0, -26.2, 0, 'sun', 1.35, 'blue'), (-22.2, -16.2, 0, 'palm', 1.1, 'turquoise'), (22.2, -16.2, 0, 'jar', 1.1, 'purple'),
            (10.5, -16.6, 90, 'star', 1.05, 'night'), (-7.0, -9.4, 0, 'comet', 1.1, 'purple'), (4.6, -9.2, 0, 'star', 1.25, 'turquoise'),
            (-13.2, 1.6, 90, 'palm', 1.3, 'turquoise'), (14.2, -2.6, -90, 'jar', 1.3, 'purple'), (-4.2, 9.2, 0, 'moon', 1.25, 'night'),
            (0.5, 19.4, 0, 'moon', 1.1, 'night'), (21.8, 12.0, 0, 'sun', 1.1, 'red'), (16.8, 15.7, 90, 'planet', 1.1, 'red'),
            (4.0, 29.2, 0, 'planet', 1.35, 'night'), (-5.0, 29.2, 0, 'star', 1.1, 'red')):
        picture(level, x, y, degrees, figure, radius, 'stone3', 'mustard', field)
    for x, y, degrees, long, wide, colours in (
            (-4.4, -33.0, 12, 2.6, 1.4, ('red', 'mustard', 'plaster')), (4.2, -32.6, -8, 2.4, 1.4, ('turquoise', 'plaster', 'blue')),
            (9.2, -26.0, 4, 2.2, 1.2, ('purple', 'mustard', 'red')), (-10.2, -26.3, -5, 2.2, 1.2, ('red', 'plaster', 'mustard')),
            (13.6, 6.6, 6, 2.8, 1.5, ('red', 'mustard', 'purple')), (21.8, -4.2, -4, 2.6, 1.2, ('turquoise', 'plaster', 'red')),
            (18.0, 1.6, 94, 2.4, 1.2, ('purple', 'plaster', 'mustard')), (-14.0, 6.6, -10, 2.6, 1.4, ('blue', 'plaster', 'turquoise')),
            (16.8, 24.6, 86, 2.4, 1.3, ('red', 'mustard', 'plaster')), (11.6, 29.2, 3, 2.6, 1.3, ('blue', 'mustard', 'plaster')),
            (-22.3, -20.0, 84, 2.2, 1.2, ('turquoise', 'mustard', 'plaster')), (22.3, -19.6, 95, 2.2, 1.2, ('purple', 'mustard', 'red'))):
        rug(level, x, y, degrees, long, wide, colours)
    for x, y in ((-22.4, 8.0), (-18.8, 12.6), (-12.4, 7.6), (-22.6, -3.6), (-17.4, -13.6), (-16.4, -4.0)):
        fallen(level, plan, x, y, 1.5, 9, ('leaf', 'leaf2', 'mustard'), numbers, 0.19)


def skyline(level):
    """What rises behind the houses."""
    for x, y, width, height, colour, top in (
            (-33, 16, 3.0, 7.8, 'plaster', None), (33, -6, 3.6, 9.2, 'rose', 'blue'), (33, 17, 3.0, 8.0, 'ochre', None),
            (-12, 39.5, 3.4, 9.4, 'plaster', 'turquoise'), (18, 39.5, 3.2, 8.4, 'clay', None), (14, -42, 3.4, 8.8, 'ochre', 'turquoise'),
            (-14, -42, 3.0, 8.0, 'rose', None)):
        level.block('Roofs', x - width, x + width, y - width, y + width, 0, height, colour, skip='b')
        level.block('Roofs', x - width - 0.1, x + width + 0.1, y - width - 0.1, y + width + 0.1, height, height + 0.4, 'plaster', skip='b')
        if top:
            dome(level, x, y, height + 0.4, width * 0.8, top, ribs=False)
    tower(level, 27.5, 30.5)
    stepped_tower(level, -32.5, -14.0)
    windmill(level, 33.0, -17.0, (16, -13), 'plaster', 'turquoise', 'purple', ('yellow', 'white'), height=16.0)
    for x, y, height in ((-30.5, -5, 9.5), (-31, 20, 10.0), (31, 6, 9.6), (30.4, -20, 10.2),
                         (2, 38, 10.4), (-20, 38, 10.6), (-4, -41, 9.8), (20, -41, 10.2)):
        palm(level, x, y, 0, height, solid=False)


def tower(level, x, y):
    """A slender tower with a gallery: shows where north-east is."""
    place = turned(x, y)
    profile = [(1.7, 0), (1.35, 11.0), (1.9, 11.6), (1.9, 12.4), (1.2, 12.5), (1.1, 15.2), (1.5, 15.5)]
    level.add('Round', lathe(profile, 12, cap_start=False), lambda p,
              i: level.colour('plaster') if p.z > 11 or int(p.z * 0.7) % 2 else level.colour('sandstone'), place)
    dome(level, x, y, 15.0, 1.3, 'turquoise', ribs=False)


# ---- far away --------------------------------------------------------------------------------
MOON, PLANET, GIANT, SHOOTER = (88.4, 21), (354.5, 22), (183, 25), (266, 34)          # azimuth and height in degrees, as way() takes them
SUNSET = 217                      # where the day has gone
DUSK = ((-2, '#f6b184'), (5, '#f0a088'), (11, '#df8a9c'), (19, '#b878ab'), (29, '#8563a6'), (42, '#5a4f97'), (60, '#3b3c7c'), (90, '#2a2d63'))          # by height


def dusk(towards):
    """The colours that lie over each other when the sun has just gone: warmest where it went."""
    height = math.degrees(math.asin(max(-1.0, min(1.0, towards.z))))
    aside = way(SUNSET, 0).dot(Vector((towards.x, towards.y, 0)))
    shown = hex_colour(DUSK[0][1])
    for (low, below), (high, above) in zip(DUSK, DUSK[1:]):
        if height > low:
            shown = mix(hex_colour(below), hex_colour(above), min(1.0, (height - low) / (high - low)))
    return mix(shown, hex_colour('#ffc08a'), 0.34 * max(0.0, aside) ** 2 * smoothstep(1 - height / 34))


def backdrop(level):
    """Dunes with a sunlit and a shaded side; over them what the town is named for. Each lane leads the eye to something: a planet with its ring stands
    at the east end of the caravans' street and a giant one rises at the west one, the moon over the moon alley, and over the garden in the south the
    archer whom the town paints on its walls. Each has the air round it to itself: what crowds together over a lane is read as nothing."""
    numbers = level.random.__class__(3)
    for start, distance, height, lit, dark, peaks in ((0, 185, 30, '#dba593', '#8f6f8c', 9), (5, 130, 17, '#e9ab7c', '#a8708a', 11),
                                                      (9, 85, 8, '#f0b880', '#b87a74', 13)):
        on_slope = ridge(level, numbers, start, start + 360, distance, height, hex_colour(lit), hex_colour(dark), peaks=peaks, step=10, open_ends=False)
        if distance == 130:
            for azimuth, homes in ((242, 12), (284, 14), (30, 10)):
                houses(level, numbers, on_slope, azimuth - 9, azimuth + 9, homes, [hex_colour(colour) for colour in ('#fbe3c0', '#f3cfa8', '#ffe9cc')],
                       [hex_colour(colour) for colour in ('#2f9c98', '#3f6fa8', '#e8c28c')], size=2.6, highest=0.9)
    haze_over(level, 0.30)
    in_band = milky_way(numbers, azimuth=290, highest=50)
    lights = [(way(azimuth, height), wide, hex_colour(colour), strength) for (azimuth, height), wide, colour, strength in (
        (MOON, 13, '#ffdcb4', 0.62), (PLANET, 17, '#ffd9b8', 0.32), (GIANT, 26, '#ffc9c0', 0.30))]

    def sky(towards):
        """The glow round a moon belongs to the sky: a disc of its own would end somewhere."""
        shown = tuple(min(1.0, channel + more * in_band(towards)) for channel, more in zip(dusk(towards), (0.26, 0.22, 0.26)))
        for middle, wide, colour, strength in lights:
            away = math.degrees(middle.angle(towards)) / wide
            shown = mix(shown, colour, strength * math.exp(-away * away))
        return shown
    painted_sky(level, sky, columns=36)
    stars(level, numbers, 88, hex_colour('#fff6e8'), sky, lambda towards: 0.3 + 0.7 * in_band(towards), size=2.3)
    moon(level, way(*MOON), 27, hex_colour('#fff3dc'), hex_colour('#f0d6bd'))
    planet(level, way(348, 24), 15.5, [hex_colour(colour) for colour in ('#4f86cf', '#8fbdec', '#f2fbff', '#5f97dc', '#b9dcf6', '#3f72bd')],
           hex_colour('#ffe7b4'), sky, distance=140)             # so near that it stands over its own street alone: from the next one, a roof cut it
    planet(level, way(*GIANT), 56, [hex_colour(colour) for colour in ('#d98f4c', '#f4bd78', '#ffe9c6', '#e9a25c', '#f9d3a0', '#ffe2b4', '#d98a4a', '#f0b070')],
           hex_colour('#fff0d4'), sky, tilt=0.22, lean=0.42)
    constellation(level, way(*SHOOTER), 15, [(x, z, 1.5 if i % 3 else 2.1) for i, (x, z) in enumerate(ARCHER)], ARCHER_LINES, hex_colour('#fff3d0'), sky)
    for azimuth, height, width, tall in ((36, 11, 58, 6.0), (48, 22, 46, 4.6), (128, 11, 62, 6.5), (136, 25, 44, 4.4), (216, 11, 60, 6.0), (226, 22, 44, 4.8),
                                         (306, 11, 60, 6.5), (318, 24, 46, 4.6)):
        warm = 0.5 + 0.5 * math.cos(math.radians(azimuth - SUNSET))
        behind = sky(way(azimuth, height))
        layer_cloud(level, numbers, azimuth, height, width, tall, mix(behind, hex_colour('#8a5f9c'), 0.60), mix(hex_colour('#f3b9b4'), hex_colour('#ffd7a0'), warm), sky)


# ---- what is heard, and pictures -----------------------------------------------------------------
def sounds(level):
    level.ambience = 'LevelDesert'
    level.ambience_zones = [Zone('Birds', (-19, 4, 0), (10, 18, 4)), Zone('Building', (0, 0, 0), (13, 13, 4)),
                            Zone('GarbageFlies', (20, 0, 0), (7, 8, 3)),
                            Zone('RoomRadio', (-11.5, -10, 0), (5, 4.5, 3)), Zone('Clock', (0, 9, 0), (17, 5, 4))]


def views(level):
    level.cover_view = View('cover', (-20.8, 15.1, 4.2), (-18.4, -3, 1.2), 66)
    level.views = [
        View('south court', (-7.8, -10.8, 1.65), (3, -4, 2.8), 66), View('from the bastion', (-20.6, 15.0, 4.05), (-19, -2, 0.8)),
        View('site A', (-22.8, -3.6, 1.65), (-18.4, 7, 2.0), 66), View('site B', (18.4, 7.0, 1.65), (21, -2.0, 1.6), 70),
        View('dome', (1.6, -5.4, 1.65), (-1.2, 4, 2.0), 70), View('caravan street', (-20.0, -26.0, 1.65), (6, -26.6, 2.0)),
        View('palm lane', (-22.6, -24.0, 1.65), (-21.6, -14, 2.0)), View('defenders', (16.6, 28.8, 1.65), (-4, 29.6, 2.2))]
