"""Shared modelling kit. `from kit import *` gives a script that Blender runs everything it needs to model and export.

Outside Blender only kit.glb, kit.playback, kit.paths and kit.png work.
"""
import importlib.util
import math

from kit.paths import ASSETS, CONTENT, SHEETS, asset_path

if importlib.util.find_spec('mathutils'):
    from mathutils import Matrix, Quaternion, Vector

    from kit.colours import hex_colour, mix, shade, smoothstep
    from kit.export import export
    from kit.geo import Geo, mirrored, swap_sides
    from kit.occlusion import bake_occlusion
    from kit.scene import empty, mesh_object, reset, triangles
    from kit.shapes import (MIRROR_X, box, cylinder, icosphere, lathe, loft, move, ring, scale, slab, tube, turn, without_chamfers)
