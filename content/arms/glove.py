"""The gloves of first-person arms: one dark colour in flat facets. Every finger has a light back and dark sides, which tell it from its neighbours.

The hand is the one of `kit/hand.py`, in its space, so that it fits the same grips and bones.
"""
from mathutils import Vector

from characters.sockets import hold_matrix
from kit.colours import shade
from kit.geo import Geo
from kit.hand import FINGERS
from kit.rig import TRIGGER_CURL, finger_points, frame
from kit.shapes import MIRROR_X, box, icosphere, loft, move, tube, turn
from weapons.grips import RIGHT_HAND_IN_VIEW, ROUND_BARREL

# Corners of a cut through a finger and through the palm: across, and towards the back of the hand. TONES: of the faces from each corner to the next.
FINGER = ((-1.0, 0.10), (-0.60, -1.0), (0.60, -1.0), (1.0, 0.10), (0.58, 1.0), (-0.58, 1.0))
PALM = ((-1.0, 0.25), (-0.86, -1.0), (0.86, -1.0), (1.0, 0.25), (0.70, 1.0), (-0.70, 1.0))
TONES = (0.64, 0.64, 0.64, 0.84, 1.0, 0.84)

# From inside the cuff to the knuckles: y, z, half width, half thickness.
BACK = ((-0.026, 0.000, 0.0270, 0.0250), (0.010, -0.002, 0.0320, 0.0265), (0.040, 0.001, 0.0390, 0.0215), (0.084, 0.001, 0.0425, 0.0185), (0.098, -0.006, 0.0390, 0.0110))
WRIST = ((-0.052, 0.0345, 0.0345), (-0.030, 0.0340, 0.0335), (-0.029, 0.0362, 0.0355), (-0.014, 0.0360, 0.0350), (-0.013, 0.0335, 0.0325), (-0.004, 0.0335, 0.0325), (0.002, 0.0240, 0.0230))
STRAP = 1, 2, 3                      # rows of the cuff

# The right thumb and its ball, against a pistol: (x, y, z), half width, half height.
RIGHT_THUMB = (((-0.020, 0.106, -0.048), 0.0190, 0.0220), ((-0.008, 0.070, -0.036), 0.0240, 0.0310), ((0.0120, 0.040, -0.013), 0.0170, 0.0190),
               ((0.0260, 0.008, 0.010), 0.0118, 0.0122), ((0.0268, -0.014, 0.0125), 0.0126, 0.0128), ((0.0225, -0.036, 0.008), 0.0084, 0.0084))

# The left one, against the barrel that it holds from below.
LEFT_THUMB = (((0.056, 0.044, -0.060), 0.0180, 0.0170), ((0.054, 0.026, -0.038), 0.0180, 0.0180), ((0.0460, 0.002, -0.014), 0.0130, 0.0132),
              ((0.0410, -0.024, 0.002), 0.0122, 0.0120), ((0.0350, -0.046, 0.007), 0.0085, 0.0082))

BALL = 2                             # rows of a thumb that belong to the palm


