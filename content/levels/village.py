"""The village: a mountain pass on a clear winter morning.

    y  25 ┌──────────────────────────────────┐
          │   church       upper   defenders │   upper village, 2.4 m up
          │   A  yard      lodge    start    │
        5 ├──────╥──────┤stairs├──────┤st.├──┤   retaining wall
          │ road ║ inn    well   barn: B  ║  │   lower village
      -12 │      ║──┤ ├────┤ ├────┤ ├───║  │
      -25 │   attackers start at the lift    │
          └──────────────────────────────────┘
         x -24                              24
"""
import math

from mathutils import Vector

from kit import hex_colour, mix, shade, smoothstep

from levels.parts.chalets import barn, chalet, church
from levels.parts.plants import fir_tree
from levels.parts.props import barrel, bench, bunting, crate, lamp_post, lantern, site_mark, stall
from levels.parts.terrain import Paths, field, slope, stairs
from levels.parts.winter import (cable, drift, fence, firewood, gondola, hay_bale, log_pile, pillars, skis, sledge, snowman,
                                 snowy_crate,
                                  stone_wall, well)
from levels.scene import Area, Atmosphere, Level, Portal, View, Zone

PALETTE = dict(
    snow='#eef2f6', path='#cfc9c4', path2='#bfb8b4', rock='#8d929b', rock2='#767c88', timber='#a9713f', dark='#5a3a28', plank='#c99562',
    joint='#8a5a33', barn='#a8433a', white='#e9e4da', cream='#e6cf9f', stone='#aeb2b8', stone2='#8d929b', stone3='#eef2f6', red='#b8402f',
    green='#3f7a5a', blue='#2f6388', teal='#2f8585', mustard='#cf9436', ochre='#c98a45', umber='#8b5a3a', glass='#f4bd4f', glass2='#ffdc8a',
    night='#2c3946', iron='#39434a', yellow='#f2bd45', orange='#e8853a', boards='#dcb88e', hay='#dcb558', straw='#d8b878', bark='#7a5238',
    cut='#e0b884',
    wood='#a87440', wood2='#7d5233', wood3='#bd8a54', leaf='#3f7058', leaf2='#4d8064', leaf3='#2f5a4a', ice='#a9dcea', spire='#3f7f95',
    terra='#b8402f', pink='#d0503f', pink2='#e2705a', leaf_warm='#7f9a4f')

WIDE, SOUTH, STEP, NORTH = 24.0, -25.0, 5.0, 25.0       # STEP: where the upper village begins
UPPER = 2.4
ROAD = (-24.0, -18.0, -5.0, STEP)                       # the ramp in the west
STAIRS = ((-3.0, 3.0), (18.2, 21.4))                    # from the lower village up


def build():
    air = Atmosphere(
        towards_sun=(0.62, -0.52, 0.46), sun=(1.72, 1.22, 0.80), ambient_tint=(0.88, 0.98, 1.24), character_sky=(0.60, 0.72, 0.98),
        character_ground=(0.56, 0.56, 0.62), fog=(0.86, 0.80, 0.84), fog_start=22.0, fog_density=0.004, backdrop_haze=0.30,
        sky_middle=(0.62, 0.76, 0.92), sky_top=(0.24, 0.45, 0.74), sun_glow=(0.32, 0.17, 0.06), baked_sun=(1.0, 0.86, 0.70),
        baked_sky=(0.58, 0.76, 1.0), lamps=(1.0, 0.76, 0.46))
    level = Level('village', 'Frostwick', air, PALETTE, seed=5)
    for name, detail in (('Ground', 1.4), ('Marks', 1.0), ('Walk', 1.0), ('Houses', 0.75), ('Roofs', 0.4), ('Props', 1.0), ('Barn', 1.0)):
        level.layer(name, detail)
    level.layer('Foliage', 0.42, flatness=0.35)
    level.layer('Round', 0.9, flatness=0.2)
    level.playable = (-WIDE, WIDE, SOUTH, NORTH)
    level.cell_edges = ([-12, 0, 12], [-12, -3.5, STEP - 0.3, 15])
    snow_fields(level)
    road_and_stairs(level)
    lower_village(level)
    upper_village(level)
    borders(level)
    cover(level)
    lift(level)
    backdrop(level)
    zones(level)
    views(level)
    return level


