"""Clips of a weapon's own parts, in step with the hands: the magazine follows the left hand, the bolt goes back.

They are sampled from the finished clips of arms (near model) and bodies (distant model), and have the names of the actions. After a change of
those, `content/build weapons-clips` brings all weapons up to date without modelling them anew.
"""
import math

import numpy

from characters.handling import ACTIONS as HANDLING
from kit import asset_path
from kit.clips import FRAMES_PER_SECOND, between
from kit.glb import Glb
from kit.playback import Model
from weapons.grips import FAMILIES, GRIPS, OPEN_BOLT

HOLDERS = {'': ('arms/ct', 'arms/clips'), '_far': ('characters/ct_trooper', 'characters/clips')}
ACTIONS = ('idle', 'fire', 'reload', 'action', 'finish')
BLOWBACK = [(0, 0.7), (0.08, 1), (0.28, 1), (0.55, 0)]    # of guns that load themselves, when they fire: seen in two pictures at least
BY_HAND = ('sniper_rifle',)


def add_clips(glb, family, suffix):
    """Adds one animation for each action that the holder has."""
    parts = [name for name in ('Magazine1', 'Gunlock1', 'Cartridge1') if name in [node.get('name') for node in glb.nodes()]]
    if not parts:
        return
    holder = Model(*(asset_path('models', path + '.glb') for path in HOLDERS[suffix]))
    for action in ACTIONS:
        if f'{family}_{action}' in holder.clips:
            add_clip(glb, holder, family, action, parts)


def add_clip(glb, holder, family, action, parts):
    clip = holder.clips[f'{family}_{action}']
    frames = 2 if action == 'idle' else round(clip.seconds * FRAMES_PER_SECOND) + 1
    moments = numpy.linspace(0, 1, frames)
    in_hand = hand_spans(clip.notes)
    times = glb.add_array(moments * clip.seconds, limits=True)
    animation = {'name': action, 'samplers': [], 'channels': []}
    for part in parts:
        node = glb.node(part)
        rest = numpy.array(glb.nodes()[node].get('translation', (0, 0, 0)))
        places, turns = [], []
        for moment in moments:
            place, turned = rest, (0, 0, 0, 1)
            if part == 'Gunlock1':
                place = rest - (0, 0, GRIPS[family].travel * bolt_back(family, action, clip.notes, moment))
                turned = bolt_opened(family, action, moment)
            elif any(start <= moment < end for start, end in in_hand.get(part, ())):
                place, turned = against_weapon(holder.pose((f'{family}_{action}', moment * clip.seconds)))
            places.append(place)
            turns.append(turned if not turns or numpy.dot(turned, turns[-1]) >= 0 else numpy.negative(turned))
        for path, values in (('translation', places), ('rotation', turns)):
            animation['samplers'].append({'input': times, 'interpolation': 'LINEAR', 'output': glb.add_array(numpy.array(values))})
            animation['channels'].append({'sampler': len(animation['samplers']) - 1, 'target': {'node': node, 'path': path}})
    glb.document.setdefault('animations', []).append(animation)


def hand_spans(notes):
    """When the left hand has what. It keeps the magazine while nobody sees it change."""
    if 'roundInHand' in notes:
        return {'Cartridge1': notes['roundInHand']}
    spans = notes.get('magazineInHand', [])
    return {'Magazine1': [(spans[0][0], spans[-1][1])]} if spans else {}


def bolt_back(family, action, notes, moment):
    keys = [tuple(key) for key in notes.get('bolt', [])]
    if action == 'fire' and not keys and family not in BY_HAND:
        keys = BLOWBACK
    return between(keys, moment) if keys else 0


def bolt_opened(family, action, moment):
    """Rotation of a bolt whose handle has to be turned up first, about the barrel."""
    keys = HANDLING[family][action].opened if action in HANDLING[family] else ()
    half = math.radians(OPEN_BOLT * between(keys, moment)) / 2 if keys else 0.0
    return 0, 0, math.sin(half), math.cos(half)


def against_weapon(world):
    """Place and rotation (x, y, z, w) of what the left hand holds, in the weapon's space."""
    matrix = numpy.linalg.inv(world['WeaponSocket']) @ world['MagazineSocket']
    return matrix[:3, 3], to_quaternion(matrix[:3, :3])


def to_quaternion(m):
    """The largest part first, so that nothing is divided by almost 0."""
    squares = numpy.array([1 + m[0, 0] - m[1, 1] - m[2, 2], 1 - m[0, 0] + m[1, 1] - m[2, 2], 1 - m[0, 0] - m[1, 1] + m[2, 2], 1 + numpy.trace(m)])
    products = numpy.array([[0, m[0, 1] + m[1, 0], m[0, 2] + m[2, 0], m[2, 1] - m[1, 2]], [m[0, 1] + m[1, 0], 0, m[1, 2] + m[2, 1], m[0, 2] - m[2, 0]],
                            [m[0, 2] + m[2, 0], m[1, 2] + m[2, 1], 0, m[1, 0] - m[0, 1]], [m[2, 1] - m[1, 2], m[0, 2] - m[2, 0], m[1, 0] - m[0, 1], 0]])
    largest = int(squares.argmax())
    row = products[largest].copy()
    row[largest] = squares[largest]
    return row / numpy.linalg.norm(row)


def main():
    for name, family in FAMILIES.items():
        for suffix in HOLDERS:
            path = asset_path('models', 'weapons', name + suffix + '.glb')
            glb = Glb(path)
            glb.document.pop('animations', None)
            add_clips(glb, family, suffix)
            glb.drop_unused()
            glb.write(path)
    print(f'wrote the clips of {len(FAMILIES)} weapons')


if __name__ == '__main__':
    main()
