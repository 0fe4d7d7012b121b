"""What legs and trunk do: standing, the gaits in four directions, crouching, turning, jumping.

The upper body holds a rifle at rest, so that each clip also stands alone; weapon clips replace it from the spine up.
Gaits of all directions start with the left foot touching down, so that they blend in step.
"""
from dataclasses import dataclass, replace

from characters.weapon_clips import carried_rifle
from kit import *
from kit.clips import Clip, between, wave
from kit.rig import ANKLE, SIDES, Pose, frame, lean

HIP_TURN = -14                 # degrees; everybody stands and walks a little sideways behind the weapon
HEEL, TOES = Vector((0, 0.077, -ANKLE.z)), Vector((0, -0.194, -ANKLE.z))      # of the sole, against the ankle
SIGN = {'Left': 1, 'Right': -1}
STANCE = {'Left': (0.100, -0.165, 4), 'Right': (-0.125, 0.125, -30)}          # (x, y, heading) of the feet: one before the other, ready to move


def trunk(hip, spine1, spine2, neck=(3, 0, -5), head=(1, 0, 0)):
    """Each as (forward, left, turn to the left) in degrees, in the character's space."""
    return {bone: lean(*angles) for bone, angles in
            zip(('Hip', 'Spine1', 'Spine2', 'Neck', 'Head'), (hip, spine1, spine2, neck, head))}


def foot(x, y, pitch=0.0, heading=0.0, lift=0.0):
    """Ankle and rotation of a foot whose flat print lies at (x, y). It rolls over heel or toes: those stay where they are."""
    heading_only = lean(turn_left=heading)
    rolled = lean(pitch, 0, heading)
    pivot = TOES if pitch > 0 else HEEL
    ankle = Vector((x, y, ANKLE.z + lift)) + heading_only.to_3x3() @ pivot - rolled.to_3x3() @ pivot
    return ankle, rolled


def knee(heading, outward=0.12):
    """Knees point where the feet point, a little outward."""
    return {side: lean(turn_left=heading).to_3x3() @ Vector((SIGN[side] * outward, -1, 0)) for side in SIDES}


# ---- standing

def idle(t):
    """Ready to move: the weight goes from one leg to the other, with a rest on each."""
    breath = wave(t, 2, delay=0.9)
    weight = max(-1.0, min(1.0, 1.5 * wave(t)))
    weight *= 1.5 - 0.5 * weight * weight
    pose = Pose(hip=Vector((0.040 * weight, 0.015 - 0.030 * weight, 0.926 + 0.004 * abs(weight) + 0.003 * breath)),
                trunk=trunk((6, -4 * weight, HIP_TURN + 4 * weight), (11 + 0.6 * breath, weight, -15), (12 + 1.1 * breath, 0, -14), head=(1 + 0.5 * breath, -2, 1.5 * breath)),
                feet={side: foot(x, y, heading=heading) for side, (x, y, heading) in STANCE.items()},
                knees={'Left': Vector((0.10, -1, 0)), 'Right': Vector((-0.36, -1, 0))})
    return carried_rifle(pose, sway=breath)


def crouch(t):
    """One knee just above the ground, ready to get up."""
    breath = wave(t)
    pose = Pose(hip=Vector((-0.01, 0.05, 0.555 + 0.003 * breath)),
                trunk=trunk((12, 0, HIP_TURN - 6), (13, 0, -20), (12 + 0.8 * breath, 0, -20), (8, -2, -8), (4, -3, 0)),
                feet={'Left': foot(0.165, -0.30, heading=6), 'Right': foot(-0.165, 0.290, pitch=60, heading=-14)},
                knees={'Left': Vector((0.28, -1, 0.15)), 'Right': Vector((-0.40, -0.80, -1))})
    return carried_rifle(pose, sway=breath)


def kneel(t):
    """One knee on the ground, the trunk over what lies before the feet."""
    pose = Pose(hip=Vector((-0.01, 0.08, 0.520 + 0.003 * wave(t))),
                trunk=trunk((20, 0, HIP_TURN), (18, 0, -16), (14, 0, -14), (8, 0, -5), (4, 0, 0)),
                feet={'Left': foot(0.150, -0.30, heading=6), 'Right': foot(-0.130, 0.330, pitch=72, heading=-8)},
                knees={'Left': Vector((0.22, -1, 0.2)), 'Right': Vector((-0.15, -0.55, -1))})
    return carried_rifle(pose)


# ---- gaits

@dataclass
class Gait:
    speed: float              # metres a second
    seconds: float            # two steps
    contact: float            # share of the cycle for which a foot stands
    height: float             # of the hip
    bounce: float
    lift: float               # how high a foot swings
    push: float               # degrees of the heel when the foot leaves the ground
    strike: float             # degrees of the toes when it lands
    lean: float
    twist: float              # of the hip, degrees
    reach: float = 0.5        # share of the stride that lies in front of the body
    width: float = 0.085
    drag: float = 0.55        # how much of the ground's speed a foot has when it leaves and lands


