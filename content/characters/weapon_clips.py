"""What the upper body does with each family of weapons. The legs under it come from the body clips."""
from dataclasses import dataclass

from characters.handling import ACTIONS, HELD, Action, hands, off_grip, placed, weapon_offset
from characters.sockets import RIGHT_ON_WEAPON, hold_matrix
from kit import *
from kit.clips import Clip, wave
from kit.hand import hand_on
from kit.rig import BONES, SIDES, Pose, lean, on_chest
from weapons.grips import GRIPS

LEGS = ('Hip', *(side + bone for side in SIDES for bone in ('Thigh', 'Calf', 'Foot')))
UPPER_BODY = tuple(bone for bone in BONES if bone not in LEGS)


@dataclass
class Stance:
    """How a family is held, aimed straight ahead. Trunk bones as (forward, left, turn to the left) in degrees."""
    weapon: tuple                       # the grip, in the character's space
    turned: tuple = (0, 0, 0)
    spine1: tuple = (15, 3, -19)
    spine2: tuple = (20, 7, -24)        # a shoulder that carries a butt is the higher one, and leaves the neck room beside it
    neck: tuple = (18, -20, -8)
    head: tuple = (5, -8, 0)
    left_elbow: tuple = (0.30, 0.10, -1)
    right_elbow: tuple = (-1.0, 0.35, -0.60)


ASLANT = 18                             # degrees; a long gun that points straight at somebody shows them nothing but its end, and looks like a cup at the lips
ACROSS = (0, 0, ASLANT)

STANCES = {
    'pistol': Stance((-0.030, -0.630, 1.400), spine1=(9, 0, -8), spine2=(12, 0, -5), neck=(10, -1, -2), head=(2, -2, 0),
                     left_elbow=(0.55, 0.2, -1), right_elbow=(-0.55, 0.2, -1)),
    'submachine_gun': Stance((-0.165, -0.372, 1.346), ACROSS),
    'rifle': Stance((-0.165, -0.372, 1.346), ACROSS),
    'sniper_rifle': Stance((-0.165, -0.382, 1.346), ACROSS),
    'shotgun': Stance((-0.165, -0.372, 1.344), ACROSS),
    'knife': Stance((-0.190, -0.370, 1.270), (58, 0, 14), spine1=(11, 0, -6), spine2=(14, 0, -2), neck=(4, 0, -1), head=(0, 0, 0),
                    left_elbow=(0.8, 0.3, -0.7), right_elbow=(-0.8, 0.4, -0.6)),
    'bomb': Stance((-0.160, -0.330, 1.145), (6, 0, 0), spine1=(5, 0, -7), spine2=(7, 0, 0), neck=(6, 0, 0), head=(10, 0, 0),
                   left_elbow=(0.7, 0.5, -0.7), right_elbow=(-0.7, 0.5, -0.7)),
    'defuse_kit': Stance((-0.170, -0.340, 1.200), (35, 0, 8), spine1=(10, 0, -5), spine2=(14, 0, 0), neck=(6, 0, 0), head=(8, 0, 0),
                         left_elbow=(0.8, 0.4, -0.7), right_elbow=(-0.8, 0.4, -0.6)),
}

BELT = hand_on((0.185, -0.130, 1.075), (-0.35, -0.30, -0.88), (0.80, -0.50, -0.15))        # magazine pouch at the left hip
GUARD = hand_on((0.150, -0.330, 1.300), (-0.62, -0.55, 0.55), (0.45, -0.75, 0.10))         # free hand before the chest
WORK = hand_on((0.110, -0.600, 1.330), (-0.35, -0.90, -0.20), (0.30, -0.20, 0.90))         # steadies what the right hand works on
BELOW_STOCK = Vector((-0.85, -0.45, -0.75))       # the right elbow, while that hand turns a bolt
BEFORE_CHEST = Vector((0.02, -0.15, 0.42))     # whoever works on something bows over it: hands that stretch out before the chest reach down to it


def upper_pose(family, action, t, breath=0.0):
    stance = STANCES[family]
    position, angles = weapon_offset(action, t)
    base = Matrix.Translation(stance.weapon) @ lean(*stance.turned)
    if GRIPS[family].stock:                                # a long gun that is not aimed sinks from the eye to the chest
        position = position + Vector((0.0, -0.07, -0.10)) * min(1.0, angles.length / 25)
    works = action.left[0][1] == 'work'
    if works:
        position = position + BEFORE_CHEST
    weapon = placed(base, position + Vector((0, 0, 0.004 * breath)), angles)
    free = WORK if works else GUARD
    stoop = 38 * max(0.0, -position.z) if family in ('bomb', 'defuse_kit') else 0.0          # degrees, over low work
    tilt = 7 if action.aimed else 0                                                          # degrees, the head over the stock

    def bowed(angles, share):
        return lean(angles[0] + stoop * share + 0.6 * breath, *angles[1:])

    return Pose(
        hip=Vector((0, 0.01, 0.94)),
        trunk={'Hip': lean(10, 0, -14), 'Spine1': bowed(stance.spine1, 1), 'Spine2': bowed(stance.spine2, 1.6),
               'Neck': bowed(stance.neck, 1.2), 'Head': bowed((stance.head[0] + tilt / 2, stance.head[1] - tilt, stance.head[2]), 1.2)},
        hands=hands(GRIPS[family], action, t, weapon, BELT, free),
        feet={'Left': (Vector((0.145, -0.14, 0.095)), lean()), 'Right': (Vector((-0.15, 0.14, 0.095)), lean())},
        knees={side: Vector((0, -1, 0)) for side in SIDES},
        elbows={'Left': Vector(stance.left_elbow), 'Right': Vector(stance.right_elbow).lerp(BELOW_STOCK, off_grip(action, t))},
        weapon=weapon if action.right else None,
        shoulders={'Left': (0, -14)} if GRIPS[family].stock else {})     # long barrels ask for a long reach


def carried_rifle(pose, sway=0.0, bob=0.0):
    """Puts a rifle into the hands of a whole-body pose, low before the chest."""
    held = Matrix.Translation((-0.105 + 0.010 * bob, -0.200, 1.345 + 0.006 * sway)) @ lean(13 + sway, 8, 14 + 2 * bob)
    weapon = on_chest(pose, held)
    pose.hands = {'Right': weapon @ RIGHT_ON_WEAPON, 'Left': weapon @ hold_matrix(GRIPS['rifle'].support)}
    pose.elbows = {'Left': Vector((0.55, 0.1, -1)), 'Right': Vector((-0.75, 0.35, -0.7))}
    return pose


SOONER_UP = 1.8                     # others see who takes another gun aim it a little before it may fire


def weapon_clips():
    clips = []
    for family, actions in ACTIONS.items():
        standing = Action(3.0, [(0, HELD)])
        clips.append(Clip(f'{family}_idle', 3.0, lambda t, family=family, standing=standing: upper_pose(family, standing, t, wave(t)), bones=UPPER_BODY))
        for name, action in actions.items():
            pace = SOONER_UP if name == 'take' else 1
            bones = (*UPPER_BODY, 'WeaponSocket') if action.right else UPPER_BODY
            clips.append(Clip(f'{family}_{name}', action.seconds, lambda t, family=family, action=action, pace=pace: upper_pose(family, action, min(1, t * pace)),
                              action.loops, bones, action.notes()))
    return clips
