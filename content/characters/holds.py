"""Where weapons and the first-person camera sit against the chest, for the code that aims: assets/models/characters/holds.json

Positions in metres and angles in degrees (pitch, yaw, roll) in the game's left-handed space. `weaponDirector` hangs on the
bone Spine2 in the clip FAMILY_idle, at the grip, and looks where the character looks; the barrel points `aslant` to the left of that. `camera` hangs on Spine2 of the
first-person arms; `spine` is that bone against the camera.
"""
from arms.clips import eye_on_chest
from characters.physique import write
from characters.weapon_clips import ASLANT, STANCES, upper_pose
from characters.handling import HELD, Action
from kit import *
from kit.clips import TO_GLTF
from kit.rig import solve_trunk
from weapons.grips import GRIPS


def game_pose(matrix):
    """Position and angles of a matrix in the file's axes, mirrored as the game mirrors models."""
    x, y, z = matrix.translation
    rotation = matrix.to_quaternion()
    w, i, j, k = rotation.w, rotation.x, -rotation.y, -rotation.z
    pitch = math.asin(max(-1.0, min(1.0, 2 * (w * i - j * k))))
    yaw = math.atan2(2 * (w * j + i * k), 1 - 2 * (i * i + j * j))
    roll = math.atan2(2 * (w * k + i * j), 1 - 2 * (i * i + k * k))
    return {'position': [round(value, 4) for value in (-x, y, z)], 'angles': [round(math.degrees(angle), 2) for angle in (pitch, yaw, roll)]}


def upright(position):
    """Something at a place of the character that looks straight ahead, in the file's axes."""
    return Matrix.Translation((TO_GLTF @ Vector(position).to_4d()).to_3d())


def weapon_director(family):
    chest = TO_GLTF @ solve_trunk(upper_pose(family, Action(1, [(0, HELD)]), 0))['Spine2']
    return game_pose(chest.inverted() @ upright(STANCES[family].weapon))


camera = eye_on_chest() @ TO_GLTF.inverted()
write('holds.json', {
    'weaponDirector': [{'family': family, **weapon_director(family), **({'aslant': ASLANT} if GRIPS[family].stock else {})} for family in STANCES],
    'camera': game_pose(camera),
    'spine': game_pose(camera.inverted()),
})