# ---- ground -------------------------------------------------------------------
PATHS = Paths((((-21, -21), (-21, 12), (-10, 14)), ((-21, -21), (-7, -20), (8, -20), (21.5, -18), (21.5, 4), (19.8, 8), (14, 20)),
               ((-6.8, -20), (-6.8, -10), (0, -5), (0, 10), (-10, 13)), ((8.2, -20), (8.2, -10.5), (0, -5)), ((-21, -10.2), (21, -10.2)),
               ((0, 8), (19.8, 8)), ((14, 20), (2, 21.5), (-3, 17), (-10, 14)), ((0, 2.6), (19.8, 2.6))))


def snow_fields(level):
    def snow(centre):
        return PATHS.colour(level, centre, 'snow', 'path', 'path2')
    west, east, foot, top = ROAD
    field(level, west, east, SOUTH, foot, 0, snow)
    field(level, east, WIDE, SOUTH, STEP, 0, snow)
    field(level, -WIDE, WIDE, STEP, NORTH, UPPER, snow)
    level.ground(-WIDE, WIDE, SOUTH, STEP)
    level.ground(-WIDE, WIDE, STEP, NORTH, UPPER, thickness=UPPER + 2)
    slope(level, west, east, foot, top, 0, UPPER, snow)


def road_and_stairs(level):
    west, east, foot, top = ROAD
    side = [Vector((east, foot, 0)), Vector((east, top, 0)), Vector((east, top, UPPER))]
    level.add('Walk', (side, [(0, 1, 2)]), 'rock')
    fence(level, (east - 0.1, foot + 0.6), (east - 0.1, top - 0.1), 0.15, 1.0, UPPER)
    for start, end in STAIRS:
        stairs(level, start, end, STEP, UPPER, 'rock', 'path', ('rock2', 'snow'), edge=0.5, snowy=True)
    edges = [east, *(x for pair in STAIRS for x in pair), WIDE]
    for start, end in zip(edges[::2], edges[1::2]):
        retaining_wall(level, start, end)


def retaining_wall(level, start, end):
    """Holds the upper village; a fence with gaps to jump down stands on it."""
    inner = (start + (0.3 if start > ROAD[1] else 0), end - (0.3 if end < WIDE else 0))
    stone_wall(level, *inner, STEP - 0.35, STEP + 0.05, 0, UPPER + 0.12, 0.12)
    length = inner[1] - inner[0]
    if length > 7:
        third = (length - 3.0) / 2
        fence(level, (inner[0] + 0.2, STEP + 0.25), (inner[0] + third, STEP + 0.25), UPPER)
        fence(level, (inner[1] - third, STEP + 0.25), (inner[1] - 0.2, STEP + 0.25), UPPER)


# ---- houses ---------------------------------------------------------------------
def lower_village(level):
    chalet(level, -17.6, -9.2, -17.2, -12.4, 0, 4.7, 'timber', 'green', 'x', doors=(2,), balcony=2)
    chalet(level, -4.4, 5.6, -17.0, -12.4, 0, 4.4, 'cream', 'red', 'x', doors=(0,))
    chalet(level, 10.8, 18.6, -17.2, -12.4, 0, 4.8, 'umber', 'mustard', 'x', doors=(2,), balcony=0)
    chalet(level, -14.2, -6.8, -7.8, -0.6, 0, 5.0, 'ochre', 'blue', 'y', doors=(1,), balcony=1)            # the inn
    barn(level, 5.8, 17.2, -8.0, 0.2)
    hay = ((7.0, -1.2, 0, 0), (8.4, -1.2, 0, 0), (7.6, -1.2, 0.84, 0), (15.9, -6.9, 0, 90), (15.9, -5.5, 0, 90), (15.9, -6.3, 0.84, 90),
           (12.2, -2.2, 0, 0), (10.2, -6.3, 0, 90))
    for x, y, z, degrees in hay:
        hay_bale(level, x, y, z + 0.03, degrees)
    crate(level, 15.9, -0.9, 0.03, 0, 1.1)
    barrel(level, 14.9, -0.8, 0.03, 'blue')
    for x in (8.6, 14.4):
        lantern(level, x, -3.9, 3.1, 0.6, watts=150)
    site_mark(level, 11.6, -4.2, 0.04, 'B', 1.7)


def upper_village(level):
    church(level, -13.0, 21.2, UPPER)
    chalet(level, -1.2, 6.6, 11.6, 17.4, UPPER, 4.6, 'timber', 'teal', 'x', doors=(0,), balcony=0)         # the lodge
    chalet(level, 11.8, 16.6, 10.6, 15.6, UPPER, 3.4, 'barn', 'white', 'y', doors=(3,))
    site_mark(level, -11.8, 11.4, UPPER + 0.012, 'A')


