"""What hands do right before the eye, where that differs from what others see of them: reloads, new weapons and single shots.

The timelines are those of `characters/handling.py`, with the same sounds at the same times. Only the ways differ: the gun is held upright and farther off
while it is loaded, where its player sees both hands and the magazine. Offsets are from the weapon's place in the view.
"""
from dataclasses import replace

from characters.handling import ACTIONS, HELD, bumped, recoil

WELL_IN_SIGHT = (0.030, -0.100, 0.085, -23, -22, 12)        # upright and farther off: slim, with its magazine above the lower edge
BOLT_IN_SIGHT = (0.020, 0.000, 0.015, -8, -12, 8)
PISTOL_WELL, PISTOL_SLIDE = (0.030, 0.030, 0.070, -28, -40, 8), (0.000, 0.060, -0.010, -6, 10, 14)


def moved(place, by):
    return tuple(a + b for a, b in zip(place, by))


def magazine_change(family, well, bolt):
    """While the hand fetches a new magazine, the player looks into the well. What goes home jolts the whole gun."""
    look = moved(well, (0.010, 0.010, -0.006, -3, -7, -4))
    pulled, released = moved(bolt, (0, 0.018, -0.006, -3, -5, 3)), moved(bolt, (0, -0.012, 0.006, 2, 2, 0))
    return replace(
        ACTIONS[family]['reload'],
        weapon=[(0, HELD), (0.08, well), (0.12, well), (0.145, bumped(well, -0.016)), (0.20, well), (0.28, look), (0.40, look), (0.47, well),
                (0.54, bumped(well, 0.024)), (0.585, well), (0.67, bolt), (0.70, bolt), (0.77, pulled), (0.81, released), (0.96, HELD)])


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


def long_gun(family):
    return {'take': drawn(family), 'reload': magazine_change(family, WELL_IN_SIGHT, BOLT_IN_SIGHT)}


SEEN = {
    'pistol': {'take': drawn('pistol', (0.000, 0.030, -0.045, 16, -10, 0), (0.020, 0.020, -0.006, -5, -10, 5)), 'fire': recoil(0.26, 0.045, 0.016, 13, 4),
               'reload': magazine_change('pistol', PISTOL_WELL, PISTOL_SLIDE)},
    'submachine_gun': long_gun('submachine_gun'),
    'rifle': long_gun('rifle'),
    'sniper_rifle': {**long_gun('sniper_rifle'), 'fire': recoil(0.60, 0.120, 0.030, 12, 5), 'action': bolt_action()},
    'shotgun': {'take': drawn('shotgun'), 'fire': recoil(0.50, 0.105, 0.026, 11, 5), **shells()},
    **{family: {'take': nearer(family)} for family in ('knife', 'bomb', 'defuse_kit')},
}
