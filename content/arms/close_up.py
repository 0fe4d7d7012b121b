"""What hands do right before the eye, where that differs from what others see of them: new rounds and kicks.

The timelines are those of `characters/handling.py`, with the same sounds at the same times. Only the ways differ: from the belt a hand comes into
the picture at once, and the gun turns until its player sees where the magazine goes. Offsets are from the weapon's place in the view.
"""
from dataclasses import replace

from characters.handling import ACTIONS, HELD, bumped, recoil

WELL_IN_SIGHT = (0.045, 0.020, 0.068, -6, -42, 5)           # beside the crosshair, its underside to the left hand
BOLT_IN_SIGHT = (0.030, 0.020, 0.000, 0, 4, 8)              # low, since the arm that reaches over there comes up high
PISTOL_WELL, PISTOL_SLIDE = (0.060, 0.040, 0.085, -10, -52, 12), (0.030, 0.030, 0.010, -6, -12, 6)


def magazine_change(family, well, bolt):
    """A tug, the old one falls, and while the hand fetches the new one the player looks into the well."""
    look = tuple(a + b for a, b in zip(well, (0.010, 0.010, -0.004, -4, -6, -4)))
    known = ACTIONS[family]['reload']
    return replace(
        known,
        weapon=[(0, HELD), (0.10, well), (0.14, well), (0.165, bumped(well, -0.012)), (0.22, well), (0.32, look), (0.45, look), (0.56, well),
                (0.615, bumped(well, 0.018)), (0.65, well), (0.75, bolt), (0.80, bolt), (0.85, bumped(bolt, 0.006)), (0.885, bolt), (1, HELD)],
        left=[(0, 'support'), (0.10, 'magazine'), (0.14, 'magazine'), (0.20, 'below magazine'), (0.27, 'belt'), (0.36, 'belt'), (0.45, 'beside magazine'),
              (0.52, 'below magazine'), (0.61, 'magazine'), (0.65, 'magazine'), *(key for key in known.left if key[0] > 0.70)],
        events={**known.events, 'MagazineAttachHand': 0.37}, magazine=[[0.14, 0.20], [0.37, 0.61]], away=[[0.20, 0.37]])


def shells():
    known = ACTIONS['shotgun']
    at_port = [(0, WELL_IN_SIGHT)]
    return {
        'reload': replace(known['reload'], weapon=[(0, HELD), (1, WELL_IN_SIGHT)]),
        'action': replace(known['action'], weapon=at_port + [(0.62, WELL_IN_SIGHT), (0.70, bumped(WELL_IN_SIGHT, 0.014)), (0.82, WELL_IN_SIGHT)],
                          left=[(0, 'belt'), (0.10, 'belt'), (0.42, 'below port'), (0.68, 'port'), (0.76, 'port'), (1, 'belt')]),
        'finish': replace(known['finish'], weapon=at_port + [(0.30, BOLT_IN_SIGHT), (0.60, BOLT_IN_SIGHT), (0.66, bumped(BOLT_IN_SIGHT, 0.010)), (1, HELD)]),
    }


def bolt_action():
    known = ACTIONS['sniper_rifle']['action']
    return replace(known, weapon=[(0, HELD), (0.17, BOLT_IN_SIGHT), (0.72, BOLT_IN_SIGHT), (0.79, bumped(BOLT_IN_SIGHT, 0.008)), (1, HELD)])


def drawn(family, below=(0.000, 0.020, -0.065, 10, -26, -9), turned=(0.020, 0.012, -0.004, -2, -12, 5)):
    """Others see a weapon come from the belt or the back. Its owner has it in both hands at once, since a new one often comes in the middle of a
    fight: it comes up with its side to them and drops into place."""
    return replace(ACTIONS[family]['take'], weapon=[(0, below), (0.28, turned), (0.42, turned), (0.74, (0, -0.004, -0.005, 2, 3, 0)), (1, HELD)], left=[(0, 'support')])


def nearer(family):
    """What is held in a fist has a short way, too."""
    known = ACTIONS[family]['take']
    (start, below), *rest = known.weapon
    return replace(known, weapon=[(start, tuple(0.28 * offset for offset in below)), *rest])


def long_gun(family, kick):
    return {'take': drawn(family), 'fire': kick, 'reload': magazine_change(family, WELL_IN_SIGHT, BOLT_IN_SIGHT)}


SEEN = {
    'pistol': {'take': drawn('pistol', (0.000, 0.030, -0.045, 16, -10, 0), (0.020, 0.020, -0.006, -5, -10, 5)), 'fire': recoil(0.26, 0.045, 0.016, 13, 4),
               'reload': magazine_change('pistol', PISTOL_WELL, PISTOL_SLIDE)},
    'submachine_gun': long_gun('submachine_gun', recoil(0.18, 0.042, 0.010, 4.6, 4)),
    'rifle': long_gun('rifle', recoil(0.24, 0.064, 0.014, 6.5, 5)),
    'sniper_rifle': {**long_gun('sniper_rifle', recoil(0.60, 0.120, 0.030, 12, 5)), 'action': bolt_action()},
    'shotgun': {'take': drawn('shotgun'), 'fire': recoil(0.50, 0.105, 0.026, 11, 5), **shells()},
    **{family: {'take': nearer(family)} for family in ('knife', 'bomb', 'defuse_kit')},
}