def borders(level):
    """Houses, walls and woods close the village; fences above them keep everybody in."""
    chalet(level, -24.5, -17.5, -30.0, SOUTH, 0, 4.6, 'umber', 'red', 'x', doors=(2,))
    chalet(level, 7.0, 15.0, -30.0, SOUTH, 0, 4.8, 'ochre', 'green', 'y', doors=(2,), balcony=2)
    chalet(level, WIDE, WIDE + 5, -13.0, -5.0, 0, 4.6, 'cream', 'blue', 'y', doors=(3,))
    chalet(level, -WIDE - 5, -WIDE, -14.0, -6.0, 0, 4.6, 'ochre', 'teal', 'y', doors=(1,))
    chalet(level, WIDE, WIDE + 5, 8.0, 16.0, UPPER, 4.6, 'timber', 'red', 'y', doors=(3,), balcony=3)
    chalet(level, 4.0, 12.0, NORTH, NORTH + 5, UPPER, 4.8, 'cream', 'green', 'x', doors=(0,))
    low, high = 2.3, 2.0
    for x0, x1, y0, y1, z, height in (
            (-17.5, -5.0, SOUTH - 0.5, SOUTH, 0, low), (5.0, 7.0, SOUTH - 0.5, SOUTH, 0, low), (15.0, WIDE + 0.5, SOUTH - 0.5, SOUTH, 0, low),
            (WIDE, WIDE + 0.5, SOUTH, -13.0, 0, low), (WIDE, WIDE + 0.5, -5.0, STEP, 0, UPPER + high),
            (WIDE, WIDE + 0.5, STEP, 8.0, UPPER, high),
            (WIDE, WIDE + 0.5, 16.0, NORTH, UPPER, high), (-WIDE - 0.5, -WIDE, SOUTH, -14.0, 0, low),
            (-WIDE - 0.5, -WIDE, -6.0, STEP, 0, UPPER + high),
            (-WIDE - 0.5, -WIDE, STEP, NORTH, UPPER, high), (-WIDE, 4.0, NORTH, NORTH + 0.5, UPPER, high),
            (12.0, WIDE, NORTH, NORTH + 0.5, UPPER, high)):
        stone_wall(level, x0, x1, y0, y1, z, height, 0.2)
        pillars(level, x0, x1, y0, y1, z, height)
    for x0, x1, y0, y1 in ((-WIDE - 0.5, WIDE + 0.5, SOUTH - 0.6, SOUTH), (-WIDE - 0.5, WIDE + 0.5, NORTH, NORTH + 0.6),
                           (-WIDE - 0.6, -WIDE, SOUTH, NORTH), (WIDE, WIDE + 0.6, SOUTH, NORTH)):
        level.solid_block('Unknown', x0, x1, y0, y1, 2.0, 9.0)
    for x, y, z, degrees, colour in ((-13.5, SOUTH + 0.12, 0, 180, 'red'), (18.6, SOUTH + 0.12, 0, 180, 'teal'),
                                     (-WIDE + 0.12, 2.6, UPPER * 0.8, 90, 'mustard'),
                                     (-WIDE + 0.12, 13.5, UPPER, 90, 'blue'), (WIDE - 0.12, 0.5, 0, -90, 'red'),
                                     (1.5, NORTH - 0.12, UPPER, 0, 'teal')):
        skis(level, x, y, z, degrees, colour)
    woods(level)


def woods(level):
    """Firs behind the walls, tall enough to close the view."""
    edge = []
    for i in range(17):
        edge += [(-WIDE - 2.0 - (i % 3) * 1.7, SOUTH + 1.5 + i * 3.0), (WIDE + 2.0 + (i % 3) * 1.7, SOUTH + i * 3.1)]
    edge += [(-WIDE + i * 3.2, NORTH + 2.4 + (i % 3) * 1.8) for i in range(16)]
    edge += [(-16 + i * 3.4, SOUTH - 2.6 - (i % 2) * 1.8) for i in range(12)]
    for x, y in edge:
        if house_behind_wall(x, y):
            continue
        ground = UPPER if y > STEP else 0
        fir_tree(level, x, y, ground - 0.2, level.random.uniform(6.0, 9.5), level.random.uniform(1.7, 2.3), 'snow', sides=6)


