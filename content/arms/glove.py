"""The gloves of first-person arms: round fingers, guards on the knuckles and a cuff, painted with the picture of `cloth.py`.

The hand is the one of `kit/hand.py`, in its space, so that it fits the same grips and bones.
"""
import math

from mathutils import Vector

from arms.cloth import place_in
from kit.colours import shade
from kit.geo import Geo
from kit.hand import FINGERS
from kit.rig import TRIGGER_CURL, finger_points
from kit.shapes import loft, ring, tube

SIDES = 6
ROOT = 0.012                                      # of a finger, inside the palm: so deep that one which is hardly bent shows no gap
TONES = (1, 0.80, 0.97, 0.76)                     # of neighbours: in one, four fingers were a lump
TOP = SIDES - 1                                   # the faces of a finger that look to the back of the hand
PALM_SIDES = 10


def glove(colours, shoots=False):
    """colours: 'glove', 'guard', 'skin' and 'cuff'. shoots: the forefinger lies on the trigger and the thumb closes behind the grip.

    Returns (Geo, numbers of the thumb's vertices); fingers have their weights already.
    """
    geo = Geo()
    geo.add(palm(), lambda _, i: colours['guard' if is_guarded(i) else 'glove'], flip=True,
            picture=around('back', PALM_SIDES, [row[0] / PALM[-1][0] for row in PALM], 0.25))
    for i, (across, length) in enumerate(FINGERS):
        pulls = shoots and i == 0
        stations = finger(*finger_points(across, length, TRIGGER_CURL if pulls else 1.0))
        geo.add(closed(tube(stations, up=(1, 0, 0), count=SIDES, caps=False), SIDES), finger_colours(colours, TONES[i]), finger_weights(stations, 'LeftTrigger' if pulls else 'LeftFinger'),
                picture=along(stations, 0.5, ROOT))
    if shoots:
        geo.add(loft([ring((x, y, z), (0, 1, 0), (0, 0, 1), a, b, 2.6, 6, 0.5) for x, y, z, a, b in HEEL]), colours['glove'])
    first = len(geo.vertices)
    thumb = THUMB_BEHIND_GRIP if shoots else THUMB
    geo.add(closed(tube(thumb, up=(0, 0, 1), count=SIDES, caps=False), SIDES), thumb_colours(colours), picture=along(thumb, 0, (Vector(thumb[1][0]) - Vector(thumb[0][0])).length))
    of_thumb = set(range(first, len(geo.vertices)))
    geo.add(loft([ring((0, y, 0), (1, 0, 0), (0, 0, -1), a, b, 2.4, PALM_SIDES, 0.5) for y, a, b in WRIST], False, False), colours['cuff'],
            picture=around('cuff', PALM_SIDES, (0, 0.5, 0.9, 1), -0.25))
    return geo, of_thumb


# From the wrist to the knuckles: y, z, half width, half thickness, squareness.
PALM = ((0.0, 0.000, 0.028, 0.021, 2.4), (0.030, -0.002, 0.039, 0.022, 2.7), (0.060, 0.000, 0.043, 0.019, 3.0),
        (0.084, 0.001, 0.043, 0.0165, 3.2), (0.098, -0.003, 0.037, 0.011, 3.0))
WRIST = ((-0.055, 0.0285, 0.0275), (-0.020, 0.0285, 0.0265), (-0.002, 0.0305, 0.0268), (0.006, 0.0235, 0.0175))
THUMB = (((0.010, 0.002, -0.002), 0.0130, 0.0120), ((0.027, 0.022, -0.007), 0.0165, 0.0155), ((0.047, 0.050, -0.018), 0.0140, 0.0132), ((0.046, 0.078, -0.035), 0.0126, 0.0118),
         ((0.035, 0.097, -0.045), 0.0106, 0.0100), ((0.029, 0.104, -0.049), 0.0055, 0.0050))

