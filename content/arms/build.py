"""Builds the first-person arms of one side, or their clips: content/build arms-ct, arms-tr, arms-clips"""
import sys

from arms.clips import arm_clips, eye_on_chest
from arms.cloth import TILE
from arms.sleeves import arms
from characters.sockets import add_sockets
from kit import *
from kit.clips import add_clip
from kit.rig import bind, make_armature, make_socket

MOST_TRIANGLES = 2800


def wrap_cloth(target):
    """Texture coordinates for the cloth: every face takes the two axes it faces least."""
    mesh = target.data
    coordinates = mesh.uv_layers.new(name='Cloth').data
    for polygon in mesh.polygons:
        away = max(range(3), key=lambda axis: abs(polygon.normal[axis]))
        u, v = (axis for axis in range(3) if axis != away)
        for corner in polygon.loop_indices:
            point = mesh.vertices[mesh.loops[corner].vertex_index].co
            coordinates[corner].uv = point[u] / TILE, point[v] / TILE


def build_arms(side):
    armature = make_armature()
    both = mesh_object(arms(side), 'Arms', 42, material='Character')
    if triangles(both) > MOST_TRIANGLES:
        raise ValueError(f'the arms have {triangles(both)} triangles, {MOST_TRIANGLES} are allowed')
    bind(both, armature)
    wrap_cloth(both)
    bake_occlusion([both], distance=0.12, rays=48, darkest=0.30)
    export(asset_path('models', 'arms', side + '.glb'), [armature, both, *points(armature)])


def points(armature):
    """`EyePoint` is where the camera sits against the chest."""
    return [*add_sockets(armature), make_socket('EyePoint', armature, 'Spine2', eye_on_chest())]


def build_clips():
    armature = make_armature()
    export(asset_path('models', 'arms', 'clips.glb'), [armature, *points(armature)],
           lambda glb: [add_clip(glb, clip) for clip in arm_clips()])


reset()
what = sys.argv[sys.argv.index('--') + 1]
build_clips() if what == 'clips' else build_arms(what)
