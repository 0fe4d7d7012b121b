"""The weapon clips seen from the eyes: the same timelines as the bodies', with the weapon before the camera."""
from dataclasses import dataclass, replace

from characters.handling import ACTIONS, HELD, Action, hands, left_fingers, placed, weapon_offset
from characters.sockets import hold_matrix
from kit import *
from kit.clips import Clip, between, wave
from kit.hand import hand_on
from kit.rig import ARMS_BONES, FORWARD, SIDES, Pose, lean, solve_trunk
from weapons.grips import GRIPS, IN_VIEW, RIGHT_HAND_IN_VIEW

EYE = Vector((0, -0.05, 1.62))
RIGHT_ON_WEAPON = hold_matrix(RIGHT_HAND_IN_VIEW)
ROUND_GRIP = (15, -6)                  # how far the right hand's fingers are open: a grip is deeper than the bar that a fist surrounds
ROUND_HANDLE = (0, -22)                # and a knife's handle is thinner
CLOSED = (-40, -80)                    # the forefinger round a handle without a trigger
FROM_CROSSHAIR = Vector((-0.060, 0, -0.080))      # out of the way of the left arm, which comes up high to bolts and slides


@dataclass
class View:
    """Where a family is held before the eye."""
    weapon: tuple
    turned: tuple = (0, 0, 2.2)
    reach: tuple = (1, 1, 1)           # share of the bodies' movements that stays in the picture
    lift: float = 0.105                # a weapon that is not aimed rises, so that the player sees what the hands do
    push: float = 0.060                # and goes away from the eye, unless both hands hold it
    aside: float = 0.065               # and to the right, out of the crosshair's way
    left_elbow: tuple = (0.45, 0.10, -1.0)
    right_elbow: tuple = (-0.55, 0.30, -1.0)
    raised: float = 0                  # the left shoulder while that hand supports, in degrees: more of the sleeve is seen
    busy_elbow: tuple = (0.45, 0.10, -1.0)    # the left one while that hand is elsewhere


VIEWS = {
    'pistol': View((-0.130, -0.630, 1.483), (0, 0, 1.5), lift=0.105, push=0, aside=0.055, left_elbow=(1.0, 0.3, -0.5), right_elbow=(-1.0, 0.6, -0.4)),
    'submachine_gun': View((-0.152, -0.490, 1.414), left_elbow=(0.9, 0.1, -0.7), raised=35),
    'rifle': View((-0.158, -0.500, 1.406), raised=35),
    'sniper_rifle': View((-0.158, -0.490, 1.412), raised=35),
    'shotgun': View((-0.158, -0.495, 1.408), raised=35),
    'knife': View((-0.168, -0.600, 1.462), (48, 10, 22), (0.9, 0.20, 0.55), 0.065, 0, 0, right_elbow=(-0.8, 0.25, -0.7)),
    'bomb': View((-0.160, -0.520, 1.443), (-16, 0, 0), (1, 3, 0.4), 0.03, 0, 0, (1.0, 0.3, -0.6), (-1.0, 0.3, -0.6), busy_elbow=(0.8, 0.7, -0.9)),
    'defuse_kit': View((-0.110, -0.530, 1.500), (5, 6, 30), (1.15, 0.4, 0.05), 0.03, 0, 0, right_elbow=(-0.9, 0.3, -0.5)),
}

BELT = hand_on((0.100, -0.300, 1.130), (-0.35, -0.75, 0.30), (0.80, -0.50, -0.15))         # below the picture
GUARD = hand_on((0.165, -0.440, 1.385), (-0.55, -0.65, 0.50), (0.60, -0.35, 0.70))
WORK = hand_on((0.070, -0.520, 1.270), (-0.45, -0.80, -0.20), (0.35, -0.30, 0.90))


def trunk_pose():
    """The chest never moves: the game places it before the camera."""
    sideways = lean(2, 0, -24)
    return Pose(hip=Vector((0, -0.23, 0.880)), trunk={**{bone: sideways for bone in ('Hip', 'Spine1', 'Spine2', 'Neck')}, 'Head': lean()},
                feet={'Left': (Vector((0.12, -0.15, 0.095)), lean()), 'Right': (Vector((-0.12, -0.15, 0.095)), lean())},
                knees={side: FORWARD for side in SIDES})


def eye_on_chest():
    """The camera against Spine2."""
    return solve_trunk(trunk_pose())['Spine2'].inverted() @ Matrix.Translation(EYE)


def view_pose(family, action, t, sway=HELD, lifts=True):
    view = VIEWS[family]
    position, angles = weapon_offset(action, t)
    away = Vector((0, -view.push if len(action.left) > 1 else 0, 0))
    if lifts:
        away += Vector((-view.aside, 0, view.lift))
    away += between([(time, FROM_CROSSHAIR * place.startswith('bolt')) for time, place in action.left], t)
    position = position * Vector(view.reach) + away * min(1.0, angles.length / 25)
    base = Matrix.Translation(view.weapon) @ lean(*view.turned)
    weapon = placed(base, position + Vector(sway[:3]), angles + Vector(sway[3:]))
    pose = trunk_pose()
    pose.hands = hands(IN_VIEW[family], action, t, weapon, BELT, WORK if action.left[0][1] == 'work' else GUARD, RIGHT_ON_WEAPON)
    pose.fingers = {'Left': left_fingers(family, action, t), 'Right': ROUND_GRIP if GRIPS[family].muzzle else ROUND_HANDLE}
    pose.trigger = (0, 0) if GRIPS[family].muzzle else CLOSED
    pose.elbows = {'Left': supporting(action, t, Vector(view.left_elbow), Vector(view.busy_elbow)), 'Right': Vector(view.right_elbow)}
    pose.shoulders = {'Left': (supporting(action, t, view.raised, 0), 0)}
    return pose


def supporting(action, t, yes, no):
    """One value while the left hand supports the weapon, another one while it does anything else."""
    return between([(time, yes if place == 'support' else no) for time, place in action.left], t)


def in_sight(action):
    """Others see a weapon come from the belt or the back. Its owner sees it at once, and both hands on it: a new one often comes in the middle of a fight."""
    (start, below), *rest = action.weapon
    return replace(action, weapon=[(start, tuple(0.28 * offset for offset in below)), *rest], left=[(0, 'support')])


def breathing(t):
    slow, quick = wave(t), wave(t, 2, -1)
    return 0.0012 * quick, 0, 0.0028 * slow, 0.25 * slow, 0.3 * quick, 0.15 * quick


def arm_clips():
    held = Action(1, [(0, HELD)])
    clips = []
    for family, actions in ACTIONS.items():
        clips.append(Clip(f'{family}_idle', 3.0, lambda t, f=family: view_pose(f, held, t, breathing(t)), bones=tuple(ARMS_BONES)))
        for name, action in actions.items():
            # Who looks at the weapon still wants to see who comes, and a kick would lift hands before the target.
            lifts = name != 'inspect' and not (name == 'fire' and GRIPS[family].muzzle)
            action = in_sight(action) if name == 'take' else action
            clips.append(Clip(f'{family}_{name}', action.seconds, lambda t, f=family, a=action, up=lifts: view_pose(f, a, t, lifts=up), action.loops, tuple(ARMS_BONES), action.notes()))
    return clips
