"""Checks weapons: parts, places where hands meet them, triangles, textures and pictures."""
import os
from itertools import combinations

import numpy

from kit.glb import Glb
from kit.playback import Model
from kit.png import png_size, read_png, write_png
from weapons.grips import FAMILIES, GRIPS, RIGHT_HAND

FOLDERS = ['models/weapons', 'pictures/weapons', 'models/arms', 'models/characters']
PARTS = ('Magazine1', 'Magazine2', 'Magazine3', 'Gunlock1', 'Gunlock2', 'Sight', 'CollimatorSight', 'SightLens', 'SightReticle', 'Cartridge1',
         'Cartridge2', 'MuzzlePoint')
TRIANGLES = {'': 3600, '_2': 1600, '_far': 150}
TEXTURES = {'high': 1024, 'medium': 512, 'low': 256}
HOLDERS = ('arms/ct', 'arms/clips'), ('characters/ct_trooper', 'characters/clips')
PICTURES = {'icon': (256, 96), 'line': (256, 96), 'glow': (256, 96), 'preview': (640, 300)}
LIKENESS = 0.70                     # two shapes may share so much of their area


def problems(assets):
    models, pictures, *_ = (os.path.join(assets, folder) for folder in FOLDERS)
    arms, body = (Model(*(os.path.join(assets, 'models', path + '.glb') for path in paths)) for paths in HOLDERS)
    for name, family in FAMILIES.items():
        paths = [os.path.join(models, name + suffix + '.glb') for suffix in TRIANGLES]
        missing = [path for path in paths if not os.path.exists(path)]
        yield from (f'{os.path.basename(path)} is missing; build it with content/build weapons-{name}' for path in missing)
        if not missing:
            near, coarse, far = map(Model, paths)
            yield from weapon_problems(name, family, near, coarse, far)
            yield from carried_problems(name, family, near, arms)
            yield from carried_problems(name + '_far', family, far, body)
    for quality, size in TEXTURES.items():
        yield from size_problems(os.path.join(models, f'surface_{quality}.png'), (size, size))
    for name in FAMILIES:
        for kind, size in PICTURES.items():
            yield from size_problems(os.path.join(pictures, f'{name}_{kind}.png'), size)
    yield from likeness_problems(pictures)


def size_problems(path, wanted):
    if not os.path.exists(path):
        yield f'{os.path.basename(path)} is missing; build it'
    elif png_size(path) != wanted:
        yield f'{os.path.basename(path)} has {png_size(path)} pixels instead of {wanted}'


# ---- models

def weapon_problems(name, family, near, coarse, far):
    for suffix, model in zip(TRIANGLES, (near, coarse, far)):
        yield from part_problems(name + suffix, model)
        count = sum(len(triangles) for _, _, triangles, _ in model.meshes(model.pose()))
        if count > TRIANGLES[suffix]:
            yield f'{name + suffix}: {count} triangles, {TRIANGLES[suffix]} are allowed'
    if mesh_parts(coarse) != mesh_parts(near):
        yield f'{name}: the parts {mesh_parts(coarse)} for low quality must be {mesh_parts(near)}'
    moving = [part for part in mesh_parts(near) if part in mesh_parts(far)]
    if mesh_parts(far) != mesh_parts(near)[:len(mesh_parts(far))]:
        yield f'{name}: the distant parts {mesh_parts(far)} must be the first of {mesh_parts(near)}, because the game swaps them one by one'
    for part in moving:
        if distance(place(near, part), place(far, part)) > 1e-4:
            yield f'{name}: "{part}" has another origin in the distant model'
    yield from hold_problems(name, GRIPS[family], near)
    for suffix, model in (('', near), ('_far', far)):
        if GRIPS[family].magazine and 'Magazine1' in model.names:
            yield from reload_problems(name + suffix, model)


def reload_problems(name, model):
    """The magazine must leave the weapon and come back to its place."""
    if 'reload' not in model.clips:
        yield f'{name} has no clip "reload"; build the arms\' and bodies\' clips first'
        return
    seconds = model.clips['reload'].seconds
    start, away, end = (model.pose(('reload', share * seconds))['Magazine1'][:3, 3] for share in (0, 0.30, 1))
    if distance(start, away) < 0.10 or distance(start, end) > 1e-3:
        yield f'{name}: "reload" does not take the magazine out and put it back'


