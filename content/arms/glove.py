"""The gloves of first-person arms: dark palms and fingers, a light shell on the back of the hand, and a hem in one strong colour.

The hand is the one of `kit/hand.py`, in its space, so that it fits the same grips and bones. What tells a hand from a lump, seen from behind, are its
thumb and its knuckles. So both thumbs lie forward along the gun; their ways are given against a pistol, whose player sees little else of the hands.
"""
from mathutils import Vector

from characters.sockets import hold_matrix
from kit.colours import shade
from kit.geo import Geo
from kit.hand import FINGERS
from kit.rig import TRIGGER_CURL, finger_points
from kit.shapes import MIRROR_X, loft, ring, tube
from weapons.grips import IN_VIEW, RIGHT_HAND_IN_VIEW

SIDES = 6
ROOT = 0.012                                      # of a finger, inside the palm: so deep that one which is hardly bent shows no gap
TONES = (1, 0.84, 0.98, 0.82)                     # of neighbours: in one, four fingers were a lump
PALM_SIDES = 10

# From the wrist to the knuckles: y, z, half width, half thickness, squareness.
PALM = ((0.012, 0.000, 0.0300, 0.0200, 2.3), (0.026, -0.001, 0.0370, 0.0215, 2.6), (0.058, 0.000, 0.0430, 0.0195, 2.9),
        (0.084, 0.001, 0.0430, 0.0165, 3.2), (0.098, -0.004, 0.0370, 0.0110, 3.0))
WRIST = ((-0.062, 0.0265, 0.0260), (-0.028, 0.0250, 0.0240), (-0.004, 0.0302, 0.0258), (0.010, 0.0335, 0.0265), (0.018, 0.0250, 0.0170))

# Against a pistol: (x, y, z) from the ball of the hand to the tip, and how thick.
RIGHT_THUMB = (((-0.058, 0.055, -0.034), 0.0125), ((-0.018, 0.053, -0.014), 0.0185), ((0.015, 0.040, -0.007), 0.0155), ((0.0275, 0.014, -0.002), 0.0128),
               ((0.0285, -0.012, 0.002), 0.0118), ((0.0265, -0.034, 0.004), 0.0102), ((0.0255, -0.041, 0.004), 0.0056))
LEFT_THUMB = (((0.061, 0.047, -0.044), 0.0100), ((0.061, 0.032, -0.026), 0.0160), ((0.054, 0.006, -0.013), 0.0134), ((0.046, -0.022, -0.006), 0.0122),
              ((0.037, -0.048, 0.000), 0.0106), ((0.034, -0.055, 0.002), 0.0058))

# The ball of the right hand closes behind the grip: x, y, z of its middle, half width, half depth.
HEEL = ((-0.002, 0.046, -0.004, 0.016, 0.012), (0.003, 0.053, -0.026, 0.0205, 0.016), (0.002, 0.060, -0.052, 0.0200, 0.016), (-0.002, 0.063, -0.073, 0.0110, 0.009))


def glove(colours, shoots=False):
    """colours: 'finger', 'palm', 'shell', 'cuff' and 'hem'. shoots: the forefinger lies on the trigger and the hand closes behind the grip.

    Fingers and thumb have their weights already.
    """
    # Both hands are modelled as left ones.
    to_hand = MIRROR_X @ hold_matrix(RIGHT_HAND_IN_VIEW).inverted() if shoots else hold_matrix(IN_VIEW['pistol'].support).inverted()
    geo = Geo()
    geo.add(closed(loft([ring((0, y, z), (1, 0, 0), (0, 0, 1), a, b, squareness, PALM_SIDES, 0.5) for y, z, a, b, squareness in PALM], False, False), PALM_SIDES),
            lambda _, i: colours['shell' if is_shell(i) else 'palm'], flip=True)
    for i, (across, length) in enumerate(FINGERS):
        pulls = shoots and i == 0
        stations = finger(*finger_points(across, length, TRIGGER_CURL if pulls else 1.0))
        weights = finger_weights(stations, 'LeftTrigger' if pulls else 'LeftFinger')
        geo.add(closed(tube(stations, up=(1, 0, 0), count=SIDES, caps=False), SIDES), shade(colours['finger'], TONES[i]), weights)
        geo.add(knuckle(across), colours['shell'])
    if shoots:
        geo.add(loft([ring((x, y, z), (1, 0, 0), (0, 1, 0), a, b, 2.4, 8, 0.5) for x, y, z, a, b in HEEL], False), colours['palm'], matrix=to_hand)
    stations = [(to_hand @ Vector(point), radius, radius) for point, radius in (RIGHT_THUMB if shoots else LEFT_THUMB)]
    geo.add(closed(tube(stations, up=(1, 0, 0), count=SIDES, caps=False), SIDES), lambda _, i: colours['shell' if i < SIDES else 'finger'], thumb_weights(stations))
    geo.add(loft([ring((0, y, 0), (1, 0, 0), (0, 0, -1), a, b, 2.2, 8, 0.5) for y, a, b in WRIST], False, False), lambda _, i: colours['hem' if i // 8 == 2 else 'cuff'])
    return geo


def closed(part, count):
    """With a face at the far end; the near one is hidden."""
    vertices, faces = part
    return vertices, [*faces, list(range(len(vertices) - count, len(vertices)))]


def is_shell(face):
    """The back of the hand, and its edge below the thumb, which is what players see of their own."""
    row, side = divmod(face, PALM_SIDES)
    return row < 3 and side in (8, 9, 0, 1, 2, 3)


def knuckle(across):
    """A pad over the root of one finger."""
    return loft([ring((across, y, z), (1, 0, 0), (0, 1, 0), width, length, 5, 4, 0.5) for y, z, width, length in ((0.085, 0.012, 0.0100, 0.0150), (0.084, 0.023, 0.0078, 0.0100))],
                cap_start=False)


def finger(first, middle, tip):
    """Two straight parts and a blunt end. The joint between them has two rings: with one, the skin would be pinched there, and the finger a string of beads."""
    along, on = (middle - first).normalized(), (tip - middle).normalized()
    round_joint = 0.007
    root = first - Vector((0, ROOT, 0.003))
    return [(point, radius, radius * 1.06, 2.3) for point, radius in (
        (root, 0.0118), (middle - along * round_joint, 0.0116), (middle + on * round_joint, 0.0114), (tip, 0.0104), (tip + on * 0.006, 0.0056))]


def finger_weights(stations, bone):
    """The knuckle goes half with the hand, the joint with both of its parts."""
    tips = bone + 'tips'
    return nearest(stations, ({'LeftHand': 0.5, bone: 0.5}, {bone: 0.8, tips: 0.2}, {bone: 0.2, tips: 0.8}, {tips: 1.0}, {tips: 1.0}))


def thumb_weights(stations):
    """Its ball stays with the hand."""
    return nearest(stations, ({'LeftHand': 1.0}, {'LeftHand': 0.7, 'LeftThumb0': 0.3}, *[{'LeftThumb0': 1.0}] * (len(stations) - 2)))


def nearest(stations, shares):
    return lambda point: shares[min(range(len(stations)), key=lambda i: (Vector(stations[i][0]) - point).length)]
