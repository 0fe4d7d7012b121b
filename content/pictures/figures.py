"""Two fighters of each side, as they stand where a side is chosen: assets/pictures/interface/side_*.png"""
import os
import tempfile

import numpy
from mathutils import Vector

from kit import *
from kit import preview
from kit.playback import Model
from kit.png import write_png
from weapons.held import show_weapon

SIZE = 1200
HEIGHT = 1.87                                   # metres in the picture; the legs reach beyond its lower edge
TOP = 2.03
POSE = ('reload', 0.8)                          # the rifle lies across the chest, and its muzzle looks up

# picture: (character, weapon, how far it is turned)
FIGURES = {'side_ct': ('ct_trooper', 'M4', 28), 'side_ct_mate': ('ct_sapper', 'M16', 28), 'side_tr': ('tr_nomad', 'AKR', -38), 'side_tr_mate': ('tr_drifter', 'AKR12', -38)}

# The sun comes from the side, so that white helmets show their shape; exposed() then lifts cloth out of the dark card.
preview.SUN = Vector((-0.62, -0.52, 0.58)).normalized()
preview.SUN_COLOUR, preview.SKY_COLOUR, preview.GROUND_COLOUR = (0.74, 0.70, 0.66), (0.24, 0.255, 0.275), (0.13, 0.125, 0.12)
EXPOSURE = 4.2


def figure(character, weapon, angle, path):
    reset()
    model = Model(asset_path('models', 'characters', character + '.glb'), asset_path('models', 'characters', 'clips.glb'))
    (action, moment), matrix = POSE, turn(angle, 'Z')
    clip = f'rifle_{action}'
    world = model.pose(('idle', 0.0), (clip, moment * model.clips[clip].seconds))
    preview.show_model(model, world, matrix, skip=('Body_LOD1',))
    show_weapon(weapon, '', action, moment, world, matrix)
    preview.front_camera((0, 0, TOP - HEIGHT / 2), HEIGHT)
    preview.render(path, SIZE, SIZE, samples=32, background=None)


def exposed(pixels):
    """As on film: colours of middle brightness gain most, and white stays below its limit."""
    light = (numpy.arange(256) / 255) ** 2
    curve = numpy.sqrt((1 - numpy.exp(-EXPOSURE * light)) / (1 - numpy.exp(-EXPOSURE)))
    return numpy.dstack([(curve * 255 + 0.5).astype('u1')[pixels[..., :3]], pixels[..., 3]])


with tempfile.TemporaryDirectory() as folder:
    for name, look in FIGURES.items():
        path = os.path.join(folder, 'figure.png')
        figure(*look, path)
        write_png(asset_path('pictures', 'interface', name + '.png'), exposed(preview.read_picture(path)))
print('wrote the fighters of both sides')
