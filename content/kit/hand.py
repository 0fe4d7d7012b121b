"""A gloved hand, closed round a grip. Hand space: origin in the wrist, +Y to the fingers, +Z the back of the hand.

The left hand has its thumb on +X; mirror it for the right.
"""
import math

from mathutils import Matrix, Vector

from kit.geo import Geo
from kit.rig import TRIGGER_CURL, frame
from kit.shapes import box, loft, ring, tube

FIST_CENTRE = Vector((0, 0.092, -0.032))          # what the closed fingers surround
FINGERS = ((0.031, 0.95), (0.0105, 1.05), (-0.0105, 1.0), (-0.031, 0.85))      # place across the palm, relative length
FINGER_JOINTS = ((0.040, 62), (0.030, 88), (0.024, 55))                         # length in metres, bend in degrees


def hand_on(point, along, back):
    """Matrix of a hand that holds `point`: fingers point along `along`, the back of the hand looks to `back`."""
    result = frame(along, back)
    result.translation = Vector(point) - result.to_3x3() @ FIST_CENTRE
    return result


def hand(glove, pad=None, cuff=None, sides=6, pads_on_fingers=False, trigger_finger=False, simple=False):
    """Returns (Geo, numbers of the thumb's vertices). `sides` is the roundness of the fingers; simple leaves edges sharp.

    Fingers have their weights already, for arms whose hands open.
    """
    geo = Geo()
    geo.add(palm(), glove, flip=True)
    if pad:
        geo.add(box(0.062, 0.036, 0.010, 0 if simple else 0.004, centre=(0, 0.062, 0.0185)), pad)
    for i, (across, length) in enumerate(FINGERS):
        joints = finger_joints(across, length, TRIGGER_CURL if trigger_finger and i == 0 else 1.0)
        bone = 'LeftTrigger' if trigger_finger and i == 0 else 'LeftFinger'
        geo.add(tube(joints, up=(1, 0, 0), count=sides), glove, finger_weights(joints, bone))
        if pad and pads_on_fingers:
            geo.add(box(0.017, 0.026, 0.008, 0.003, centre=(0, 0, 0.0095)), pad, bone, on_finger(joints))
    first = len(geo.vertices)
    geo.add(thumb(sides), glove)
    thumb_vertices = set(range(first, len(geo.vertices)))
    if cuff:
        rows = ((-0.03, 0.039, 0.034), (0.002, 0.036, 0.030)) if simple else (
            (-0.035, 0.0365, 0.0350), (-0.03, 0.0385, 0.0365), (0.002, 0.034, 0.029), (0.008, 0.029, 0.025))
        geo.add(loft([ring((0, y, 0), (1, 0, 0), (0, 0, -1), a, b, 2.4, 8, 0.5) for y, a, b in rows]), cuff)
    return geo, thumb_vertices


def palm():
    return loft([ring((0, y, z), (1, 0, 0), (0, 0, 1), a, b, squareness, 8, 0.5) for y, z, a, b, squareness in
                 ((0.0, 0, 0.027, 0.021, 2.6), (0.035, -0.002, 0.040, 0.021, 3),
                  (0.078, 0, 0.043, 0.017, 3.4), (0.096, -0.003, 0.038, 0.012, 3))])


def finger_joints(across, length, curl):
    point, angle = Vector((across, 0.086, 0.002)), 0.0
    joints = [(point, 0.0112, 0.0112)]
    for i, (bone, bend) in enumerate(FINGER_JOINTS):
        angle += math.radians(bend) * curl
        point = point + Vector((0, math.cos(angle), -math.sin(angle))) * bone * length
        joints.append((point, 0.0108 - 0.0012 * i, 0.0108 - 0.0012 * i))
    return joints


def finger_weights(joints, bone):
    """Each joint goes half with the bone before it and half with the one behind."""
    tips = bone + 'tips'
    shares = ({'LeftHand': 0.5, bone: 0.5}, {bone: 0.5, tips: 0.5}, {tips: 1.0}, {tips: 1.0})
    return lambda point: shares[min(range(len(joints)), key=lambda i: (joints[i][0] - point).length)]


def on_finger(joints):
    """Middle of a finger's first bone, +Y along it."""
    along = joints[1][0] - joints[0][0]
    turned = Vector((0, 1, 0)).rotation_difference(along).to_matrix().to_4x4()
    return Matrix.Translation(joints[0][0].lerp(joints[1][0], 0.5)) @ turned


def thumb(sides):
    """Wraps under, opposite the fingers."""
    return tube([((0.026, 0.022, -0.006), 0.0150, 0.0140), ((0.048, 0.050, -0.018), 0.0135, 0.0125),
                 ((0.046, 0.080, -0.036), 0.0120, 0.0110), ((0.032, 0.100, -0.046), 0.0090, 0.0085)], up=(0, 0, 1), count=sides)
