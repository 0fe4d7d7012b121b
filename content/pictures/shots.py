"""Draws what is seen of a shot: the fire at the muzzle, each time another, the streak of the bullet, and the dust of what it hits, which are films."""
import math
import random

import numpy

from kit.paths import asset_path
from kit.png import write_png

SIDE, FINE, COUNT = 160, 2, 4           # pixels of a fire; drawn so many times larger; so many in a row
JET, ROOT = 192, 0.08                   # pixels of a muzzle's fire; the share of them that lies over the barrel
BLAST = 320
DUST, FRAMES = 96, 12                   # pixels of a picture of dust; so many show a life
DUSTS = (1, 2, 3)
STREAK = (160, 32)                      # pixels of a streak
FIRE = [(0, '#ff6e16'), (0.15, '#ff9a28'), (0.30, '#ffc240'), (0.43, '#ffdf70'), (0.55, '#ffefa0'), (1, '#fffbe0')]   # white, it was lost before white walls
KILL_OF_ATTACKERS = [(0, '#d8280a'), (0.25, '#f84c14'), (0.50, '#ff8a3c'), (0.72, '#ffe0b8'), (1, '#ffffff')]
KILL_OF_DEFENDERS = [(0, '#0868c8'), (0.25, '#1498ec'), (0.50, '#5cc8ff'), (0.72, '#d0f4ff'), (1, '#ffffff')]
GAS = [(0, '#f2480c'), (0.12, '#ff7a14'), (0.26, '#ffb02c'), (0.40, '#ffdc62'), (0.55, '#fff4bc'), (0.72, '#ffffff')]
GAS_OF_ATTACKERS = [(0, '#e0300a'), (0.17, '#ff6410'), (0.31, '#ffa82c'), (0.46, '#ffe890'), (0.60, '#ffffff')]
GAS_OF_DEFENDERS = [(0, '#0a78d8'), (0.17, '#1cb4f8'), (0.31, '#9cecff'), (0.46, '#fff6c8'), (0.60, '#ffffff')]
OWN = [(0, '#ffc81e'), (0.35, '#ffdc4a'), (0.62, '#fff2a0'), (0.85, '#fffff4')]   # orange and blue fly towards the player
ATTACKERS = [(0, '#e0340a'), (0.45, '#ff6a10'), (0.72, '#ffc84a'), (0.95, '#fffdf0')]
DEFENDERS = [(0, '#0870d0'), (0.45, '#12aef4'), (0.72, '#8ce8ff'), (0.95, '#ffffff')]
HOLE = 0.36                             # of a burst's reach: whoever falls is seen within it


def painted(heat, stops):
    """Colours by how hot it is."""
    places = [place for place, _ in stops]
    return numpy.stack([numpy.interp(heat, places, [int(text[i:i + 2], 16) / 255 for _, text in stops]) for i in (1, 3, 5)], -1)


def risen(value, start, end):
    share = numpy.clip((value - start) / (end - start), 0, 1)
    return share * share * (3 - 2 * share)


def square(side):
    """Coordinates from -1 to 1, y up."""
    rows, columns = numpy.mgrid[0:side * FINE, 0:side * FINE] + 0.5
    return columns / (side * FINE) * 2 - 1, 1 - rows / (side * FINE) * 2


def tongue(x, y, degrees, length, width, bend):
    """A flame out of the middle that gets thinner and colder towards its end."""
    angle = math.radians(degrees)
    along = x * math.cos(angle) + y * math.sin(angle)
    aside = y * math.cos(angle) - x * math.sin(angle) - bend * along * along
    left = numpy.clip(1 - along / length, 0, 1)
    reach = width * left ** 0.8 * (0.5 + 0.5 * risen(along, 0, length * 0.28)) + 1e-6
    return numpy.where(along > 0, numpy.clip(1 - numpy.abs(aside) / reach, 0, 1) * (0.2 + 0.8 * left), 0)


