"""Where hands meet weapons. Weapon models keep these measures, and all clips of bodies and arms are made for them.

Weapon space, metres: origin in the grip, barrel along -Y, up +Z, the holder's left at +X.
- The right hand always holds the grip: a bar of about 3 cm, from z = +0.01 down to -0.09.
- Bolts, slides and charging handles are worked by the left hand, so their handles are on the left (+X). A sniper rifle's bolt is turned by the right one, from
  below, so that one sees the knob in it.
- The origin of the part `Magazine1` is the point `magazine`, where the left hand takes it. The game hangs the part on the
  socket `MagazineSocket` of the left hand while it is out of the weapon.
- Knives and tools stand upright in the fist: handle through the origin, blade along +Z, edge towards -Y.
"""
from dataclasses import dataclass, replace


@dataclass(frozen=True)
class Hold:
    """A closed hand: the middle of the fist, where the fingers point, where the back of the hand looks."""
    point: tuple
    fingers: tuple
    back: tuple


@dataclass(frozen=True)
class Grips:
    support: Hold = None           # the left hand while nothing happens
    magazine: tuple = None         # held point of Magazine1
    bolt: Hold = None              # the left hand on bolt, slide or charging handle
    travel: float = 0.0            # how far that moves back
    lift: tuple = (0, 0, 0)        # where the handle goes first, when the bolt is turned open by `OPEN_BOLT`
    port: Hold = None              # the left hand putting in a single round
    muzzle: float = 0.0            # length from the grip to the muzzle
    stock: float = 0.0             # length from the grip to the butt; 0 without one


RIGHT_HAND = Hold((0, 0.004, -0.035), (0.10, -0.97, -0.10), (-1, -0.08, -0.02))
RIGHT_HAND_IN_VIEW = Hold((0, 0.004, -0.038), (-0.14, -0.98, 0.14), (-0.98, 0.14, 0.05))     # of first-person arms: from behind, one sees thumb, knuckles and fingertips
ON_MAGAZINE = Hold((0, 0, 0), (-0.42, -0.62, 0.66), (0.62, 0.25, -0.62))          # against the point `magazine`


def under_barrel(y, z):
    return Hold((0, y, z), (-0.55, -0.80, 0.30), (0.45, -0.10, -1))


def on_left_handle(x, y, z):
    """Fingers hooked in front of a handle that sticks out to the left."""
    return Hold((x, y, z), (-0.85, -0.10, 0.45), (0.25, -0.93, 0.10))


def with_fingertips(point, fingers, back):
    """Thumb and fingertips on `point`: the hand stays beside the weapon. It has to be open; see `FINGERS` in `characters/handling.py`."""
    return Hold(tuple(p - 0.014 * f + 0.034 * b for p, f, b in zip(point, fingers, back)), fingers, back)


GRIPS = {
    'pistol': Grips(support=Hold((0.008, -0.030, -0.050), (-0.72, -0.66, 0.10), (0.60, -0.74, -0.20)), magazine=(0, 0.026, -0.112),
                    bolt=Hold((0.006, 0.018, 0.050), (-0.30, -0.62, 0.72), (0.90, -0.35, 0.08)), travel=0.030, muzzle=0.145),
    'submachine_gun': Grips(support=under_barrel(-0.235, 0.045), magazine=(0, -0.095, -0.125),
                            bolt=on_left_handle(0.045, -0.130, 0.075), travel=0.050, muzzle=0.36, stock=0.25),
    'rifle': Grips(support=under_barrel(-0.325, 0.052), magazine=(0, -0.100, -0.135),
                   bolt=on_left_handle(0.045, -0.080, 0.077), travel=0.055, muzzle=0.59, stock=0.28),
    'sniper_rifle': Grips(support=under_barrel(-0.315, 0.040), magazine=(0, -0.105, -0.075),
                          bolt=Hold((0.062, -0.021, 0.026), (0, -0.95, 0.30), (0.50, 0.10, -0.85)), travel=0.080, lift=(-0.004, 0, 0.047), muzzle=0.78, stock=0.30),
    'shotgun': Grips(support=under_barrel(-0.330, 0.036), bolt=on_left_handle(0.045, -0.085, 0.062), travel=0.060,
                     port=Hold((0, -0.115, -0.020), (-0.55, -0.62, 0.55), (0.45, 0.10, -0.90)), muzzle=0.64, stock=0.28),
    'knife': Grips(),
    # A case between two upright handles; its body lies between x = 0.03 and 0.29.
    'bomb': Grips(support=Hold((0.32, 0.004, -0.035), (-0.10, -0.97, -0.10), (1, -0.08, -0.02)),
                  port=Hold((0.155, 0.055, 0.070), (-0.75, -0.62, -0.25), (-0.15, -0.20, 0.97))),
    'defuse_kit': Grips(),
}

OPEN_BOLT = 50                     # degrees

# For first-person arms. Handles are taken with the fingertips, so that one sees what they do.
PINCH = (-0.60, -0.20, 0.66), (0.72, 0.50, 0.47)         # the hand goes on where the forearm points

FROM_BELOW = (-0.35, -0.55, 0.75), (0.85, -0.20, 0.45)    # a slide stays in sight above the hand that pulls it

# The left hand carries a barrel from below and from the side. Its player looks along it, and sees the thumb lie against the near side, and the inside of the wrist.
BELOW_BARREL = (-0.62, -0.75, 0.10), (0.25, 0, -0.95)
IN_PALM = {'submachine_gun': (0, -0.205, 0.030), 'rifle': (0, -0.270, 0.038), 'sniper_rifle': (0, -0.285, 0.030), 'shotgun': (0, -0.300, 0.036)}

IN_VIEW = {
    **GRIPS,
    **{family: replace(GRIPS[family], support=Hold(point, *BELOW_BARREL), bolt=with_fingertips(GRIPS[family].bolt.point, *PINCH)) for family, point in IN_PALM.items()},
    # The right hand reaches over the stock and closes round the knob, its back to the player.
    'sniper_rifle': replace(GRIPS['sniper_rifle'], support=Hold(IN_PALM['sniper_rifle'], *BELOW_BARREL), bolt=Hold((0.060, -0.022, 0.036), (0.35, -0.80, 0.50), (0.85, 0.50, 0.15))),
    'pistol': replace(GRIPS['pistol'], support=Hold((0.022, -0.030, -0.045), (-0.70, -0.35, 0.55), (0.50, 0.50, 0.70)),
                      bolt=with_fingertips((0.016, 0.012, 0.036), *FROM_BELOW)),
}

FAMILIES = {
    'G22': 'pistol', 'P350': 'pistol', 'Deagle': 'pistol', 'UMP45': 'submachine_gun', 'P90': 'submachine_gun',
    'AKR': 'rifle', 'AKR12': 'rifle', 'M4': 'rifle', 'M16': 'rifle', 'FAMAS': 'rifle',
    'AWM': 'sniper_rifle', 'M40': 'sniper_rifle', 'SM1014': 'shotgun',
    'Knife': 'knife', 'KnifeKarambit': 'knife', 'Bomb': 'bomb', 'DefuseKit': 'defuse_kit',
}
