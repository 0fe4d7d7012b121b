"""Checks characters, first-person arms and their clips."""
import json
import os

import numpy

from kit.glb import Glb
from kit.playback import Model
from weapons.grips import GRIPS, IN_VIEW

FOLDERS = ['models/characters', 'models/arms']
CHARACTERS = ('ct_trooper', 'ct_sapper', 'ct_scout', 'ct_medic', 'ct_gunner', 'tr_nomad', 'tr_drifter', 'tr_raider', 'tr_courier', 'tr_smith')
LIMBS = ('Shoulder', 'Upperarm', 'Forearm', 'Hand', 'Thumb0', 'Thigh', 'Calf', 'Foot')
BONES = {'Hip', 'Spine1', 'Spine2', 'Neck', 'Head', *(side + bone for side in ('Left', 'Right') for bone in LIMBS)}
FACE = {'Irises', 'Eyelids', 'Brows', 'Mouth'}
FINGERS = {'LeftFinger', 'LeftFingertips', 'RightFinger', 'RightFingertips', 'RightTrigger', 'RightTriggertips'}
LEGS = {'Hip', *(side + bone for side in ('Left', 'Right') for bone in ('Thigh', 'Calf', 'Foot'))}

DIRECTIONS = ('forward', 'backward', 'left', 'right')
BODY_CLIPS = {'idle', 'crouch', 'kneel', 'fall', 'ragdoll', *(f'turn_{side}_{angle}' for side in ('left', 'right') for angle in (60, 180)),
              *(f'{gait}_{direction}' for gait in ('walk', 'run', 'crouch_walk') for direction in DIRECTIONS)}
GUN = ('idle', 'take', 'fire', 'reload', 'inspect', 'action', 'aim', 'recoil')
ACTIONS = {'knife': ('idle', 'take', 'fire', 'inspect', 'action'), 'bomb': ('idle', 'take', 'fire', 'inspect', 'action'),
           'defuse_kit': ('idle', 'take', 'inspect', 'action'), 'shotgun': (*GUN, 'finish')}
WEAPON_CLIPS = {f'{family}_{action}' for family in GRIPS for action in ACTIONS.get(family, GUN)}
MENU_CLIPS = {f'{family}_{pose}' for family in ('pistol', 'submachine_gun', 'rifle', 'sniper_rifle', 'shotgun', 'knife') for pose in ('upright', 'low', 'port')}

FIST_CENTRE = (0, 0.092, -0.032, 1)          # in the hand bone's space
BESIDE_NECK = 0.075                          # metres from the middle of the neck to that of a stock
BETWEEN_LEGS = 0.08                          # metres from the middle of one calf to that of the other
TRIANGLES = {'Body': 4000, 'Body_LOD1': 1300, 'Arms': 2800}


def problems(assets):
    characters, arms = (os.path.join(assets, folder) for folder in FOLDERS)
    for name in CHARACTERS:
        yield from model_problems(os.path.join(characters, name + '.glb'), {'Body', 'Body_LOD1'}, {'WeaponSocket', 'MagazineSocket'})
    for name in ('ct', 'tr'):
        yield from model_problems(os.path.join(arms, name + '.glb'), {'Arms'}, {'WeaponSocket', 'MagazineSocket', 'EyePoint'})
    yield from clip_problems(os.path.join(characters, 'clips.glb'), BODY_CLIPS | WEAPON_CLIPS)
    yield from clip_problems(os.path.join(characters, 'menu.glb'), MENU_CLIPS)
    yield from clip_problems(os.path.join(arms, 'clips.glb'), WEAPON_CLIPS)
    yield from shape_problems(os.path.join(characters, 'hitboxes.json'), 'hitboxes', 19)
    yield from shape_problems(os.path.join(characters, 'ragdoll.json'), 'bodies', 16)


def short(path):
    return os.path.join(os.path.basename(os.path.dirname(path)), os.path.basename(path))


# ---- models

def bones_of(path):
    """Only the arms before the player's own eyes have fingers that move, and only bodies have eyes."""
    return BONES | (FINGERS if is_of_arms(path) else FACE)


def is_of_arms(path):
    return os.path.basename(os.path.dirname(path)) == 'arms'


def model_problems(path, meshes, points):
    if not os.path.exists(path):
        yield f'{short(path)} is missing; build it'
        return
    glb = Glb(path)
    document = glb.document
    names = {node.get('name') for node in document['nodes']}
    for missing in sorted((meshes | points) - names):
        yield f'{short(path)} has no "{missing}"'
    for skin in document.get('skins', []):
        joints = {document['nodes'][joint]['name'] for joint in skin['joints']}
        if joints != bones_of(path):
            yield f'{short(path)}: bones differ from the shared biped: {sorted(joints ^ bones_of(path))}'
    for node in document['nodes']:
        if 'mesh' in node:
            yield from mesh_problems(path, glb, node)


