"""Builds one character: content/build characters-NAME   (NAME is a module of this folder)"""
import importlib
import sys

from characters.figure import Figure, shaded_from_below
from characters.sockets import add_sockets
from kit import *
from kit.rig import BODY_BONES, bind, make_armature

NEAR_TRIANGLES, FAR_TRIANGLES = 4000, 1300


def body_mesh(character, name, armature, far, budget):
    figure = Figure(character.PALETTE, far)
    character.build(figure)
    body = mesh_object(shaded_from_below(figure.geo), name, 38, material='Character')
    count = triangles(body)
    if count > budget:
        raise ValueError(f'{name} has {count} triangles, {budget} are allowed; take details away or use fewer sides')
    bind(body, armature)
    return body


def main(name):
    character = importlib.import_module('characters.' + name)
    reset()
    armature = make_armature(bones=BODY_BONES)
    near = body_mesh(character, 'Body', armature, False, NEAR_TRIANGLES)
    far = body_mesh(character, 'Body_LOD1', armature, True, FAR_TRIANGLES)
    for body in (near, far):
        bake_occlusion([body], distance=0.30, rays=40, darkest=0.28, power=1.1, ground=0.0)
    export(asset_path('models', 'characters', name + '.glb'), [armature, near, far, *add_sockets(armature)])


if __name__ == '__main__':
    main(sys.argv[sys.argv.index('--') + 1])