def house_behind_wall(x, y):
    return any(x0 - 1.5 < x < x1 + 1.5 and y0 - 1.5 < y < y1 + 1.5 for x0, x1, y0, y1 in (
        (-24.5, -17.5, -30, SOUTH), (7, 15, -30, SOUTH), (WIDE, 29, -13, -5), (-29, -WIDE, -14, -6), (WIDE, 29, 8, 16),
        (4, 12, NORTH, 30), (-5, 5, -31, SOUTH)))


# ---- cover ------------------------------------------------------------------------
def cover(level):
    well(level, 0, -6.6)
    for x, y, z, degrees, rows in ((-18.2, -9.2, 0, 90, 4), (-9.0, -10.0, 0, 0, 3), (3.2, -10.8, 0, 12, 3), (20.8, -8.6, 0, 90, 4),
                                   (-4.6, 1.6, 0, 90, 4),
                                   (9.4, 2.4, 0, 0, 3), (-16.4, 8.6, UPPER, 0, 4), (-7.2, 8.0, UPPER, 90, 3), (8.8, 8.8, UPPER, 90, 4),
                                   (-20.2, 16.6, UPPER, 0, 3),
                                   (-12.8, -21.6, 0, 90, 3), (17.8, -20.6, 0, 0, 4), (10.2, 20.6, UPPER, 90, 3)):
        log_pile(level, x, y, z, degrees, 2.6, rows)
    for x, y, z, degrees, size in ((-8.6, 12.8, UPPER, 8, 1.25), (-15.8, 13.6, UPPER, 0, 1.25), (-15.8, 14.8, UPPER, 0, 1.0),
                                   (14.6, 6.9, UPPER, 14, 1.2),
                                   (21.8, 17.6, UPPER, 0, 1.25), (-4.6, 19.4, UPPER, 10, 1.2), (-16.4, -10.9, 0, 0, 1.25),
                                   (13.0, -10.6, 0, 0, 1.25),
                                   (14.2, -10.6, 0, 0, 1.0), (-16.2, 1.2, 0, 20, 1.25), (14.5, 3.4, 0, 0, 1.1), (4.6, -21.2, 0, 15, 1.25)):
        snowy_crate(level, crate, x, y, z, degrees, size)
    stall(level, -3.4, -9.6, 205, 'red', ('orange', 'red', 'hay'))
    stall(level, -7.2, -18.4, 0, 'mustard', ('hay', 'red', 'orange'))
    stall(level, -12.0, 7.2, 180, 'green', ('red', 'orange', 'hay'), z=UPPER)
    sledge(level, 19.8, -3.2, 0, 80)
    sledge(level, -9.8, 16.0, UPPER, 20)
    sledge(level, 8.2, -18.4, 0, 100)
    for x, y, z, degrees in ((-10.5, -0.38, 0, 180), (14.2, -12.18, 0, 180), (2.6, 17.62, UPPER, 180), (16.82, 13.6, UPPER, 90),
                             (-16.0, -17.42, 0, 0)):
        firewood(level, x, y, z, degrees)
    snowman(level, 3.6, -3.6, 0, -60)
    snowman(level, -19.0, 10.0, UPPER, 60)
    snowman(level, 17.8, 21.8, UPPER, 30)
    for x, y, z, colour in ((-8.0, -8.6, 0, 'red'), (18.2, -11.6, 0, 'teal'), (5.0, -0.8, 0, 'blue'), (7.4, 10.6, UPPER, 'mustard'),
                            (-5.0, -18.2, 0, 'teal'), (22.9, 20.0, UPPER, 'red')):
        barrel(level, x, y, z, colour)
    bench(level, -9.6, 5.9, 0, z=UPPER)                                   # looks over the lower village
    for x, y, z in ((-17.0, -8.6, 0), (3.6, 0.6, 0), (17.9, -10.0, 0), (-17.6, 6.2, UPPER), (4.2, 6.6, UPPER), (9.6, 17.6, UPPER),
                    (-6.0, 18.4, UPPER), (-8.2, -19.0, 0), (9.6, -19.4, 0)):
        lamp_post(level, x, y, z)
        level.lamps.append(((x, y, z + 3.0), 26))
    for start, end, sag in (((-6.8, -4, 4.8), (5.6, -2, 4.4), 0.8), ((-1.2, 12, 6.8), (-13, 18, 7.2), 1.0),
                            ((-9.2, -13, 4.6), (-4.4, -13, 4.4), 0.4)):
        bunting(level, start, end, sag, ('red', 'white', 'mustard', 'white'))
    for x, y, z, height in ((-16.0, -5.0, 0, 4.6), (-8.4, 3.3, 0, 4.2), (-21.6, 21.8, UPPER, 6.4), (8.8, 6.6, UPPER, 3.4),
                            (18.6, 13.4, UPPER, 5.0), (22.4, 3.0, 0, 3.6), (-22.6, -18.6, 0, 5.0)):
        fir_tree(level, x, y, z, height, height * 0.30, 'snow', sides=7)
        level.solid_block('Wood', x - 0.3, x + 0.3, y - 0.3, y + 0.3, z, z + height * 0.8)
        drift(level, x, y, z, 1.0)
    drifts(level)