WALK = Gait(speed=1.7, seconds=0.80, contact=0.60, height=0.905, bounce=0.012, lift=0.075, push=34, strike=17, lean=4, twist=6, reach=0.46, width=0.105)
RUN = Gait(speed=4.6, seconds=0.60, contact=0.29, height=0.892, bounce=0.030, lift=0.27, push=52, strike=8, lean=9, twist=9, reach=0.42, width=0.105)
QUICK_RUN = replace(RUN, seconds=0.44, contact=0.50, height=0.865, bounce=0.014, lift=0.15, push=26, lean=5, reach=0.5, width=0.115)
CROUCH_WALK = Gait(speed=1.9, seconds=0.84, contact=0.58, height=0.62, bounce=0.010, lift=0.10, push=36, strike=12, lean=14, twist=6, width=0.12)

# To a side, one foot goes out and the other one follows, with a short leap between them. So wide apart, they never come to where the other one is.
SIDE_WALK = replace(WALK, seconds=0.50, contact=0.48, height=0.885, lift=0.06, push=16, strike=0, reach=0.5, width=0.25)
SIDE_RUN = replace(RUN, seconds=0.34, contact=0.29, height=0.865, bounce=0.016, lift=0.09, push=18, strike=0, lean=5, twist=0, reach=0.5, width=0.262, drag=0.9)
SIDE_CROUCH = replace(CROUCH_WALK, seconds=0.52, contact=0.48, lift=0.06, push=20, strike=0, twist=0, width=0.24)

# direction: (degrees to the left, turn of the hip, factor of push and strike, factor of speed, degrees by which toes point outward)
DIRECTIONS = {'forward': (0, 0, 1.0, 1.0, 5), 'backward': (180, 0, -0.45, 0.85, 10), 'left': (90, 8, 0.6, 0.85, 14), 'right': (-90, -8, 0.6, 0.85, 14)}


def stride(gait, phase):
    """Where a foot is: place along the way (metres in front of the body), lift, and pitch for a forward step."""
    length = gait.speed * gait.seconds * gait.contact
    front, back = gait.reach * length, (gait.reach - 1) * length
    if phase < gait.contact:
        u = phase / gait.contact
        pitch = between([(0, -gait.strike), (0.16, 0.0), (0.5, 0.0), (1, gait.push)], u)
        return front + (back - front) * u, 0.0, pitch
    u = (phase - gait.contact) / (1 - gait.contact)
    pull = -length * (1 - gait.contact) / gait.contact * gait.drag          # leaves and lands while still moving backwards
    place = (back * (2 * u ** 3 - 3 * u ** 2 + 1) + pull * (u ** 3 - 2 * u ** 2 + u)
             + front * (-2 * u ** 3 + 3 * u ** 2) + pull * (u ** 3 - u ** 2))
    lift = gait.lift * math.sin(math.pi * u ** 0.85) ** 1.3
    pitch = between([(0, gait.push), (0.25, gait.push * 1.15), (0.75, -gait.strike * 0.4), (1, -gait.strike)], u)
    return place, lift, pitch


def step(gait, direction):
    """Pose function of a gait in one direction."""
    degrees, hip_turn, roll, speed, outward = DIRECTIONS[direction]
    gait = replace(gait, speed=gait.speed * speed)
    way = Vector((math.sin(math.radians(degrees)), -math.cos(math.radians(degrees)), 0))
    heading = HIP_TURN + hip_turn
    ahead = 0.07 if abs(degrees) == 90 else 0                              # the left foot, so that no shin meets the other

    def pose(t):
        angle = 2 * math.pi * t
        swing = math.cos(angle) * (1 if direction == 'forward' else -1 if direction == 'backward' else 0.3)
        middle = gait.contact / 2                                          # a foot passes under the body
        hip = Vector((0.012 * math.sin(angle), 0.0, gait.height + height(gait, t, middle)))
        forward = gait.lean * (1 if direction == 'forward' else 0.3)
        body = Pose(hip=hip, knees=knee(heading * 0.8, 0.18), trunk=trunk(
            (forward, 2.0 * math.sin(angle), heading + gait.twist * swing), (forward + 3, 0, -10 + 0.5 * hip_turn),
            (forward + 5, -math.sin(angle), -14 + 0.15 * hip_turn - 0.4 * gait.twist * swing), (forward * 0.6, 0, -3), (2, 0, 0)))
        for side in SIDES:
            place, lift, pitch = stride(gait, (t + (0.5 if side == 'Right' else 0)) % 1)
            home = Vector((SIGN[side] * gait.width, -SIGN[side] * ahead, 0))
            at = home + way * place
            body.feet[side] = foot(at.x, at.y, pitch * roll, heading * 0.8 + SIGN[side] * outward, lift)
        return carried_rifle(body, sway=math.cos(2 * angle - 2.2), bob=math.sin(angle))
    return pose


