"""The two sides' emblems, the faces of all characters, and the picture of nobody in particular."""
import json
import os
import tempfile

import numpy

from pictures.painter import Picture
from kit import *
from kit import preview
from kit.playback import Model
from kit.png import write_png

SIZE = 256
FACE_SIZE = 128
BELOW_CHIN = 1.475               # metres above the ground
EMBLEMS = {'ct': ('ct_trooper', '#58d0e2', '#1d6c88'), 'tr': ('tr_nomad', '#ff9062', '#b34c2a')}
DISC = 'M12 1.4A10.6 10.6 0 1 1 12 22.6A10.6 10.6 0 1 1 12 1.4Z'


def stand(character, angle):
    """Puts somebody before the camera. Returns how high their hat reaches."""
    reset()
    model = Model(asset_path('models', 'characters', character + '.glb'), asset_path('models', 'characters', 'clips.glb'))
    shown = preview.show_model(model, model.pose(('idle', 0.0)), turn(angle, 'Z'), skip=('Body_LOD1',))
    return max((item.matrix_world @ vertex.co).z for item in shown for vertex in item.data.vertices)


def picture_of(middle, height, size, folder, aside=0.0):
    """Colours and alpha of who stands there."""
    preview.front_camera((aside, 0, middle), height)
    path = os.path.join(folder, 'bust.png')
    preview.render(path, size, size, samples=32, background=None)
    pixels = preview.read_picture(path) / 255
    return pixels[..., :3], pixels[..., 3]


def bust(character, size, angle, folder, height=0.62):
    """Head and shoulders on a transparent ground."""
    stand(character, angle)
    return picture_of(1.60, height, size, folder)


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


def face(character, folder):
    """From the beard to the top of the hat: beside the score faces are so small that nothing else has room."""
    top = stand(character, 20) + 0.018
    height = min(max(top - BELOW_CHIN, 0.345), 0.41)
    return numpy.dstack(picture_of(top - height / 2, height, FACE_SIZE, folder, aside=0.022))


def faces(side, folder):
    """The heads of a side's characters, in the order of its skins."""
    with open(asset_path('data', 'characters', f'{side}.json')) as file:
        heads = [face(f'{side}_{skin}', folder) for skin in json.load(file)['skins']]
    return (numpy.hstack(heads) * 255 + 0.5).astype('u1')


with tempfile.TemporaryDirectory() as folder:
    for side, look in EMBLEMS.items():
        write_png(asset_path('pictures', 'characters', f'{side}.png'), faces(side, folder))
        emblem(*look, folder).save(asset_path('pictures', 'interface', f'emblem_{side}.png'))
    avatar(folder).save(asset_path('pictures', 'interface', 'avatar.png'))
print('wrote faces, emblems and avatar')
