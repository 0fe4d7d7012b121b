"""A gloved hand, closed round a grip. Hand space: origin in the wrist, +Y to the fingers, +Z the back of the hand.

The left hand has its thumb on +X; mirror it for the right.
"""
import math

from mathutils import Vector

from kit.geo import Geo
from kit.rig import frame
from kit.shapes import box, loft, ring, tube

FIST_CENTRE = Vector((0, 0.092, -0.032))          # what the closed fingers surround
FINGERS = ((0.031, 0.95), (0.0105, 1.05), (-0.0105, 1.0), (-0.031, 0.85))      # place across the palm, relative length
FINGER_JOINTS = ((0.040, 62), (0.030, 88), (0.024, 55))                         # length in metres, bend in degrees


def hand_on(point, along, back):
    """Matrix of a hand that holds `point`: fingers point along `along`, the back of the hand looks to `back`."""
    result = frame(along, back)
    result.translation = Vector(point) - result.to_3x3() @ FIST_CENTRE
    return result


def hand(glove, pad, cuff, sides=4):
    """Returns (Geo, numbers of the thumb's vertices). `sides` is the roundness of the fingers."""
    geo = Geo()
    geo.add(palm(), glove, flip=True)
    geo.add(box(0.062, 0.036, 0.010, centre=(0, 0.062, 0.0185)), pad)
    for across, length in FINGERS:
        geo.add(tube(finger_joints(across, length), up=(1, 0, 0), count=sides), glove)
    first = len(geo.vertices)
    geo.add(thumb(sides), glove)
    thumb_vertices = set(range(first, len(geo.vertices)))
    rows = ((-0.03, 0.039, 0.034), (0.002, 0.036, 0.030))
    geo.add(loft([ring((0, y, 0), (1, 0, 0), (0, 0, -1), a, b, 2.4, 8, 0.5) for y, a, b in rows]), cuff)
    return geo, thumb_vertices


def palm():
    return loft([ring((0, y, z), (1, 0, 0), (0, 0, 1), a, b, squareness, 8, 0.5) for y, z, a, b, squareness in
                 ((0.0, 0, 0.027, 0.021, 2.6), (0.035, -0.002, 0.040, 0.021, 3),
                  (0.078, 0, 0.043, 0.017, 3.4), (0.096, -0.003, 0.038, 0.012, 3))])


def finger_joints(across, length, curl=1.0):
    """Thick enough for neighbours to touch: with gaps between them, a fist looked like a bunch of sticks."""
    point, angle = Vector((across, 0.086, 0.002)), 0.0
    joints = [(point, 0.0136, 0.0150)]
    for i, (bone, bend) in enumerate(FINGER_JOINTS):
        angle += math.radians(bend) * curl
        point = point + Vector((0, math.cos(angle), -math.sin(angle))) * bone * length
        joints.append((point, 0.0130 - 0.0012 * i, 0.0148 - 0.0004 * i))
    return joints


def thumb(sides):
    """Wraps under, opposite the fingers."""
    return tube([((0.026, 0.022, -0.006), 0.0150, 0.0140), ((0.048, 0.050, -0.018), 0.0135, 0.0125),
                 ((0.046, 0.080, -0.036), 0.0120, 0.0110), ((0.032, 0.100, -0.046), 0.0090, 0.0085)], up=(0, 0, 1), count=sides)
