"""The observatory: a desert town when the lamps are lit.

    y  24 ┌────────────────────────────────┐
          │ bastion, 2.4 m │   defenders   │
       18 ├ramp┐───stairs──┘   start       │
          │    │ A: pool     N1      N2    │
        6 │    │ and palms ┌───────────┐   │
          │   M1      M2   │observatory│   │
       -6 │    bazaar      │  hall: B  │   │
          │   S1 ╨ ╨  S2   └───────────┘   │
      -17 │                 S3             │
          │   attackers start              │
      -24 └────────────────────────────────┘
         x -22                            22
"""
import math

from mathutils import Matrix, Vector

from kit import cylinder, hex_colour, icosphere, lathe, mix, shade, smoothstep

from levels.parts.desert import brazier, canopy, carpet, city_wall, clay_house, dome, flat_roof, gate_arch, jar, palm, pool
from levels.parts.plants import pot
from levels.parts.props import barrel, cart, crate, lantern, planter, site_mark, stall
from levels.parts.terrain import Paths, field, slope, stairs
from levels.parts.walls import doorway, frame, placed, wall, window_hole
from levels.scene import Area, Atmosphere, Level, Portal, View, Zone, turned

PALETTE = dict(
    sand='#e3bf8c', sand2='#d9b27c', paver='#c9a27a', paver2='#bd946c', sandstone='#dcb384', clay='#c98a5c', clay2='#b87850', plaster='#efdcbc',
    ochre='#d8a056', rose='#c9806c', turquoise='#2f9c98', blue='#2f5f8f', night='#27305a', brass='#e0a63c', glass='#f7bb58', glass2='#ffdf94',
    red='#b63c38', mustard='#dd9f3a', purple='#74508a', teal='#2f8c88', green='#5f8f57', white='#efdcbc', cream='#ecd2a2', peach='#dda27a',
    stone='#c9a27a', stone2='#a9825e', stone3='#e3c8a0', terra='#b85c3c', terra2='#a84f34', wood='#a06c3c', wood2='#74492c', wood3='#b98450',
    bark='#8f6844', leaf='#6f9440', leaf2='#88a94a', leaf3='#4f7a3a', pink='#cf4a6c', pink2='#e8788c', orange='#ef8f34', yellow='#f2bd45',
    iron='#3b3a46', water='#38a8b4', glow='#ffd27a')

WIDE, DEEP = 22.0, 24.0
BASTION = (-22.0, -3.0, 18.0, 24.0)                     # the raised corner
HEIGHT = 2.4
RAMP = (-22.0, -18.0, 9.5, 18.0)
HALL = (4.0, 16.0, -6.2, 5.8)
PATHS = Paths((((-20, -21), (-20, 4), (-17, 6), (-8.6, 9.6)), ((-20, -21), (20, -21), (19, 8), (15, 20), (9, 16)),
               ((-5.75, -20), (-5.75, -7.4), (1.6, -7)), ((6.2, -20), (6.2, -8.3), (19, -8.3)), ((-20, -7.4), (1.6, -7.4), (1.6, 8), (19, 8)),
               ((1.6, 8), (-8, 9)), ((9, 16), (9, 8)), ((9, 19.5), (-1, 19), (-2, 12), (-8, 10)), ((-20, 14), (-20, 21), (-4, 21))))


def build():
    air = Atmosphere(
        towards_sun=(-0.72, -0.46, 0.64), sun=(2.0, 1.18, 0.66), ambient_tint=(1.12, 1.0, 1.24), character_sky=(0.66, 0.56, 0.82),
        character_ground=(0.56, 0.38, 0.28), fog=(0.93, 0.60, 0.42), fog_start=28.0, fog_density=0.0035, backdrop_haze=0.30,
        sky_middle=(0.80, 0.56, 0.60), sky_top=(0.25, 0.26, 0.52), sun_glow=(0.30, 0.16, 0.04), baked_sun=(1.0, 0.72, 0.48),
        baked_sky=(0.78, 0.72, 1.0), lamps=(1.0, 0.70, 0.38))
    level = Level('observatory', 'Starwell', air, PALETTE, seed=21)
    for name, detail in (('Ground', 1.4), ('Marks', 1.0), ('Walk', 1.0), ('Walls', 0.8), ('Houses', 0.75), ('Roofs', 0.4), ('Props', 1.0),
                         ('Hall', 1.0)):
        level.layer(name, detail)
    level.layer('Cloth', 0.8, flatness=0.5)
    level.layer('Foliage', 0.42, flatness=0.35)
    level.layer('Round', 0.8, flatness=0.3)
    level.playable = (-WIDE, WIDE, -DEEP, DEEP)
    level.cell_edges = ([-8.5, 3.5, 16.2], [-13, -3, 7.5, 17.6])
    ground(level)
    bastion(level)
    town(level)
    hall(level)
    garden(level)
    borders(level)
    bazaar(level)
    cover(level)
    backdrop(level)
    zones(level)
    views(level)
    return level


