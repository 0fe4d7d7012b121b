"""Draws what is seen of a shot: the fire at the muzzle and the dust of a wall, each time others, and the streak of one's own bullet."""
import math
import random

import numpy

from kit.paths import asset_path
from kit.png import write_png

SIDE, FINE, COUNT = 128, 3, 8           # pixels of a fire; drawn so many times larger; so many in a row
DUST = 64
WIDTH, HEIGHT = 64, 16                  # of the streak
FIRE = [(0, '#f26a1a'), (0.14, '#ff9a28'), (0.34, '#ffd45a'), (0.60, '#fff4b8'), (0.80, '#fffdf2')]
AHEAD = 135                             # degrees: so the barrel lies in the shooter's picture. Fire there is short, as it would hide whom one aims at


def painted(heat, stops=FIRE):
    """Colours by how hot it is."""
    places = [place for place, _ in stops]
    return numpy.stack([numpy.interp(heat, places, [int(text[i:i + 2], 16) / 255 for _, text in stops]) for i in (1, 3, 5)], -1)


def risen(value, start, end):
    share = numpy.clip((value - start) / (end - start), 0, 1)
    return share * share * (3 - 2 * share)


def tongue(x, y, degrees, length, width, bend):
    """A flame out of the middle that gets thinner and colder towards its end."""
    angle = math.radians(degrees)
    along = x * math.cos(angle) + y * math.sin(angle)
    aside = y * math.cos(angle) - x * math.sin(angle) - bend * along * along
    left = numpy.clip(1 - along / length, 0, 1)
    reach = width * left ** 0.75 * (0.45 + 0.55 * risen(along, 0, length * 0.3)) + 1e-6
    return numpy.where(along > 0, numpy.clip(1 - numpy.abs(aside) / reach, 0, 1) * (0.25 + 0.75 * left), 0)


def fire(seed, tongues):
    """
    seed: differs from picture to picture
    tongues: degrees, length, width of each; lesser flames come off them
    """
    source = random.Random(seed)
    rows, columns = numpy.mgrid[0:SIDE * FINE, 0:SIDE * FINE] + 0.5
    x, y = columns / (SIDE * FINE) * 2 - 1, 1 - rows / (SIDE * FINE) * 2
    away = numpy.hypot(x, y)
    heat = numpy.clip(1.2 - away / 0.19, 0, 1)
    for degrees, length, width in tongues(source):
        side = source.choice((-1, 1)) * source.uniform(20, 32)
        heat = numpy.maximum(heat, tongue(x, y, degrees, length, width, source.uniform(-0.5, 0.5)))
        heat = numpy.maximum(heat, 0.85 * tongue(x, y, degrees + side, length * source.uniform(0.5, 0.66), width * 0.6, 0))
    solid = risen(heat, 0.02, 0.14)
    glow = 0.34 * numpy.clip(1 - away / 0.8, 0, 1) ** 2
    alpha = solid + glow * (1 - solid)
    colours = painted(heat) * solid[..., None] + painted(numpy.full_like(heat, 0.16)) * (1 - solid[..., None])
    return shrunk(colours, alpha, SIDE, SIDE)


def out_of_slots(source):
    """Rifles: the brake at the muzzle sends it to both sides."""
    lengths = source.sample([source.uniform(0.74, 0.95), source.uniform(0.46, 0.70)], 2)
    return [(AHEAD - 90 + source.uniform(-22, 22), lengths[0], 0.25), (AHEAD + 90 + source.uniform(-22, 22), lengths[1], 0.25),
            (AHEAD + source.uniform(-20, 20), source.uniform(0.30, 0.42), 0.20)]


def all_around(source):
    """Bare muzzles."""
    first = source.uniform(0, 120)
    return [(first + i * 120 + source.uniform(-25, 25), source.uniform(0.42, 0.88), 0.30) for i in range(3)]


