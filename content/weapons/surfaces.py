"""Surface textures of all weapons in three sizes; the lowest material quality has none.

They are almost white and multiply the flat colours. `bands.py` tells what lies where.
"""
import numpy

from kit import asset_path
from kit.png import write_png
from weapons.bands import BANDS

SIZES = {'high': 1024, 'medium': 512, 'low': 256}
SHADES = 64                         # fewer greys make smaller files


def smooth_noise(random_numbers, size, cells_x, cells_y):
    """Soft patches between -1 and 1 that repeat at the borders."""
    grid = random_numbers.uniform(-1, 1, (cells_y, cells_x))
    y, x = numpy.mgrid[0:size, 0:size] / size
    x, y = x * cells_x, y * cells_y
    left, low = x.astype(int), y.astype(int)
    u, v = ((t - numpy.floor(t)) ** 2 * (3 - 2 * (t - numpy.floor(t))) for t in (x, y))
    right, high = (left + 1) % cells_x, (low + 1) % cells_y
    return (grid[low, left] * (1 - u) + grid[low, right] * u) * (1 - v) + (grid[high, left] * (1 - u) + grid[high, right] * u) * v


def moulded(random_numbers, size):
    """Fine stipple and worn patches."""
    return 0.92 + 0.05 * smooth_noise(random_numbers, size, 400, 400) + 0.02 * smooth_noise(random_numbers, size, 24, 32)


def grained(random_numbers, size):
    """Long fibres along the weapon."""
    fibres = smooth_noise(random_numbers, size, 10, 256) + 0.8 * smooth_noise(random_numbers, size, 24, 512)
    return 0.90 + 0.035 * fibres + 0.03 * smooth_noise(random_numbers, size, 12, 24)


def brushed(random_numbers, size):
    """Short strokes and a few bright scratches."""
    strokes = smooth_noise(random_numbers, size, 48, 512)
    scratches = numpy.clip(smooth_noise(random_numbers, size, 30, 400) - 0.80, 0, 1)
    return 0.88 + 0.09 * strokes + 0.5 * scratches


def main():
    random_numbers = numpy.random.default_rng(11)
    largest = SIZES['high']
    draw = {'body': moulded, 'furniture': grained, 'metal': brushed, 'bare': moulded}
    light = numpy.ones((largest, largest))
    for kind, paint in draw.items():
        start, height = (round(share * largest) for share in BANDS[kind])
        light[largest - start - height:largest - start] = paint(random_numbers, largest)[:height]
    for name, size in SIZES.items():
        step = largest // size
        smaller = light.reshape(size, step, size, step).mean((1, 3))
        grey = numpy.rint(numpy.rint(numpy.clip(smaller, 0, 1) * SHADES) / SHADES * 255).astype(numpy.uint8)
        write_png(asset_path('models', 'weapons', f'surface_{name}.png'), numpy.repeat(grey[..., None], 3, 2))
        print(f'wrote surface_{name}.png')


if __name__ == '__main__':
    main()