# ---- ground ---------------------------------------------------------------------
def sand(level):
    return lambda centre: PATHS.colour(level, centre, 'sand', 'paver', 'paver2')


def ground(level):
    field(level, -WIDE, WIDE, -DEEP, RAMP[2], 0, sand(level))
    field(level, RAMP[1], WIDE, RAMP[2], BASTION[2], 0, sand(level))
    field(level, BASTION[1], WIDE, BASTION[2], DEEP, 0, sand(level))
    level.ground(-WIDE, WIDE, -DEEP, DEEP)


def bastion(level):
    """A raised corner of the town wall that looks over the garden."""
    x0, x1, y0, y1 = BASTION
    field(level, x0, x1, y0, y1, HEIGHT, lambda _: level.vary(level.random.choice(('paver', 'paver2', 'sandstone')), 0.02), 1.4)
    level.ground(x0, x1, y0, y1, HEIGHT, thickness=HEIGHT + 2)
    level.solid_block('Concrete', x0, x1, y0, y1, 0, HEIGHT - 0.5)
    slope(level, *RAMP, 0, HEIGHT, lambda _: level.vary('paver', 0.03))
    side = [Vector((RAMP[1], RAMP[2], 0)), Vector((RAMP[1], RAMP[3], 0)), Vector((RAMP[1], RAMP[3], HEIGHT))]
    level.add('Walls', (side, [(0, 1, 2)]), 'sandstone')
    stairs(level, -8.0, -5.0, y0, HEIGHT, 'sandstone', 'paver', ('sandstone', 'plaster'))
    for matrix, length in ((placed(RAMP[1], y0), x1 - RAMP[1]), (placed(x1, y0, 0, 90), y1 - y0)):
        level.panel('Walls', 0, length, 0, 0, HEIGHT, 'sandstone', matrix)
        level.block('Walls', 0, length, -0.06, 0, 0, 0.4, 'stone2', matrix, 'bk')
        level.block('Walls', 0, length, -0.08, 0, HEIGHT - 0.2, HEIGHT + 0.01, 'plaster', matrix, 'k')
    for a, b in ((RAMP[1] + 0.1, -12.6), (-11.2, -8.5), (-4.5, x1)):
        parapet(level, a, b, y0, y0 + 0.34)
    parapet(level, x1 - 0.34, x1, y0 + 0.34, y1 - 2.2)


def parapet(level, x0, x1, y0, y1, height=1.0):
    level.block('Walls', x0, x1, y0, y1, HEIGHT, HEIGHT + height - 0.1, 'sandstone', skip='b')
    level.block('Walls', x0 - 0.04, x1 + 0.04, y0 - 0.04, y1 + 0.04, HEIGHT + height - 0.1, HEIGHT + height, 'plaster', skip='b')
    level.solid_block('Concrete', x0, x1, y0, y1, HEIGHT, HEIGHT + height)


# ---- houses ------------------------------------------------------------------------
def town(level):
    clay_house(level, -17.5, -8.0, -16.0, -9.5, 0, 5.4, 'clay', 'turquoise', doors=(0, 2), carpets=(0,))
    clay_house(level, -3.5, 4.0, -16.2, -10.5, 0, 4.6, 'plaster', 'blue', doors=(0,))
    clay_house(level, 8.5, 17.5, -16.2, -10.8, 0, 5.6, 'rose', 'turquoise', doors=(2,), carpets=(0,))
    clay_house(level, -16.5, -9.5, -5.3, 1.2, 0, 5.8, 'ochre', 'blue', doors=(2,), carpets=(1,))
    clay_house(level, -5.4, -0.8, -5.6, 2.6, 0, 4.4, 'clay2', 'turquoise', doors=(3,))
    clay_house(level, 0.6, 6.8, 10.2, 16.8, 0, 5.2, 'plaster', 'blue', doors=(0,), carpets=(3,))
    clay_house(level, 11.4, 17.4, 10.2, 14.8, 0, 4.6, 'clay', 'turquoise', doors=(2,))
    dome(level, -13.0, -2.0, 5.8, 2.0)
    dome(level, 3.7, 13.5, 5.2, 1.8, 'blue')
    gate_arch(level, -5.75, -13.0, 0)
    gate_arch(level, 6.25, -12.4, 0)