def fire(seed, shape, stops=FIRE, side=SIDE, hole=0):
    """A white-hot middle that its flames leave. With a hole, only their ends are seen."""
    source = random.Random(seed)
    middle, tongues = shape(source)
    x, y = square(side)
    away, angle = numpy.hypot(x, y), numpy.arctan2(y, x)
    right, up = (noise(source, 10) for _ in range(2))
    torn = 0.12 * risen(away, 0.2, 1)                                           # straight rays were cut out of paper
    x, y = x + torn * (right(x * 5 + 5, y * 5 + 5) - 0.5), y + torn * (up(x * 5 + 5, y * 5 + 5) - 0.5)
    uneven = 1 + 0.05 * numpy.sin(5 * angle + source.uniform(0, 6)) + 0.03 * numpy.sin(9 * angle + source.uniform(0, 6))
    heat = numpy.clip(1.25 * (1 - away / (middle * uneven)), 0, 1)
    for parts in tongues:
        heat = numpy.maximum(heat, tongue(x, y, *parts))
    solid = risen(heat, 0, 0.20)                                                # a hard edge is a comic's star
    glow = 0.5 * numpy.clip(1 - away / 0.85, 0, 1) ** 2
    colours = painted(heat, stops) * solid[..., None] + painted(numpy.full_like(heat, 0.2), stops) * (1 - solid[..., None])
    seen = risen(away, hole * 0.4, hole * 1.6) if hole else 1
    return shrunk(colours, (solid + glow * (1 - solid)) * seen, side, side)


def jet(seed, shape, stops):
    """What leaves a muzzle, to the right of it: gas that is white-hot at the barrel, and torn and colder the farther it gets. Even points were a paper star."""
    source = random.Random(seed)
    x, y = square(JET)
    x, y = (x + 1) / 2 - ROOT, y / 2
    away = numpy.hypot(x, y)
    coarse, other, fine = (noise(source, cells) for cells in (8, 8, 16))
    torn = 0.10 * risen(away, 0.05, 0.7)
    left = x + torn * (1.2 * coarse(x * 7 + 0.5, y * 7 + 4) + 0.4 * fine(x * 15, y * 15 + 8) - 0.8)
    up = y + torn * (1.6 * other(x * 7 + 0.5, y * 7 + 4) + 0.5 * fine(y * 15 + 8, x * 15) - 1.05)
    heat = 1.1 * numpy.clip(1 - away / 0.17, 0, 1) ** 0.7
    for parts in shape(source):
        heat = numpy.maximum(heat, lobe(left, up, *parts))
    edge = numpy.clip(numpy.minimum(numpy.minimum((1 - ROOT - x) / 0.06, (x + ROOT) / 0.03), (0.5 - numpy.abs(y)) / 0.05), 0, 1)
    heat = numpy.clip(heat - (0.05 + 0.16 * fine(x * 14 + 1, y * 14 + 8)) * risen(away, 0.15, 0.6), 0, 1) * edge
    solid = risen(heat, 0.02, 0.2)
    glow = 0.35 * numpy.clip(1 - numpy.hypot(x - 0.2, y) / 0.42, 0, 1) ** 1.6 * edge
    colours = painted(heat, stops) * solid[..., None] + painted(numpy.full_like(heat, 0.2), stops) * (1 - solid[..., None])
    return shrunk(colours, solid + glow * (1 - solid), JET, JET)


def lobe(x, y, degrees, length, width):
    """One of its flames: narrow where it leaves the muzzle, then broad, then thinner to its end."""
    angle = math.radians(degrees)
    along = (x * math.cos(angle) + y * math.sin(angle)) / length
    left = numpy.clip(1 - along, 0, 1)
    reach = width * numpy.clip(numpy.clip(0.4 + 2.4 * along, 0, 1) * left ** 0.7 - 0.1, 0, 1) + 1e-6
    heat = numpy.clip(1 - numpy.abs(y * math.cos(angle) - x * math.sin(angle)) / reach, 0, 1) ** 0.8
    return numpy.where(along > -0.02, heat * (0.28 + 0.72 * left), 0)