def glove(colours, shoots=False):
    """colours: 'glove', and 'plate' for knuckles and strap. shoots: the forefinger lies on the trigger and the thumb along the gun.

    Fingers and thumb have their weights already.
    """
    geo = Geo()
    colour = colours['glove']
    stations = [(Vector((0, y, z)), a, b) for y, z, a, b in BACK]
    geo.add(skin(stations, PALM, (1, 0, 0)), toned(colour), lambda point: {'LeftForearm' if point.y < 0 else 'LeftHand': 1.0}, smooth=False)
    geo.add(icosphere(0.0255), colour, 'LeftHand')         # closes the gap of a wrist that is bent far
    for i, (across, length) in enumerate(FINGERS):
        pulls = shoots and i == 0
        stations = finger(*finger_points(across, length, TRIGGER_CURL if pulls else 1.0))
        geo.add(skin(stations, FINGER, (1, 0, 0)), toned(shade(colour, 1 - 0.14 * (i % 2))), finger_weights(stations, 'LeftTrigger' if pulls else 'LeftFinger'), smooth=False)
        geo.add(plate(0.0165, 0.026), colours['plate'], 'LeftHand', knuckle(across), smooth=False)
    hold, thumb = (RIGHT_HAND_IN_VIEW, RIGHT_THUMB) if shoots else (ROUND_BARREL, LEFT_THUMB)
    to_hand = hold_matrix(hold).inverted()
    if shoots:
        to_hand = MIRROR_X @ to_hand                    # both hands are modelled as left ones
    stations, side = [(to_hand @ Vector(point), a, b) for point, a, b in thumb], (0, 0, -1)
    geo.add(skin(stations, FINGER, side), toned(colour, BALL), thumb_weights(stations), smooth=False)
    geo.add(plate(0.0165, 0.026), colours['plate'], 'LeftThumb0', on_thumb(stations[2], stations[3]), smooth=False)
    geo.add(tube([((0, y, 0), a, b, 2.3) for y, a, b in WRIST], up=(0, 0, 1), count=8, caps=False),
            lambda _, i: colours['plate'] if i // 8 in STRAP else shade(colour, 0.86), 'LeftForearm', smooth=False)
    return geo


def plate(width, length):
    return box(width, length, 0.009, top=(0.66, 0.62), open_bottom=True)


def on_thumb(first, second):
    """On its back, between two of its stations."""
    (start, _, begins), (end, _, ends) = first, second
    out = Vector((0, 0, -1)).cross(end - start).normalized()
    return frame(end + out * ends - start - out * begins, out, (start + end + out * (begins + ends)) / 2)


def knuckle(across):
    """Where the plate of a finger lies: the outer ones on the edges of the hand."""
    outer = across / 0.031 if abs(across) > 0.02 else 0
    return move(across, 0.080, 0.0205 - 0.0055 * abs(outer)) @ turn(34 * outer, 'Y') @ turn(-14, 'X')


def skin(stations, corners, side, closed=True):
    """Round a path of (point, half width, half height) with the same corners everywhere. side: where +1 across lies."""
    points, rings = [point for point, _, _ in stations], []
    for i, (point, width, height) in enumerate(stations):
        along = (points[min(i + 1, len(points) - 1)] - points[max(i - 1, 0)]).normalized()
        across = Vector(side)
        across = (across - along * across.dot(along)).normalized()
        out = across.cross(along)
        rings.append([point + across * (x * width) + out * (z * height) for x, z in reversed(corners)])
    return loft(rings, False, closed)


def toned(colour, darker_rows=0):
    """For the faces of a `skin`, whose corners run the other way round. Fingertips are as light as backs."""
    return lambda _, i: shade(colour, TONES[4 - i % 6] * (0.84 if i < darker_rows * 6 else 1))


def finger(first, middle, tip):
    """Three straight parts. The joint in the middle has two rings: with one, the skin would be pinched there."""
    along, on = (middle - first).normalized(), (tip - middle).normalized()
    end = Vector((0, on.z, -on.y))                                 # the last part bends a little further
    last = middle + on * 0.030
    return [(first - Vector((0, 0.012, 0.002)), 0.0108, 0.0118), (middle - along * 0.006, 0.0108, 0.0112), (middle + on * 0.006, 0.0106, 0.0110),
            (last, 0.0102, 0.0106), (last + on * 0.020 + end * 0.008, 0.0080, 0.0076)]


def finger_weights(stations, bone):
    """The knuckle goes half with the hand, the joint with both of its parts."""
    tips = bone + 'tips'
    return nearest(stations, ({'LeftHand': 0.5, bone: 0.5}, {bone: 0.8, tips: 0.2}, {bone: 0.2, tips: 0.8}, {tips: 1.0}, {tips: 1.0}))


def thumb_weights(stations):
    """Its ball stays with the hand."""
    return nearest(stations, ({'LeftHand': 1.0}, {'LeftHand': 0.7, 'LeftThumb0': 0.3}, *[{'LeftThumb0': 1.0}] * (len(stations) - 2)))


def nearest(stations, shares):
    return lambda point: shares[min(range(len(stations)), key=lambda i: (Vector(stations[i][0]) - point).length)]