def hall(level):
    """The observatory: a tall hall with doors on all sides under a painted sky."""
    x0, x1, y0, y1 = HALL
    height, thick = 4.4, 0.4
    openings = ([doorway(3.4, 2.4, 2.9, 0.9), window_hole(8.6, 1.5, 1.1, 2.5, arch=1)],
                [window_hole(3.0, 1.5, 1.1, 2.5, arch=1), doorway(7.6, 2.2, 2.9, 0.9)],
                [doorway(3.0, 2.4, 2.9, 0.9), window_hole(8.4, 1.5, 1.1, 2.5, arch=1)],
                [window_hole(2.4, 1.3, 1.1, 2.4, arch=1), doorway(6.4, 3.0, 3.2, 0.9)])
    inner = ((placed(x0, y0), x1 - x0), (placed(x1, y0 + thick, 0, 90), y1 - y0 - 2 * thick), (placed(x1, y1, 0, 180), x1 - x0),
             (placed(x0, y1 - thick, 0, -90), y1 - y0 - 2 * thick))
    for (matrix, length), holes in zip(inner, openings):
        wall(level, 'Hall', matrix, length, height, thick, holes, 'sandstone', level.colour('plaster'), 'Brick')
        for hole in holes:
            frame(level, 'Hall', matrix, hole, 0.2, 0.06, 'turquoise')
            if hole.bottom > 0:
                level.block('Hall', hole.start - 0.12, hole.end + 0.12, -0.12, thick + 0.05, hole.bottom - 0.08, hole.bottom + 0.012,
                            'plaster', matrix)
        level.block('Hall', 0, length, -0.05, 0, height - 0.5, height - 0.32, 'turquoise', matrix, 'k')
    level.block('Hall', x0, x1, y0, y1, height, height + 0.2, 'night')
    level.solid_block('Concrete', x0, x1, y0, y1, height, height + 0.3)
    flat_roof(level, x0, x1, y0, y1, height + 0.22, 'sandstone')
    dome(level, (x0 + x1) / 2, (y0 + y1) / 2, height + 0.25, 4.3, slit=True)
    hall_floor(level)
    hall_inside(level, height)


def hall_floor(level):
    """Rings of tiles round the middle of the hall."""
    x0, x1, y0, y1 = HALL
    level.tile('Hall', x0 + 0.1, x1 - 0.1, y0 + 0.1, y1 - 0.1, 0.02, 'plaster')
    level.solid_block('Tile', x0 + 0.1, x1 - 0.1, y0 + 0.1, y1 - 0.1, -0.2, 0.02)
    x, y, sides = (x0 + x1) / 2, (y0 + y1) / 2, 24
    for inner, outer, colours in ((1.2, 2.2, ('turquoise', 'plaster')), (2.2, 2.5, ('night', 'night')), (3.9, 4.7, ('ochre', 'plaster')),
                                  (4.7, 4.95, ('night', 'night'))):
        for i in range(sides):
            a, b = 2 * math.pi * i / sides, 2 * math.pi * (i + 1) / sides
            ring = [(x + math.cos(t) * r, y + math.sin(t) * r, 0.026) for t, r in ((a, inner), (a, outer), (b, outer), (b, inner))]
            level.quad('Hall', *ring, level.vary(colours[i % 2], 0.02))


