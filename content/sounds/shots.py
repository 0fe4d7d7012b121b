"""Shots: a crack, a push of air, the gun's own works, and what the houses throw back."""
from dataclasses import dataclass

from synth import METAL, RATE, band, click, decay, drive, high_pass, low_pass, mix, noise, room, struck, tone, trim


@dataclass
class Gun:
    body: float          # pitch to which the push of air falls
    crack: float         # loudness of the sharp part
    length: float        # seconds in which the blast halves
    brightness: float    # hertz up to which the blast reaches
    works: float         # pitch of the moving metal
    works_after: float   # seconds until it is heard
    tail: float          # loudness of what comes back
    barrels: int = 1     # blasts right after each other give a rougher one


GUNS = {
    'G22': Gun(150, 0.75, 0.011, 7500, 2300, 0.030, 0.20),
    'P350': Gun(125, 0.80, 0.013, 6800, 1900, 0.034, 0.24),
    'Deagle': Gun(78, 1.00, 0.026, 6200, 1300, 0.045, 0.42),
    'UMP45': Gun(112, 0.55, 0.014, 4300, 1500, 0.026, 0.20),
    'P90': Gun(170, 0.80, 0.009, 8200, 2700, 0.020, 0.18),
    'AKR': Gun(76, 0.95, 0.021, 5600, 1150, 0.036, 0.36),
    'AKR12': Gun(90, 0.95, 0.018, 6300, 1450, 0.033, 0.33),
    'M4': Gun(104, 1.00, 0.016, 7600, 1800, 0.030, 0.31),
    'M16': Gun(97, 1.05, 0.018, 8000, 1700, 0.036, 0.36),
    'FAMAS': Gun(118, 1.00, 0.014, 8600, 2100, 0.024, 0.29),
    'AWM': Gun(44, 1.20, 0.046, 5200, 900, 0.090, 0.75),
    'M40': Gun(54, 1.15, 0.037, 6200, 1100, 0.080, 0.62),
    'SM1014': Gun(58, 0.85, 0.032, 4400, 1000, 0.060, 0.46, barrels=3),
}


def blast(gun, rng):
    sound = mix(*[(rng.uniform(0, 0.004) if i else 0, noise(0.5, rng) * decay(0.5, gun.length)) for i in range(gun.barrels)])
    # The hiss dies before the rumble does.
    bright = low_pass(sound, gun.brightness) * decay(len(sound) / RATE, gun.length * 0.8)
    dull = low_pass(sound, gun.brightness * 0.2)
    push = tone(0.5, gun.body * 4.5, gun.body, 0.012) * decay(0.5, gun.length * 1.7)
    crack = high_pass(noise(0.02, rng), 2500) * decay(0.02, 0.0012)
    pressed = drive(mix((0, bright), (0, dull, 1.4), (0, push, 1.1), (0, crack, gun.crack)), 2.4)
    # Pressing the peaks together has drawn the blast out; its first moment must stay far above the rest.
    return high_pass(pressed, 38) * (0.25 + 0.75 * decay(len(pressed) / RATE, 0.012 + gun.length * 0.5, attack=0.0001))


def works(gun, rng):
    """The bolt goes back and comes again."""
    back = struck(0.12, gun.works, METAL, 0.010, rng)
    forth = struck(0.12, gun.works * 1.22, METAL, 0.008, rng)
    return mix((0, back, 0.5), (0, click(rng, gun.works * 1.5), 0.8), (0.032, forth, 0.7), (0.032, click(rng, gun.works * 2), 0.7))


def shot(gun, rng):
    """As the shooter hears it."""
    dry = mix((0, blast(gun, rng)), (gun.works_after, works(gun, rng), 0.12))
    return trim(room(dry, 0.9 + gun.tail, gun.tail * 0.5, rng, 3800, echoes=[(0.11, gun.tail * 0.12), (0.19, gun.tail * 0.08)]), 0.003, 0.08)


def far_shot(gun, rng):
    """From the other end of the level: no works, fewer highs, more of what comes back."""
    dry = low_pass(blast(gun, rng), gun.brightness * 0.35)
    dull = room(dry, 1.3 + gun.tail, 0.35 + gun.tail * 0.4, rng, 2200, echoes=[(0.08, 0.3), (0.17, 0.18), (0.29, 0.1)])
    return trim(band(dull, 60, 6000, order=1), 0.004, 0.1)


def shell(rng):
    """An empty case falls on stone and hops."""
    pitch = rng.uniform(3600, 4600)
    hops = [(0, 1), (0.09 + rng.uniform(0, 0.03), 0.55), (0.15 + rng.uniform(0, 0.03), 0.3), (0.19 + rng.uniform(0, 0.02), 0.16)]
    return trim(mix(*[(at, struck(0.14, pitch * rng.uniform(0.97, 1.03), METAL, 0.016, rng), loud) for at, loud in hops]))


def make(clips):
    for name, gun in GUNS.items():
        clips.add(f'weapons/{name}/shot', shot, gun, variants=3, loudness=-11 if gun.tail > 0.5 else -13)
        clips.add(f'weapons/{name}/far', far_shot, gun, variants=2, loudness=-17 if gun.tail > 0.5 else -19)
    clips.add('weapons/shell', shell, variants=4, loudness=-26)
