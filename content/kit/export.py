"""Writes Blender objects as binary glTF, the form the game reads."""
import os

import bpy
import numpy
import io_scene_gltf2.blender.exp.gltf2_blender_gather_primitives_extract as extract

from kit.glb import Glb
from kit.scene import select_only


def export(path, objects, add_to=None):
    """Writes the objects to `path`. `add_to(glb)`, when given, may add animations or notes before the file is packed."""
    select_only(objects)
    bpy.ops.export_scene.gltf(
        filepath=path, export_format='GLB', use_selection=True, export_yup=True, export_apply=False,
        export_materials='EXPORT', export_colors=True, export_normals=True, export_texcoords=True,
        export_skins=True, export_def_bones=False, export_extras=True, export_morph=False, export_animations=False)
    glb = Glb(path)
    if add_to:
        add_to(glb)
    glb.pack()
    glb.write(path)
    print(f'wrote {os.path.relpath(path)}, {os.path.getsize(path) // 1024} kB')


def read_corner_colours(self, attribute):
    """Blender 3.4's exporter looks corner colours up by vertex number, which scrambles them. This reads them by corner."""
    if attribute['blender_domain'] != 'CORNER':
        return original_colours(self, attribute)
    mesh = self.blender_mesh
    colours = numpy.empty(len(mesh.loops) * 4, dtype=numpy.float32)
    mesh.color_attributes[mesh.color_attributes.render_color_index].data.foreach_get('color', colours)
    for channel in range(4):
        self.dots[attribute['gltf_attribute_name'] + str(channel)] = colours[channel::4]


original_colours = extract.PrimitiveCreator._PrimitiveCreator__get_color_attribute
extract.PrimitiveCreator._PrimitiveCreator__get_color_attribute = read_corner_colours
