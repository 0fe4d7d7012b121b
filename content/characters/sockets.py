"""Hands on weapons: matrices from the shared table of grips, and the sockets that hold weapon and magazine."""
from kit import *
from kit.hand import hand_on
from kit.rig import make_socket
from weapons.grips import ON_MAGAZINE, RIGHT_HAND


def hold_matrix(hold, at=(0, 0, 0)):
    """Hand bone against the weapon; `at` moves the hold."""
    return hand_on(Vector(hold.point) + Vector(at), hold.fingers, hold.back)


RIGHT_ON_WEAPON = hold_matrix(RIGHT_HAND)
LEFT_ON_MAGAZINE = hold_matrix(ON_MAGAZINE)


def add_sockets(armature, right=RIGHT_ON_WEAPON):
    """`WeaponSocket` carries the weapon, `MagazineSocket` the part Magazine1 while the left hand has it."""
    return [make_socket('WeaponSocket', armature, 'RightHand', right.inverted()),
            make_socket('MagazineSocket', armature, 'LeftHand', LEFT_ON_MAGAZINE.inverted())]
