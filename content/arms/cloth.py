"""The painted cloth of first-person arms in three sizes; the lowest material quality has none.

It is grey and multiplies the flat colours: seams, folds, stitches and weave, with light from above. Sleeves and both gloves of both sides
share its regions. Each region wraps round a limb: u runs once around it, v along it towards the fingertips.
"""
import math

import numpy

from kit import asset_path
from kit.png import write_png

SIZES = {'high': 1024, 'medium': 512, 'low': 256}
REGIONS = {'sleeve': (0, 0, 1, 0.5), 'finger': (0, 0.5, 0.25, 1), 'back': (0.25, 0.5, 0.75, 1), 'cuff': (0.75, 0.5, 1, 0.75)}     # left, lower, right, upper
MARGIN = 1 / 16                       # shapes with few sides reach so far round and over the beginning
WHITE_SPOT = (0.875, 0.875)           # for everything that is not painted


def place_in(region, u, v):
    left, lower, right, upper = REGIONS[region]
    inset = 0.004                     # the smallest sizes would mix in the neighbour
    return (left + (right - left) * (u + MARGIN) / (1 + 2 * MARGIN), lower + inset + (upper - lower - 2 * inset) * v)


# ---- strokes, as factors or additions to the light; u and v are arrays

def line(distance, width):
    """1 on the line, 0 from `width` on."""
    share = numpy.clip(1 - numpy.abs(distance) / width, 0, 1)
    return share * share * (3 - 2 * share)


def seam(distance, width, depth=0.30):
    """A dark groove with a lit lip on its far side."""
    return 0.4 * depth * line(distance - 1.4 * width, width) - depth * line(distance, width)


def patch(u, v, left, lower, right, upper, width_u, width_v, depth=0.35):
    """The rim of something sewn on: dark around it, light along its upper edge."""
    inside = numpy.minimum(numpy.minimum(u - left, right - u) / width_u, numpy.minimum(v - lower, upper - v) / width_v)
    return 0.12 * line(inside - 1.3, 1.0) - depth * line(inside, 1.0)


def around_back(u):
    """1 on the back of a hand or finger, which looks to the sky, and -1 on its palm."""
    return -numpy.cos(2 * math.pi * u)


# ---- regions

def finger(u, v):
    light = 0.86 + 0.08 * around_back(u)
    light += seam(numpy.abs(u - 0.5) - 0.27, 0.020, 0.22) * (v < 0.8)                          # along both sides, not over the tip
    back = numpy.clip(0.5 + around_back(u), 0, 1)
    light += seam(v - 0.45, 0.020, 0.20) * back
    light -= 0.30 * line(v - 0.45, 0.05) * (1 - back)                                          # where the finger bends
    light += patch(u, v, 0.335, 0.05, 0.665, 0.33, 0.022, 0.022, 0.22)                         # the guard
    return light


def back_of_hand(u, v):
    light = 0.84 + 0.09 * around_back(u)
    light += patch(u, v, 0.405, 0.625, 0.595, 0.845, 0.014, 0.020)                             # the guard behind the knuckles
    light += 0.05 * line(v - 0.78, 0.08) * line(u - 0.5, 0.08)
    for place in (0.36, 0.64):
        light += seam(u - place - 0.05 * (1 - v) * numpy.sign(0.5 - place), 0.009, 0.26)       # from the wrist to the knuckles
    light += seam(v - 0.50 + 0.35 * numpy.abs(u - 0.5), 0.022, 0.24) * (numpy.abs(u - 0.5) < 0.14)
    stitches = (numpy.sin(2 * math.pi * v * 30) > 0) * line(numpy.abs(u - 0.5) - 0.245, 0.006)
    return light + 0.12 * stitches - 0.10 * (numpy.abs(u - 0.5) > 0.25)                        # the palm is of leather


def cuff(u, v):
    return 0.86 + 0.07 * around_back(u) + seam(v - 0.80, 0.05, 0.25)


def sleeve(u, v):
    """Folds lie where the elbow bends and where the cuff pushes the cloth together."""
    threads_around, threads_along = 88, 136
    x, y = u * threads_around, v * threads_along
    over = (numpy.floor(x) + numpy.floor(y)) % 2 > 0
    across, along = numpy.sin(numpy.pi * (x % 1)), numpy.sin(numpy.pi * (y % 1))
    light = 0.875 + 0.022 * numpy.where(over, across, along)
    turns = 2 * math.pi * u
    for place, width, depth, tilt, phase in (
            (0.44, 0.020, 0.13, 0.020, 0.4), (0.49, 0.024, 0.16, 0.028, 1.5), (0.545, 0.022, 0.14, 0.024, 2.9), (0.60, 0.018, 0.09, 0.030, 4.4),
            (0.735, 0.016, 0.09, 0.020, 0.9), (0.785, 0.016, 0.12, 0.016, 2.6), (0.83, 0.014, 0.12, 0.014, 4.9)):
        reach = 0.35 + 0.65 * numpy.clip(numpy.sin(turns + 3 * phase), 0, 1)
        light += seam(v - place - tilt * numpy.sin(turns + phase) - 0.4 * tilt * numpy.sin(3 * turns + 2 * phase), width, depth) * reach
    light += seam(u - 0.52, 0.006, 0.20) + seam(u - 0.02, 0.006, 0.20)
    return light


PAINTERS = {'sleeve': sleeve, 'finger': finger, 'back': back_of_hand, 'cuff': cuff}


def paint(size):
    """Painted at the largest size, so that thin lines stay soft in the others."""
    full = SIZES['high']
    picture = numpy.ones((full, full))
    for name, (left, lower, right, upper) in REGIONS.items():
        rows, columns = slice(int(lower * full), int(upper * full)), slice(int(left * full), int(right * full))
        v, u = numpy.mgrid[rows, columns] + 0.5
        u = (u / full - left) / (right - left) * (1 + 2 * MARGIN) - MARGIN
        v = (v / full - lower) / (upper - lower)
        picture[rows, columns] = PAINTERS[name](u % 1, v)
    step = full // size
    return numpy.clip(picture.reshape(size, step, size, step).mean((1, 3)), 0, 1)


def main():
    for name, size in SIZES.items():
        grey = (paint(size)[::-1] * 255).astype(numpy.uint8)          # v runs upwards, a picture's rows downwards
        write_png(asset_path('models', 'arms', f'cloth_{name}.png'), numpy.repeat(grey[..., None], 3, 2))
        print(f'wrote cloth_{name}.png')


if __name__ == '__main__':
    main()
