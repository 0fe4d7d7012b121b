"""Builds the first-person arms of one side, or their clips: content/build arms-ct, arms-tr, arms-clips"""
import sys

from arms.clips import RIGHT_ON_WEAPON, arm_clips, eye_on_chest
from arms.cloth import WHITE_SPOT
from arms.sleeves import arms
from characters.sockets import add_sockets
from kit import *
from kit.clips import add_clip
from kit.rig import ARMS_BONES, bind, make_armature, make_socket

MOST_TRIANGLES = 1500


def put_on_picture(target, places):
    """Texture coordinates of the faces that are painted; all others take a white spot."""
    coordinates = target.data.uv_layers.new(name='Picture').data
    for polygon in target.data.polygons:
        for corner, place in zip(polygon.loop_indices, places.get(polygon.index, [WHITE_SPOT] * polygon.loop_total)):
            coordinates[corner].uv = place


def build_arms(side):
    armature = make_armature(bones=ARMS_BONES)
    shape = arms(side)
    both = mesh_object(shape, 'Arms', 62, material='Character')
    if triangles(both) > MOST_TRIANGLES:
        raise ValueError(f'the arms have {triangles(both)} triangles, {MOST_TRIANGLES} are allowed')
    bind(both, armature)
    put_on_picture(both, shape.picture)
    bake_occlusion([both], distance=0.12, rays=48, darkest=0.55)
    export(asset_path('models', 'arms', side + '.glb'), [armature, both, *points(armature)])


def points(armature):
    """`EyePoint` is where the camera sits against the chest."""
    return [*add_sockets(armature, RIGHT_ON_WEAPON), make_socket('EyePoint', armature, 'Spine2', eye_on_chest())]


def build_clips():
    armature = make_armature(bones=ARMS_BONES)
    export(asset_path('models', 'arms', 'clips.glb'), [armature, *points(armature)],
           lambda glb: [add_clip(glb, clip) for clip in arm_clips()])


reset()
what = sys.argv[sys.argv.index('--') + 1]
build_clips() if what == 'clips' else build_arms(what)