THUMB_BEHIND_GRIP = (((0.004, 0.004, -0.006), 0.0160, 0.0150), ((0.024, 0.034, -0.024), 0.0225, 0.0215), ((0.034, 0.060, -0.044), 0.0180, 0.0165),
                     ((0.036, 0.084, -0.063), 0.0130, 0.0122), ((0.033, 0.106, -0.066), 0.0108, 0.0100), ((0.031, 0.113, -0.066), 0.0055, 0.0050))

# The ball of the hand that closes behind a grip, from below the thumb downwards: y and z of its middle, half widths.
HEEL = ((0.018, 0.038, -0.038, 0.022, 0.028), (-0.014, 0.034, -0.044, 0.025, 0.031), (-0.040, 0.030, -0.034, 0.020, 0.022))


def palm():
    return closed(loft([ring((0, y, z), (1, 0, 0), (0, 0, 1), a, b, squareness, PALM_SIDES, 0.5) for y, z, a, b, squareness in PALM], False, False), PALM_SIDES)


def closed(part, count):
    """With a face at the far end; the near one is hidden."""
    vertices, faces = part
    return vertices, [*faces, list(range(len(vertices) - count, len(vertices)))]


def is_guarded(face):
    """The middle of the hand's back, behind the knuckles."""
    row, side = divmod(face, PALM_SIDES)
    return row == 2 and side in (1, 2)


def finger(knuckle, middle, tip):
    """Two straight parts and a blunt end. The joint between them has two rings: with one, the skin would be pinched there, and the finger a string of beads."""
    first, last = (middle - knuckle).normalized(), (tip - middle).normalized()
    round_joint = 0.007
    root = knuckle - Vector((0, ROOT, 0.003))
    return [(point, radius, radius * 1.08, 3.4) for point, radius in (
        (root, 0.0112), (middle - first * round_joint, 0.0112), (middle + last * round_joint, 0.0110), (tip, 0.0104), (tip + last * 0.005, 0.0056))]


def finger_colours(colours, tone):
    """Bare from the middle joint on, with dark sides."""
    def colour(_, face):
        row, side = divmod(face, SIDES)
        return shade(colours[('guard', 'cuff', 'skin')[min(row, 2)]], tone if side == TOP or row > 2 else 0.62 * tone)
    return colour


def thumb_colours(colours):
    def colour(_, face):
        return colours['glove' if face < 2 * SIDES else 'skin']
    return colour


def finger_weights(stations, bone):
    """The knuckle goes half with the hand, the joint with both of its parts."""
    tips = bone + 'tips'
    shares = ({'LeftHand': 0.5, bone: 0.5}, {bone: 0.8, tips: 0.2}, {bone: 0.2, tips: 0.8}, {tips: 1.0}, {tips: 1.0})
    return lambda point: shares[min(range(len(stations)), key=lambda i: (Vector(stations[i][0]) - point).length)]


# ---- places in the picture

def along(stations, turned, sunk):
    """Of a finger: its back in the middle, its tip above. sunk: how much of its length lies in the palm."""
    steps = [-sunk]
    for (a, *_), (b, *_) in zip(stations, stations[1:]):
        steps.append(steps[-1] + (Vector(b) - Vector(a)).length)
    return around('finger', SIDES, [max(0, step / steps[-1]) for step in steps], turned)


def around(region, count, rows, turned):
    """For each face of a loft through rings of `count` points, then for its far end. rows: how far along each ring lies, from 0 to 1."""
    faces = []
    for low, high in zip(rows, rows[1:]):
        for i in range(count):
            middle = (i + 1) / count + turned
            left, right = (middle - math.floor(middle) + step / count for step in (-0.5, 0.5))
            faces.append([place_in(region, *place) for place in ((left, low), (right, low), (right, high), (left, high))])
    return [*faces, [place_in(region, (i + 0.5) / count, rows[-1]) for i in range(count)]]
