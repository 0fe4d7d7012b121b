"""The weapon clips seen from the eyes: the same timelines as the bodies', with the weapon before the camera."""
from dataclasses import dataclass, replace

from arms import at_bomb
from arms.close_up import SEEN
from characters.handling import ACTIONS, HELD, Action, hands, left_fingers, off_grip, placed, weapon_offset
from characters.sockets import hold_matrix
from kit import *
from kit.clips import MOVED, Clip, between, wave
from kit.hand import hand_on
from kit.rig import ARMS_BONES, FORWARD, SIDES, Pose, lean, solve_trunk
from weapons.grips import GRIPS, IN_VIEW, RIGHT_HAND_IN_VIEW

EYE = Vector((0, -0.05, 1.62))
RIGHT_ON_WEAPON = hold_matrix(RIGHT_HAND_IN_VIEW)
ROUND_GRIP, ROUND_HANDLE = (0, 0), (-17, -6)        # how far the right hand's fingers are open: it is shaped for grips, and handles are thinner
OVER_FINGERS = 26                      # the right thumb round a handle
RIGHT_THUMB = {'pistol': 0, **dict.fromkeys(('submachine_gun', 'rifle', 'sniper_rifle', 'shotgun'), 18)}      # along a slide, or down to the fingertips round a grip
ON_TRIGGER = (32, 22)                   # straight, so that its tip stays inside the guard
ROUND_KNOB, BESIDE_KNOB = (0, 0), (10, -40)       # fingers and forefinger on a bolt
BELOW_STOCK = Vector((0, 0, -1))                 # the right elbow meanwhile
CLOSED = (-40, -80)                    # the forefinger round a handle without a trigger
POINTING = (12, 38)                    # at a key


@dataclass
class View:
    """Where a family is held before the eye."""
    weapon: tuple
    turned: tuple = (0, 0, 0)
    left_elbow: tuple = (0.45, 0.10, -1.0)
    right_elbow: tuple = (-0.55, 0.30, -1.0)
    busy_elbow: tuple = (0.45, 0.10, -1.0)    # the left one while that hand is elsewhere
    reach: tuple = (1, 1, 1)           # share of the bodies' movements that stays in the picture
    lift: float = 0                    # what is turned to do something with it rises as well
    left_shoulder: tuple = (0, 0, 0)   # from its place on the chest: a barrel is farther off than an arm is long
    right_shoulder: tuple = (0, 0, 0)


# From the muzzle to the lower right corner: barrel, two fists and two sleeves, none of them behind another. The top leans to the right, so that grip and
# magazine swing out below the gun, and one sees a hand that holds it. The stock ends below the ammunition.
LONG_GUN = View((-0.284, -0.805, 1.349), (-2.3, -32, 4), left_elbow=(0.6, 0.3, -1.0), right_elbow=(-0.2, 0.5, -1), busy_elbow=(0.7, 0.3, -1),
                left_shoulder=(-0.11, -0.38, -0.14), right_shoulder=(0, -0.04, 0))

VIEWS = {
    'pistol': View((-0.168, -0.670, 1.474), (-4, 6, 6), (0.8, 0.2, -0.85), (-0.3, 0.6, -1), (0.22, 0.1, -1)),
    'submachine_gun': replace(LONG_GUN, weapon=(-0.286, -0.805, 1.347), left_shoulder=(-0.10, -0.26, -0.14)),
    **{family: LONG_GUN for family in ('rifle', 'sniper_rifle', 'shotgun')},
    'knife': View((-0.182, -0.660, 1.436), (32, 4, 48), right_elbow=(-0.3, 0.6, -1), reach=(0.9, 0.20, 0.55), lift=0.065),
    'bomb': View((-0.150, -0.600, 1.428), (-14, 0, 0), (1.0, 0.3, -0.6), (-0.2, 0.4, -1), (0.8, 0.7, -0.9), (1, 3, 0.4), 0.03),
    'defuse_kit': View((-0.110, -0.530, 1.500), (5, 6, 30), right_elbow=(-0.9, 0.3, -0.5), reach=(1.15, 0.4, 0.05), lift=0.03),
}

# While the player looks through a sight, the weapon stays here and the camera comes to it: `gunSightViewParameters` of the weapons' files fit this place.
AIMED = Matrix.Translation((-0.158, -0.500, 1.406)) @ lean(0, 0, 2.2)

BELT = hand_on((0.100, -0.300, 1.130), (-0.35, -0.75, 0.30), (0.80, -0.50, -0.15))         # below the picture
GUARD = hand_on((0.165, -0.440, 1.385), (-0.55, -0.65, 0.50), (0.60, -0.35, 0.70))
WORK = hand_on((0.070, -0.520, 1.270), (-0.45, -0.80, -0.20), (0.35, -0.30, 0.90))


SHOULDERS_MOVE = (*MOVED, 'LeftShoulder', 'RightShoulder')


def trunk_pose():
    """The chest never moves: the game places it before the camera."""
    sideways = lean(2, 0, -24)
    return Pose(hip=Vector((0, -0.15, 0.955)), trunk={**{bone: sideways for bone in ('Hip', 'Spine1', 'Spine2', 'Neck')}, 'Head': lean()},
                feet={'Left': (Vector((0.12, -0.15, 0.095)), lean()), 'Right': (Vector((-0.12, -0.15, 0.095)), lean())},
                knees={side: FORWARD for side in SIDES})


def eye_on_chest():
    """The camera against Spine2."""
    return solve_trunk(trunk_pose())['Spine2'].inverted() @ Matrix.Translation(EYE)