def hall_inside(level, height):
    x, y = (HALL[0] + HALL[1]) / 2, (HALL[2] + HALL[3]) / 2
    for dx in (-3.6, 3.6):
        for dy in (-3.2, 3.2):
            column(level, x + dx, y + dy, height)
            lantern(level, x + dx * 0.62, y + dy * 0.62, 3.5, height - 3.5, watts=95)
    for i in range(46):                                      # stars on the ceiling
        sx, sy, size = level.random.uniform(HALL[0] + 0.8, HALL[1] - 0.8), level.random.uniform(HALL[2] + 0.8,
                                                                                                HALL[3] - 0.8), level.random.uniform(0.06, 0.15)
        star = [(sx, sy - size, height - 0.006), (sx - size, sy, height - 0.006), (sx, sy + size, height - 0.006),
                (sx + size, sy, height - 0.006)]
        level.quad('Hall', *star, 'yellow')
    globe(level, x, y)
    for jx, jy, size in ((HALL[0] + 1.0, HALL[3] - 1.0, 1.0), (HALL[0] + 1.9, HALL[3] - 0.9, 0.8), (HALL[1] - 1.0, HALL[2] + 1.0, 1.0)):
        jar(level, jx, jy, 0.02, size)
    crate(level, HALL[1] - 1.1, HALL[3] - 1.1, 0.02, 0, 1.2)
    crate(level, HALL[0] + 1.0, HALL[2] + 1.0, 0.02, 0, 1.1)
    site_mark(level, x - 0.2, y - 3.3, 0.034, 'B', 1.15)
    carpet(level, placed(HALL[1] - 0.42, y + 1.6, 3.3, -90), 2.6)


def column(level, x, y, height):
    level.block('Hall', x - 0.34, x + 0.34, y - 0.34, y + 0.34, 0, 0.4, 'sandstone', skip='b')
    level.block('Hall', x - 0.22, x + 0.22, y - 0.22, y + 0.22, 0.4, height - 0.5, 'plaster', skip='tb')
    level.block('Hall', x - 0.34, x + 0.34, y - 0.34, y + 0.34, height - 0.5, height, 'turquoise', skip='t')
    level.solid_block('Concrete', x - 0.34, x + 0.34, y - 0.34, y + 0.34, 0, 0.4)
    level.solid_block('Concrete', x - 0.24, x + 0.24, y - 0.24, y + 0.24, 0.4, height)


def globe(level, x, y):
    """The heavens in brass, on a stone drum: cover in the middle of the hall."""
    level.add('Hall', lathe([(1.15, 0), (1.15, 0.16), (0.95, 0.22), (0.95, 0.78), (1.08, 0.84), (1.08, 0.96)], 10, cap_start=False),
              'sandstone', turned(x, y))
    level.add('Round', icosphere(0.62, 2, centre=(0, 0, 1.72)), 'night', turned(x, y))
    for tilt in (12, 62, -48):
        ring = turned(x, y, 1.72) @ Matrix.Rotation(math.radians(tilt), 4, 'X')
        for i in range(16):
            a, b = 2 * math.pi * i / 16, 2 * math.pi * (i + 1) / 16
            for z0, z1 in ((-0.05, 0.05), (0.05, -0.05)):        # seen from outside and inside
                level.quad('Hall', *[(math.cos(t) * 0.82, math.sin(t) * 0.82, z) for t, z in ((a, z0), (b, z0), (b, z1), (a, z1))],
                           'brass', ring)
    level.solid('Concrete', cylinder(1.1, 0.96, 10), turned(x, y))
    level.solid('Metal', cylinder(0.6, 1.3, 8, centre=(0, 0, 0.96)), turned(x, y))


# ---- garden, bazaar, cover ------------------------------------------------------------
def garden(level):
    pool(level, -16.8, -12.4, 7.2, 12.4)
    for x, y, height in ((-17.3, 5.9, 6.4), (-9.6, 14.6, 7.0), (-16.9, 14.2, 5.4), (-4.4, 6.6, 6.2), (-3.2, 15.2, 5.6)):
        palm(level, x, y, 0, height)
    planter(level, -9.6, -6.4, 5.2, 5.75, colour='plaster')
    planter(level, -11.9, -11.4, 8.2, 11.4, colour='plaster')
    planter(level, -4.2, -3.7, 9.8, 12.8, colour='plaster')
    site_mark(level, -8.4, 9.4, 0.012, 'A', 2.0)


