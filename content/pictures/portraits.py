"""The two sides' emblems and the picture of players without one of their own, taken from the characters."""
import os
import tempfile

import numpy

from pictures.painter import Picture
from kit import *
from kit import preview
from kit.playback import Model

SIZE = 256
EMBLEMS = {'ct': ('ct_trooper', '#58d0e2', '#1d6c88'), 'tr': ('tr_nomad', '#ff9062', '#b34c2a')}
DISC = 'M12 1.4A10.6 10.6 0 1 1 12 22.6A10.6 10.6 0 1 1 12 1.4Z'


def bust(character, size, angle, folder, height=0.62):
    """Head and shoulders on a transparent ground."""
    reset()
    model = Model(asset_path('models', 'characters', character + '.glb'), asset_path('models', 'characters', 'clips.glb'))
    preview.show_model(model, model.pose(('idle', 0.0)), turn(angle, 'Z'), skip=('Body_LOD1',))
    preview.front_camera((0, 0, 1.60), height)
    path = os.path.join(folder, 'bust.png')
    preview.render(path, size, size, samples=32, background=None)
    pixels = preview.read_picture(path) / 255
    return pixels[..., :3], pixels[..., 3]


def emblem(character, light, deep, folder):
    """A head that looks out of a disc in its side's colours."""
    picture = Picture(SIZE)
    picture.fill(DISC, (light, deep))
    picture.fill(DISC, ('#24384a', '#0d1722'), grow=-1.0)
    picture.fill(DISC, light, 0.30, -1.2, 7)
    colours, alpha = bust(character, SIZE, 28, folder)
    within = numpy.hypot(picture.x - 12, picture.y - 12) < 9.8
    share = numpy.where(within | (picture.y < 11), alpha, 0)[..., None]
    picture.colours = colours * share + picture.colours * (1 - share)
    picture.alpha = numpy.maximum(picture.alpha, share[..., 0])
    return picture


def avatar(folder):
    """Only an outline: somebody, but nobody in particular."""
    picture = Picture(192)
    picture.fill('M-1 -1H25V25H-1Z', ('#3d5568', '#1b2c3c'))
    _, alpha = bust('ct_sapper', 192, 0, folder, 0.66)
    shadow = numpy.zeros_like(alpha)
    shadow[8:] = alpha[:-8]
    picture.blend(shadow * 0.35, '#0d1722')
    return picture.blend(alpha, ('#b4c2cd', '#7d8e9b'))


with tempfile.TemporaryDirectory() as folder:
    for side, look in EMBLEMS.items():
        emblem(*look, folder).save(asset_path('pictures', 'interface', f'emblem_{side}.png'))
    avatar(folder).save(asset_path('pictures', 'interface', 'avatar.png'))
print('wrote emblems and avatar')