def drifts(level):
    """Snow gathers along walls."""
    for x0, x1, y, z in ((-17, -10, -12.1, 0), (-4, 5, -12.1, 0), (11, 18, -12.1, 0), (-17, -6, -24.7, 0), (15, 23, -24.7, 0),
                         (-23, 3, 24.7, UPPER), (13, 23, 24.7, UPPER), (-17, -4, 4.5, 0), (4, 17, 4.5, 0)):
        count = int((x1 - x0) / 2.2)
        for i in range(count):
            drift(level, x0 + (i + level.random.uniform(0.2, 0.8)) * (x1 - x0) / count, y, z, level.random.uniform(0.6, 1.0),
                  level.random.uniform(0.14, 0.24), 1.5)
    for x, y0, y1, z in ((-23.7, -24, -15, 0), (-23.7, 6, 24, UPPER), (23.7, -24, -14, 0), (23.7, -4, 4, 0), (23.7, 17, 24, UPPER)):
        count = int((y1 - y0) / 2.2)
        for i in range(count):
            drift(level, x, y0 + (i + level.random.uniform(0.2, 0.8)) * (y1 - y0) / count, z, level.random.uniform(0.6, 1.0),
                  level.random.uniform(0.14, 0.24), 1.5, 90)


def lift(level):
    """The valley station, where the attackers arrive, and its cable over the village."""
    chalet(level, -5.0, 5.0, SOUTH - 5.5, SOUTH, 0, 5.6, 'red', 'white', 'x', doors=(2,), pitch=0.4)
    start, end = Vector((-1.2, SOUTH - 1.0, 9.4)), Vector((21.0, NORTH + 14, 21.0))
    for side in (0, 2.6):
        cable(level, start + Vector((side, 0, 0)), end + Vector((side, 0, 0)), 1.2)
    for share, side, colour in ((0.30, 0, 'red'), (0.62, 2.6, 'mustard')):
        place = start.lerp(end, share) + Vector((side, 0, -3.1 - 1.2 * 4 * share * (1 - share)))
        gondola(level, place.x, place.y, place.z, -61, colour)


# ---- far away ----------------------------------------------------------------------
def backdrop(level):
    """Snowy peaks, rosy where the sun strikes them, and thin morning clouds."""
    random_numbers = level.random.__class__(8)
    sun = Vector(level.atmosphere.towards_sun).normalized()
    rosy, blue, wood = hex_colour('#f3d9cf'), hex_colour('#8fa5c6'), hex_colour('#5f7f8f')
    for distance, height, steps, foot in ((190, 84, 30, wood), (130, 38, 26, wood), (80, 12, 34, hex_colour('#4d6f74'))):
        ridge, shift = [], random_numbers.uniform(0, 6)
        for i in range(steps):                               # peaks and saddles, gathered in a few massifs
            angle = 2 * math.pi * (i + random_numbers.uniform(-0.3, 0.3)) / steps
            massif = 0.5 + 0.5 * abs(math.sin(angle * 1.5 + shift))
            ridge.append((angle, height * massif * (random_numbers.uniform(0.9, 1.25) if i % 2 else random_numbers.uniform(0.4, 0.7))))
        for (a, high_a), (b, high_b) in zip(ridge, ridge[1:] + [(ridge[0][0] + 2 * math.pi, ridge[0][1])]):
            mountain_side(level, distance, (a, high_a), (b, high_b), sun, (rosy, blue, foot), height)
    for i in range(7):
        angle, z = i * 2.4 + 0.8, random_numbers.uniform(70, 110)
        centre = Vector((math.cos(angle) * 260, math.sin(angle) * 260, z))
        along = Vector((-math.sin(angle), math.cos(angle), 0))
        for k in range(3):
            middle = centre + along * (k - 1) * 34 + Vector((0, 0, (k % 2) * 5))
            half, thick = random_numbers.uniform(26, 44), random_numbers.uniform(2.2, 4.0)
            corners = [middle - along * half, middle + Vector((0, 0, -thick * 0.5)), middle + along * half, middle + Vector((0, 0, thick))]
            level.add('Backdrop', (corners, [(0, 3, 2, 1)]), hex_colour('#f7e6e2'))