def below_sight(family):
    """The left hand gives way to the eye that looks along the barrel."""
    hold = IN_VIEW[family].support
    return replace(hold, point=(*hold.point[:2], GRIPS[family].support.point[2] - 0.055))


def view_pose(family, action, t, sway=HELD, lifts=True):
    view = VIEWS[family]
    position, angles = weapon_offset(action, t)
    position = position * Vector(view.reach) + Vector((0, 0, view.lift if lifts else 0)) * min(1.0, angles.length / 25)
    grips, base = IN_VIEW[family], Matrix.Translation(view.weapon) @ lean(*view.turned)
    if action.aimed and grips.stock:
        grips, base = replace(grips, support=below_sight(family)), AIMED
    weapon = placed(base, position + Vector(sway[:3]), angles + Vector(sway[3:]))
    pose = trunk_pose()
    pose.hands = hands(grips, action, t, weapon, BELT, WORK if action.left[0][1] == 'work' else GUARD, RIGHT_ON_WEAPON)
    *left, left_thumb = left_fingers(family, action, t)
    pose.thumbs = {'Left': left_thumb, 'Right': RIGHT_THUMB.get(family, OVER_FINGERS)}
    pose.fingers = {'Left': left, 'Right': ROUND_GRIP if GRIPS[family].muzzle else ROUND_HANDLE}
    pose.trigger = ON_TRIGGER if GRIPS[family].muzzle else CLOSED
    off = off_grip(action, t)
    if action.right:
        pose.weapon = weapon
        pose.fingers['Right'] = Vector(ROUND_GRIP).lerp(Vector(ROUND_KNOB), off)
        pose.trigger = Vector(ON_TRIGGER).lerp(Vector(BESIDE_KNOB), off)
    pose.shoulders = {'Left': (-25 if GRIPS[family].muzzle else 0, 0), 'Right': (0 if GRIPS[family].muzzle else -45, 0)}      # so low that elbows stay below the picture
    pose.nearer = {} if action.aimed else {'Left': view.left_shoulder, 'Right': view.right_shoulder}
    elbows = [(time, Vector(view.left_elbow if place == 'support' else view.busy_elbow)) for time, place in action.left]
    pose.elbows = {'Left': between(elbows, t), 'Right': Vector(view.right_elbow).lerp(BELOW_STOCK, off)}
    return pose


def at_bomb_pose(bomb, weapon, right):
    """With the left hand on the handle of a bomb that stands on the ground."""
    pose = trunk_pose()
    pose.weapon = weapon
    pose.hands = {'Right': right, 'Left': bomb @ hand_on(*at_bomb.ON_HANDLE)}
    pose.thumbs = {'Left': 20, 'Right': OVER_FINGERS}
    pose.fingers = {'Left': (14, 10), 'Right': ROUND_HANDLE}
    pose.trigger = CLOSED
    pose.shoulders = {'Left': (-20, 0), 'Right': (-35, 0)}
    pose.elbows = {'Left': Vector((0.6, 0.2, -1)), 'Right': Vector((-0.6, 0.3, -1))}
    return pose


def defusing(t):
    bomb = at_bomb.bomb_before(EYE)
    cutters = at_bomb.cutters(bomb, t)
    return at_bomb_pose(bomb, cutters, cutters @ turn(-90, 'Z') @ RIGHT_ON_WEAPON)


def planting(t):
    """The bomb is put down, and stands where it will stay."""
    view = VIEWS['bomb']
    held, stands = Matrix.Translation(view.weapon) @ lean(*view.turned), at_bomb.bomb_before(EYE)
    bomb = between([(0, held), (at_bomb.STANDS, stands)], t)
    pose = at_bomb_pose(bomb, bomb, at_bomb.typing(bomb, t, bomb @ RIGHT_ON_WEAPON))
    pointing = between([(at_bomb.LETS_GO, 0.0), (at_bomb.PRESSES[0] - 0.06, 1.0)], t)
    pose.trigger = Vector(CLOSED).lerp(Vector(POINTING), pointing)
    return pose


def breathing(t):
    slow, quick = wave(t), wave(t, 2, -1)
    return 0.0012 * quick, 0, 0.0028 * slow, 0.25 * slow, 0.3 * quick, 0.15 * quick


def arm_clips():
    held = Action(1, [(0, HELD)])
    both = (*ARMS_BONES, 'WeaponSocket')
    clips = [Clip('bomb_action', ACTIONS['bomb']['action'].seconds, planting, False, both, ACTIONS['bomb']['action'].notes()),
             Clip('defuse_kit_action', at_bomb.CUTTING_SECONDS, defusing, True, both, ACTIONS['defuse_kit']['action'].notes())]
    for family, actions in ACTIONS.items():
        clips.append(Clip(f'{family}_idle', 3.0, lambda t, f=family: view_pose(f, held, t, breathing(t)), bones=tuple(ARMS_BONES), moved=SHOULDERS_MOVE))
        for name, action in {**actions, **SEEN.get(family, {})}.items():
            if f'{family}_{name}' in [clip.name for clip in clips]:
                continue
            lifts = name != 'inspect'                       # who looks at the weapon still wants to see who comes
            rate = 60 if name == 'fire' else 30             # a kick is over in a few pictures
            bones = (*ARMS_BONES, 'WeaponSocket') if action.right else tuple(ARMS_BONES)
            clips.append(Clip(f'{family}_{name}', action.seconds, lambda t, f=family, a=action, up=lifts: view_pose(f, a, t, lifts=up), action.loops, bones, action.notes(), rate, SHOULDERS_MOVE))
    return clips
