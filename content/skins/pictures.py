"""Previews of skins, taken like those of the plain weapons: assets/pictures/skins/NAME.png"""
import sys

from kit import *
from kit import preview
from kit.playback import Model
from skins.designs import SKINS
from weapons.pictures import PREVIEW, PREVIEW_MARGIN, SIDE, THREE_QUARTERS, VIEWS, fill_frame, lying, take_preview


def show_painted(name, matrix):
    skin = SKINS[name]
    model = Model(asset_path('models', 'weapons', skin.weapon + '.glb'))
    world = model.pose()
    for node in model.nodes:
        if 'mesh' not in node or node['name'] in ('SightLens', 'SightReticle'):
            continue
        for primitive, mesh in zip(model.glb.document['meshes'][node['mesh']]['primitives'], model.meshes(world, [other for other in model.names if other != node['name']])):
            coordinates = model.glb.array(primitive['attributes']['TEXCOORD_0'])
            yield preview.show(*mesh, matrix=matrix, coordinates=coordinates, picture=asset_path('models', 'skins', name + '.png'))


def photograph(name):
    reset()
    weapon = SKINS[name].weapon
    angle, tip = VIEWS.get(weapon, (SIDE, THREE_QUARTERS))[1]
    fill_frame(list(show_painted(name, turn(tip, 'X') @ turn(angle, 'Z') @ lying(weapon))), PREVIEW, PREVIEW_MARGIN)
    take_preview(asset_path('pictures', 'skins', name + '.png'))


if __name__ == '__main__':
    for name in sys.argv[sys.argv.index('--') + 1:] or SKINS:
        photograph(name)
        print('wrote', name)
