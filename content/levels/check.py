"""Checks levels: their colliders, meshes and pictures, and that players get everywhere and out again."""
import itertools
import json
import os
import struct

import numpy

from kit.glb import UNSIGNED_SHORT, Glb
from kit.png import read_png

from levels.pipeline.colliders import faults, read_colliders
from levels.pipeline.planes import as_colours, overlaps
from levels.pipeline.walkable import CUBE, Ground

FOLDERS = ['levels']
SURFACES = ('Glass', 'Cardboard', 'MetalGrate', 'Wood', 'Plaster', 'Tile', 'Metal', 'Concrete', 'Brick', 'SolidMetal',
            'ThinMetal', 'ThinWood', 'Ground', 'Unknown')
LARGEST_PICTURE = {'light.png': 2048, 'overview.png': 1024, 'preview.png': 512, 'full-screen.png': 1920}
MOST_TRIANGLES = 68_000
MOST_UNLIKE = 40                   # of 255: how much the light of two faces in one plane may differ
SMALLEST_SITE = 2.0                # square metres of a bomb site that one must be able to stand on
SMALLEST_TRAP = 0.15               # square metres; less is rounding at the foot of a wall


def problems(assets):
    for name in sorted(os.listdir(os.path.join(assets, 'levels'))):
        folder = os.path.join(assets, 'levels', name)
        with open(os.path.join(folder, 'level.json')) as file:
            level = json.load(file)
        shapes = list(read_colliders(os.path.join(folder, 'colliders.glb')))
        ground = read_ground(level, shapes)
        for problem in (*picture_problems(folder), *collider_problems(shapes), *ground_problems(level, ground),
                        *mesh_problems(folder)):
            yield f'{name}: {problem}'


def read_ground(level, shapes):
    centre, size = level['bounds']['centre'], level['bounds']['size']
    limits = [centre[axis] + side * (size[axis] / 2 + 1) for axis in (0, 2) for side in (-1, 1)]
    return Ground([(corners, triangles) for _, _, corners, triangles in shapes], limits)


# ---- files

def picture_problems(folder):
    for short, largest in LARGEST_PICTURE.items():
        path = os.path.join(folder, short)
        if not os.path.exists(path):
            yield f'{short} is missing; run pictures.py'
            continue
        with open(path, 'rb') as file:
            width, height = struct.unpack('>II', file.read(24)[16:24])
        if max(width, height) > largest:
            yield f'{short} is {width} × {height}; the largest allowed is {largest}'


def collider_problems(shapes):
    for shape, surface, corners, triangles in shapes:
        if surface not in SURFACES or not shape.startswith(surface):
            yield f'collider {shape} has the surface "{surface}"; use one of {", ".join(SURFACES)}'
        fault = faults(corners, triangles)
        if fault:
            yield f'collider {shape} near {corners[0].round(1).tolist()} is not closed and wound outwards: {fault}'