def bazaar(level):
    stall(level, -14.6, -8.4, 180, 'red', ('orange', 'mustard', 'leaf2'))
    stall(level, -10.6, -6.4, 0, 'turquoise', ('red', 'orange', 'mustard'))
    stall(level, 17.3, 4.9, 90, 'purple', ('mustard', 'red', 'leaf2'))
    cloths = (('red', 'plaster', 'mustard', 'plaster'), ('turquoise', 'plaster'), ('purple', 'mustard'), ('red', 'mustard'))
    for corners, colours in (
            (((-16.2, -9.5, 4.7), (-12.8, -9.5, 4.7), (-12.8, -5.3, 4.5), (-16.2, -5.3, 4.5)), cloths[0]),
            (((-12.2, -9.5, 4.4), (-9.6, -9.5, 4.4), (-9.6, -5.3, 4.7), (-12.2, -5.3, 4.7)), cloths[1]),
            (((4.0, -4.6, 4.1), (4.0, -1.6, 4.1), (-0.8, -1.6, 3.9), (-0.8, -4.6, 3.9)), cloths[2]),
            (((11.4, 12.0, 4.0), (11.4, 14.6, 4.0), (6.8, 14.6, 4.3), (6.8, 12.0, 4.3)), cloths[3])):
        canopy(level, corners, colours)


def cover(level):
    for x, y, z, degrees, size in (
            (-11.6, -21.0, 0, 0, 1.25), (-10.5, -21.0, 0, 0, 1.0), (1.0, -19.0, 0, 12, 1.2), (13.0, -20.2, 0, 0, 1.25),
            (20.4, -14.0, 0, 0, 1.25),
            (-19.6, -12.0, 0, 0, 1.2), (-18.6, -1.0, 0, 14, 1.25), (1.4, -8.6, 0, 0, 1.25), (18.6, -3.0, 0, 0, 1.25), (18.6, -1.9, 0, 0, 1.0),
            (20.6, 7.0, 0, 10, 1.25), (9.2, 9.4, 0, 0, 1.2), (8.2, 18.8, 0, 0, 1.25), (13.8, 17.6, 0, 0, 1.2), (1.2, 20.6, 0, 15, 1.25),
            (-14.0, 21.4, HEIGHT, 0, 1.2), (-9.4, 22.6, HEIGHT, 10, 1.0), (-7.2, 2.4, 0, 0, 1.1)):
        crate(level, x, y, z, degrees, size)
    crate(level, -11.1, -21.0, 1.0, 20, 0.8)
    for x, y, z, size in ((-7.6, -8.9, 0, 1), (-6.9, -9.1, 0, 0.8), (4.5, -9.9, 0, 1), (17.9, -11.4, 0, 1), (17.0, 8.9, 0, 1),
                          (17.7, 8.5, 0, 0.8),
                          (-0.1, 9.6, 0, 1), (-19.0, 3.6, 0, 1), (-18.3, 3.3, 0, 0.8), (-3.0, -17.0, 0, 0.9), (-20.6, 22.6, HEIGHT, 1),
                          (20.9, 22.7, 0, 1),
                          (7.5, 16.2, 0, 0.9), (-21.0, -22.8, 0, 1)):
        jar(level, x, y, z, size, level.random.choice(('terra', 'clay', 'blue')))
    for x, y, colour in ((9.0, -9.9, 'turquoise'), (14.2, 9.4, 'mustard'), (21.0, 0.8, 'red'), (-16.9, -17.0, 'blue'),
                         (5.0, -16.9, 'turquoise')):
        barrel(level, x, y, 0, colour)
    cart(level, -2.2, -19.9, 70, 'turquoise')
    cart(level, 19.2, 13.2, 95, 'red')
    for x0, x1, y0, y1 in ((18.0, 20.6, -7.4, -6.9), (10.8, 13.6, 7.5, 8.0), (-18.9, -16.2, -20.2, -19.7), (15.8, 16.3, 18.4, 21.0)):
        planter(level, x0, x1, y0, y1, colour='plaster')
    for x, y, z in ((-8.7, -16.9, 0), (8.0, -17.0, 0), (2.6, -5.9, 0), (17.0, -8.6, 0), (-1.8, 8.4, 0), (10.4, 16.0, 0), (-17.4, -7.6, 0),
                    (19.9, 17.4, 0), (-4.0, 22.9, HEIGHT)):
        brazier(level, x, y, z, 34)
    for x, y, size, plant in ((-21.2, -8.0, 1.1, 'flower'), (21.2, -9.6, 1.1, 'bush'), (-18.6, 6.9, 1.0, 'flower'),
                              (0.0, -9.9, 1.0, 'bush'), (21.2, 4.0, 1.1, 'flower')):
        pot(level, x, y, 0, size, plant)


