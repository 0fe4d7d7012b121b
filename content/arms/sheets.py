"""Contact sheets of the first-person arms: every clip at four moments, seen through the game's camera."""
import os
import sys
import tempfile

import numpy

from characters.sheets import MOMENTS
from kit import *
from kit import preview
from kit.playback import Model
from weapons.grips import GRIPS
from weapons.held import EXAMPLES, show_weapon, socket

VIEW_HEIGHT = 50            # degrees
BACKGROUND = (0.55, 0.68, 0.78)


def picture(model, clip, moment, name, path, width, height):
    """What the player sees."""
    reset()
    track = model.clips[clip]
    world = model.pose((clip, moment * track.seconds))
    preview.show_model(model, world)
    family = next(family for family in GRIPS if clip.startswith(family))
    show_weapon(EXAMPLES[family], '', clip.removeprefix(family + '_'), moment, world)
    eye = socket(world, 'EyePoint')
    if name:
        preview.label(name, eye @ Vector((0, -1, 0.40)), 0.075, from_behind=True)
    preview.perspective_camera(eye.translation, eye @ Vector((0, -1, 0)), VIEW_HEIGHT)
    preview.render(path, width, height, samples=6, background=BACKGROUND)
    return preview.read_picture(path)


def sheet(side, clips, path, moments=MOMENTS, columns=12, width=176, height=99):
    model = Model(asset_path('models', 'arms', side + '.glb'), asset_path('models', 'arms', 'clips.glb'))
    with tempfile.TemporaryDirectory() as folder:
        pictures = [picture(model, clip, moment, clip if moment == moments[0] else None, os.path.join(folder, 'view.png'), width, height)
                    for clip in clips or model.clips for moment in moments]
    for one in pictures:
        one[-1:], one[:, -1:] = 255, 255                  # a line between neighbours
    while len(pictures) % columns:
        pictures.append(numpy.full_like(pictures[0], 255))
    rows = [numpy.concatenate(pictures[i:i + columns], 1) for i in range(0, len(pictures), columns)]
    preview.write_sheet(path, numpy.concatenate(rows))


if __name__ == '__main__':
    for name in sys.argv[sys.argv.index('--') + 1:]:
        sheet(name, None, f'{SHEETS}/arms_{name}.png')
