"""The cloth texture of first-person arms in three sizes; the lowest material quality has none.

It repeats, is almost white and multiplies the flat colours: a weave, and a row of stitches now and then.
"""
import numpy

from kit import asset_path
from kit.png import write_png

SIZES = {'high': 512, 'medium': 256, 'low': 128}
TILE = 0.12                # metres that one tile covers


def weave(size):
    """Threads over and under each other, 48 to a tile, with uneven yarn."""
    y, x = (numpy.mgrid[0:512, 0:512] + 0.5) / 512
    threads = 48
    over = (numpy.floor(x * threads) + numpy.floor(y * threads)) % 2
    round_x, round_y = (numpy.sin(numpy.pi * (axis * threads % 1)) for axis in (x, y))
    cloth = numpy.where(over, round_x * (0.75 + 0.25 * round_y), round_y * (0.75 + 0.25 * round_x))
    random_numbers = numpy.random.default_rng(3)
    yarn = random_numbers.uniform(-1, 1, threads)[numpy.floor(x * threads).astype(int)] + random_numbers.uniform(-1, 1, threads)[numpy.floor(y * threads).astype(int)]
    light = 0.87 + 0.11 * cloth + 0.012 * yarn
    seam = numpy.abs(y - 0.5) < 0.012
    light = numpy.where(seam, light * 0.90, light)
    stitch = (numpy.abs(numpy.abs(y - 0.5) - 0.030) < 0.006) & (x * 24 % 1 < 0.62)
    light = numpy.where(stitch, 1.0, light)
    step = 512 // size
    return light.reshape(size, step, size, step).mean((1, 3))


def main():
    for name, size in SIZES.items():
        grey = (numpy.clip(weave(size), 0, 1) * 255).astype(numpy.uint8)
        write_png(asset_path('models', 'arms', f'cloth_{name}.png'), numpy.repeat(grey[..., None], 3, 2))
        print(f'wrote cloth_{name}.png')


if __name__ == '__main__':
    main()
