"""Renders models the way the game shades them: for contact sheets, icons and previews."""
import math
import os

import bpy
import numpy
from mathutils import Matrix, Vector

from kit.png import write_png

PAPER = (0.84, 0.80, 0.745)
SUN = Vector((-0.45, -0.62, 0.64)).normalized()
SUN_COLOUR, SKY_COLOUR, GROUND_COLOUR = (1.25, 1.14, 0.98), (0.62, 0.70, 0.82), (0.34, 0.30, 0.27)


def show(points, normals, triangles, colours, name='Shown', matrix=None, coordinates=None, picture=None):
    """Puts a mesh of plain arrays into the scene. Points in the axes of a model file (Y up, +Z forward).

    picture: a file that hides the colours where it is opaque, laid out by the coordinates.
    """
    mesh = bpy.data.meshes.new(name)
    upright = [(x, -z, y) for x, y, z in points]
    mesh.from_pydata(upright, [], triangles.tolist())
    mesh.color_attributes.new('Col', 'FLOAT_COLOR', 'POINT').data.foreach_set('color', colours.astype('f4').ravel())
    mesh.polygons.foreach_set('use_smooth', [True] * len(triangles))
    mesh.use_auto_smooth = True
    mesh.normals_split_custom_set_from_vertices([(x, -z, y) for x, y, z in normals])
    if picture:
        corners = mesh.uv_layers.new(name='Surface').data
        corners.foreach_set('uv', (coordinates[triangles.ravel()] * (1, -1) + (0, 1)).astype('f4').ravel())
    mesh.materials.append(preview_material(picture))
    result = bpy.data.objects.new(name, mesh)
    result.matrix_world = matrix or Matrix.Identity(4)
    bpy.context.scene.collection.objects.link(result)
    return result


def show_model(model, world, matrix=None, skip=()):
    """All meshes of a kit.playback.Model in a pose."""
    return [show(*mesh, matrix=matrix) for mesh in model.meshes(world, skip)]


def label(text, position, size=0.1, colour=(0.16, 0.18, 0.22), from_behind=False):
    """Upright text that faces the viewer of a front camera, or somebody who looks along -Y."""
    data = bpy.data.curves.new('Label', 'FONT')
    data.body, data.size, data.align_x = text, size, 'CENTER'
    data.materials.append(flat_material(colour))
    result = bpy.data.objects.new('Label', data)
    result.location = position
    result.rotation_euler = (math.pi / 2, 0, math.pi if from_behind else 0)
    bpy.context.scene.collection.objects.link(result)
    return result


def front_camera(centre, height, distance=20):
    """Looks along +Y without perspective; `height` metres fill the picture."""
    camera = make_camera()
    camera.data.type = 'ORTHO'
    camera.data.ortho_scale = height
    camera.data.sensor_fit = 'VERTICAL'
    camera.location = Vector(centre) + Vector((0, -distance, 0))
    camera.rotation_euler = (math.pi / 2, 0, 0)
    return camera


def perspective_camera(eye, target, degrees=50):
    """`degrees` is the height of the view."""
    camera = make_camera()
    camera.data.type = 'PERSP'
    camera.data.sensor_fit = 'VERTICAL'
    camera.data.angle = math.radians(degrees)
    camera.data.clip_start = 0.01
    camera.location = eye
    camera.rotation_mode = 'QUATERNION'
    camera.rotation_quaternion = (Vector(target) - Vector(eye)).to_track_quat('-Z', 'Y')
    return camera


def make_camera():
    camera = bpy.data.objects.new('Camera', bpy.data.cameras.new('Camera'))
    bpy.context.scene.collection.objects.link(camera)
    bpy.context.scene.camera = camera
    return camera


def render(path, width, height, samples=12, background=PAPER, filter_width=1.5):
    """background None leaves it transparent. A filter_width near 0 with one sample gives hard edges."""
    scene = bpy.context.scene
    scene.render.engine = 'CYCLES'
    scene.cycles.device = 'CPU'
    scene.cycles.samples = samples
    scene.cycles.use_denoising = False
    scene.cycles.use_adaptive_sampling = False
    scene.cycles.max_bounces = 0
    scene.cycles.transparent_max_bounces = 0
    scene.cycles.pixel_filter_type = 'BLACKMAN_HARRIS'
    scene.cycles.filter_width = filter_width
    scene.render.resolution_x, scene.render.resolution_y = width, height
    scene.render.film_transparent = background is None
    scene.render.image_settings.color_mode = 'RGBA' if background is None else 'RGB'
    scene.render.image_settings.compression = 90
    scene.view_settings.view_transform = 'Raw'            # the material already gives what the screen shows
    scene.world = bpy.data.worlds.new('Paper')
    scene.world.use_nodes = True
    scene.world.node_tree.nodes['Background'].inputs[0].default_value = (*(background or (0, 0, 0)), 1)
    scene.render.filepath = path
    os.makedirs(os.path.dirname(path), exist_ok=True)
    bpy.ops.render.render(write_still=True)


