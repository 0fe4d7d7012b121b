"""Pictures of a baked level, shaded as the game shades it: baked light on flat colours, haze, tone curve, sky."""
import math
import os
import tempfile

import bpy
import numpy
from mathutils import Matrix, Vector

from kit.lightmap import BRIGHTEST
from kit.png import write_png
from kit.unwrap import UV_LAYER


class Studio:
    def __init__(self, level, objects, backdrop, lightmap):
        self.sky = level.atmosphere
        self.objects = objects
        scene = bpy.context.scene
        for other in list(scene.objects):
            if other not in objects and other is not backdrop:
                other.hide_render = True
        scene.render.engine = 'CYCLES'
        scene.cycles.device = 'CPU'
        scene.cycles.max_bounces = 0
        scene.cycles.use_denoising = False
        scene.cycles.use_adaptive_sampling = False
        scene.cycles.pixel_filter_type = 'BOX'
        scene.cycles.filter_width = 1.0
        scene.render.film_transparent = True
        scene.view_settings.view_transform = 'Raw'
        scene.render.image_settings.file_format = 'OPEN_EXR'
        scene.render.image_settings.color_depth = '32'
        scene.render.image_settings.color_mode = 'RGBA'
        for target in objects:
            target.hide_render = False
            target.data.materials.clear()
            target.data.materials.append(self.level_material(lightmap))
        backdrop.hide_render = False
        backdrop.data.materials.clear()
        backdrop.data.materials.append(self.unlit_material())
        self.backdrop = backdrop
        self.camera = bpy.data.objects.new('Camera', bpy.data.cameras.new('Camera'))
        scene.collection.objects.link(self.camera)
        scene.camera = self.camera
        self.camera.data.clip_start, self.camera.data.clip_end = 0.05, 500

    # ---- shaders ------------------------------------------------------------
    def level_material(self, lightmap):
        material = bpy.data.materials.get('Baked')
        if material:
            return material
        nodes = Nodes('Baked')
        image = bpy.data.images.load(lightmap, check_existing=False)
        image.colorspace_settings.name = 'Non-Color'
        image.alpha_mode = 'CHANNEL_PACKED'
        uv = nodes.add('UVMap')
        uv.uv_map = UV_LAYER
        light = nodes.add('TexImage')
        light.image = image
        nodes.link(uv.outputs[0], light.inputs[0])
        ambient = nodes.vector('MULTIPLY', light.outputs[0], light.outputs[0])
        ambient = nodes.vector('MULTIPLY', ambient, [k * BRIGHTEST for k in self.sky.ambient_tint])
        sun = nodes.vector('MULTIPLY', self.sunlight(nodes, light.outputs[1]), self.sky.sun)
        paint = nodes.paint()
        lit = nodes.vector('MULTIPLY', paint, nodes.vector('ADD', ambient, sun))
        nodes.emit(tone(nodes, nodes.mix(self.haze(nodes), lit, self.sky.fog)))
        return nodes.material

    def sunlight(self, nodes, baked):
        """With the sharp edges that the level shader cuts."""
        slope = nodes.add('VectorMath')
        slope.operation = 'DOT_PRODUCT'
        nodes.link(nodes.add('NewGeometry').outputs['True Normal'], slope.inputs[0])
        slope.inputs[1].default_value = Vector(self.sky.towards_sun).normalized()
        steep = nodes.math('MAXIMUM', slope.outputs['Value'], 0.0)
        light = nodes.math('MULTIPLY', baked, baked)
        edge = nodes.math('MAXIMUM', nodes.math('MULTIPLY_ADD', steep, -2.5, nodes.math('MULTIPLY', light, 9.0)), 0.0)
        return nodes.math('MINIMUM', edge, nodes.math('MULTIPLY_ADD', steep, 0.46, nodes.math('MULTIPLY', light, 0.8)))

    def haze(self, nodes):
        distance = nodes.add('CameraData').outputs['View Distance']
        beyond = nodes.math('MAXIMUM', nodes.math('SUBTRACT', distance, self.sky.fog_start), 0.0)
        clear = nodes.math('POWER', 2.0, nodes.math('MULTIPLY', beyond, -self.sky.fog_density))
        return nodes.math('SUBTRACT', 1.0, clear)

    def unlit_material(self):
        nodes = Nodes('Far')
        shown = nodes.mix(self.sky.backdrop_haze, nodes.paint(), [k * 0.98 for k in self.sky.fog])
        nodes.emit(nodes.power(shown, 0.5))
        return nodes.material

    # ---- taking pictures ------------------------------------------------------
    def take(self, view, width, height, samples=24):
        """Returns bytes, height × width × 3."""
        eye, target = Vector(view.eye), Vector(view.target)
        self.camera.matrix_world = Matrix.Translation(eye) @ (target - eye).to_track_quat('-Z', 'Y').to_matrix().to_4x4()
        self.camera.data.type = 'PERSP'
        self.camera.data.sensor_fit = 'VERTICAL'
        self.camera.data.angle = math.radians(view.field_of_view)
        return to_bytes(self.over_sky(self.render(width, height, samples), width, height, view.field_of_view))

    def take_overview(self, centre, half_size, pixels, cut_above):
        """Straight down, the game's +x to the right and +z up. What is higher than `cut_above` is left out."""
        self.camera.matrix_world = Matrix.Translation(centre) @ Matrix.Rotation(math.pi, 4, 'Z')
        self.camera.data.type = 'ORTHO'
        self.camera.data.ortho_scale = half_size * 2
        self.camera.data.clip_start = centre[2] - cut_above
        self.backdrop.hide_render = True
        picture = self.render(pixels, pixels, 16)
        self.backdrop.hide_render = False
        self.camera.data.clip_start = 0.05
        return picture

    def render(self, width, height, samples):
        scene = bpy.context.scene
        scene.render.resolution_x, scene.render.resolution_y, scene.render.resolution_percentage = width, height, 100
        scene.cycles.samples = samples
        with tempfile.TemporaryDirectory() as folder:
            scene.render.filepath = os.path.join(folder, 'picture.exr')
            bpy.ops.render.render(write_still=True)
            image = bpy.data.images.load(scene.render.filepath)
            image.colorspace_settings.name = 'Non-Color'
            pixels = numpy.empty(width * height * 4, numpy.float32)
            image.pixels.foreach_get(pixels)
            bpy.data.images.remove(image)
        return pixels.reshape(height, width, 4)[::-1]

    def over_sky(self, picture, width, height, field_of_view):
        """The level covers the sky; both are already display colours."""
        half = math.tan(math.radians(field_of_view) / 2)
        x, y = numpy.meshgrid((numpy.arange(width) + 0.5) / width * 2 - 1, 1 - (numpy.arange(height) + 0.5) / height * 2)
        rays = numpy.stack([x * half * width / height, y * half, -numpy.ones_like(x)], -1)
        rays = rays @ numpy.array(self.camera.matrix_world.to_3x3()).T
        rays /= numpy.linalg.norm(rays, axis=-1, keepdims=True)
        return picture[..., :3] + self.sky_colours(rays) * (1 - picture[..., 3:])

    def sky_colours(self, rays):
        up = numpy.maximum(rays[..., 2:], 0)
        haze = numpy.clip((1 - 2 ** (-up * 5)) * 1.5, 0, 1)
        colour = numpy.sqrt(self.sky.fog) * (1 - haze) + numpy.array(self.sky.sky_middle) * haze
        high = numpy.clip(up * 1.25 - 0.08, 0, 1)
        colour = colour * (1 - high) + numpy.array(self.sky.sky_top) * high
        towards = numpy.array(Vector(self.sky.towards_sun).normalized())
        glow = numpy.maximum(rays @ towards, 0)[..., None] ** 8
        disc = glow ** 16
        return colour + numpy.array(self.sky.sun_glow) * glow + numpy.array((0.6, 0.5, 0.3)) * disc


