"""The gloves of first-person arms, dark before bright towns and in few calm tones: the back of the hand with a guard over its knuckles, lighter fingers with
dark gaps, and pale leather on fingertips and palm. In one colour two hands round a pistol were one lump, with stripes splinters.

A player sees the right one from behind all the time, mostly round a pistol. So it is shaped for that: its web lies high behind the grip, its thumb along the
frame, and three fingertips end on the side of the grip. The left one shows its back.

The hand is the one of `kit/hand.py`, in its space, so that it fits the same grips and bones.
"""
from mathutils import Vector

from characters.sockets import hold_matrix
from kit.geo import Geo
from kit.hand import FINGERS
from kit.rig import TRIGGER_CURL, finger_points
from kit.shapes import MIRROR_X, box, loft
from weapons.grips import RIGHT_HAND_IN_VIEW

# Corners of a cut through a finger, across and towards the back of the hand.
FINGER = ((-1.0, 0.10), (-0.88, -1.0), (0.88, -1.0), (1.0, 0.10), (0.74, 1.0), (-0.74, 1.0))
THUMB = ((-1.0, 0.10), (-0.60, -1.0), (0.60, -1.0), (1.0, 0.10), (0.46, 1.0), (-0.46, 1.0))
FINGER_TONES = 'dark', 'palm', 'dark', 'back', 'finger', 'back'      # darker towards the next one, so that each is seen by itself
LEFT_FINGER = ((-0.98, 0.10), (-0.80, -1.0), (0.80, -1.0), (0.98, 0.10), (0.64, 1.10), (-0.64, 1.10))
LEFT_FINGER_TONES = 'dark', 'inside', 'dark', 'dark', 'finger', 'dark'     # with gaps between them that one sees from a barrel's length
THUMB_TONES = 'dark', 'dark', 'dark', 'finger', 'finger', 'finger'
LEFT_THUMB_TONES = 'back', 'inside', 'back', 'finger', 'finger', 'finger'       # round a barrel, one sees its inner side
BALL_TONES = 'dark', 'dark', 'dark', 'back', 'back', 'back'             # its ball belongs to the hand
TIP_TONES = 'dark', 'palm', 'dark', 'dark', 'tip', 'dark'               # leather, by which one sees where a hand ends and what it does
END_TONES = ('palm',) * 6               # round a grip they point at the player, who took whole tips for a row of cartridges
THUMB_TIP_TONES = 'dark', 'palm', 'palm', 'tip', 'tip', 'tip'
OUTSIDE = {0: (2, 3), 3: (0, 5)}         # sides of forefinger and little finger that touch no neighbour: no gap, so not dark

# Cuts through a palm, from inside the sleeve to the knuckles: y, and corners as (x, z) from the little finger's side past the palm and the thumb to the back.
PALM_TONES = 'dark', 'inside', 'inside', 'back', 'back', 'back', 'back'
RIGHT_PALM_TONES = 'dark', 'dark', 'back', 'back', 'back', 'back', 'back'
CUFF = (
    (-0.056, ((-0.0330, 0.004), (-0.0220, -0.028), (0.000, -0.033), (0.022, -0.028), (0.0330, 0.004), (0.018, 0.027), (-0.018, 0.027))),
    (-0.018, ((-0.0305, 0.002), (-0.0215, -0.021), (0.000, -0.025), (0.022, -0.021), (0.0310, 0.001), (0.0180, 0.0225), (-0.0180, 0.0235))),
    (-0.014, ((-0.0285, 0.002), (-0.0200, -0.019), (0.000, -0.023), (0.020, -0.020), (0.0290, 0.000), (0.0175, 0.0215), (-0.0175, 0.0225))),
)
BELOW_WATCH = tuple((y, [(x * narrow, z * narrow) for x, z in CUFF[-1][1]]) for y, narrow in ((-0.056, 0.86), (-0.014, 0.96)))
KNUCKLES = (
    (0.056, ((-0.0415, 0.000), (-0.0330, -0.015), (0.002, -0.015), (0.031, -0.015), (0.0440, -0.002), (0.031, 0.021), (-0.030, 0.020))),
    (0.086, ((-0.0415, 0.000), (-0.0330, -0.015), (0.002, -0.015), (0.034, -0.015), (0.0430, 0.000), (0.034, 0.018), (-0.032, 0.016))),
    (0.099, ((-0.0390, -0.004), (-0.0320, -0.014), (0.002, -0.014), (0.033, -0.014), (0.0390, -0.004), (0.032, 0.006), (-0.031, 0.005))),
)
RIGHT_PALM = (
    (0.012, ((-0.0330, -0.002), (-0.0250, -0.024), (0.000, -0.029), (0.023, -0.028), (0.0340, -0.008), (0.024, 0.021), (-0.022, 0.021))),
    (0.036, ((-0.0390, -0.004), (-0.0320, -0.030), (0.002, -0.040), (0.029, -0.042), (0.0420, -0.022), (0.029, 0.021), (-0.028, 0.020))),
    (0.054, ((-0.0415, -0.006), (-0.0340, -0.032), (0.002, -0.043), (0.030, -0.045), (0.0450, -0.028), (0.031, 0.020), (-0.030, 0.019))),
)
THUMB_TIP = 3                        # cuts from where it begins
SEAMS = -0.011, 0.011                # on the back of the hand
SLANT = 0.30                         # of the right one's cuts behind a grip, which leans back
LEFT_PALM = (
    (0.012, ((-0.0320, 0.000), (-0.0240, -0.022), (0.002, -0.024), (0.024, -0.024), (0.0340, -0.004), (0.024, 0.021), (-0.022, 0.021))),
    (0.040, ((-0.0400, 0.000), (-0.0300, -0.018), (0.002, -0.018), (0.030, -0.018), (0.0410, -0.002), (0.029, 0.021), (-0.028, 0.020))),
)