def carried_problems(name, family, model, hands):
    """Weapons follow the clips of the hands, so they are built again after those."""
    part, action = ('Cartridge1', 'action') if family == 'shotgun' else ('Magazine1', 'reload')
    if part not in model.names or action not in model.clips:
        return
    times = model.clips[action].curves[0][2]                      # between its frames, a quick hand takes a curve
    for moment in (times[round(share * (len(times) - 1))] for share in (0.3, 0.5)):
        world = hands.pose((f'{family}_{action}', moment))
        in_hand = (numpy.linalg.inv(world['WeaponSocket']) @ world['MagazineSocket'])[:3, 3]
        gap = distance(model.pose((action, moment))[part][:3, 3], in_hand)
        if gap > 0.01:
            yield f'{name}: "{part}" is {gap * 100:.0f} cm beside the hand that carries it; run content/build weapons-clips'
            return


def part_problems(name, model):
    roots = [node for i, node in enumerate(model.names) if model.parents[i] is None]
    if roots != ['Weapon']:
        yield f'{name}: the model must be one mesh "Weapon" with everything else below it, not {roots}'
        return
    children = [model.names[i] for i in model.nodes[model.names.index('Weapon')].get('children', [])]
    if [part for part in PARTS if part in children] != children:
        yield f'{name}: parts {children}; names and order must be those of {PARTS}'
    for mesh in model.glb.document['meshes']:
        for primitive in mesh['primitives']:
            lacking = {'NORMAL', 'COLOR_0', 'TEXCOORD_0'} - primitive['attributes'].keys()
            if lacking:
                yield f'{name}: "{mesh["name"]}" has no {sorted(lacking)}'


def mesh_parts(model):
    return [model.names[i] for i in model.nodes[model.names.index('Weapon')].get('children', []) if 'mesh' in model.nodes[i]]


def hold_problems(name, grips, model):
    """Hands must find something between their fingers, and the muzzle must be where the barrel ends."""
    body = triangles_of(model, ('Weapon', 'Gunlock1'))
    if not is_within(RIGHT_HAND.point, body, 0.03):
        yield f'{name}: there is no grip at the origin for the right hand'
    if grips.support and grips.stock and not is_within(grips.support.point, body, 0.04):
        yield f'{name}: there is nothing at {grips.support.point} for the left hand'
    if grips.magazine:
        if 'Magazine1' not in model.names:
            yield f'{name} has no "Magazine1"'
        elif distance(place(model, 'Magazine1'), grips.magazine) > 1e-4:
            yield f'{name}: the origin of "Magazine1" must be {grips.magazine}, where the left hand takes it'
    if grips.muzzle:
        if 'MuzzlePoint' not in model.names:
            yield f'{name} has no "MuzzlePoint"'
        elif abs(place(model, 'MuzzlePoint')[1] - body[..., 1].min()) > 0.006:
            yield f'{name}: "MuzzlePoint" does not lie at the end of the barrel'
        if 'Gunlock1' not in model.names:
            yield f'{name} has no "Gunlock1"'


def to_weapon_space(points):
    """Barrel along -Y, up +Z, as in grips.py."""
    return numpy.stack((points[..., 0], -points[..., 2], points[..., 1]), -1)


def place(model, part):
    return to_weapon_space(model.pose()[part][:3, 3])


def distance(a, b):
    return numpy.abs(numpy.array(a) - numpy.array(b)).max()


def triangles_of(model, parts):
    skipped = [name for name in model.names if name not in parts]
    return numpy.concatenate([to_weapon_space(points)[triangles] for points, _, triangles, _ in model.meshes(model.pose(), skipped)])


