"""Draws the bomb's explosion: balls of fire that turn to smoke, which are films, the smoke that stays, and the soot on the ground."""
import math
import random

import numpy

from kit.paths import asset_path
from kit.png import write_png
from shots import noise, painted, risen, shrunk, square

SIDE, FRAMES = 144, 16                  # pixels of a ball; so many show a life
FIRES, SMOKES = (1, 2, 3), range(40, 48)
SOOT = 256
HEAT = [(0, '#7a4a3e'), (0.16, '#c2502c'), (0.32, '#f27420'), (0.50, '#ffab30'), (0.70, '#ffe07a'), (0.90, '#fffbe6')]
ASH, SHADE = numpy.array([0.86, 0.76, 0.70]), numpy.array([0.66, 0.68, 0.78])
TOWARDS_SUN = (-0.36, 0.82, 0.45)       # left, up and towards the eye


def cluster(source):
    """Balls that well out of a large one: place and radius, in a ball that reaches from -1 to 1."""
    balls = [(0, 0, 0, 0.55)]
    for count, away, least, most in ((13, 0.42, 0.22, 0.36), (34, 0.62, 0.09, 0.19)):
        for i in range(count):
            height = 1 - 2 * (i + 0.5) / count
            turn, reach = i * math.pi * (3 - math.sqrt(5)) + source.uniform(-0.4, 0.4), away * source.uniform(0.85, 1.12)
            flat = math.sqrt(1 - height * height)
            balls.append((math.cos(turn) * flat * reach, height * reach, math.sin(turn) * flat * reach, source.uniform(least, most)))
    return balls


def seen(balls, x, y, size, roll):
    """What one sees of them: how near it is, how deep in a fold, its light, and whether anything is there."""
    nearest, behind = numpy.full_like(x, -9), numpy.full_like(x, -9)
    light, solid = numpy.zeros_like(x), numpy.zeros_like(x)
    sin, cos = math.sin(roll), math.cos(roll)
    for across, up, deep, radius in balls:
        left, above = (x / size - across) / radius, (y / size - up * cos + deep * sin) / radius
        away = left * left + above * above
        dome = numpy.sqrt(numpy.clip(1 - away, 0, 1))
        place = numpy.where(away < 1, up * sin + deep * cos + radius * dome, -9)
        is_first = place > nearest
        behind = numpy.where(is_first, nearest, numpy.maximum(behind, place))
        light = numpy.where(is_first, sum(part * way for part, way in zip((left, above, dome), TOWARDS_SUN)), light)
        nearest = numpy.maximum(nearest, place)
        solid = numpy.maximum(solid, numpy.clip((1 - numpy.sqrt(away)) * radius / 0.05, 0, 1))
    return numpy.clip((nearest + 0.1) / 0.8, 0, 1), numpy.exp((behind - nearest) / 0.045), light, solid


def rough(source, x, y):
    """Places that are shifted a little: even balls were soap bubbles."""
    def shift():
        large, small = noise(source, 10), noise(source, 24)
        return 0.16 * (large(x * 4 + 5, y * 4 + 5) - 0.5) + 0.07 * (small(x * 11 + 12, y * 11 + 12) - 0.5)
    return x + shift(), y + shift()


def fireball(seed):
    """White-hot at first, longest in its folds. Its smoke is torn in the end."""
    source = random.Random(seed)
    balls, tears = cluster(source), noise(source, 12)
    x, y = rough(source, *square(SIDE))
    pictures = []
    for age in (numpy.arange(FRAMES) + 0.5) / FRAMES:
        near, fold, light, solid = seen(balls, x, y, 0.80 + 0.40 * (1 - (1 - age) ** 3), -0.9 * age)
        heat = numpy.clip(1.16 - 1.42 * age ** 0.7 + (0.30 * fold + 0.30 * (0.6 - near)) * min(1, 0.3 + 3 * age) + 0.14 * light, 0, 1)
        cold = risen(0.36 - heat, 0, 0.28)[..., None]
        ash = numpy.clip(0.66 + 0.30 * light - 0.12 * fold, 0, 1)[..., None] * ASH
        gone = risen(age, 0.62, 1.02)
        left = risen(solid + 1.1 * gone * (tears(x * 3 + 5, y * 3 + 5 - age) - 0.5), 1.3 * gone - 0.02, 1.3 * gone + 0.3)
        pictures.append(shrunk(painted(heat, HEAT) * (1 - cold) + ash * cold, left * solid, SIDE, SIDE))
    return numpy.concatenate(pictures, 1)


def smoke(seed):
    source = random.Random(seed)
    balls = cluster(source)
    _, fold, light, solid = seen(balls, *rough(source, *square(SIDE)), 1.2, 0)
    bright = risen(light - 0.25 * fold, -0.5, 0.9)[..., None]
    return shrunk(bright + (1 - bright) * SHADE, solid * risen(1 - numpy.hypot(*square(SIDE)), 0, 0.25), SIDE, SIDE)


def soot():
    """Thrown outwards from a black middle."""
    source = random.Random(5)
    x, y = square(SOOT)
    away, angle = numpy.hypot(x, y), numpy.arctan2(y, x) / math.pi
    rays, grains = noise(source, 40), noise(source, 40)
    reach = 0.62 + 0.38 * rays(18 * (1 + angle), away * 2) * risen(1 - numpy.abs(angle), 0, 0.05)
    solid = risen(1 - away / reach + 0.25 * (grains(x * 18 + 20, y * 18 + 20) - 0.5), 0, 0.75) * risen(1 - away, 0, 0.1)
    return shrunk(numpy.ones((*x.shape, 3)), solid, SOOT, SOOT)


def main():
    write_png(asset_path('pictures', 'effects', 'fireball.png'), numpy.concatenate([fireball(seed) for seed in FIRES]))
    write_png(asset_path('pictures', 'effects', 'smoke.png'), numpy.concatenate([smoke(seed) for seed in SMOKES], 1))
    write_png(asset_path('pictures', 'effects', 'soot.png'), soot())


if __name__ == '__main__':
    main()