# ---- the edge of the town ------------------------------------------------------------------
def borders(level):
    west, south, east = placed(-WIDE, -DEEP, 0, 90), placed(WIDE, -DEEP, 0, 180), placed(WIDE, DEEP, 0, -90)
    city_wall(level, south, 2 * WIDE)
    city_wall(level, west, 2 * DEEP, HEIGHT + 3.4)
    city_wall(level, east, 2 * DEEP)
    city_wall(level, placed(-WIDE, DEEP), 2 * WIDE, HEIGHT + 3.4)
    for matrix, along in ((south, 8.2), (south, 30.2), (west, 18.6), (east, 8.0), (east, 34.6), (placed(-WIDE, DEEP), 35.8)):
        carpet(level, matrix @ Matrix.Translation((along, -0.05, 3.7)), 2.8,
               ('purple', 'mustard', 'red', 'mustard', 'purple') if along > 20 else ('turquoise', 'plaster', 'blue', 'plaster', 'turquoise'))
    for x0, x1, y0, y1 in ((-WIDE - 1, WIDE + 1, -DEEP - 1.2, -DEEP), (-WIDE - 1, WIDE + 1, DEEP, DEEP + 1.2),
                           (-WIDE - 1.2, -WIDE, -DEEP, DEEP), (WIDE, WIDE + 1.2, -DEEP, DEEP)):
        level.solid_block('Unknown', x0, x1, y0, y1, 4.5, 10)
    for x, y, width, height, colour, top in (
            (-28, -14, 3.4, 7.5, 'clay', 'turquoise'), (-28, 4, 3.0, 6.6, 'plaster', None), (29, -6, 3.6, 8.2, 'rose', 'blue'),
            (28, 13, 3.0, 6.8, 'ochre', None),
            (-12, 30, 3.4, 9.0, 'plaster', 'turquoise'), (12, 30, 3.2, 7.0, 'clay', None), (6, -30, 3.4, 7.4, 'ochre', 'turquoise'),
            (-14, -30, 3.0, 6.6, 'rose', None)):
        level.block('Roofs', x - width, x + width, y - width, y + width, 0, height, colour, skip='b')
        level.block('Roofs', x - width - 0.1, x + width + 0.1, y - width - 0.1, y + width + 0.1, height, height + 0.4, 'plaster', skip='b')
        if top:
            dome(level, x, y, height + 0.4, width * 0.8, top, ribs=False)
    tower(level, 25.8, 27.2)
    for x, y, height in ((-25.6, -5, 8.5), (-26, 12, 9.0), (26, 3, 8.6), (25.4, -17, 9.2), (2, 27, 9.4), (-20, 27.4, 9.6), (-4, -27, 8.8),
                         (17, -27, 9.2)):
        palm(level, x, y, 0, height, solid=False)


def tower(level, x, y):
    """A slender tower with a gallery: shows where north-east is."""
    place = turned(x, y)
    profile = [(1.7, 0), (1.35, 11.0), (1.9, 11.6), (1.9, 12.4), (1.2, 12.5), (1.1, 15.2), (1.5, 15.5)]
    level.add('Round', lathe(profile, 12, cap_start=False), lambda p,
              i: level.colour('plaster') if p.z > 11 or int(p.z * 0.7) % 2 else level.colour('sandstone'), place)
    dome(level, x, y, 15.0, 1.3, 'turquoise', ribs=False)


# ---- far away --------------------------------------------------------------------------------
def backdrop(level):
    """Dunes with a sunlit and a shaded side, the moon, and the first stars."""
    random_numbers = level.random.__class__(3)
    sun = Vector((level.atmosphere.towards_sun[0], level.atmosphere.towards_sun[1], 0)).normalized()
    for distance, height, lit, dark in ((185, 30, '#d9a08c', '#8f6f8c'), (130, 17, '#e8a878', '#a8708a'), (85, 8, '#efb57c', '#b87a74')):
        steps, ridge = 44, []
        for i in range(steps):
            angle = 2 * math.pi * (i + random_numbers.uniform(-0.25, 0.25)) / steps
            wave = 0.5 + 0.32 * math.sin(angle * 3 + distance) + 0.18 * math.sin(angle * 7 + distance * 2)
            ridge.append((angle, height * max(0.15, wave)))
        for (a, high_a), (b, high_b) in zip(ridge, ridge[1:] + [(ridge[0][0] + 2 * math.pi, ridge[0][1])]):
            along = Vector((-math.sin(a), math.cos(a), 0)) * (1 if high_a > high_b else -1)
            light = smoothstep(0.5 + 0.8 * along.dot(sun))
            shown = shade(mix(hex_colour(dark), hex_colour(lit), light), random_numbers.uniform(0.98, 1.02))
            corners = [(math.cos(t) * r, math.sin(t) * r, z) for t, r,
                       z in ((b, distance * 0.8, -4), (a, distance * 0.8, -4), (a, distance, high_a), (b, distance, high_b))]
            level.quad('Backdrop', *corners, shown)
    level.add('Backdrop', disc((-math.cos(0.9) * -230, math.sin(0.9) * 230, 96), 13, 22), hex_colour('#fff3dc'))
    for _ in range(70):
        angle, up, size = random_numbers.uniform(0, 2 * math.pi), random_numbers.uniform(0.5, 1.35), random_numbers.uniform(0.35, 0.9)
        centre = (math.cos(angle) * math.cos(up) * 300, math.sin(angle) * math.cos(up) * 300, math.sin(up) * 300)
        level.add('Backdrop', disc(centre, size, 4), hex_colour('#fff6e6'))