def mesh_problems(path, glb, node):
    name, primitives = node['name'], glb.document['meshes'][node['mesh']]['primitives']
    count = sum(glb.document['accessors'][primitive['indices']]['count'] // 3 for primitive in primitives)
    if count > TRIANGLES.get(name, 0):
        yield f'{short(path)}: "{name}" has {count} triangles, {TRIANGLES.get(name, 0)} are allowed'
    if 'skin' not in node:
        yield f'{short(path)}: "{name}" is not bound to the bones'
        return
    for primitive in primitives:
        weights = glb.array(primitive['attributes']['WEIGHTS_0']).astype(float).sum(1)
        if numpy.ptp(weights) > 1e-3 * weights.max():
            yield f'{short(path)}: some vertices of "{name}" have weights that do not add up to one'
        if 'COLOR_0' not in primitive['attributes']:
            yield f'{short(path)}: "{name}" has no colours'


# ---- clips

def clip_problems(path, expected):
    if not os.path.exists(path):
        yield f'{short(path)} is missing; build it'
        return
    model = Model(path)
    for missing in sorted(expected - model.clips.keys()):
        yield f'{short(path)} has no clip "{missing}"'
    for name, clip in model.clips.items():
        moved = {bone for bone, *_ in clip.curves}
        if strange := moved - bones_of(path) - {'WeaponSocket'}:                 # a gun stays where it is while the right hand turns its bolt
            yield f'{short(path)}: "{name}" moves {sorted(strange)}, which are no bones'
            continue
        if short(path).startswith('characters') and name in WEAPON_CLIPS and moved & LEGS:
            yield f'{short(path)}: "{name}" moves the legs, which belong to the body clips'
        if name.endswith(('idle', *DIRECTIONS)) or name in ('crouch', 'fall'):
            yield from seam_problems(path, name, clip)
        if 'metresPerSecond' in clip.notes:
            yield from sliding_problems(path, name, model)
            yield from crossing_problems(path, name, model)
        if name in WEAPON_CLIPS and name.endswith('_idle'):
            yield from grip_problems(path, name, model)
            if short(path).startswith('characters'):
                yield from neck_problems(path, name, model)


def seam_problems(path, name, clip):
    for bone, kind, _, values in clip.curves:
        if min(numpy.abs(values[0] - values[-1]).max(), numpy.abs(values[0] + values[-1]).max()) > 0.01:
            yield f'{short(path)}: "{name}" jumps when it repeats ({bone}, {kind})'
            return


def sliding_problems(path, name, model):
    """Soles on the ground must move backwards as fast as the body moves forward."""
    clip, rest, steps = model.clips[name], model.pose(), 40
    angle = numpy.radians(clip.notes['degreesToTheLeft'])
    way = numpy.array([numpy.sin(angle), 0, numpy.cos(angle)]) * clip.notes['metresPerSecond'] * clip.seconds / steps
    worlds = [model.pose((name, clip.seconds * i / steps)) for i in range(steps + 1)]
    sliding = []
    for side, x in (('Left', 0.11), ('Right', -0.11)):
        for z in (-0.092, 0.165):                  # heel and toes
            sole = numpy.array([(world[side + 'Foot'] @ numpy.linalg.inv(rest[side + 'Foot']) @ (x, 0, z, 1))[:3] for world in worlds])
            standing = (sole[1:, 1] < 0.012) & (sole[:-1, 1] < 0.012)
            sliding += list(numpy.linalg.norm((sole[1:] - sole[:-1] + way)[:, [0, 2]], axis=1)[standing] * steps / clip.seconds)
    if not sliding or numpy.mean(sliding) > 0.4:
        yield f'{short(path)}: feet slide in "{name}" by {numpy.mean(sliding or [9]):.1f} m/s; its speed does not fit its steps'


def crossing_problems(path, name, model):
    """Legs pass each other, and not through each other."""
    clip, steps = model.clips[name], 24
    worlds = [model.pose((name, clip.seconds * i / steps)) for i in range(steps)]
    gap = min(between_lines(*(along_bone(world, side + 'Calf', side + 'Foot') for side in ('Left', 'Right'))) for world in worlds)
    if gap < BETWEEN_LEGS:
        yield f'{short(path)}: in "{name}" the calves come as near as {gap * 100:.0f} cm, {BETWEEN_LEGS * 100:.0f} are needed'


def along_bone(world, bone, child, steps=10):
    start, end = world[bone][:3, 3], world[child][:3, 3]
    return start + (end - start) * numpy.linspace(0, 1, steps + 1)[:, None]


def between_lines(a, b):
    """The least distance between points of two lines."""
    return numpy.linalg.norm(a[:, None] - b[None], axis=2).min()


def grip_problems(path, name, model):
    """The left hand must hold what the shared table of grips says."""
    support = (IN_VIEW if is_of_arms(path) else GRIPS)[name[:-len('_idle')]].support
    if support is None:
        return
    world = model.pose((name, 0))
    x, y, z, _ = numpy.linalg.inv(world['WeaponSocket']) @ world['LeftHand'] @ FIST_CENTRE
    gap = numpy.linalg.norm(numpy.array([x, -z, y]) - support.point)
    if gap > 0.015:
        yield f'{short(path)}: in "{name}" the left hand is {gap * 100:.0f} cm beside its grip'


def neck_problems(path, name, model):
    """A stock ends at the shoulder, beside the neck."""
    stock = GRIPS[name[:-len('_idle')]].stock
    if not stock:
        return
    world = model.pose((name, 0))
    along_gun = numpy.array([(world['WeaponSocket'] @ (0, 0, -stock * i / 10, 1))[:3] for i in range(11)])
    gap = between_lines(along_gun, along_bone(world, 'Neck', 'Head'))
    if gap < BESIDE_NECK:
        yield f'{short(path)}: in "{name}" the stock is {gap * 100:.0f} cm from the middle of the neck, {BESIDE_NECK * 100:.1f} are needed'


# ---- shapes

def shape_problems(path, key, count):
    if not os.path.exists(path):
        yield f'{short(path)} is missing; build it'
        return
    with open(path) as file:
        entries = json.load(file)[key]
    bones = [entry['bone'] for entry in entries]
    if len(set(bones)) != count or set(bones) - BONES:
        yield f'{short(path)}: expected {count} different bones, found {sorted(bones)}'
    for entry in entries:
        sizes = entry['size'] if entry['shape'] == 'Box' else (entry['radius'], entry['height'] - 2 * entry['radius'])
        if min(sizes) <= 0:
            yield f'{short(path)}: {entry["bone"]} has no volume'
        if entry.get('parent') not in (None, *bones):
            yield f'{short(path)}: {entry["bone"]} hangs on {entry["parent"]}, which has no body'


# ---- mistakes that the checks must find

def change(name, edit):
    def spoil(assets):
        path = os.path.join(assets, name)
        glb = Glb(path)
        edit(glb)
        glb.write(path)
    return spoil


def rename_bone(glb):
    glb.nodes()[glb.node('LeftCalf')]['name'] = 'LeftShin'


def drop_clip(glb):
    glb.document['animations'] = [animation for animation in glb.document['animations'] if animation['name'] != 'rifle_reload']


def wrong_speed(glb):
    for animation in glb.document['animations']:
        if animation['name'] == 'run_forward':
            animation['extras']['metresPerSecond'] *= 1.3


def repeat_triangles(glb):
    primitive = glb.document['meshes'][glb.nodes()[glb.node('Body')]['mesh']]['primitives'][0]
    indices = glb.array(primitive['indices'])
    primitive['indices'] = glb.add_array(numpy.concatenate([indices, indices]), 5123, 'SCALAR')


def move_socket(glb):
    glb.nodes()[glb.node('WeaponSocket')]['translation'][0] += 0.05


def close_legs(glb):
    glb.nodes()[glb.node('LeftThigh')]['translation'][0] = glb.nodes()[glb.node('RightThigh')]['translation'][0]


def shift_neck(glb):
    glb.nodes()[glb.node('Neck')]['translation'][0] -= 0.06


def flatten_hitbox(assets):
    path = os.path.join(assets, 'models/characters/hitboxes.json')
    with open(path) as file:
        text = file.read()
    with open(path, 'w') as file:
        file.write(text.replace('"radius": 0.066', '"radius": 0.0', 1))


PLANTED = {
    'a bone has another name': change('models/characters/tr_nomad.glb', rename_bone),
    'a clip is missing': change('models/characters/clips.glb', drop_clip),
    'a gait is faster than its steps': change('models/characters/clips.glb', wrong_speed),
    'a body has too many triangles': change('models/characters/ct_trooper.glb', repeat_triangles),
    'the weapon sits beside the hands': change('models/arms/clips.glb', move_socket),
    'legs walk through each other': change('models/characters/clips.glb', close_legs),
    'a stock goes through the neck': change('models/characters/clips.glb', shift_neck),
    'a hitbox is empty': flatten_hitbox,
}
