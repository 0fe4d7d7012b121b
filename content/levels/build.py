"""Builds one level: content/build levels-NAME [--plain | --sketch | --draft | --keep-light | --backdrop]

Plain writes only what players touch and where they appear: enough for "./run check NAME" to measure it, once there is a mesh. A sketch
shows its shapes without baked light, a draft with coarse light. After a change that moves nothing that is baked (zones, colliders,
cells, what lies flat on walls and floors, wear), the light of this machine's last bake still fits: keep it. Drafts have light of their own, which
only another draft keeps. A new backdrop (hills, clouds) changes nothing else. Run pictures.py afterwards.
"""
import importlib
import os
import sys
import time

import bpy
import numpy

from kit import CONTENT, asset_path, reset, shade
from kit.lightmap import Light, bake_lightmap, bake_material, bake_probes
from kit.png import read_png, write_png
from kit.unwrap import UV_LAYER, unwrap

from levels.pipeline import describe
from levels.pipeline.cladding import clad
from levels.pipeline.colliders import write_colliders
from levels.pipeline.ground import clear_zones, look_out, walkable_ground
from levels.pipeline.meshes import layer_object, part_faces, replace_backdrop, write_level
from levels.pipeline.paint import lay_on_floors, lay_on_walls, take_off_walls
from levels.pipeline.visibility import Sight, polygon_normal
from levels.pipeline.wear import GroundHeights, paint_wear

BAKED = os.path.join(os.path.dirname(CONTENT), 'artifacts', 'levels')          # light as it was baked, without wear
EYE_HEIGHTS = (1.05, 1.65)
PROBE_HEIGHTS = (1.0, 3.9)


class Clock:
    def __init__(self):
        self.start = self.last = time.time()

    def lap(self, what):
        now = time.time()
        print(f'wrote step: {what} in {now - self.last:.1f} s', flush=True)
        self.last = now


def build(name, plain=False, sketch=False, draft=False, keep_light=False, backdrop_only=False):
    clock = Clock()
    reset()
    level = importlib.import_module('levels.' + name).build()
    folder = os.path.dirname(asset_path('levels', name, 'level.json'))

    def file(short):
        return os.path.join(folder, short)
    if backdrop_only:
        backdrop = layer_object('Backdrop', level.backdrop.polygons, level.backdrop.colours, 'Unlit')
        print(f"wrote a backdrop of {replace_backdrop(file('level.glb'), backdrop)} triangles")
        return
    colliders = write_colliders(file('colliders.glb'), level.colliders)
    ground, start = walkable_ground(level, file('colliders.glb'))
    clear_zones(level, ground)
    look_out(level, ground)
    clock.lap(f'layout with colliders {colliders}')
    is_new = not os.path.exists(file('level.json'))
    if plain and not is_new:
        describe.rewrite_places(file('level.json'), level)
        return
    reached = ground.points(ground.reachable(start, walking=False))
    if sketch or (plain and is_new):
        write_sketch(level, file)
        return

    baked = os.path.join(BAKED, name + ('-draft' if draft else ''))
    sight = look_around(level, reached)
    hidden = drop_unseen(level, numpy.load(baked + '.npy') if keep_light else find_unseen(level, sight, baked + '.npy'))
    heights, paint = GroundHeights(reached), take_off_walls(level)
    clock.lap('visibility')
    objects = [layer_object(layer_name, layer.polygons, layer.colours) for layer_name, layer in level.layers.items()]
    part_faces(objects)
    clock.lap('planes')
    unseen = layer_object('Unseen', *hidden)                     # still keeps the sun out
    unseen.data.materials[0] = bake_material()[0]
    backdrop = layer_object('Backdrop', level.backdrop.polygons, level.backdrop.colours, 'Unlit')
    backdrop.hide_render = True
    size, samples = (2048, 6) if draft else (2048, 24)
    charts = unwrap(objects, size, lambda target: level.layers[target.name].detail, lambda target: level.layers[target.name].flatness)
    clock.lap('charts')
    light = kit_light(level)
    bpy.context.scene.cycles.sample_clamp_indirect = 1.0         # lamps shine on their own lanterns: bright specks otherwise
    if not keep_light:
        bake_lightmap(objects, charts, baked + '.png', light, size, samples)
    lit = numpy.rint(numpy.array([level.colours[name] for name in level.lit]).reshape(-1, 3) * 255)
    worn = paint_wear(read_png(baked + '.png'), objects, heights, lit, level.atmosphere.ambient_tint)
    write_png(file('light.png'), worn)
    unseen.hide_render = True
    clock.lap('light')
    painted = [lay_on_walls(objects, paint, [level.colours[name] for name in level.lit]), lay_on_floors(objects, level.strewn, sight), *objects]
    cladding = clad(painted, heights, sight, worn, level)
    print(f'wrote {len(cladding.data.loops) - 2 * len(cladding.data.polygons)} triangles on walls')
    triangles = write_level(file('level.glb'), [cladding, *painted], backdrop, level.cell_edges)
    print(f'wrote {sum(triangles.values())} triangles: {triangles}')
    probes = write_probes(level, objects, file('probes.bin'), light)
    clock.lap('mesh and probes')

    describe.write(file('level.json'), describe.describe(level, probes))
    clock.lap('description')