def burst(source):
    """Whoever is hit."""
    first = source.uniform(0, 40)
    return [(first + i * 40 + source.uniform(-9, 9), source.uniform(0.80, 0.98) if i % 3 == 0 else source.uniform(0.45, 0.70), 0.17) for i in range(9)]


def dust(seed):
    """A heap of cut stones, as all dust here: flat facets, lit from above and the left. It is white: the game gives it the colour of what was hit."""
    source = random.Random(100 + seed)
    rows, columns = numpy.mgrid[0:DUST * FINE, 0:DUST * FINE] + 0.5
    x, y = columns / (DUST * FINE) * 2 - 1, 1 - rows / (DUST * FINE) * 2
    tone, alpha = numpy.ones_like(x), numpy.zeros_like(x)
    turn = source.uniform(0, math.tau)
    for i in range(5):
        angle, away = turn + i * 1.9 + source.uniform(-0.4, 0.4), 0.0 if i == 4 else source.uniform(0.34, 0.46)
        middle = (away * math.cos(angle), away * math.sin(angle))
        radius = 0.56 if i == 4 else source.uniform(0.32, 0.46)
        first = source.uniform(0, 1)
        ring = [(math.cos(a) * r, math.sin(a) * r) for a, r in (
            (math.tau * (k + first + source.uniform(-0.18, 0.18)) / 7, radius * source.uniform(0.86, 1.04)) for k in range(7))]
        top = (-0.22 * radius, 0.26 * radius)
        for (ax, ay), (bx, by) in zip(ring, ring[1:] + ring[:1]):
            facing = math.atan2(ay + by, ax + bx)
            inside = within(x - middle[0], y - middle[1], [top, (ax, ay), (bx, by)])
            tone[inside] = 0.86 + 0.13 * math.cos(facing - 2.2) + source.uniform(-0.015, 0.015)
            alpha[inside] = 1
    return shrunk(numpy.repeat(tone[..., None], 3, 2), alpha, DUST, DUST)


def within(x, y, triangle):
    sides = [(bx - ax) * (y - ay) - (by - ay) * (x - ax) for (ax, ay), (bx, by) in zip(triangle, triangle[1:] + triangle[:1])]
    return (numpy.minimum.reduce(sides) >= 0) | (numpy.maximum.reduce(sides) <= 0)


def streak():
    """Hot inside. Its rim is seen before white walls. It runs to the right."""
    rows, columns = numpy.mgrid[0:HEIGHT * FINE, 0:WIDTH * FINE] + 0.5
    along, aside = columns / (WIDTH * FINE), numpy.abs(1 - rows / (HEIGHT * FINE) * 2)
    heat = numpy.clip(1.15 - aside * 1.3, 0, 1)
    return shrunk(painted(heat), risen(1 - aside, 0.02, 0.45) * risen(along, 0, 0.5) * risen(1 - along, 0, 0.04), HEIGHT, WIDTH)


def shrunk(colours, alpha, height, width):
    pixels = numpy.concatenate([colours, alpha[..., None]], 2).reshape(height, FINE, width, FINE, 4)
    weight = numpy.maximum(pixels[..., 3:], 1e-3)                               # edges mix with the colour of what is not seen
    return (numpy.concatenate([(pixels[..., :3] * weight).sum((1, 3)) / weight.sum((1, 3)), pixels[..., 3:].mean((1, 3))], 2) * 255 + 0.5).astype(numpy.uint8)


def main():
    write_png(asset_path('pictures', 'effects', 'fires.png'), numpy.concatenate([
        numpy.concatenate([fire(seed, tongues) for seed in range(COUNT)], 1) for tongues in (out_of_slots, all_around, burst)]))
    write_png(asset_path('pictures', 'effects', 'dust.png'), numpy.concatenate([dust(seed) for seed in range(COUNT)], 1))
    write_png(asset_path('pictures', 'effects', 'streak.png'), streak())


if __name__ == '__main__':
    main()
