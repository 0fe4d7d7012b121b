"""Contact sheets of weapons in use: content/sheets/weapons_seen.png through the player's eyes, weapons_held.png from outside."""
import os
import sys
import tempfile

import numpy

from kit import *
from kit import preview
from kit.playback import Model
from weapons.grips import FAMILIES
from weapons.held import show_weapon, socket

BACKGROUND = (0.55, 0.68, 0.78)
MOMENTS = {                         # clip and the time from 0 to 1
    'gun': (('idle', 0), ('fire', 0.16), ('reload', 0.18), ('reload', 0.55), ('reload', 0.84), ('inspect', 0.3), ('inspect', 0.7)),
    'shotgun': (('idle', 0), ('fire', 0.16), ('reload', 1.0), ('action', 0.60), ('finish', 0.55), ('inspect', 0.3), ('inspect', 0.7)),
    'knife': (('idle', 0), ('fire', 0.22), ('fire', 0.5), ('action', 0.3), ('action', 0.5), ('inspect', 0.3), ('inspect', 0.7)),
    'bomb': (('idle', 0), ('take', 0.3), ('action', 0.1), ('action', 0.3), ('action', 0.4), ('inspect', 0.3), ('inspect', 0.7)),
    'defuse_kit': (('idle', 0), ('take', 0.3), ('action', 0.0), ('action', 0.25), ('action', 0.75), ('inspect', 0.3), ('inspect', 0.7)),
}


def through_eyes(arms, name, action, moment, path, size):
    reset()
    family = FAMILIES[name]
    clip = arms.clips[f'{family}_{action}']
    world = arms.pose((f'{family}_{action}', moment * clip.seconds))
    preview.show_model(arms, world)
    show_weapon(name, '', action, moment, world)
    eye = socket(world, 'EyePoint')
    if action == 'idle':
        preview.label(name, eye @ Vector((0.25, -1, 0.22)), 0.06, from_behind=True)
    preview.perspective_camera(eye.translation, eye @ Vector((0, -1, 0)), 50)
    preview.render(path, *size, samples=6, background=BACKGROUND)
    return preview.read_picture(path)[size[1] // 5:]             # there is only sky above


def from_outside(body, name, action, moment, path, size):
    reset()
    family = FAMILIES[name]
    clip = body.clips[f'{family}_{action}']
    world = body.pose(('idle', 0.0), (f'{family}_{action}', moment * clip.seconds))
    matrix = turn(50, 'Z')
    preview.show_model(body, world, matrix, skip=('Body_LOD1',))
    show_weapon(name, '_far', action, moment, world, matrix)
    preview.front_camera((0.12, 0, 1.42), 0.95)
    preview.render(path, *size, samples=6)
    return preview.read_picture(path)


def sheet(names, path, picture, size):
    rows = []
    with tempfile.TemporaryDirectory() as folder:
        for name in names:
            moments = MOMENTS.get(FAMILIES[name], MOMENTS['gun'])
            rows.append(numpy.concatenate([picture(name, *moment, os.path.join(folder, 'view.png'), size) for moment in moments], 1))
    preview.write_sheet(path, numpy.concatenate(rows))


if __name__ == '__main__':
    names = sys.argv[sys.argv.index('--') + 1:] or list(FAMILIES)
    arms = Model(asset_path('models', 'arms', 'ct.glb'), asset_path('models', 'arms', 'clips.glb'))
    sheet(names, f'{SHEETS}/weapons_seen.png', lambda *view: through_eyes(arms, *view), (300, 169))
    body = Model(asset_path('models', 'characters', 'tr_nomad.glb'), asset_path('models', 'characters', 'clips.glb'))
    sheet(names, f'{SHEETS}/weapons_held.png', lambda *view: from_outside(body, *view), (200, 170))
