"""Bakes a level's light with Cycles on the processor.

The picture holds √(sky + bounced light) in its colours and √(sun) in its alpha, so that shadows of moving things
can take away the sun alone. Sky and bounced light are soft and baked at half the size, the sun at twice the size.
"""
import math
import time
from concurrent.futures import ThreadPoolExecutor
from dataclasses import dataclass

import bpy
import numpy
from mathutils import Vector

from kit.occlusion import build_tree, hemisphere
from kit.png import write_png
from kit.scene import select_only
from kit.unwrap import UV_LAYER

BANDS = 16                # of the map, cleaned at the same time
BRIGHTEST = 1.6           # ambient light that the colours' full value stands for; the shader multiplies by it


@dataclass
class Light:
    """What shines on a level. Positions in Blender's axes, `towards_sun` points from the ground to the sun."""
    towards_sun: tuple = (0.52, -0.48, 0.70)
    sun_colour: tuple = (1, 0.93, 0.80)
    sun_strength: float = 1.0
    sky_colour: tuple = (0.60, 0.78, 1.0)
    sky_strength: float = 1.0
    lamps: tuple = ()                       # (position, watts) of warm lamps in rooms
    lamp_colour: tuple = (1, 0.80, 0.52)


def bake_lightmap(objects, rectangles, path, light=Light(), size=2048, samples=32):
    """`rectangles` come from kit.unwrap. Prints how long each step took."""
    scene = prepare_scene(light)
    target, image_node = joined_copy(objects)
    sun = halved(bake_pass(scene, target, image_node, size * 2, max(1, samples // 6), {'DIRECT'}, sun=True))
    sky = bake_pass(scene, target, image_node, size // 2, samples * 2, {'DIRECT'}, sky=light.sky_strength)
    if light.lamps:                                # each sample asks one of them: with fewer, noise stays behind as stains
        more = min(8, 1 + len(light.lamps) // 6)
        sky[..., :3] += bake_pass(scene, target, image_node, size // 2, samples * more, {'DIRECT'}, lamps=True)[..., :3]
    bounced = bake_pass(scene, target, image_node, size // 2, samples * 2, {'INDIRECT'}, sun=True, sky=light.sky_strength, lamps=True)
    charts = chart_numbers(rectangles, size)
    ambient, lit = clean_ambient(sky, bounced, charts[1::2, 1::2])
    sunlight = clean_sun(sun, light, lit, charts)
    write_png(path, encode(enlarge(ambient, charts), sunlight, charts))
    bpy.data.objects.remove(target)
    for original in objects:
        original.hide_render = False


# ---- Cycles

def prepare_scene(light):
    scene = bpy.context.scene
    scene.render.engine = 'CYCLES'
    scene.render.bake.margin = 0
    scene.cycles.device = 'CPU'
    scene.cycles.max_bounces, scene.cycles.diffuse_bounces = 4, 3
    scene.cycles.use_adaptive_sampling = False
    scene.cycles.use_denoising = False        # on by default, but Debian's build has no denoiser and would bake black
    scene.world = bpy.data.worlds.new('Sky')
    scene.world.use_nodes = True
    scene.world.node_tree.nodes['Background'].inputs[0].default_value = (*light.sky_colour, 1)
    sun = add_light('Sun', 'SUN', math.pi * light.sun_strength, light.sun_colour)
    sun.data.angle = math.radians(0.5)              # a softer one would look smeared on walls, where a texel is as large as a hand
    sun.rotation_mode = 'QUATERNION'
    sun.rotation_quaternion = Vector(light.towards_sun).to_track_quat('Z', 'Y')
    for position, watts in light.lamps:
        lamp = add_light('Lamp', 'POINT', watts, light.lamp_colour)
        lamp.data.shadow_soft_size = 0.18
        lamp.location = position
    return scene


def add_light(name, kind, energy, colour):
    data = bpy.data.lights.new(name, kind)
    data.energy, data.color = energy, colour
    result = bpy.data.objects.new(name, data)
    bpy.context.scene.collection.objects.link(result)
    return result


def bake_material():
    """Vertex colours as matt paint (squared: stored colours are what the screen shows), and the picture to bake into. What shines by itself, like
    a paper lantern, throws no shadow: far from it, that would be a stain without a cause. Nor does what has an alpha just below 1."""
    material = bpy.data.materials.new('Bake')
    material.use_nodes = True
    tree = material.node_tree
    tree.nodes.clear()
    colour, gamma, paint, output, image, ray, clear, shines, casts, mixed = (
        tree.nodes.new('ShaderNode' + kind) for kind in ('VertexColor', 'Gamma', 'BsdfDiffuse', 'OutputMaterial', 'TexImage', 'LightPath',
                                                         'BsdfTransparent', 'Math', 'Math', 'MixShader'))
    colour.layer_name = 'Col'
    gamma.inputs[1].default_value = 2.0
    tree.links.new(colour.outputs[0], gamma.inputs[0])
    tree.links.new(gamma.outputs[0], paint.inputs[0])
    shines.operation, casts.operation = 'LESS_THAN', 'MULTIPLY'
    shines.inputs[1].default_value = 0.999
    tree.links.new(colour.outputs['Alpha'], shines.inputs[0])
    tree.links.new(shines.outputs[0], casts.inputs[0])
    tree.links.new(ray.outputs['Is Shadow Ray'], casts.inputs[1])
    tree.links.new(casts.outputs[0], mixed.inputs[0])
    tree.links.new(paint.outputs[0], mixed.inputs[1])
    tree.links.new(clear.outputs[0], mixed.inputs[2])
    tree.links.new(mixed.outputs[0], output.inputs[0])
    tree.nodes.active = image
    return material, image


def joined_copy(objects):
    material, image_node = bake_material()
    copies = []
    for original in objects:
        copy = original.copy()
        copy.data = original.data.copy()
        copy.data.materials.clear()
        copy.data.materials.append(material)
        bpy.context.scene.collection.objects.link(copy)
        original.hide_render = True
        copies.append(copy)
    select_only(copies)
    bpy.ops.object.join()
    copies[0].data.uv_layers[UV_LAYER].active = True
    return copies[0], image_node


def bake_pass(scene, target, image_node, size, samples, parts, sun=False, sky=0.0, lamps=False):
    started = time.time()
    image = bpy.data.images.new('Pass', size, size, alpha=True, float_buffer=True)
    image.generated_color = (0, 0, 0, 0)            # alpha 0 stays where no surface is
    image_node.image = image
    scene.world.node_tree.nodes['Background'].inputs[1].default_value = sky
    for light in (one for one in scene.objects if one.type == 'LIGHT'):
        light.hide_render = not (sun if light.name == 'Sun' else lamps)
    scene.cycles.samples = samples
    select_only([target])
    bpy.ops.object.bake(type='DIFFUSE', pass_filter=parts, margin=0, use_clear=True)
    pixels = numpy.empty(size * size * 4, numpy.float32)
    image.pixels.foreach_get(pixels)
    bpy.data.images.remove(image)
    print(f'baked {size} texels with {samples} samples in {time.time() - started:.1f} s')
    return pixels.reshape(size, size, 4)


def halved(pixels):
    """Half the size: each texel is the mean of the four known ones in it, so that slanted shadows have no steps."""
    size = len(pixels) // 2
    parts = pixels.reshape(size, 2, size, 2, 4)
    known = parts[..., 3:] > 0
    count = known.sum((1, 3))
    return numpy.where(count > 0, (parts * known).sum((1, 3)) / numpy.maximum(count, 1), 0).astype(numpy.float32)


# ---- Cleaning. No filter reaches from one chart into another: neighbours on the map are strangers in the level.

NEIGHBOURS = ((0, 1), (0, -1), (1, 0), (-1, 0), (1, 1), (-1, -1), (1, -1), (-1, 1))


def chart_numbers(rectangles, size):
    numbers = numpy.full((size, size), -1, numpy.int32)
    for i, (x, y, width, height) in enumerate(rectangles):
        numbers[y:y + height, x:x + width] = i
    return numbers


def grow(values, known, charts, steps):
    """Fills unknown texels from known neighbours of the same chart."""
    known, (rows, columns) = known.copy(), numpy.nonzero(~known & (charts >= 0))
    for _ in range(steps):
        total, count = numpy.zeros((len(rows), values.shape[-1]), numpy.float32), numpy.zeros(len(rows), numpy.float32)
        for down, right in NEIGHBOURS:
            beside = (rows + down) % len(values), (columns + right) % len(values)
            usable = known[beside] & (charts[beside] == charts[rows, columns])
            total += values[beside] * usable[:, None]
            count += usable
        new = count > 0
        values[rows[new], columns[new]] = total[new] / count[new][:, None]
        known[rows[new], columns[new]] = True
        rows, columns = rows[~new], columns[~new]
    return values, known


def soften(values, known, charts, radius, width, edge):
    """Takes the noise out and keeps edges: texels that differ by more than `edge` hardly mix. Works on bands of rows side by side."""
    edge = numpy.broadcast_to(edge, known.shape)

    def soften_band(rows):
        around = numpy.arange(rows[0] - radius, rows[-1] + radius + 1) % len(values)
        return soften_part(*(part[around] for part in (values, known, charts)), radius, width, edge[around])[radius:-radius]
    with ThreadPoolExecutor(BANDS) as threads:
        return numpy.concatenate(list(threads.map(soften_band, numpy.array_split(numpy.arange(len(values)), BANDS))))


def soften_part(values, known, charts, radius, width, edge):
    total = numpy.zeros_like(values)
    weights = numpy.zeros(known.shape, numpy.float32)
    brightness = values.mean(-1)
    for y in range(-radius, radius + 1):
        for x in range(-radius, radius + 1):
            usable = numpy.roll(known, (y, x), (0, 1)) & (numpy.roll(charts, (y, x), (0, 1)) == charts)
            difference = numpy.roll(brightness, (y, x), (0, 1)) - brightness
            weight = math.exp(-(x * x + y * y) / (2 * width * width)) * usable * numpy.exp(-(difference / edge) ** 2)
            total += numpy.roll(values, (y, x), (0, 1)) * weight[..., None]
            weights += weight
    result = values.copy()
    result[weights > 0] = total[weights > 0] / weights[weights > 0][:, None]
    return result


def fill_rest(values, known, charts):
    """Charts that lie wholly inside something get a middle grey instead of black."""
    lost = ~known & (charts >= 0)
    values[lost] = 0.25
    return values, known | lost


def clean_ambient(sky, bounced, charts):
    ambient = sky[..., :3] + bounced[..., :3]
    lit = (sky[..., 3] > 0) & (ambient.mean(-1) > 0.006)       # black texels lie inside other objects
    ambient = soften(ambient, lit, charts, 2, 1.3, 0.25)
    ambient = soften(ambient, lit, charts, 3, 2.0, 0.10)
    for _ in range(2):                                         # the brighter a lamp lights something, the more noise is left there
        ambient = soften(ambient, lit, charts, 4, 2.3, 0.01 + 0.42 * ambient.mean(-1))
    ambient, known = grow(ambient, lit, charts, 8)
    return fill_rest(ambient, known, charts)[0], lit


def clean_sun(sun, light, lit, charts):
    full = numpy.mean(light.sun_colour) * light.sun_strength
    sunlight = sun[..., :3].mean(-1, keepdims=True) / full
    known = (sun[..., 3] > 0) & numpy.repeat(numpy.repeat(lit, 2, 0), 2, 1)
    sunlight = soften(sunlight, known, charts, 2, 0.85, 4.0)       # edges, too: near the eye a texel is as large as a hand
    return grow(sunlight, known, charts, 12)[0]


def enlarge(ambient, charts):
    """Doubles the size, mixing only texels of the same chart."""
    half, size = len(ambient), len(charts)
    small_charts = charts[1::2, 1::2]
    y, x = numpy.mgrid[0:size, 0:size] / 2 - 0.25
    total = numpy.zeros((size, size, 3), numpy.float32)
    weights = numpy.zeros((size, size), numpy.float32)
    for row in (numpy.floor(y).astype(int), numpy.floor(y).astype(int) + 1):
        for column in (numpy.floor(x).astype(int), numpy.floor(x).astype(int) + 1):
            inside_row, inside_column = numpy.clip(row, 0, half - 1), numpy.clip(column, 0, half - 1)
            same = small_charts[inside_row, inside_column] == charts
            weight = (1 - numpy.abs(y - row)) * (1 - numpy.abs(x - column)) * same
            total += ambient[inside_row, inside_column] * weight[..., None]
            weights += weight
    known = weights > 1e-4
    total[known] /= weights[known][:, None]
    return fill_rest(*grow(total, known, charts, 4), charts)[0]


def encode(ambient, sunlight, charts):
    together = numpy.concatenate([ambient, sunlight], -1)
    everywhere = numpy.zeros_like(charts)
    together, _ = grow(together, charts >= 0, everywhere, 3)        # gaps too: multisampling reads past the edges
    together[..., :3] /= BRIGHTEST
    return (numpy.sqrt(numpy.clip(together, 0, 1)) * 255 + 0.5).astype(numpy.uint8)[::-1]


# ---- Light for things that move

def bake_probes(objects, path, corner, counts, heights, light=Light(), step=1.0):
    """Grid of (sun, sky) shares as 32-bit floats: for each height, rows of y, then x, from `corner` (x, y) on."""
    tree = build_tree(objects)
    sky = [Vector(direction) for direction in hemisphere(32)]
    grid = numpy.zeros((len(heights), counts[1], counts[0], 2), numpy.float32)
    for level, height in enumerate(heights):
        for row in range(counts[1]):
            for column in range(counts[0]):
                point = Vector((corner[0] + column * step, corner[1] + row * step, height))
                grid[level, row, column] = sun_share(tree, point, light), sky_share(tree, point, sky, light)
    grid.tofile(path)


def sun_share(tree, point, light):
    towards = Vector(light.towards_sun).normalized()
    around = ((0, 0, 0), (0.25, 0, -0.5), (-0.25, 0, 0.5), (0, 0.25, 0.4), (0, -0.25, -0.3))      # the size of a body
    return sum(tree.ray_cast(point + Vector(offset), towards)[0] is None for offset in around) / len(around)


def sky_share(tree, point, directions, light):
    share = sum(tree.ray_cast(point, direction)[0] is None for direction in directions) / len(directions)
    for position, watts in light.lamps:
        way = Vector(position) - point
        if tree.ray_cast(point, way.normalized(), way.length - 0.3)[0] is None:
            share += watts * 0.012 / max(1.0, way.length_squared)
    return min(1.2, share)
