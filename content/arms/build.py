"""Builds the first-person arms of one side, or their clips: content/build arms-ct, arms-tr, arms-clips"""
import sys

from arms.clips import arm_clips, eye_on_chest
from arms.cloth import WHITE_SPOT
from arms.sleeves import arms, cloth_colours
from characters.sockets import add_sockets
from kit import *
from kit.clips import add_clip
from kit.rig import ARMS_BONES, bind, make_armature, make_socket
from kit.unwrap import unwrap

MOST_TRIANGLES = 2800


def wrap_cloth(target, colours):
    """Texture coordinates: faces of these colours wear the cloth, all others a white spot in its corner."""
    unwrap([target], 1024)
    mesh = target.data
    coordinates, painted = mesh.uv_layers.active.data, mesh.color_attributes[0].data
    for polygon in mesh.polygons:
        colour = painted[polygon.loop_indices[0]].color[:3]
        if min(max(abs(a - b) for a, b in zip(colour, cloth)) for cloth in colours) > 0.01:
            for corner in polygon.loop_indices:
                coordinates[corner].uv = WHITE_SPOT


def build_arms(side):
    armature = make_armature(bones=ARMS_BONES)
    both = mesh_object(arms(side), 'Arms', 42, material='Character')
    if triangles(both) > MOST_TRIANGLES:
        raise ValueError(f'the arms have {triangles(both)} triangles, {MOST_TRIANGLES} are allowed')
    bind(both, armature)
    wrap_cloth(both, cloth_colours(side))
    bake_occlusion([both], distance=0.12, rays=48, darkest=0.30)
    export(asset_path('models', 'arms', side + '.glb'), [armature, both, *points(armature)])


def points(armature):
    """`EyePoint` is where the camera sits against the chest."""
    return [*add_sockets(armature), make_socket('EyePoint', armature, 'Spine2', eye_on_chest())]


def build_clips():
    armature = make_armature(bones=ARMS_BONES)
    export(asset_path('models', 'arms', 'clips.glb'), [armature, *points(armature)],
           lambda glb: [add_clip(glb, clip) for clip in arm_clips()])


reset()
what = sys.argv[sys.argv.index('--') + 1]
build_clips() if what == 'clips' else build_arms(what)