def mesh_problems(folder):
    glb = Glb(os.path.join(folder, 'level.glb'))
    total = sum(glb.document['accessors'][mesh['primitives'][0]['indices']]['count'] // 3 for mesh in glb.document['meshes'])
    if total > MOST_TRIANGLES:
        yield f'level.glb has {total} triangles; the budget is {MOST_TRIANGLES}'
    yield from flickering(glb, read_png(os.path.join(folder, 'light.png')))


def flickering(glb, light):
    parts = []
    for mesh in (mesh for mesh in glb.document['meshes'] if mesh['name'] != 'Backdrop'):
        primitive = mesh['primitives'][0]
        order = glb.array(primitive['indices']).ravel().astype(int)
        parts.append([glb.array(primitive['attributes'][name])[order] for name in ('POSITION', 'COLOR_0', 'TEXCOORD_0')])
    corners, colours, places = (numpy.concatenate(column) for column in zip(*parts))
    for _, _, pairs in overlaps(corners, colours):
        yield f'two colours flicker in one plane near {in_game(corners, pairs[0][0])}; build the level again'
    texels = places / 65535 * (light.shape[1], light.shape[0])
    for _, _, pairs in overlaps(corners, as_colours(numpy.arange(len(corners) // 3)), distinct=1):
        dotted = [pair for pair in pairs if lights_differ(light, corners, texels, *pair)]
        if dotted:
            yield f'a face is dotted near {in_game(corners, dotted[0][0])}: another with other light lies in its plane; build the level again'


def lights_differ(light, corners, texels, one, other):
    """In the middle of the smaller of two triangles, if that lies within the larger."""
    one, other = sorted((one, other), key=lambda triangle: numpy.linalg.norm(numpy.cross(*(corners[triangle * 3 + 1:][:2] - corners[triangle * 3]))))
    (a, b, c), middle = corners[other * 3:][:3].astype(float), corners[one * 3:][:3].mean(0)
    (u, v), *_ = numpy.linalg.lstsq(numpy.stack([b - a, c - a], 1), middle - a, rcond=None)
    if min(u, v, 1 - u - v) < 0:
        return False
    shown = [light[tuple(place[::-1].astype(int).clip(0, len(light) - 1))].astype(int)
             for place in (texels[one * 3:][:3].mean(0), numpy.array((1 - u - v, u, v)) @ texels[other * 3:][:3])]
    return abs(shown[0] - shown[1]).max() > MOST_UNLIKE


def in_game(corners, triangle):
    x, y, z = corners[triangle * 3:][:3].mean(0)
    return [round(float(value), 1) for value in (-x, y, z)]


# ---- ground

def ground_problems(level, ground):
    """Everybody gets from every spawn zone to every bomb site, and out of everything one can get into."""
    starts = []
    for zone in level['spawnZones']:
        blocked = [point for point in grid(zone) if not ground.has_room(*point, floor(zone), top(zone))]
        if blocked:
            yield f'the {zone["team"]} spawn zone at {zone["centre"]} reaches into something at {blocked[0]}; move or shrink it'
        else:
            starts.append((zone, ground.place_at(zone['centre'][0], floor(zone), zone['centre'][2])))
    sides = {team: [(x, floor(zone) + 1.6, z) for zone, _ in starts if zone['team'] == team and zone['opening']
                    for x, z in list(grid(zone))[::3]] for team in ('Tr', 'Ct')}
    for line in (line for line in itertools.product(sides['Tr'], sides['Ct']) if ground.is_clear(*line)):
        yield f'the sides see each other at the start, from {line[0]} to {line[1]}; move a spawn zone or put something between'
        break
    if {zone['team'] for zone, _ in starts} != {'Tr', 'Ct'}:
        yield 'it needs a sound spawn zone for Tr and one for Ct'
    if level['bombSites'] and sorted(site['site'] for site in level['bombSites']) != ['A', 'B']:
        yield 'it needs the bomb sites A and B, or none'
    for zone, start in starts:
        reached = ground.points(ground.reachable(start))
        for site in level['bombSites']:
            if standing_room(site, reached) < SMALLEST_SITE:
                yield f'no way leads from the {zone["team"]} spawn zone at {zone["centre"]} to bomb site {site["site"]}'
    if starts:
        traps = ground.traps(starts[0][1])
        if len(traps) * CUBE ** 2 > SMALLEST_TRAP:
            yield f'players get stuck near {traps[0].round(1).tolist()} ({len(traps) * CUBE ** 2:.1f} m² in all); close it with a collider'


def floor(zone):
    return zone['centre'][1] - zone['size'][1] / 2


def top(zone):
    return zone['centre'][1] + zone['size'][1] / 2


def grid(zone):
    """Players may appear anywhere in a zone."""
    for i in range(5):
        for k in range(5):
            yield tuple(round(zone['centre'][axis] + (share / 4 - 0.5) * zone['size'][axis], 2) for axis, share in ((0, i), (2, k)))


def standing_room(site, reached):
    low, high = ([site['centre'][i] + side * site['size'][i] / 2 for i in range(3)] for side in (-1, 1))
    return ((reached >= [low[0], low[1] - 0.3, low[2]]) & (reached <= high)).all(1).sum() * CUBE ** 2


# ---- mistakes that the checks must notice

def spoil_colliders(change):
    def spoil(assets):
        path = os.path.join(assets, 'levels', 'square', 'colliders.glb')
        glb = Glb(path)
        change(glb)
        glb.write(path)
    return spoil


def spoil_level(change):
    def spoil(assets):
        path = os.path.join(assets, 'levels', 'square', 'level.json')
        with open(path) as file:
            level = json.load(file)
        change(level)
        with open(path, 'w') as file:
            json.dump(level, file)
    return spoil


def open_cube(glb):
    """Takes one triangle out of the shape of all boxes."""
    glb.document['accessors'][glb.document['meshes'][0]['primitives'][0]['indices']]['count'] -= 3


def rename_surface(glb):
    glb.nodes()[5]['extras']['surface'] = 'Stone'


def wall_off_site(glb):
    """Four high walls round bomb site B."""
    for x, z, width, depth in ((-21.2, 11, 0.3, 7.2), (-12.7, 11, 0.3, 7.2), (-17, 7.5, 8.8, 0.3), (-17, 14.5, 8.8, 0.3)):
        glb.document['scenes'][0]['nodes'].append(len(glb.nodes()))
        glb.nodes().append({'name': 'Brick_999', 'mesh': 0, 'translation': [-x, 2, z], 'scale': [width, 4, depth],
                            'extras': {'surface': 'Brick', 'box': True}})


def dig_pit(glb):
    """A narrow gap between two blocks that one can jump into but not out of."""
    x0, z0 = -3.0, -9.3                # an open corner of the fountain square
    for x, z, width, depth in ((-1, 0, 0.6, 3), (1, 0, 0.6, 3), (0, 1.2, 2, 0.6), (0, -1.2, 2, 0.6)):
        glb.document['scenes'][0]['nodes'].append(len(glb.nodes()))
        glb.nodes().append({'name': 'Wood_998', 'mesh': 0, 'translation': [-x - x0, 0.75, z + z0], 'scale': [width, 1.5, depth],
                            'extras': {'surface': 'Wood', 'box': True}})
    glb.document['scenes'][0]['nodes'].append(len(glb.nodes()))
    glb.nodes().append({'name': 'Wood_999', 'mesh': 0, 'translation': [1.7 - x0, 0.4, z0], 'scale': [0.8, 0.8, 2],
                        'extras': {'surface': 'Wood', 'box': True}})


def paint_over(assets):
    """One triangle a second time, in the same place and another colour."""
    path = os.path.join(assets, 'levels', 'square', 'level.glb')
    glb = Glb(path)
    primitive = glb.document['meshes'][0]['primitives'][0]
    attributes, order = primitive['attributes'], glb.array(primitive['indices']).ravel()
    corners = glb.array(attributes['POSITION'])[order].reshape(-1, 3, 3)
    largest = numpy.linalg.norm(numpy.cross(corners[:, 1] - corners[:, 0], corners[:, 2] - corners[:, 0]), axis=1).argmax()
    copied = order[largest * 3:][:3]
    arrays = {name: glb.array(index) for name, index in attributes.items()}
    first = len(arrays['POSITION'])
    for name, values in arrays.items():
        added = 255 - values[copied] if name == 'COLOR_0' else values[copied]
        component = glb.document['accessors'][attributes[name]]['componentType']
        attributes[name] = glb.add_array(numpy.concatenate([values, added]), component, normalized=name != 'POSITION', limits=name == 'POSITION')
    primitive['indices'] = glb.add_array(numpy.concatenate([order, [first, first + 1, first + 2]]), UNSIGNED_SHORT)
    glb.write(path)


def enlarge_light(assets):
    path = os.path.join(assets, 'levels', 'square', 'light.png')
    with open(path, 'r+b') as file:
        file.seek(16)
        file.write(struct.pack('>II', 4096, 4096))


PLANTED = {
    'an open collider': spoil_colliders(open_cube),
    'a wrong surface name': spoil_colliders(rename_surface),
    'a bomb site without a way in': spoil_colliders(wall_off_site),
    'a pit to get stuck in': spoil_colliders(dig_pit),
    'a spawn zone in a wall': spoil_level(lambda level: level['spawnZones'][0]['centre'].__setitem__(2, -34.5)),
    'two faces in one plane': paint_over,
    'a lightmap that is too large': enlarge_light,
}
