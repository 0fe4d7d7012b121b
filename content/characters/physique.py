"""Shapes round the bones: what bullets hit, and the bodies and joints of the ragdoll. The same for every character.

Writes assets/models/characters/hitboxes.json and ragdoll.json. All places are in the bone's own space as the game loads
it: +Y along the bone, metres. Joints count their angles from the clip `ragdoll`, where all limbs are half bent.
"""
import json

from kit import asset_path

BOX, CAPSULE = 'Box', 'Capsule'
ALONG = 1                       # capsules lie along Y


def box_shape(centre, size):
    return {'shape': BOX, 'center': centre, 'size': size}


def capsule(length, radius, start=0.0, depth=0.0):
    """From `start` along the bone, round ends included; depth moves it towards the bone's +Z."""
    return {'shape': CAPSULE, 'center': (0, round(start + length / 2, 4), depth), 'direction': ALONG, 'radius': radius, 'height': length}


TRUNK = {
    'Head': capsule(0.315, 0.118, 0.0),
    'Neck': capsule(0.15, 0.065, -0.03),
    'Spine2': box_shape((0, 0.085, 0.0), (0.37, 0.25, 0.27)),
    'Spine1': box_shape((0, 0.085, 0.0), (0.34, 0.19, 0.25)),
    'Hip': box_shape((0, 0.005, 0.0), (0.35, 0.23, 0.25)),
}
LIMBS = {
    'Shoulder': capsule(0.19, 0.068, -0.02),
    'Upperarm': capsule(0.36, 0.066, -0.04),
    'Forearm': capsule(0.31, 0.056, -0.03),
    'Hand': box_shape((0, 0.060, -0.015), (0.10, 0.14, 0.08)),
    'Thigh': capsule(0.54, 0.090, -0.06),
    'Calf': capsule(0.48, 0.072, -0.04),
    'Foot': box_shape((0, 0.055, -0.030), (0.12, 0.31, 0.13)),
}
SHAPES = {**TRUNK, **{side + bone: shape for side in ('Left', 'Right') for bone, shape in LIMBS.items()}}

# Legs of the dead are as thin as they look: with a margin for bullets round them, they lay above their own shadow. Their feet are round, or they
# would stand on their heels, with the soles up like those of a statue that fell over.
LYING = {'Thigh': capsule(0.54, 0.085, -0.06), 'Calf': capsule(0.48, 0.066, -0.04), 'Foot': capsule(0.31, 0.055, -0.10, -0.020)}
FALLEN = {**SHAPES, **{side + bone: shape for side in ('Left', 'Right') for bone, shape in LYING.items()}}

WHOLE_BODY = {'shape': CAPSULE, 'center': (0, 0.95, 0), 'direction': ALONG, 'radius': 0.55, 'height': 2.0}        # from the feet


def body(parent, mass, swing=0.0, side_swing=0.0, twist=0.0):
    """Degrees to either side of the half-bent pose. The game makes no cone narrower than 15 degrees."""
    return {'parent': parent, 'mass': mass, 'joint': {'swing': swing, 'sideSwing': side_swing, 'leastTwist': -twist, 'greatestTwist': twist}}


RAGDOLL = {
    'Hip': {'parent': None, 'mass': 14},
    'Spine1': body('Hip', 9, 22, 18, 15),
    'Spine2': body('Spine1', 14, 22, 18, 15),
    'Head': body('Spine2', 6, 35, 28, 40),
}
for side in ('Left', 'Right'):
    RAGDOLL.update({
        side + 'Upperarm': body('Spine2', 2.4, 75, 70, 40),
        side + 'Forearm': body(side + 'Upperarm', 1.6, 65, 15, 35),
        side + 'Hand': body(side + 'Forearm', 0.6, 40, 20, 15),
        side + 'Thigh': body('Hip', 8, 62, 30, 45),
        side + 'Calf': body(side + 'Thigh', 4, 84, 15, 15),
        side + 'Foot': body(side + 'Calf', 3.4, 50, 25, 15),                 # heavy enough to hold the body that falls over it
    })


def write(name, content):
    path = asset_path('models', 'characters', name)
    lines = []
    for key, value in content.items():
        if isinstance(value, list):
            rows = ',\n'.join('    ' + json.dumps(row) for row in value)
            lines.append(f'  "{key}": [\n{rows}\n  ]')
        else:
            lines.append(f'  "{key}": {json.dumps(value)}')
    with open(path, 'w') as file:
        file.write('{\n' + ',\n'.join(lines) + '\n}\n')
    print('wrote', name)


if __name__ == '__main__':
    write('hitboxes.json', {'hitboxes': [{'bone': bone, **shape} for bone, shape in SHAPES.items()], 'trigger': WHOLE_BODY})
    write('ragdoll.json', {'pose': 'ragdoll', 'bodies': [{'bone': bone, **values, **FALLEN[bone]} for bone, values in RAGDOLL.items()]})
