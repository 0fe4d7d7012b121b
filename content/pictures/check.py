"""Checks that all pictures of the interface and of items are there, have their size, and show something."""
import os

import numpy

from kit.png import png_size, read_png, write_png

FOLDERS = ['pictures/interface', 'pictures/items']
METALS = ('Bronze', 'Silver', 'Gold', 'Platinum')
ITEMS = (*(f'MedalAssistance{metal}' for metal in (*METALS, 'Brilliant')), *(f'MedalVeteran2018{metal}' for metal in METALS),
         'OriginCase', 'FuriousCase', 'OriginBox', 'FuriousBox')
SIZES = {
    'pictures/interface': {
        'avatar': (192, 192), 'emblem_ct': (256, 256), 'emblem_tr': (256, 256),
        **{f'mode_{mode}': (192, 192) for mode in ('defuse', 'deathmatch', 'arms_race')},
        **{f'level_{level:02}': (512, 512) for level in range(1, 25)},
        **{f'coins_{heap}': (256, 256) for heap in (1, 2, 3)},
        **{f'collection_{collection}': (192, 192) for collection in ('assistance', 'origin', 'veteran2018', 'furious', 'musical')},
        **{f'cursor_{cursor}': (64, 64) for cursor in ('arrow', 'hand', 'text')},
        'scope': (1024, 1024), 'sight_dot': (64, 64), 'hit_direction': (896, 256), 'shooter': (112, 96), 'vignette': (320, 180),
        'view_cone': (96, 96), 'hurt_below': (96, 24), 'hurt_right': (24, 60),
        **{f'side_{figure}': (1200, 1200) for figure in ('ct', 'ct_mate', 'tr', 'tr_mate')},
        'coin': (128, 128), 'gold': (128, 128), **{heap: (512, 512) for heap in ('coins100', 'gold100', 'gold500', 'gold1000', 'gold3000')},
        'facets': (1024, 512), 'fade': (64, 8),
        'dots': (32, 32), 'stripes': (32, 32), 'rays': (1024, 1024), 'glow': (128, 128),
    },
    'pictures/items': {name: (256, 256) for name in (
        *ITEMS, *(f'Sound{kit}' for kit in ('Dispersion', 'Offensive', 'Ez4ence', 'Cassie', 'Paradise', 'Velinvorn')))},
    'pictures/items/large': {name: (1024, 1024) for name in (*ITEMS, *(f'{case}Case_{part}' for case in ('Origin', 'Furious') for part in ('base', 'lid')))},
}
FAINTEST = 25                      # of 255: an overlay such as the facets is meant to be faint


def problems(assets):
    for folder, pictures in SIZES.items():
        for name, size in pictures.items():
            path = os.path.join(assets, folder, name + '.png')
            if not os.path.exists(path):
                yield f'{folder}/{name}.png is missing; build it'
            elif png_size(path) != size:
                yield f'{folder}/{name}.png has {png_size(path)} pixels instead of {size}'
            elif folder == 'pictures/interface' and read_png(path)[..., 3].max() < FAINTEST:
                yield f'{folder}/{name}.png shows nothing'


PLANTED = {
    'a missing medal': lambda assets: os.remove(os.path.join(assets, 'pictures/items/MedalAssistanceGold.png')),
    'an empty badge': lambda assets: write_png(os.path.join(assets, 'pictures/interface/level_07.png'), numpy.zeros((512, 512, 4), numpy.uint8)),
    'an emblem of the wrong size': lambda assets: write_png(os.path.join(assets, 'pictures/interface/emblem_ct.png'), numpy.full((9, 9, 4), 255, numpy.uint8)),
}