def pistol(source):
    """A short cone, and a spurt to each side."""
    return [(source.uniform(-6, 6), source.uniform(0.66, 0.80), 0.22), *((way * source.uniform(28, 60), source.uniform(0.34, 0.52), 0.13) for way in (-1, 1))]


def submachine_gun(source):
    """Four tongues out of the slots of its muzzle."""
    return [(degrees + source.uniform(-7, 7), source.uniform(0.55, 0.90), 0.14) for degrees in (-36, -12, 12, 36)]


def rifle(source):
    """A long cone, and what the brake sends aside."""
    return [(source.uniform(-6, 6), source.uniform(0.72, 0.95), 0.19),
            *((way * source.uniform(58, 72), source.uniform(0.44, 0.52), 0.15) for way in (-1, 1)),
            *((way * source.uniform(24, 36), source.uniform(0.44, 0.64), 0.12) for way in (-1, 1))]


def shotgun(source):
    """A broad fan."""
    return [(degrees + source.uniform(-5, 5), length * source.uniform(0.85, 1.05), 0.15)
            for degrees, length in ((-58, 0.46), (-35, 0.66), (-12, 0.86), (10, 0.94), (33, 0.72), (56, 0.50))]


def sniper_rifle(source):
    """A lance between two great flames that its brake sends aside."""
    return [(source.uniform(-4, 4), source.uniform(0.86, 0.97), 0.17),
            *((way * source.uniform(66, 78), source.uniform(0.48, 0.52), 0.20) for way in (-1, 1)),
            *((way * source.uniform(34, 44), source.uniform(0.50, 0.66), 0.12) for way in (-1, 1))]


def blow(source):
    """Whoever is hit."""
    first = source.uniform(0, 45)
    return 0.24, [(first + i * 45 + source.uniform(-9, 9), source.uniform(0.84, 0.98) if i % 2 == 0 else source.uniform(0.45, 0.62), 0.17, 0) for i in range(8)]


def fall(source):
    """Whoever is killed: more rays, as only their ends are seen."""
    first = source.uniform(0, 36)
    return 0.24, [(first + i * 36 + source.uniform(-7, 7), source.uniform(0.88, 0.99) if i % 2 == 0 else source.uniform(0.68, 0.80), 0.20, 0) for i in range(10)]


def blast(source):
    """The first pictures of the bomb's explosion: a white-hot ball that breaks out into uneven rays."""
    return 0.60, [(i * 16 + source.uniform(-7, 7), source.uniform(0.62, 0.99), source.uniform(0.07, 0.15), 0) for i in range(22)]


def dust(seed):
    """
    Billows out of facets, as clouds and smoke here are, that swell, drift apart and shrink away: a film of one life, from left to right. It is white:
    the game gives it the colour of what was hit.
    """
    source = random.Random(seed)
    first = source.uniform(0, math.tau)
    places = [(first + i * math.tau / 6 + source.uniform(-0.3, 0.3), source.uniform(0.34, 0.50), source.uniform(0.30, 0.44)) for i in range(6)]
    billows = [(*place, facets(source), source.uniform(0.2, 0.5)) for place in [*places, (0, 0, 0.46)]]
    x, y = square(DUST)
    pictures = []
    for age in numpy.linspace(0, 1, FRAMES):
        spread = 0.55 + 0.45 * (1 - (1 - age) ** 3) + 0.2 * age * age
        light, solid = numpy.ones_like(x), numpy.zeros_like(x)
        for angle, away, radius, sides, goes in billows:
            size = radius * (0.55 + 0.5 * spread) * (1 - risen(age, goes, 1))
            left, up = (x - math.cos(angle) * away * spread) / (size + 1e-6), (y - math.sin(angle) * away * spread) / (size + 1e-6)
            for corners, tone in sides:
                inside = covers(corners, left, up)
                light, solid = numpy.where(inside, tone, light), numpy.where(inside, 1, solid)
        pictures.append(shrunk(numpy.repeat(light[..., None], 3, 2), solid * (0.95 - 0.6 * risen(age, 0.25, 1)), DUST, DUST))
    return numpy.concatenate(pictures, 1)