# The right thumb from the wrist on, against a pistol: (x, y, z), half width, half height.
RIGHT_THUMB = (((-0.008, 0.056, -0.034), 0.0130, 0.0130), ((0.0120, 0.043, -0.0050), 0.0132, 0.0130), ((0.0222, 0.028, 0.0095), 0.0116, 0.0118),
               ((0.0242, 0.008, 0.0165), 0.0124, 0.0116), ((0.0232, -0.014, 0.0180), 0.0106, 0.0098), ((0.0205, -0.029, 0.0155), 0.0062, 0.0062))

# The left one, in hand space: beside the palm, so that it lies along whatever the hand holds.
LEFT_THUMB = (((0.018, 0.012, -0.0100), 0.0120, 0.0130), ((0.0400, 0.034, -0.0060), 0.0125, 0.0138), ((0.0500, 0.056, -0.0010), 0.0105, 0.0110),
              ((0.0520, 0.072, 0.0005), 0.0112, 0.0112), ((0.0515, 0.092, -0.0020), 0.0098, 0.0092), ((0.0500, 0.106, -0.0100), 0.0058, 0.0056))

# The right hand's fingers round a grip, against their knuckles: y, z, half width, half height.
GRIPPING = ((-0.012, -0.001, 0.0112, 0.0115), (0.026, -0.009, 0.0112, 0.0106), (0.033, -0.038, 0.0110, 0.0098), (0.017, -0.0510, 0.0106, 0.0096),
            (-0.004, -0.0505, 0.0100, 0.0084), (-0.018, -0.0480, 0.0084, 0.0056))


def glove(colours, shoots=False):
    """colours: 'back' of the hand, 'guard' of its knuckles and its seams, 'finger' and its 'tip', 'palm', and 'dark' for what lies between them.

    shoots: the right one, with the forefinger on the trigger; it is modelled as a left one, too.

    Fingers and thumb have their weights already.
    """
    geo = Geo()
    geo.add(*(right_palm(colours) if shoots else left_palm(colours)), smooth=False)
    for across, _ in FINGERS:
        knuckle = box(0.0185, 0.036, 0.021, top=(0.62, 0.42), centre=(across, 0.071, 0.0155), open_bottom=True)       # deep enough for the edge of the hand
        geo.add(knuckle, colours['guard'], lambda _: {'LeftHand': 1.0}, smooth=False)
    for across in SEAMS:
        geo.add(seam(across), colours['guard'], lambda _: {'LeftHand': 1.0}, smooth=False)
    for i, (across, length) in enumerate(FINGERS):
        pulls, gripped = shoots and i == 0, shoots and i > 0
        stations = gripping(across, length) if gripped else finger(*finger_points(across, length, TRIGGER_CURL if pulls else 1.0))
        weights = finger_weights(stations, 'LeftTrigger' if pulls else 'LeftFinger')
        corners, tones = (FINGER, FINGER_TONES) if shoots else (LEFT_FINGER, LEFT_FINGER_TONES)
        leather, cuts = (END_TONES, 1) if gripped else (TIP_TONES, 2)
        tones, tips = ([tone if side in OUTSIDE.get(i, ()) else one for side, one in enumerate(row)] for row, tone in ((tones, 'back'), (leather, 'tip')))
        geo.add(skin(stations, corners, (1, 0, 0)), painted(colours, tones, tips=tips, tip=len(stations) - cuts), weights, smooth=False)
    stations = against_pistol(RIGHT_THUMB) if shoots else [(Vector(point), width, height) for point, width, height in LEFT_THUMB]
    geo.add(skin(stations, THUMB, (0, 0, -1)), painted(colours, THUMB_TONES if shoots else LEFT_THUMB_TONES, BALL_TONES, THUMB_TIP_TONES, THUMB_TIP), thumb_weights(stations), smooth=False)
    return geo


