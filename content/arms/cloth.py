"""The cloth texture of first-person arms in three sizes; the lowest material quality has none.

It is almost white and multiplies the flat colours. A texel is about a millimetre wide in the largest size.
"""
import numpy

from kit import asset_path
from kit.png import write_png

SIZES = {'high': 1024, 'medium': 512, 'low': 256}
THREADS = 128                       # across the whole picture
WHITE_SPOT = (0.004, 0.004)         # for everything that is not cloth
SPOT_SIZE = 8


def weave(size):
    """Threads over and under each other, of uneven yarn, in soft light and dark patches."""
    y, x = (numpy.mgrid[0:size, 0:size] + 0.5) / size
    column, row = numpy.floor(x * THREADS).astype(int), numpy.floor(y * THREADS).astype(int)
    across, along = (numpy.sin(numpy.pi * (axis * THREADS % 1)) for axis in (x, y))
    thread = numpy.where((column + row) % 2, across * (0.7 + 0.3 * along), along * (0.7 + 0.3 * across))
    random_numbers = numpy.random.default_rng(3)
    yarn = random_numbers.uniform(-1, 1, THREADS)[column] + random_numbers.uniform(-1, 1, THREADS)[row]
    worn = sum(numpy.sin(2 * numpy.pi * (x * a + y * b) + c) for a, b, c in ((3, 5, 0), (7, -4, 1), (-5, 9, 2)))
    # Gentle: stronger threads, which are a few pixels wide on the screen, read as stripes instead of cloth.
    return 0.893 + 0.045 * thread + 0.006 * yarn + 0.008 * worn


def main():
    for name, size in SIZES.items():
        light = numpy.clip(weave(size), 0, 1)
        spot = SPOT_SIZE * size // 1024
        light[-spot:, :spot] = 1.0            # texture coordinates begin at the lower left
        grey = (light * 255).astype(numpy.uint8)
        write_png(asset_path('models', 'arms', f'cloth_{name}.png'), numpy.repeat(grey[..., None], 3, 2))
        print(f'wrote cloth_{name}.png')


if __name__ == '__main__':
    main()