def disc(centre, radius, corners):
    """Faces the middle of the level."""
    centre = Vector(centre)
    inwards = -centre.normalized()
    side = inwards.cross(Vector((0, 0, 1))).normalized()
    up = side.cross(inwards)
    points = [centre + side * (math.cos(2 * math.pi * i / corners) * radius) + up * (math.sin(2 * math.pi * i / corners) * radius) for i in range(corners)]
    normal = (points[1] - points[0]).cross(points[2] - points[0])
    order = tuple(range(corners)) if normal.dot(inwards) > 0 else tuple(reversed(range(corners)))
    return points, [order]


# ---- what the game's rules need ------------------------------------------------------------------
def zones(level):
    for x, y in ((-14.4, -22.0), (-6.6, -21.4), (9.6, -21.8)):
        level.spawn_zones.append(Zone('Tr', (x, y, 0), (2.8, 2.6, 2.0), 180))
    for x, y in ((11.2, 21.4), (18.4, 21.2), (5.2, 21.4)):
        level.spawn_zones.append(Zone('Ct', (x, y, 0), (2.8, 2.6, 2.0), 0))
    level.buy_zones = [Zone('Tr', (0, -20.4, 0), (2 * WIDE, 7.2, 3)), Zone('Ct', (12.0, 20.8, 0), (20, 6.4, 3))]
    level.bomb_sites = [Zone('A', (-8.4, 9.4, 0), (5.4, 6.4, 2.5)), Zone('B', (10.0, -0.2, 0), (11.0, 11.0, 2.5))]
    level.ambience = 'LevelDesert'
    level.ambience_zones = [Zone('Birds', (-12, 10, 0), (12, 10, 4)), Zone('Building', (10, -0.2, 0), (12, 12, 4)),
                            Zone('GarbageFlies', (-12.5, -7.4, 0), (7, 4, 3)),
                            Zone('RoomRadio', (1.6, 3.6, 0), (5, 6, 3)), Zone('Clock', (9, 13.5, 0), (5, 7, 4))]
    level.areas = [Area(name, [(-WIDE, WIDE, y0, y1, -1, 8)]) for name, y0,
                   y1 in (('Start', -DEEP, -13), ('Town', -13, 8), ('Garden', 8, DEEP))]
    level.areas.append(Area('Everywhere', [(-300, 300, -300, 300, -10, 300)]))
    level.portals = [Portal('lanes to the start', (-WIDE, WIDE, -14, -12, -1, 8)), Portal('lanes to the garden', (-WIDE, WIDE, 7, 9, -1, 8))]


def views(level):
    level.cover_view = View('cover', (-16.6, 18.9, 4.3), (0.5, -1, 2.4), 60)
    level.views = [
        View('observatory', (-1.8, 8.2, 1.65), (11, -2.0, 4.0)), View('from the bastion', (-12.0, 18.8, 4.1), (-6, 0, 1.2)),
        View('site A', (-3.8, 4.2, 1.65), (-14, 12, 1.8)),
        View('site B', (8.2, -5.4, 1.65), (10.6, 3.4, 1.9), 70), View('bazaar', (-18.4, -7.2, 1.65), (-4, -7.4, 1.9)),
        View('east lane', (20.2, -12.0, 1.65), (16, 10, 2.6)),
        View('start', (-19.0, -18.2, 1.65), (6, -17.0, 2.2)), View('defenders', (20.8, 19.4, 1.65), (4, 14, 2.2))]
