"""What hands do right before the eye, where that differs from what others see of them: reloads, new weapons and single shots.

The timelines are those of `characters/handling.py`, with the same sounds at the same times. Only the ways differ: the gun is held upright and farther off
while it is loaded, where its player sees both hands and the magazine. Offsets are from the weapon's place in the view.
"""
from dataclasses import replace

from characters.handling import ACTIONS, HELD, RIGHT_SIDE, bumped, inspection, recoil

WELL_IN_SIGHT = (0.030, 0.010, 0.078, -5, 0, 4)        # its magazine above the lower edge
BELOW, SHOWN = (0.020, 0.050, -0.185, 8, 60, -12), (0.020, 0.030, 0.030, -5, -16, 8)
BOLT_IN_SIGHT = (0.010, 0.010, 0.020, -4, 0, 5)
UPRIGHT = (0.020, 0.030, 0.045, -32, 6, -8)            # its whole length before the sky
KNOB_IN_SIGHT = (0.020, 0.040, 0.038, -1, 4, 4)           # of a bolt that the right hand works
LAST_ONE_SEEN = 0.1             # seconds: `exchange` in assets/data/player/arms.json
PISTOL_WELL, PISTOL_SLIDE = (0.000, -0.060, 0.066, -26, -38, 8), (0.000, 0.060, -0.010, -6, 10, 14)


def moved(place, by):
    return tuple(a + b for a, b in zip(place, by))


def magazine_change(family, well, bolt):
    """While the hand fetches a new magazine, the player looks into the well, and then sees what it brings. What goes home jolts the whole gun."""
    known = ACTIONS[family]['reload']
    look = moved(well, (0.010, 0.010, -0.006, -3, -7, -4))
    pulled, released = moved(bolt, (0, 0.018, -0.006, -3, -5, 3)), moved(bolt, (0, -0.012, 0.006, 2, 2, 0))
    return replace(
        known, left=[(time, 'magazine shown' if place == 'beside magazine' else place) for time, place in known.left],
        weapon=[(0, HELD), (0.08, well), (0.12, well), (0.145, bumped(well, -0.016)), (0.20, well), (0.28, look), (0.40, look), (0.47, well),
                (0.54, bumped(well, 0.024)), (0.585, well), (0.67, bolt), (0.70, bolt), (0.77, pulled), (0.81, released), (0.96, HELD)])


def pump(start, before='support'):
    """The left hand pulls the fore-end back and pushes it home, and the bolt goes with it. before: where that hand comes from."""
    begins, back, forward, home = (start + step for step in (0, 0.17, 0.21, 0.38))
    return {'left': [(0, before), (begins, 'support'), (back, 'support back'), (forward, 'support back'), (home, 'support')],
            'bolt': [[begins, 0], [back, 1], [forward, 1], [home, 0]], 'events': {'GunLock1': begins + 0.02, 'GunLock2': forward + 0.10}}


def shells():
    known = ACTIONS['shotgun']
    at_port = [(0, WELL_IN_SIGHT)]
    return {
        'reload': replace(known['reload'], weapon=[(0, HELD), (1, WELL_IN_SIGHT)]),
        'action': replace(known['action'], weapon=at_port + [(0.62, WELL_IN_SIGHT), (0.70, bumped(WELL_IN_SIGHT, 0.014)), (0.82, WELL_IN_SIGHT)],
                          left=[(0, 'belt'), (0.10, 'belt'), (0.42, 'below port'), (0.68, 'port'), (0.76, 'port'), (1, 'belt')]),
        'finish': replace(known['finish'], weapon=at_port + [(0.30, BOLT_IN_SIGHT), (0.72, BOLT_IN_SIGHT), (0.78, bumped(BOLT_IN_SIGHT, 0.010)), (1, HELD)],
                          **pump(0.40, 'belt')),
    }


def pumped(kick):
    """On its way home, the gun gives way to the hand that works it."""
    return replace(kick, weapon=[*kick.weapon[:2], (0.34, (0, 0.030, 0.010, -5, 2, 0)), (0.54, (0, 0.034, -0.006, 3, 6, 2)), (0.76, (0, -0.010, 0.004, -1, -1, 0)), (1, HELD)],
                   **pump(0.36))


def bolt_action():
    """Up, back, forward, down: the gun gives way to each."""
    tipped = KNOB_IN_SIGHT
    up, back, home = (moved(tipped, by) for by in ((0, 0, 0.004, 0, -5, 0), (0, 0.016, -0.004, -4, -5, 2), (0, -0.012, 0.002, 1, -4, 0)))
    return replace(ACTIONS['sniper_rifle']['action'], weapon=[
        (0, HELD), (0.17, tipped), (0.22, tipped), (0.33, up), (0.48, back), (0.53, back), (0.67, home), (0.79, bumped(tipped, -0.006)), (1, HELD)])


def drawn(family, below, shown):
    """Others see a weapon come from the belt or the back. Its owner has just seen the last one go down, so this one comes up from below the picture: fast,
    muzzle first, turned to show itself, and with weight. It is on its way when the last one is gone: with an enemy in view, nobody wants empty hands. Both
    hands that hold it come up with it: while the left one was busy below, the gun floated there. Everything is still when the gun may fire."""
    known = ACTIONS[family]['take']
    sets_out, is_up = ((LAST_ONE_SEEN + by) / known.seconds for by in (-0.060, 0.120))
    return replace(known, left=[(0, 'support')], weapon=[
        (sets_out, below), (is_up, moved(shown, (0, 0, 0.012, -4, -4, 0))), (0.52, shown), (0.575, bumped(shown, 0.020)), (0.66, shown), (0.88, (0, 0.006, -0.008, 2, 3, 0)), (1, HELD)])


def later(family):
    """What is held in a fist comes up in the way that others see."""
    known = ACTIONS[family]['take']
    (_, below), *rest = known.weapon
    return replace(known, weapon=[(LAST_ONE_SEEN / known.seconds, below), *rest])


def long_gun(family, bolt=BOLT_IN_SIGHT):
    return {'take': drawn(family, BELOW, SHOWN), 'inspect': inspection(3.4, UPRIGHT, RIGHT_SIDE), 'reload': magazine_change(family, WELL_IN_SIGHT, bolt)}


SEEN = {
    'pistol': {'take': drawn('pistol', (0.000, 0.030, -0.180, -6, -30, 0), (0.020, 0.010, 0.012, -12, -24, 8)), 'fire': recoil(0.24, 0.052, 0.020, 23, 7),
               'reload': magazine_change('pistol', PISTOL_WELL, PISTOL_SLIDE)},
    'submachine_gun': long_gun('submachine_gun'),
    'rifle': long_gun('rifle'),
    'sniper_rifle': {**long_gun('sniper_rifle', bolt=KNOB_IN_SIGHT), 'fire': recoil(0.60, 0.120, 0.030, 12, 5), 'action': bolt_action()},
    'shotgun': {**long_gun('shotgun'), 'fire': pumped(recoil(0.46, 0.105, 0.022, 10, 5)), **shells()},
    **{family: {'take': later(family)} for family in ('knife', 'bomb', 'defuse_kit')},
}
