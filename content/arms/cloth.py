"""The painted cloth of first-person sleeves in three sizes; the lowest material quality has none.

It is grey and multiplies the flat colours: seams, folds and weave. Both sides share it. It wraps round an arm: u runs once around it, v along it towards
the hand. Gloves, skin and leather are plain: they take the white strip above.
"""
import math

import numpy

from kit import asset_path
from kit.png import write_png

SIZES = {'high': 1024, 'medium': 512, 'low': 256}
UPPER = 0.94                          # where the cloth ends
MARGIN = 1 / 16                       # shapes with few sides reach so far round and over the beginning
WHITE_SPOT = (0.5, 0.98)


def place_in(u, v):
    inset = 0.004                     # the smallest sizes would mix in the white
    return (u + MARGIN) / (1 + 2 * MARGIN), inset + (UPPER - 2 * inset) * v


# ---- strokes, as factors or additions to the light; u and v are arrays

def line(distance, width):
    """1 on the line, 0 from `width` on."""
    share = numpy.clip(1 - numpy.abs(distance) / width, 0, 1)
    return share * share * (3 - 2 * share)


def seam(distance, width, depth=0.30):
    """A dark groove with a lit lip on its far side."""
    return 0.4 * depth * line(distance - 1.4 * width, width) - depth * line(distance, width)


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


def paint(size):
    """Painted at the largest size, so that thin lines stay soft in the others."""
    full = SIZES['high']
    picture = numpy.ones((full, full))
    rows = int(UPPER * full)
    v, u = numpy.mgrid[:rows, :full] + 0.5
    picture[:rows] = sleeve((u / full * (1 + 2 * MARGIN) - MARGIN) % 1, v / rows)
    step = full // size
    return numpy.clip(picture.reshape(size, step, size, step).mean((1, 3)), 0, 1)


def main():
    for name, size in SIZES.items():
        grey = (paint(size)[::-1] * 255).astype(numpy.uint8)          # v runs upwards, a picture's rows downwards
        write_png(asset_path('models', 'arms', f'cloth_{name}.png'), numpy.repeat(grey[..., None], 3, 2))
        print(f'wrote cloth_{name}.png')


if __name__ == '__main__':
    main()