def tone(nodes, colour):
    """The game's tone curve; must match the level shader."""
    x = nodes.vector('MULTIPLY', colour, (0.92,) * 3)
    over = nodes.vector('MULTIPLY', x, nodes.vector('MULTIPLY_ADD', x, (2.35,) * 3, (0.10,) * 3))
    under = nodes.vector('MULTIPLY_ADD', x, nodes.vector('MULTIPLY_ADD', x, (2.10,) * 3, (0.72,) * 3), (0.10,) * 3)
    return nodes.power(nodes.vector('DIVIDE', over, under), 0.5)


def to_bytes(picture):
    return (numpy.clip(picture[..., :3], 0, 1) * 255 + 0.5).astype(numpy.uint8)


def save(path, picture):
    write_png(path, numpy.ascontiguousarray(picture))
    print(f'wrote {os.path.relpath(path)}')


class Nodes:
    """Builds a light-emitting material out of arithmetic."""

    def __init__(self, name):
        self.material = bpy.data.materials.new(name)
        self.material.use_nodes = True
        self.tree = self.material.node_tree
        self.tree.nodes.clear()

    def add(self, kind):
        return self.tree.nodes.new('ShaderNode' + kind)

    def link(self, source, target):
        self.tree.links.new(source, target)

    def feed(self, target, value):
        if isinstance(value, bpy.types.NodeSocket):
            self.link(value, target)
        else:
            target.default_value = value

    def vector(self, operation, *values):
        node = self.add('VectorMath')
        node.operation = operation
        for socket, value in zip(node.inputs, values):
            self.feed(socket, value)
        return node.outputs[0]

    def math(self, operation, *values):
        node = self.add('Math')
        node.operation = operation
        for socket, value in zip(node.inputs, values):
            self.feed(socket, value)
        return node.outputs[0]

    def power(self, colour, exponent):
        node = self.add('Gamma')
        self.link(colour, node.inputs[0])
        node.inputs[1].default_value = exponent
        return node.outputs[0]

    def mix(self, share, a, b):
        """a where share is 0, b where it is 1."""
        node = self.add('MixRGB')
        self.feed(node.inputs[0], share)
        for socket, value in ((node.inputs[1], a), (node.inputs[2], b)):
            self.feed(socket, value if isinstance(value, bpy.types.NodeSocket) else (*value, 1.0))
        return node.outputs[0]

    def paint(self):
        """Vertex colours as light: stored colours are what the screen shows."""
        node = self.add('VertexColor')
        node.layer_name = 'Col'
        return self.power(node.outputs[0], 2.0)

    def emit(self, colour):
        """One-sided, like everything in the game."""
        emission, clear, sides, geometry, output = (self.add(kind) for kind in ('Emission', 'BsdfTransparent', 'MixShader', 'NewGeometry',
                                                                                'OutputMaterial'))
        self.link(colour, emission.inputs[0])
        self.link(geometry.outputs['Backfacing'], sides.inputs[0])
        self.link(emission.outputs[0], sides.inputs[1])
        self.link(clear.outputs[0], sides.inputs[2])
        self.link(sides.outputs[0], output.inputs[0])