def spray(seed):
    """
    What a bullet throws out of a wall, to the right of the hole: a cone of dust with an uneven front that swells, leaves the hole and thins out, and a few
    grains ahead of it. A film of one life, as white as `dust`. Round billows were a flower, or cream, and a cone that falls into rays was a feather.
    """
    x, y = square(DUST)
    x, y = (x + 1) / 2, y / 2
    away, angle = numpy.hypot(x, y), numpy.arctan2(y, x)
    source = random.Random(seed)
    grains = [(math.radians(source.uniform(-30, 30)), source.uniform(0.6, 1), source.uniform(0.014, 0.026)) for _ in range(6)]
    front, body, fine = (noise(source, cells) for cells in (7, 12, 24))
    pictures = []
    for age in (numpy.arange(FRAMES) + 0.5) / FRAMES:
        flown = 1 - (1 - age) ** 3
        aside = angle / math.radians(33 + 13 * flown)                           # -1 and 1 are its edges
        reach = (0.50 + 0.36 * flown) * (0.74 + 0.40 * front(aside * 3 + 3.5, age * 2) - 0.12 * aside * aside)
        place = away / reach
        drift = 0.45 * flown                                                    # its grain flies with it; one that ran from the hole drew petals
        grain = 0.6 * body((x - drift) * 7 + 5, y * 8 + 6) + 0.4 * fine((x - drift) * 16 + 11, y * 17 + 12)
        rim = numpy.minimum((1 - place) / 0.42, (1 - numpy.abs(aside)) / 0.55)
        root = (place - 0.72 * risen(age, 0.1, 0.9) + 0.04) / 0.26
        thick = numpy.clip(numpy.minimum(numpy.minimum(rim, root), (0.49 - numpy.abs(y)) / 0.12), 0, 1)
        solid = risen(thick + 0.9 * (grain - 0.5), 0.75 * age - 0.05, 0.65 + 0.9 * age) * risen(thick, 0, 0.3) * (0.95 - 0.4 * risen(age, 0.3, 1))
        light = 0.86 + 0.14 * risen(0.6 * place + 0.5 * grain, 0.3, 0.9)
        for way, speed, size in grains:
            flight = speed * (0.42 + 0.56 * flown)
            solid = numpy.maximum(solid, risen(1 - numpy.hypot(x - flight * math.cos(way), y - flight * math.sin(way)) / (size * (1 - age) + 1e-6), 0, 0.5))
        pictures.append(shrunk(numpy.repeat(light[..., None], 3, 2), solid, DUST, DUST))
    return numpy.concatenate(pictures, 1)


def haze(seed):
    """The finest of the dust, which hangs on when all else has fallen: it swells, gets holes and thins out. A film of one life, as white as `dust`."""
    x, y = square(DUST)
    source = random.Random(seed)
    front, tears, grains = (noise(source, cells) for cells in (6, 10, 20))
    away = numpy.hypot(x, y)
    pictures = []
    for age in (numpy.arange(FRAMES) + 0.5) / FRAMES:
        swollen = 1 - (1 - age) ** 2
        reach = (0.50 + 0.42 * swollen) * (0.72 + 0.40 * front(x / (away + 0.1) * 1.5 + 3, y / (away + 0.1) * 1.5 + 3))
        body = numpy.clip((1 - away / reach) / 0.6, 0, 1)
        left, up = x / (0.7 + 0.4 * swollen), y / (0.7 + 0.4 * swollen)
        torn = 0.75 * tears(left * 3.5 + 5, up * 3.5 + 5 - age) + 0.25 * grains(left * 7 + 10, up * 7 + 10 - 2 * age)
        solid = risen(body + 1.1 * (torn - 0.5), 0.55 * age, 0.6 + 0.9 * age) * risen(body, 0, 0.4) * (1 - risen(age, 0.35, 1))
        light = 0.84 + 0.16 * risen(0.5 * up + 0.5 + 0.8 * (torn - 0.5), 0.2, 0.9)
        pictures.append(shrunk(numpy.repeat(light[..., None], 3, 2), solid, DUST, DUST))
    return numpy.concatenate(pictures, 1)


