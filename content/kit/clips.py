"""Turns pose functions into animations of a glTF file, and helps to write such functions."""
import math
from dataclasses import dataclass, field

import numpy
from mathutils import Matrix, Vector

from kit.colours import smoothstep
from kit.glb import Glb
from kit.rig import ARMS_BONES, BONES, solve

FRAMES_PER_SECOND = 30
MOVED = ('Hip', 'WeaponSocket')       # everything else only turns
TO_GLTF = Matrix(((1, 0, 0, 0), (0, 0, 1, 0), (0, -1, 0, 0), (0, 0, 0, 1)))


@dataclass
class Clip:
    name: str
    seconds: float
    pose: callable              # (t from 0 to 1) -> Pose
    loops: bool = True
    bones: tuple = tuple(BONES)
    notes: dict = field(default_factory=dict)       # what the game has to know: speed, events
    rate: int = FRAMES_PER_SECOND
    moved: tuple = MOVED


def local_matrices(solved):
    """Each bone against its parent, as glTF stores it."""
    return {name: (solved[bone.parent].inverted() @ solved[name] if bone.parent else TO_GLTF @ solved[name])
            for name, bone in ARMS_BONES.items()}


def sample(clip):
    """Times, rotations (x, y, z, w) of every bone, and positions of those that move."""
    frames = max(2, round(clip.seconds * clip.rate) + 1)
    rotations = {bone: [] for bone in clip.bones}
    positions = {bone: [] for bone in clip.moved if bone in clip.bones}
    shortfalls = {}
    for i in range(frames):
        t = i / (frames - 1)
        pose = clip.pose(t % 1.0 if clip.loops else t)
        solved = solve(pose)
        note_shortfalls(shortfalls, clip, t, pose, solved)
        matrices = local_matrices(solved)
        if pose.weapon:
            matrices['WeaponSocket'] = solved['RightHand'].inverted() @ pose.weapon @ TO_GLTF.inverted()
        for bone, keys in positions.items():
            keys.append(matrices[bone].to_translation()[:])
        for bone in clip.bones:
            rotation = matrices[bone].to_quaternion()
            keys = rotations[bone]
            if keys and sum(a * b for a, b in zip(keys[-1], (rotation.x, rotation.y, rotation.z, rotation.w))) < 0:
                rotation.negate()           # the shorter way round between two frames
            keys.append((rotation.x, rotation.y, rotation.z, rotation.w))
    for limb, (gap, t) in shortfalls.items():
        print(f'warning: {clip.name}: {limb} stays {gap * 100:.0f} cm short of its place at {t:.2f}')
    times = numpy.linspace(0, clip.seconds, frames)
    return times, rotations, positions


def note_shortfalls(worst, clip, t, pose, solved):
    """Remembers where an arm or leg was too short for what the pose asks."""
    wanted = {side + 'Hand': matrix.translation for side, matrix in pose.hands.items()}
    wanted.update({side + 'Foot': Vector(position) for side, (position, _) in pose.feet.items()})
    for limb, place in wanted.items():
        gap = (solved[limb].translation - place).length
        if limb in clip.bones and gap > max(0.015, worst.get(limb, (0,))[0]):
            worst[limb] = (gap, t)


def add_clip(glb: Glb, clip: Clip):
    """Writes one named animation into the file."""
    times, rotations, positions = sample(clip)
    time_accessor = glb.add_array(times, limits=True)
    ends_accessor = glb.add_array(times[[0, -1]], limits=True)
    animation = {'name': clip.name, 'samplers': [], 'channels': []}
    if clip.notes:
        animation['extras'] = clip.notes

    def channel(bone, path, values):
        values = numpy.array(values)
        moves = numpy.abs(values - values[0]).max() > 1e-5
        animation['samplers'].append({'input': time_accessor if moves else ends_accessor, 'interpolation': 'LINEAR',
                                      'output': glb.add_array(values if moves else values[[0, -1]])})
        animation['channels'].append({'sampler': len(animation['samplers']) - 1,
                                      'target': {'node': glb.node(bone), 'path': path}})

    for bone in clip.bones:
        channel(bone, 'rotation', rotations[bone])
    for bone, places in positions.items():
        channel(bone, 'translation', places)
    glb.document.setdefault('animations', []).append(animation)


# ---- helpers for pose functions

def wave(t, cycles=1, delay=0.0):
    """Sine of the clip's time; delay in radians."""
    return math.sin(2 * math.pi * cycles * t - delay)


def blend(a, b, amount):
    """Between two matrices, without scaling."""
    rotation = a.to_quaternion().slerp(b.to_quaternion(), amount)
    return Matrix.Translation(a.translation.lerp(b.translation, amount)) @ rotation.to_matrix().to_4x4()


def between(keys, t):
    """Eases through keys [(time, matrix or number or vector), ...] and rests on the first and last."""
    if t <= keys[0][0]:
        return keys[0][1]
    for (start, a), (end, b) in zip(keys, keys[1:]):
        if t <= end:
            amount = smoothstep((t - start) / (end - start)) if end > start else 1.0
            if isinstance(a, Matrix):
                return blend(a, b, amount)
            return a.lerp(b, amount) if isinstance(a, Vector) else a + (b - a) * amount
    return keys[-1][1]


def cycle(keys, t):
    """Smooth closed curve through keys [(time from 0 to 1, value...), ...] (Catmull-Rom)."""
    t %= 1.0
    count = len(keys)
    current = max((i for i in range(count) if keys[i][0] <= t + 1e-9), default=count - 1)
    if keys[0][0] > t:
        t += 1

    def key(i):
        return keys[i % count][0] + i // count, Vector(keys[i % count][1:])

    (t0, a), (t1, b), (t2, c), (t3, d) = (key(current + i) for i in (-1, 0, 1, 2))
    u = (t - t1) / (t2 - t1)
    slope_in = (c - a) * ((t2 - t1) / (t2 - t0))
    slope_out = (d - b) * ((t2 - t1) / (t3 - t1))
    return (b * (2 * u ** 3 - 3 * u ** 2 + 1) + slope_in * (u ** 3 - 2 * u ** 2 + u)
            + c * (-2 * u ** 3 + 3 * u ** 2) + slope_out * (u ** 3 - u ** 2))
