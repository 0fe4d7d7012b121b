"""The top-down picture for the radar: what can be walked on, clearly set off from what can't."""
from contextlib import contextmanager

import numpy
from scipy import ndimage

from levels.pipeline import describe
from levels.pipeline.pictures import save, to_bytes

PIXELS = 1024
OUTSIDE = numpy.array((0.10, 0.14, 0.18))
RIM = numpy.array((0.93, 0.95, 0.96))


def draw_overview(studio, level, ground, start, path, cut_above=3.1):
    centre, half_size = describe.overview(level)
    with painted_letters_hidden(level, studio.objects):
        picture = studio.take_overview(centre, half_size, PIXELS, cut_above)[..., :3]
    floor = walked_pixels(ground, start, centre, half_size)
    near = ndimage.gaussian_filter(floor.astype(float), 1.2)[..., None]
    rim = (ndimage.binary_dilation(floor, iterations=3) & ~floor)[..., None]
    rim = ndimage.gaussian_filter(rim.astype(float), (0.7, 0.7, 0))
    shown = OUTSIDE * (1 - near) + (picture * 0.92) * near
    save(path, to_bytes(shown * (1 - rim * 0.8) + RIM * rim * 0.8))


@contextmanager
def painted_letters_hidden(level, objects):
    """The radar draws letters of its own in the middle of the sites: those on the ground sink below it meanwhile."""
    places = {}
    for target in objects:
        points = numpy.empty(len(target.data.vertices) * 3, numpy.float32)
        target.data.vertices.foreach_get('co', points)
        places[target] = points
        sunk = points.reshape(-1, 3).copy()
        for x, y, z, radius in level.site_marks:
            on_mark = (numpy.hypot(sunk[:, 0] - x, sunk[:, 1] - y) < radius + 0.01) & (abs(sunk[:, 2] - z - 0.0005) < 0.001)
            sunk[on_mark, 2] -= 0.5
        move(target, sunk.ravel())
    yield
    for target, points in places.items():
        move(target, points)


def move(target, points):
    target.data.vertices.foreach_set('co', points)
    target.data.update()


def walked_pixels(ground, start, centre, half_size):
    """Pixels of the picture on which somebody can stand, walked a little wider: a body has a radius."""
    places = ground.points(ground.reachable(start, walking=False))
    grid = numpy.zeros((PIXELS, PIXELS), bool)
    scale = PIXELS / (2 * half_size)
    column = ((places[:, 0] + centre[0] + half_size) * scale).astype(int)
    row = ((half_size - (places[:, 2] + centre[1])) * scale).astype(int)
    grid[row.clip(0, PIXELS - 1), column.clip(0, PIXELS - 1)] = True
    wide = int(0.42 * scale)
    return ndimage.binary_closing(ndimage.binary_dilation(grid, iterations=wide), iterations=2)