def wisp(seed):
    """What a barrel still breathes after a shot: a thread of smoke that rises, curls, and tears. A film of one life that lies on its side."""
    up, aside = square(DUST)
    up = (up + 1) / 2
    source = random.Random(seed)
    bends, tears, grains = (noise(source, cells) for cells in (6, 8, 16))
    pictures = []
    for age in (numpy.arange(FRAMES) + 0.5) / FRAMES:
        top, foot = 0.40 + 0.58 * (1 - (1 - age) ** 2), 0.7 * age ** 1.6
        curl = 0.9 * up ** 0.7 * (0.4 + 0.6 * age) * (bends(up * 4.5 - age + 1, 3) - bends(1 - age, 3))
        thick = 0.10 + 0.34 * up * (0.35 + 0.65 * age)
        body = numpy.clip(1 - ((aside - curl) / thick) ** 2, 0, 1) * numpy.clip((top - up) / 0.3, 0, 1) * risen(up, foot - 0.2, foot + 0.12)
        torn = 0.6 * tears((aside - curl) * 3 + 4, up * 6 - age + 1) + 0.4 * grains((aside - curl) * 7 + 8, up * 13 - 2 * age + 2)
        solid = risen(body + (0.3 + 0.7 * age) * (torn - 0.55), 0, 0.9) * risen(body, 0, 0.2) * (1 - risen(age, 0.4, 1))
        pictures.append(shrunk(numpy.ones((*up.shape, 3)), solid, DUST, DUST))
    return numpy.concatenate(pictures, 1)


def noise(source, cells):
    """Smooth chance from 0 to 1, by place on a field of so many cells each way."""
    chances = numpy.array([[source.random() for _ in range(cells + 2)] for _ in range(cells + 2)])

    def at(across, along):
        across, along = numpy.clip(across, 0, cells), numpy.clip(along, 0, cells) + numpy.zeros_like(across)
        i, j = across.astype(int), along.astype(int)
        u, v = risen(across - i, 0, 1), risen(along - j, 0, 1)
        return (chances[i, j] * (1 - u) + chances[i + 1, j] * u) * (1 - v) + (chances[i, j + 1] * (1 - u) + chances[i + 1, j + 1] * u) * v
    return at


def facets(source):
    """Triangles round the tip of a stone, one metre in radius, each with its light from above and the left."""
    count = 7
    rim = [(math.cos(angle) * reach, math.sin(angle) * reach) for angle, reach in
           ((i * math.tau / count + source.uniform(-0.2, 0.2), source.uniform(0.86, 1)) for i in range(count))]
    tip = (source.uniform(-0.35, 0), source.uniform(0, 0.35))
    sides = []
    for one, other in zip(rim, rim[1:] + rim[:1]):
        towards = (one[1] + other[1]) * 0.43 - (one[0] + other[0]) * 0.25
        sides.append(((tip, one, other), min(1, 0.92 + 0.09 * towards + source.uniform(-0.015, 0.015))))
    return sides


def covers(corners, x, y):
    """Whether a triangle lies there. Its corners run against the clock."""
    inside = True
    for (left, low), (right, high) in zip(corners, corners[1:] + corners[:1]):
        inside = inside & ((right - left) * (y - low) - (high - low) * (x - left) >= 0)
    return inside


