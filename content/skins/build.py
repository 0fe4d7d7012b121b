"""Paints the textures of skins: content/build skins   (or: ... build.py NAME...)

A skin covers a weapon's own colours where its texture is opaque. Only the part that the weapon uses is painted.
"""
import sys
from multiprocessing import Pool

import numpy

from kit import asset_path
from kit.playback import Model
from kit.png import write_png
from skins.patterns import colour
from skins.designs import SKINS
from weapons.bands import BANDS, LENGTH, MIDDLE

SIZE = 1024
FINER = 2                           # drawn so much larger, then reduced
STEEL = '#8c98a1'
LIGHT = {'body': 0.88, 'furniture': 1.0, 'metal': 1.06}             # keeps neighbouring parts apart


def used_area(weapon):
    """Left and right edge in texels, and the lowest and highest place within a band, over all parts."""
    model = Model(asset_path('models', 'weapons', weapon + '.glb'))
    places = numpy.concatenate([model.glb.array(primitive['attributes']['TEXCOORD_0']) for mesh in model.glb.document['meshes'] for primitive in mesh['primitives']])
    left, right = places[:, 0].min() * SIZE, places[:, 0].max() * SIZE
    painted = places[places[:, 1] > 0.25]                           # in files v runs downwards
    heights = (1 - painted[:, 1]) % 0.25 * SIZE
    return max(0, int(left) - 3), min(SIZE, int(right) + 4), max(0, int(heights.min()) - 3), min(SIZE // 4, int(heights.max()) + 4)


def paint(skin):
    left, right, low, high = used_area(skin.weapon)
    rows, columns = numpy.mgrid[low * FINER:high * FINER, left * FINER:right * FINER] + 0.5
    x, z = columns / FINER / SIZE * LENGTH, (rows / FINER / SIZE - 0.125) * LENGTH + MIDDLE
    pattern = skin.pattern(x, z)
    pattern = pattern.reshape(high - low, FINER, right - left, FINER, 3).mean((1, 3))
    pixels = numpy.zeros((SIZE, SIZE, 4))                           # from the bottom
    for kind, light in LIGHT.items():
        start = round(BANDS[kind][0] * SIZE)
        share = skin.metal if kind == 'metal' else 1
        pixels[start + low:start + high, left:right, :3] = (pattern * share + colour(STEEL) * (1 - share)) * light
        pixels[start + low:start + high, left:right, 3] = 1
    pixels[round(BANDS['mark'][0] * SIZE):] = (*colour(skin.mark), 1)
    return pixels[::-1]


def build(name):
    pixels = numpy.rint(numpy.clip(paint(SKINS[name]), 0, 1) * 51)              # 52 steps a colour: a smaller file
    write_png(asset_path('models', 'skins', name + '.png'), (pixels * 5).astype(numpy.uint8))
    print('wrote', name, flush=True)


if __name__ == '__main__':
    with Pool(3) as processes:
        processes.map(build, sys.argv[1:] or SKINS, chunksize=1)