def mountain_side(level, distance, left, right, sun, colours, height):
    """One face between two points of a ridge: woods at the foot, snow above, lit or shaded as a whole."""
    rosy, blue, foot = colours
    def point(angle, z, out=0.0):
        return Vector((math.cos(angle) * (distance - out), math.sin(angle) * (distance - out), z))
    (a, high_a), (b, high_b) = left, right
    top_a, top_b = point(a, high_a), point(b, high_b)
    mid_a, mid_b = point(a, high_a * 0.42, height * 0.35), point(b, high_b * 0.42, height * 0.35)
    low_a, low_b = point(a, -6, height * 0.8), point(b, -6, height * 0.8)
    downhill = (top_b - top_a if high_a > high_b else top_a - top_b)
    downhill = Vector((downhill.x, downhill.y, 0)).normalized()
    inwards = -Vector((top_a.x, top_a.y, 0)).normalized()
    lit = smoothstep(0.45 + 0.75 * downhill.dot(sun) + 0.35 * inwards.dot(sun))
    snow = mix(blue, rosy, lit)
    for corners, colour in (((mid_b, mid_a, top_a, top_b), snow), ((low_b, low_a, mid_a, mid_b), mix(foot, snow, 0.3))):
        level.quad('Backdrop', *corners, shade(colour, level.random.uniform(0.97, 1.03)))


# ---- what the game's rules need --------------------------------------------------------
def zones(level):
    for x, y in ((-16.5, -22.2), (-2.0, -21.0), (-9.6, -22.6)):
        level.spawn_zones.append(Zone('Tr', (x, y, 0), (3.4, 3.0, 2.0), 180))
    for x, y in ((14.0, 20.6), (20.0, 20.8), (6.6, 21.6)):
        level.spawn_zones.append(Zone('Ct', (x, y, UPPER), (2.8, 3.2, 2.0), 0))
    level.buy_zones = [Zone('Tr', (0, -21.2, 0), (2 * WIDE, 7.6, 3)), Zone('Ct', (13.5, 20.9, UPPER), (21, 8.2, 3))]
    level.bomb_sites = [Zone('A', (-11.8, 11.4, UPPER), (6.0, 5.6, 2.5)), Zone('B', (11.5, -3.9, 0), (10.6, 7.4, 2.5))]
    level.ambience = 'LevelDefault'
    level.ambience_zones = [Zone('Birds', (-20, 18, UPPER), (8, 12, 4)), Zone('Building', (11.5, -3.9, 0), (11, 8, 4)),
                            Zone('Clock', (-11, 16.5, UPPER), (10, 5, 4)),
                            Zone('RoomRadio', (-10.5, -9.6, 0), (8, 4, 3)), Zone('Pigeon', (0, -6, 0), (9, 8, 4))]
    level.areas = [Area('Start', [(-WIDE, WIDE, SOUTH, -14.7, -1, 7)]), Area('LowerVillage', [(-WIDE, WIDE, -14.7, STEP, -1, 7)]),
                   Area('UpperVillage', [(-WIDE, WIDE, STEP, NORTH, -1, 9)]), Area('Everywhere', [(-250, 250, -250, 250, -10, 200)])]
    level.portals = [Portal('lanes between the houses', (-WIDE, WIDE, -16.2, -13.2, -1, 7)),
                     Portal('edge of the upper village', (-WIDE, WIDE, STEP - 1, STEP + 1, -1, 9))]


def views(level):
    level.cover_view = View('cover', (5.0, -9.4, 1.8), (-8.0, 12, 4.4), 62)
    level.views = [
        View('well', (5.0, -9.4, 1.65), (-8, 12, 4.2)), View('from the wall', (5.2, 5.9, 4.1), (-4, -10, 1.0)),
        View('site A', (-4.2, 6.6, 4.05), (-14, 17, 4.2)),
        View('site B', (7.2, -7.2, 1.65), (15.0, -1.0, 1.8), 68), View('road', (-21.4, -12.0, 1.65), (-19.0, 8, 3.6)),
        View('upper street', (21.5, 18.5, 4.05), (2, 12, 3.8)),
        View('start', (13.5, -22.8, 1.65), (-12, -17.0, 2.6)), View('east lane', (22.6, -13.4, 1.65), (15.0, 8, 2.8))]