def read_picture(path):
    """Bytes, height × width × channels, first row on top."""
    image = bpy.data.images.load(path)
    width, height = image.size
    pixels = numpy.empty(width * height * image.channels, numpy.float32)
    image.pixels.foreach_get(pixels)
    bpy.data.images.remove(image)
    return (pixels.reshape(height, width, -1)[::-1] * 255 + 0.5).astype(numpy.uint8)


def write_sheet(path, pixels):
    """Saves a contact sheet with 32 steps a colour: a third of the size, and still good to judge by."""
    steps = pixels[..., :3] >> 3
    write_png(path, steps << 3 | steps >> 2)
    print(f'wrote {os.path.relpath(path)}, {os.path.getsize(path) // 1024} kB')


def new_emitter(name):
    material = bpy.data.materials.new(name)
    material.use_nodes = True
    tree = material.node_tree
    tree.nodes.clear()
    emission, output = tree.nodes.new('ShaderNodeEmission'), tree.nodes.new('ShaderNodeOutputMaterial')
    tree.links.new(emission.outputs[0], output.inputs[0])
    return material, tree, emission


def flat_material(colour):
    material, _, emission = new_emitter('Label')
    emission.inputs[0].default_value = (*colour, 1)
    return material


def preview_material(picture=None):
    """Sun from one side, sky from above, warm ground from below; alpha holds the occlusion."""
    name = 'Preview ' + os.path.basename(picture) if picture else 'Preview'
    if name in bpy.data.materials:
        return bpy.data.materials[name]
    material, tree, emission = new_emitter(name)

    def node(kind, *inputs, **settings):
        result = tree.nodes.new('ShaderNode' + kind)
        for name, value in settings.items():
            setattr(result, name, value)
        for i, value in enumerate(inputs):
            if isinstance(value, bpy.types.NodeSocket):
                tree.links.new(value, result.inputs[i])
            elif value is not None:
                result.inputs[i].default_value = value
        return result

    def vector(operation, *inputs):
        result = node('VectorMath', *inputs, operation=operation)
        return result.outputs['Value' if operation == 'DOT_PRODUCT' else 'Vector']

    def number(operation, *inputs, clamp=False):
        return node('Math', *inputs, operation=operation, use_clamp=clamp).outputs[0]

    def times(colour, factor):
        result = node('VectorMath', colour, operation='SCALE')
        tree.links.new(factor, result.inputs['Scale'])
        return result.outputs[0]

    normal = node('NewGeometry').outputs['Normal']
    paint = node('VertexColor', layer_name='Col')
    occlusion = paint.outputs['Alpha']
    own = paint.outputs['Color']
    if picture:
        cover = node('TexImage', image=bpy.data.images.load(picture))
        cover.image.colorspace_settings.name = 'Non-Color'
        own = node('MixRGB', cover.outputs['Alpha'], own, cover.outputs['Color']).outputs[0]
    squared = vector('MULTIPLY', own, own)
    sun = number('MULTIPLY_ADD', vector('DOT_PRODUCT', normal, SUN), 1.1, 0.05, clamp=True)
    sun = number('MULTIPLY', sun, number('MULTIPLY', occlusion, 1.5, clamp=True))
    height = number('MULTIPLY_ADD', vector('DOT_PRODUCT', normal, (0, 0, 1)), 0.5, 0.5, clamp=True)
    ambient = vector('ADD', times(SKY_COLOUR, height), times(GROUND_COLOUR, number('SUBTRACT', 1.0, height)))
    light = vector('ADD', times(SUN_COLOUR, sun), times(ambient, occlusion))
    lit = vector('MULTIPLY', squared, light)
    tree.links.new(node('Gamma', lit, 0.5).outputs[0], emission.inputs[0])
    return material