def streak(stops, tail):
    """It flies to the right: a hair that grows to a white-hot point. Even lines were lasers. `tail` is how much is left of it at its end."""
    width, height = STREAK
    rows, columns = numpy.mgrid[0:height * FINE, 0:width * FINE] + 0.5
    along, aside = columns / (width * FINE), numpy.abs(1 - rows / (height * FINE) * 2)
    thickest = 0.86
    nose = numpy.clip((along - thickest) / (0.98 - thickest), 0, 1)
    reach = (0.07 + 0.43 * (along / thickest) ** 1.5) * (1 - nose ** 1.6) + 1e-6
    heat = numpy.clip(1 - aside / reach, 0, 1)
    left = tail + (1 - tail) * risen(along, 0, 0.85)
    solid = risen(heat, 0, 0.5) * left
    glow = 0.34 * numpy.clip(1 - numpy.hypot((along - thickest) * numpy.where(along < thickest, 1.6, 7), aside), 0, 1) ** 1.8
    colours = painted(0.25 + 0.35 * heat * along + 0.5 * risen(along, 0.6, 0.9) * risen(heat, 0, 0.6), stops)
    return shrunk(colours * solid[..., None] + painted(numpy.full_like(heat, 0.3), stops) * (1 - solid[..., None]), solid + glow * (1 - solid), height, width)


def trail(stops):
    """The line that others' bullets draw from the muzzle on. It gets clearer to the right, where the bullet flies; its point is the last of it."""
    width, height = STREAK
    rows, columns = numpy.mgrid[0:height * FINE, 0:width * FINE] + 0.5
    along, aside = columns / (width * FINE), numpy.abs(1 - rows / (height * FINE) * 2)
    reach = 0.9 * (1 - numpy.clip((along - 0.94) / 0.06, 0, 1) ** 2) + 1e-6
    heat = numpy.clip(1 - aside / reach, 0, 1)
    alpha = risen(heat, 0, 0.35) * numpy.clip(along / 0.85, 0, 1)
    return shrunk(painted(0.1 + 0.88 * heat ** 1.2 * risen(along, 0, 0.8), stops), alpha, height, width)


def shrunk(colours, alpha, height, width):
    pixels = numpy.concatenate([colours, alpha[..., None]], 2).reshape(height, FINE, width, FINE, 4)
    weight = numpy.maximum(pixels[..., 3:], 1e-3)                               # edges mix with the colour of what is not seen
    return (numpy.concatenate([(pixels[..., :3] * weight).sum((1, 3)) / weight.sum((1, 3)), pixels[..., 3:].mean((1, 3))], 2) * 255 + 0.5).astype(numpy.uint8)


def main():
    # The game counts them from below.
    write_png(asset_path('pictures', 'effects', 'fires.png'), numpy.concatenate([
        numpy.concatenate([fire(seed, shape, stops, hole=hole) for seed in range(COUNT)], 1)
        for shape, stops, hole in ((fall, FIRE, HOLE), (fall, KILL_OF_ATTACKERS, HOLE), (fall, KILL_OF_DEFENDERS, HOLE), (blow, FIRE, 0))]))
    write_png(asset_path('pictures', 'effects', 'jets.png'), numpy.concatenate([
        numpy.concatenate([jet(seed, shape, stops) for seed in range(COUNT)], 1)
        for shape, stops in ((pistol, GAS), (submachine_gun, GAS), (rifle, GAS), (shotgun, GAS), (sniper_rifle, GAS), (rifle, GAS_OF_ATTACKERS), (rifle, GAS_OF_DEFENDERS))]))
    write_png(asset_path('pictures', 'effects', 'blast.png'), fire(1, blast, side=BLAST))
    write_png(asset_path('pictures', 'effects', 'dust.png'), numpy.concatenate([dust(seed) for seed in DUSTS]))
    write_png(asset_path('pictures', 'effects', 'spray.png'), numpy.concatenate([spray(seed) for seed in DUSTS]))
    write_png(asset_path('pictures', 'effects', 'haze.png'), numpy.concatenate([haze(seed) for seed in DUSTS]))
    write_png(asset_path('pictures', 'effects', 'wisp.png'), numpy.concatenate([wisp(seed) for seed in DUSTS]))
    write_png(asset_path('pictures', 'effects', 'streak.png'), streak(OWN, 0.2))
    write_png(asset_path('pictures', 'effects', 'trails.png'), numpy.concatenate([trail(ATTACKERS), trail(DEFENDERS)]))


if __name__ == '__main__':
    main()