def height(gait, t, middle):
    """Walkers are highest while a leg passes under the body, runners between two steps."""
    flight = gait.contact < 0.5
    return gait.bounce * math.cos(4 * math.pi * (t - middle)) * (-1 if flight else 1)


# ---- turning in place: the game turns the model, the planted foot stays where it is

def turn_in_place(degrees, steps):
    """Each foot steps `steps` times. `degrees` to the left."""
    def turned(t):
        return degrees * smoothstep(t)

    def foot_angle(side, t):
        first = (side == 'Left') == (degrees > 0)         # the foot on the inside of the turn leaves first
        keys, lift = [(0.0, 0.0)], 0.0
        for i in range(steps):
            start = (i + (0.04 if first else 0.48)) / steps
            end = start + 0.46 / steps
            keys += [(start, degrees * i / steps), (end, degrees * (i + 1) / steps)]
            if start < t < end:
                lift = 0.07 * math.sin(math.pi * (t - start) / (end - start))
        return between(keys, t), lift

    def pose(t):
        body = idle(0)
        for side, (x, y, heading) in STANCE.items():
            angle, lift = foot_angle(side, t)
            back = angle - turned(t)
            at = lean(turn_left=back).to_3x3() @ Vector((x, y, 0))
            body.feet[side] = foot(at.x, at.y, 14 * lift / 0.07, heading + back, lift)
            body.knees[side] = lean(turn_left=back).to_3x3() @ Vector(body.knees[side])
        body.hip.z -= 0.015 * math.sin(math.pi * t)
        return body
    return pose


# ---- in the air

def fall(t):
    """Leaps over something, one knee ahead; the legs drift a little. The game blends it in."""
    drift, lift, forward = 0.025 * wave(t), 0.02 * wave(t, delay=1), 12 + wave(t)
    body = Pose(hip=Vector((0, 0.01, 0.955)), knees=knee(HIP_TURN * 0.7, 0.2),
                trunk=trunk((forward, 0, HIP_TURN), (forward + 3, 0, -15), (forward + 4, 0, -14)),
                feet={'Left': foot(0.125, drift - 0.40, 0, HIP_TURN * 0.7 + 4, 0.38 + lift), 'Right': foot(-0.125, 0.42 - drift, 76, HIP_TURN * 0.7 - 4, 0.28 - lift)})
    return carried_rifle(body, sway=0.5 * wave(t))


def half_bent(t):
    """Every joint in the middle of its range: the rest from which the ragdoll's joints count their angles."""
    body = Pose(hip=Vector((0, 0, 0.97)), trunk=trunk((0, 0, 0), (4, 0, 0), (8, 0, 0), (10, 0, 0), (8, 0, 0)), knees=knee(0, 0.05),
                feet={side: (Vector((SIGN[side] * 0.12, -0.10, 0.30)), lean(25)) for side in SIDES})
    for side in SIDES:
        body.hands[side] = frame((-0.25 * SIGN[side], -0.95, 0.10), (SIGN[side] * 0.3, 0.1, 0.95), (SIGN[side] * 0.30, -0.24, 1.14))
        body.elbows[side] = Vector((SIGN[side] * 0.6, 0.6, -0.5))
    return body


# ---- the list

def gaits():
    for name, ahead, back, aside in (('walk', WALK, WALK, SIDE_WALK), ('run', RUN, QUICK_RUN, SIDE_RUN), ('crouch_walk', CROUCH_WALK, CROUCH_WALK, SIDE_CROUCH)):
        for direction, (degrees, _, _, speed, _) in DIRECTIONS.items():
            chosen = {'forward': ahead, 'backward': back}.get(direction, aside)
            yield Clip(f'{name}_{direction}', chosen.seconds, step(chosen, direction),
                       notes={'metresPerSecond': round(chosen.speed * speed, 2), 'degreesToTheLeft': degrees, 'footfalls': [0.0, 0.5]})


def turns():
    for degrees, steps, seconds in ((60, 1, 0.55), (180, 2, 0.95)):
        for name, sign in (('left', 1), ('right', -1)):
            yield Clip(f'turn_{name}_{degrees}', seconds, turn_in_place(sign * degrees, steps), loops=False,
                       notes={'degreesToTheLeft': sign * degrees, 'turn': 'smoothstep'})


def body_clips():
    return [
        Clip('idle', 3.6, idle),
        *gaits(),
        Clip('crouch', 3.0, crouch),
        Clip('kneel', 3.0, kneel),
        *turns(),
        Clip('fall', 1.2, fall),
        Clip('ragdoll', 0.1, half_bent, loops=False),
    ]