def right_palm(colours):
    return palm((*CUFF, *RIGHT_PALM, *KNUCKLES), colours, SLANT, RIGHT_PALM_TONES)


def left_palm(colours):
    return palm((*BELOW_WATCH, *LEFT_PALM, *KNUCKLES), colours)


def palm(cuts, colours, slant=0.0, tones=PALM_TONES):
    """The shape and the colours of its faces."""
    rings = [[Vector((x, y + slant * x * (y > 0.03), z)) for x, z in reversed(corners)] for y, corners in cuts]
    return loft(rings, False), painted(colours, tones)


def seam(across):
    """Stitched over the back of the hand, from the wrist to the knuckles."""
    return [Vector((across + x * 0.0014, y, 0.0216)) for x, y in ((-1, 0.016), (1, 0.016), (1, 0.054), (-1, 0.054))], [[0, 1, 2, 3]]


def painted(colours, tones, first=None, tips=None, tip=0):
    """One tone for each side, all along. first: other tones between the first two cuts. tips: from cut number `tip` on."""
    count = len(tones)

    def colour(_, i):
        row = tones
        if first and i < count:
            row = first
        elif tips and i >= tip * count:
            row = tips
        return colours[row[(count - 2 - i) % count]]          # corners run the other way round

    return colour


def against_pistol(stations):
    to_hand = MIRROR_X @ hold_matrix(RIGHT_HAND_IN_VIEW).inverted()
    return [(to_hand @ Vector(point), width, height) for point, width, height in stations]


def skin(stations, corners, side):
    """Round a path of (point, half width, half height) with the same corners everywhere. side: where +1 across lies."""
    points, rings = [point for point, _, _ in stations], []
    for i, (point, width, height) in enumerate(stations):
        along = (points[min(i + 1, len(points) - 1)] - points[max(i - 1, 0)]).normalized()
        across = Vector(side)
        across = (across - along * across.dot(along)).normalized()
        out = across.cross(along)
        rings.append([point + across * (x * width) + out * (z * height) for x, z in reversed(corners)])
    return loft(rings, False)


def finger(first, middle, tip):
    """Three straight parts. The joint in the middle has two rings: with one, the skin would be pinched there."""
    along, on = (middle - first).normalized(), (tip - middle).normalized()
    end = Vector((0, on.z, -on.y))                                 # the last part bends a little further
    last = middle + on * 0.034
    return [(first - Vector((0, 0.012, 0.002)), 0.0112, 0.0118), (middle - along * 0.006, 0.0112, 0.0112), (middle + on * 0.006, 0.0108, 0.0110),
            (last, 0.0106, 0.0106), (last + on * 0.020 + end * 0.008, 0.0086, 0.0066)]


def gripping(across, length):
    knuckle, *_ = finger_points(across, length, 1.0)
    return [(knuckle + Vector((0, y * length, z)), width, height) for y, z, width, height in GRIPPING]


def finger_weights(stations, bone):
    """The knuckle goes half with the hand, the joint with both of its parts."""
    tips = bone + 'tips'
    return nearest(stations, ({'LeftHand': 0.5, bone: 0.5}, {bone: 0.8, tips: 0.2}, {bone: 0.2, tips: 0.8}, *[{tips: 1.0}] * (len(stations) - 3)))


def thumb_weights(stations):
    """Its ball stays with the hand."""
    return nearest(stations, ({'LeftHand': 1.0}, {'LeftHand': 0.7, 'LeftThumb0': 0.3}, *[{'LeftThumb0': 1.0}] * (len(stations) - 2)))


def nearest(stations, shares):
    return lambda point: shares[min(range(len(stations)), key=lambda i: (Vector(stations[i][0]) - point).length)]
