"""Feet on different ground: heel, then sole, and whatever lies there."""
import numpy as np

from impacts import slap
from synth import METAL, WOOD, band, click, decay, high_pass, low_pass, mix, noise, struck, swell, tone, trim


def stone(rng, weight):
    heel = mix((0, low_pass(noise(0.1, rng), 1500) * decay(0.1, 0.009 * weight)), (0, tone(0.1, 170, 85, 0.01) * decay(0.1, 0.012 * weight), 0.9), (0, click(rng, 3000), 0.45))
    sole = band(noise(0.12, rng), 900, 5200, order=1) * swell(0.12, 0.03, 0.08)
    return mix((0, heel), (0.035, sole, 0.22))


def earth(rng, weight):
    """Snow and soil give way in many little breaks."""
    crumbs = np.zeros(int(48000 * 0.22))
    for at in rng.integers(0, len(crumbs) - 400, 90):
        crumbs[at:at + 400] += rng.uniform(-1, 1, 400) * np.exp(-np.arange(400) / rng.uniform(20, 90)) * rng.uniform(0.2, 1)
    crush = band(crumbs, 400, 4200, order=1) * swell(0.22, 0.05, 0.13)
    return mix((0, crush), (0, tone(0.16, 110, 58, 0.015) * decay(0.16, 0.022 * weight), 0.9))


def wood(rng, weight):
    board = struck(0.3, rng.uniform(150, 185), WOOD, 0.028 * weight, rng, 0.04)
    return mix((0, board, 0.9), (0, low_pass(noise(0.08, rng), 2200) * decay(0.08, 0.006), 0.8), (0.04, struck(0.2, 310, WOOD, 0.012, rng, 0.05), 0.3))


def metal(rng, weight):
    plate = struck(0.5, rng.uniform(290, 350), METAL, 0.05 * weight, rng, 0.05)
    return mix((0, plate, 0.55), (0, click(rng, 2600), 0.9), (0, low_pass(noise(0.08, rng), 900) * decay(0.08, 0.010), 0.9), (0.045, high_pass(plate, 1500), 0.2))


GROUNDS = {'stone': stone, 'earth': earth, 'wood': wood, 'metal': metal}


def gear(rng):
    """Straps and pouches of whoever walks."""
    return band(noise(0.2, rng), 1200, 5000, order=1) * swell(0.2, 0.05, 0.13)


def step(ground, rng):
    return trim(mix((0, ground(rng, 1)), (0.02, gear(rng), 0.07)))


def jump(ground, rng):
    return trim(mix((0, ground(rng, 0.8), 0.8), (0.02, gear(rng), 0.35), (0.05, band(noise(0.18, rng), 300, 1400) * swell(0.18, 0.07, 0.1), 0.25)))


def land(ground, rng):
    return trim(mix((0, ground(rng, 1.9)), (0.028, ground(rng, 1.5), 0.75), (0, tone(0.2, 105, 46, 0.02) * decay(0.2, 0.03), 0.9), (0.03, gear(rng), 0.4)))


def collapse(rng):
    """Somebody falls: the last hit, then the knees, then all the rest. As long as the body takes to the ground."""
    thud = mix((0, low_pass(noise(0.2, rng), 700) * decay(0.2, 0.03)), (0, tone(0.25, 95, 42, 0.02) * decay(0.25, 0.045), 1.1))
    rattle = mix(*[(rng.uniform(0, 0.2), struck(0.12, rng.uniform(700, 1600), METAL, 0.012, rng, 0.05), rng.uniform(0.05, 0.16)) for _ in range(7)])
    knees = 0.27 + rng.uniform(0, 0.04)
    rest = 0.5 + rng.uniform(0, 0.06)
    return trim(mix((0, slap(rng), 6.0), (0, gear(rng), 0.5), (knees, thud, 0.5), (knees, gear(rng), 0.3), (rest, thud, 1.0), (rest, rattle, 0.7), (rest + 0.03, gear(rng), 0.6)))


def make(clips):
    clips.add('steps/collapse', collapse, variants=3, loudness=-18)
    for name, ground in GROUNDS.items():
        clips.add(f'steps/{name}', step, ground, variants=5, loudness=-22)
        clips.add(f'steps/{name}_jump', jump, ground, variants=2, loudness=-21)
        clips.add(f'steps/{name}_land', land, ground, variants=2, loudness=-17)
