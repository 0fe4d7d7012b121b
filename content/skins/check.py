"""Checks that every skin has its texture and its preview, and paints its weapon."""
import os

import numpy

from kit.png import png_size, read_png, write_png
from skins.designs import SKINS

FOLDERS = ['models/skins', 'pictures/skins']
SIZES = {'models/skins': (1024, 1024), 'pictures/skins': (640, 300)}


def problems(assets):
    for name in SKINS:
        for folder, size in SIZES.items():
            path = os.path.join(assets, folder, name + '.png')
            if not os.path.exists(path):
                yield f'{folder}/{name}.png is missing; build it'
            elif png_size(path) != size:
                yield f'{folder}/{name}.png has {png_size(path)} pixels instead of {size}'
            elif (read_png(path)[..., 3] == 255).mean() < 0.02:
                yield f'{folder}/{name}.png is almost empty'
    for folder in SIZES:
        for file in os.listdir(os.path.join(assets, folder)):
            if file.removesuffix('.png') not in SKINS:
                yield f'{folder}/{file} belongs to no skin of designs.py'


PLANTED = {
    'a missing texture': lambda assets: os.remove(os.path.join(assets, 'models/skins/M4Tiger.png')),
    'a skin that paints nothing': lambda assets: write_png(os.path.join(assets, 'models/skins/AKRTiger.png'), numpy.zeros((1024, 1024, 4), numpy.uint8)),
    'a picture without a skin': lambda assets: write_png(os.path.join(assets, 'pictures/skins/M4Lion.png'), numpy.zeros((8, 8, 4), numpy.uint8)),
}