def is_within(point, triangles, half_width):
    """Whether surfaces lie close to both sides of the point."""
    a, b, c = (triangles[:, i, 1:] - numpy.array(point)[1:] for i in range(3))
    areas = numpy.stack([p[:, 0] * q[:, 1] - p[:, 1] * q[:, 0] for p, q in ((b, c), (c, a), (a, b))])
    total = areas.sum(0)
    hit = ((areas >= 0).all(0) | (areas <= 0).all(0)) & (numpy.abs(total) > 1e-12)
    across = (areas[:, hit] / total[hit] * triangles[hit, :, 0].T).sum(0) - point[0]
    return bool(((across > 0) & (across < half_width)).any() and ((across < 0) & (across > -half_width)).any())


# ---- pictures

def small_shape(path, width=32, height=16):
    """The icon's shape as lists show it: fitted into a few pixels."""
    alpha = read_png(path)[..., 3] / 255
    rows, columns = (numpy.flatnonzero(alpha.max(axis) > 0.5) for axis in (1, 0))
    alpha = alpha[rows[0]:rows[-1] + 1, columns[0]:columns[-1] + 1]
    pixel = max(alpha.shape[1] / width, alpha.shape[0] / height)
    shape = numpy.zeros((height, width))
    for y in range(int(alpha.shape[0] / pixel)):
        for x in range(int(alpha.shape[1] / pixel)):
            shape[y, x] = alpha[int(y * pixel):int((y + 1) * pixel) + 1, int(x * pixel):int((x + 1) * pixel) + 1].mean()
    return shape


def likeness(a, b):
    return numpy.minimum(a, b).sum() / numpy.maximum(a, b).sum()


def likeness_problems(pictures):
    paths = {name: os.path.join(pictures, name + '_icon.png') for name in FAMILIES}
    shapes = {name: small_shape(path) for name, path in paths.items() if os.path.exists(path)}
    for (a, first), (b, second) in combinations(shapes.items(), 2):
        if likeness(first, second) > LIKENESS:
            yield f'{a} and {b} look alike at 32 pixels ({likeness(first, second):.0%}); change the outline of one'


# ---- mistakes that the checks must find

def change(file, edit):
    def spoil(assets):
        path = os.path.join(assets, 'models', 'weapons', file)
        glb = Glb(path)
        edit(glb)
        glb.write(path)
    return spoil


def rename(old, new):
    return lambda glb: glb.nodes()[glb.node(old)].update(name=new)


def move_part(name, by):
    def edit(glb):
        node = glb.nodes()[glb.node(name)]
        node['translation'] = [a + b for a, b in zip(node.get('translation', (0, 0, 0)), by)]
    return edit


def drop_reload(glb):
    glb.document['animations'] = [animation for animation in glb.document['animations'] if animation['name'] != 'reload']


def copy_file(source, target):
    def spoil(assets):
        with open(os.path.join(assets, source), 'rb') as file:
            data = file.read()
        with open(os.path.join(assets, target), 'wb') as file:
            file.write(data)
    return spoil


PLANTED = {
    'a part with a wrong name': change('M4.glb', rename('Magazine1', 'Magazine')),
    'a magazine out of the hand': change('AKR.glb', move_part('Magazine1', (0, 0, 0.03))),
    'a muzzle point inside the barrel': change('AWM.glb', move_part('MuzzlePoint', (0, 0, -0.05))),
    'a weapon beside its grip': change('Knife.glb', move_part('Weapon', (0.05, 0, 0))),
    'a weapon that cannot be reloaded': change('FAMAS_far.glb', drop_reload),
    'weapons that are older than the clips of the hands': copy_file('models/characters/clips.glb', 'models/arms/clips.glb'),
    'a distant model with too many triangles': copy_file('models/weapons/G22.glb', 'models/weapons/G22_far.glb'),
    'a missing weapon': lambda assets: os.remove(os.path.join(assets, 'models', 'weapons', 'P90_far.glb')),
    'a texture of the wrong size': copy_file('models/weapons/surface_low.png', 'models/weapons/surface_high.png'),
    'two weapons with one outline': copy_file('pictures/weapons/M4_icon.png', 'pictures/weapons/AKR12_icon.png'),
    'a picture of the wrong size': lambda assets: write_png(os.path.join(assets, 'pictures', 'weapons', 'Bomb_preview.png'), numpy.zeros((8, 8, 4), numpy.uint8)),
}
