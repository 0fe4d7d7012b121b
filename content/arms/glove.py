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
from weapons.grips import RIGHT_HAND_IN_VIEW

SIDES = 6
ROOT = 0.012                                      # of a finger, inside the palm: so deep that one which is hardly bent shows no gap
TONES = (1, 0.84, 0.98, 0.82)                     # of neighbours: in one, four fingers were a lump
TIP = 0.86                                        # from the middle joint on, so that one sees where a finger bends
PALM_SIDES = 10

# From the wrist to the knuckles: y, z, half width, half thickness, squareness.
PALM = ((0.012, 0.000, 0.0300, 0.0200, 2.3), (0.026, -0.001, 0.0370, 0.0215, 2.6), (0.058, 0.000, 0.0430, 0.0195, 2.9),
        (0.084, 0.001, 0.0430, 0.0165, 3.2), (0.098, -0.004, 0.0370, 0.0110, 3.0))
WRIST = ((-0.062, 0.0265, 0.0260), (-0.028, 0.0250, 0.0240), (-0.004, 0.0302, 0.0258), (0.010, 0.0335, 0.0265), (0.018, 0.0250, 0.0170))

# The right thumb, against a pistol: (x, y, z) from the ball of the hand to the tip, and how thick.
RIGHT_THUMB = (((-0.058, 0.055, -0.028), 0.0110), ((-0.030, 0.054, -0.010), 0.0165), ((0.002, 0.048, -0.002), 0.0155), ((0.021, 0.028, 0.000), 0.0130),
               ((0.0280, 0.000, 0.004), 0.0118), ((0.0270, -0.030, 0.008), 0.0104), ((0.0260, -0.037, 0.009), 0.0058))

# The left one, in the hand's own space.
LEFT_THUMB = (((0.0200, 0.0180, 0.0000), 0.0100), ((0.0370, 0.0340, 0.0030), 0.0160), ((0.0500, 0.0600, 0.0010), 0.0136), ((0.0570, 0.0890, -0.0030), 0.0122),
              ((0.0625, 0.1160, -0.0085), 0.0106), ((0.0645, 0.1230, -0.0105), 0.0058))

# The ball of the right hand closes behind the grip: x, y, z of its middle, half width, half depth.
HEEL = ((-0.002, 0.046, -0.004, 0.016, 0.012), (0.000, 0.053, -0.026, 0.0205, 0.016), (-0.002, 0.060, -0.052, 0.0200, 0.016), (-0.006, 0.063, -0.073, 0.0110, 0.009))

# That of the left one, in the hand's own space.
BALL = (((0.010, 0.012, -0.010), 0.0120), ((0.007, 0.028, -0.022), 0.0195), ((0.000, 0.050, -0.026), 0.0200), ((-0.006, 0.076, -0.022), 0.0110))


def glove(colours, shoots=False):
    """colours: 'finger', 'palm', 'shell', 'cuff' and 'hem'. shoots: the forefinger lies on the trigger and the hand closes behind the grip.

    Fingers and thumb have their weights already.
    """
    # Both hands are modelled as left ones.
    to_hand = MIRROR_X @ hold_matrix(RIGHT_HAND_IN_VIEW).inverted()
    geo = Geo()
    geo.add(closed(loft([ring((0, y, z), (1, 0, 0), (0, 0, 1), a, b, squareness, PALM_SIDES, 0.5) for y, z, a, b, squareness in PALM], False, False), PALM_SIDES),
            lambda _, i: colours['shell' if is_shell(i) else 'palm'], flip=True)
    for i, (across, length) in enumerate(FINGERS):
        pulls = shoots and i == 0
        stations = finger(*finger_points(across, length, TRIGGER_CURL if pulls else 1.0))
        weights = finger_weights(stations, 'LeftTrigger' if pulls else 'LeftFinger')
        geo.add(closed(tube(stations, up=(1, 0, 0), count=SIDES, caps=False), SIDES), lambda _, face, tone=TONES[i]: shade(colours['finger'], tone * (1 if face < SIDES else TIP)), weights)
        geo.add(knuckle(across), colours['shell'])
    if shoots:
        geo.add(loft([ring((x, y, z), (1, 0, 0), (0, 1, 0), a, b, 2.4, SIDES, 0.5) for x, y, z, a, b in HEEL], False), colours['palm'], matrix=to_hand)
    else:
        geo.add(tube([(point, radius * 1.3, radius) for point, radius in BALL], up=(0, 0, 1), count=SIDES, caps=False), colours['palm'])
    stations = [(to_hand @ Vector(point) if shoots else Vector(point), radius, radius) for point, radius in (RIGHT_THUMB if shoots else LEFT_THUMB)]
    geo.add(closed(tube(stations, up=(1, 0, 0), count=SIDES, caps=False), SIDES), lambda _, i: colours['shell' if i < SIDES * (2 if shoots else 1) else 'finger'], thumb_weights(stations))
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
    return loft([ring((across, y, z), (1, 0, 0), (0, 1, 0), width, length, 5, 4, 0.5) for y, z, width, length in ((0.082, 0.008, 0.0100, 0.0150), (0.079, 0.0190, 0.0075, 0.0085))],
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