def write_sketch(level, file):
    """Everything under the same light; sides differ by where they face."""
    objects = []
    for name, layer in level.layers.items():
        normals = [polygon_normal(polygon).normalized() for polygon in layer.polygons]
        colours = [shade(colour, 0.86 + 0.1 * normal.z + 0.07 * normal.x - 0.05 * normal.y) for colour, normal in zip(layer.colours, normals)]
        objects.append(layer_object(name, layer.polygons, colours))
        objects[-1].data.uv_layers.new(name=UV_LAYER)
    backdrop = layer_object('Backdrop', level.backdrop.polygons, level.backdrop.colours, 'Unlit')
    write_png(file('light.png'), numpy.full((8, 8, 4), (150, 150, 150, 190), numpy.uint8))
    triangles = write_level(file('level.glb'), objects, backdrop, level.cell_edges)
    print(f'wrote {sum(triangles.values())} triangles, hidden ones too')
    west, east, south, north = level.playable
    numpy.full((2, 2, 2, 2), 0.8, numpy.float32).tofile(file('probes.bin'))
    probes = {'file': 'probes.bin', 'corner': [-east, -north],
              'spacing': max(east - west, north - south), 'columns': 2, 'rows': 2, 'heights': PROBE_HEIGHTS}
    describe.write(file('level.json'), describe.describe(level, probes))


def kit_light(level):
    sky = level.atmosphere
    return Light(sky.towards_sun, sky.baked_sun, 1.0, sky.baked_sky, sky.sky_strength, tuple(level.lamps), sky.lamps)


# ---- what can be seen ---------------------------------------------------------
def look_around(level, reached):
    """Eyes over all ground that players reach."""
    cells = {tuple(numpy.round(place / 1.5).astype(int)): place for place in reached}
    eyes = [(-x, -z, y + height) for x, y, z in cells.values() for height in EYE_HEIGHTS]
    return Sight([polygon for layer in level.layers.values() for polygon in layer.polygons], eyes)


def find_unseen(level, sight, path):
    """The numbers of all polygons that nobody sees, also written to a file: light that is kept fits only what was left when it was baked."""
    looked_at, unseen = sight.looked_at(), []
    for layer in level.layers.values():
        if not layer.is_whole:
            seen = sight.are_seen(layer.polygons)
            unseen += [number_of(polygon) for polygon, answer in zip(layer.polygons, seen) if not answer and id(polygon) not in looked_at]
    os.makedirs(os.path.dirname(path), exist_ok=True)
    numpy.save(path, numpy.array(unseen, numpy.int64))
    return unseen


def number_of(polygon):
    """The same for the same corners, whatever else has changed."""
    return hash(tuple(round(value, 3) for corner in polygon for value in corner))


def drop_unseen(level, unseen):
    """Moves polygons that nobody sees out of the layers and returns them."""
    polygons, colours, unseen = [], [], set(unseen)
    for layer in level.layers.values():
        if layer.is_whole:
            continue
        keeps = [number_of(polygon) not in unseen for polygon in layer.polygons]
        for keep, polygon, colour in zip(keeps, layer.polygons, layer.colours):
            if not keep:
                polygons.append(polygon)
                colours.append(colour)
        layer.polygons = [polygon for polygon, keep in zip(layer.polygons, keeps) if keep]
        layer.colours = [colour for colour, keep in zip(layer.colours, keeps) if keep]
    print(f'wrote nothing for {len(polygons)} unseen polygons')
    return polygons, colours


def write_probes(level, objects, path, light):
    west, east, south, north = level.playable
    counts = (int(east - west) + 1, int(north - south) + 1)
    bake_probes(objects, path, (west, south), counts, PROBE_HEIGHTS, light)
    grid = numpy.fromfile(path, numpy.float32).reshape(len(PROBE_HEIGHTS), counts[1], counts[0], 2)
    numpy.ascontiguousarray(grid[:, ::-1, ::-1]).tofile(path)                 # rows along the game's z, columns along its x
    return {'file': 'probes.bin', 'corner': [-east, -north], 'spacing': 1, 'columns': counts[0], 'rows': counts[1], 'heights': PROBE_HEIGHTS}


if __name__ == '__main__':
    arguments = sys.argv[sys.argv.index('--') + 1:]
    build(arguments[0], *(option in arguments for option in ('--plain', '--sketch', '--draft', '--keep-light', '--backdrop')))
