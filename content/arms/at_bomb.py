"""What players see of their hands at a bomb that stands on the ground: planting it, they type its code, and defusing it, they cut wire after wire.

The game keeps the bomb before their eyes, turned to them and always of the same size. So the hands work on one that stands here.
"""
from kit import *
from kit.clips import between
from kit.hand import hand_on
from kit.rig import frame
from weapons.bomb import MIDDLE, WIRES, WIRE_TOP, key_place

DISTANCE = 0.725                # metres from the eye to the bomb's middle: `SeenFrom` of the game, as the arms' camera sees it
SEEN_FROM_ABOVE = 48            # degrees
BOMB_CENTRE = Vector((MIDDLE, 0, 0))

# The back of the left hand lies over the handle, so that one sees at once what it does.
ON_HANDLE = (0.322, -0.004, 0.000), (-0.35, -0.90, -0.25), (0.30, -0.15, 0.94)
ON_RIGHT_HANDLE = (-0.002, -0.004, 0.000), (0.35, -0.90, -0.25), (-0.30, -0.15, 0.94)

# Directions are to the player's right, up and towards them.
JAWS, FLAT_SIDE = (-0.86, 0.40, -0.30), (0.20, -0.10, 1)           # of the cutters
BITE = 0.166                    # from their grip to the place between the jaws
FINGER, BACK_OF_HAND = (-0.55, 0.35, -0.76), (0.25, 0.80, 0.45)
FINGERTIP = Vector((-0.031, 0.190, -0.018))                         # of the right hand, while its forefinger points

# Time, wire, metres from it, and how far the cutters are turned about it.
CUTS = [(0.00, 0, 0.050, -8), (0.10, 0, 0.004, 0), (0.20, 0, 0.000, 2), (0.23, 0, -0.004, 9), (0.28, 0, 0.012, 2),
        (0.36, 1, 0.045, -8), (0.44, 1, 0.004, 0), (0.53, 1, 0.000, 2), (0.56, 1, -0.004, 9), (0.61, 1, 0.012, 2),
        (0.69, 2, 0.045, -8), (0.77, 2, 0.004, 0), (0.90, 2, 0.000, 2), (0.93, 2, -0.004, 9), (0.97, 2, 0.020, 2), (1.00, 0, 0.050, -8)]
CUTTING_SECONDS = 4.0

CODE = (0, 1), (2, 2), (1, 0), (2, 3)                               # row and column of the keys; the last one is not like the others
PRESSES = 0.30, 0.50, 0.70, 0.90
STANDS, LETS_GO = 0.13, 0.15


def to_arms(way):
    right, up, nearer = way
    return Vector((-right, nearer, up))


def bomb_before(eye):
    return Matrix.Translation(eye + Vector((0, -DISTANCE, 0))) @ turn(-SEEN_FROM_ABOVE, 'X') @ Matrix.Translation(-BOMB_CENTRE)


def cutters(bomb, t):
    """Their matrix: +Z along the jaws, +X out of their flat side."""
    wire = between([(time, Vector((MIDDLE + WIRES[number], -0.020, WIRE_TOP - 0.012))) for time, number, _, _ in CUTS], t)
    away = between([(time, away) for time, _, away, _ in CUTS], t)
    turned = between([(time, degrees) for time, _, _, degrees in CUTS], t)
    z = to_arms(JAWS).normalized()
    x = to_arms(FLAT_SIDE)
    x = (x - z * x.dot(z)).normalized()
    placed = Matrix((x, z.cross(x), z)).transposed().to_4x4() @ turn(turned, 'X')
    placed.translation = bomb @ wire - placed.to_3x3() @ Vector((0, 0, BITE + away))
    return placed


def typing(bomb, t, grip):
    """The right hand. It lets go of the handle by which it carried the bomb, `grip`, and its forefinger comes down on each key."""
    places = [(0, grip), (STANDS, bomb @ hand_on(*ON_RIGHT_HANDLE)), (LETS_GO, bomb @ hand_on(*ON_RIGHT_HANDLE))]
    for (row, column), time in zip(CODE, PRESSES):
        x, y, z = key_place(row, column)
        places += [(time + when, pointing_at(bomb @ Vector((x, y, z + height)))) for when, height in ((-0.06, 0.030), (-0.008, 0.001), (0.012, 0.001), (0.06, 0.030))]
    return between(places, t)


def pointing_at(place):
    hand = frame(to_arms(FINGER), to_arms(BACK_OF_HAND))
    hand.translation = place - hand.to_3x3() @ FINGERTIP
    return hand
