"""
Shots. Whoever hears one from afar must know the gun: each has a blast of its own, a note that its metal sings, works that
are heard behind it, and all guns of a family wake the same place.
"""
from dataclasses import dataclass

import numpy as np
from scipy.signal import fftconvolve

from synth import METAL, RATE, band, click, decay, drive, high_pass, low_pass, mix, noise, samples, struck, tone, trim


@dataclass(frozen=True)
class Place:
    """What comes back after a shot."""
    seed: int
    near: tuple          # seconds within which corners, cars and steps throw the shot back, how many do, how loudly
    walls: tuple         # single echoes: seconds until they are here, loudness, hertz up to which they reach
    wash: tuple          # how loud lows, middle and highs fade away together …
    halves: tuple        # … and the seconds in which each of them halves

    def sound(self, seconds):
        """The answer to a click. It is always the same: a place doesn't move."""
        rng = np.random.default_rng(self.seed)
        answer = np.zeros(samples(seconds))
        for (low, high), loudness, half in zip(((70, 320), (320, 1900), (1900, 11000)), self.wash, self.halves):
            fading = band(noise(seconds, rng), low, high) * decay(seconds, half, attack=0.04)
            answer += fading / np.sqrt(np.sum(fading ** 2)) * loudness
        reach, count, loudness = self.near
        echoes = [(rng.uniform(0.15, 1) * reach, loudness, 9000) for _ in range(count)]
        for delay, loudness, brightness in (*echoes, *self.walls):
            rough = low_pass(noise(0.02, rng) * decay(0.02, 0.0015 + delay * 0.02), brightness)
            start = samples(delay)
            answer[start:start + len(rough)] += rough / np.sqrt(np.sum(rough ** 2)) * loudness * rng.uniform(0.7, 1.3)
        return answer


YARD = Place(11, near=(0.05, 7, 0.35), walls=((0.083, 0.5, 6000),), wash=(0.1, 0.3, 0.25), halves=(0.04, 0.05, 0.035))
ROOM = Place(12, near=(0.03, 12, 0.3), walls=(), wash=(0.5, 0.35, 0.05), halves=(0.05, 0.03, 0.015))
STREET = Place(13, near=(0.09, 9, 0.25), walls=((0.128, 0.5, 4800), (0.205, 0.35, 3600), (0.290, 0.25, 2600)), wash=(0.35, 0.75, 0.35), halves=(0.15, 0.12, 0.07))
VALLEY = Place(14, near=(0.06, 4, 0.2), walls=((0.24, 0.6, 3000), (0.43, 0.5, 2200), (0.71, 0.35, 1400)), wash=(0.8, 0.8, 0.25), halves=(0.36, 0.28, 0.14))
COURT = Place(15, near=(0.14, 16, 0.4), walls=(), wash=(1.0, 0.4, 0.05), halves=(0.13, 0.07, 0.03))


@dataclass(frozen=True)
class Gun:
    place: Place
    wet: float           # how loud the place answers
    blast: tuple         # hissing gas: lowest pitch, highest pitch, seconds in which it halves
    push: tuple          # the air's blow: first pitch, last pitch, seconds in which it halves, loudness
    notes: tuple = ()    # what the metal sings: (pitch, seconds in which it halves, loudness) …
    works: tuple = ()    # bolt, slide, spring: (seconds until it is heard, pitch, loudness) …
    press: float = 2.5   # how hard the blast overloads the ear
    ground: float = 0.002   # seconds until the ground throws the blast back, which colours it
    blows: tuple = (0,)  # seconds at which the pellets speak
    crack: float = 0.0   # how loud the bullet's own whip is, which small loudspeakers leave of a heavy shot


GUNS = {
    'G22': Gun(YARD, 0.3, (900, 9000, 0.015), (300, 170, 0.016, 0.7), ((1750, 0.016, 0.3),), ((0.030, 3100, 0.08), (0.062, 3600, 0.10)), ground=0.0009),
    'P350': Gun(YARD, 1.3, (430, 4100, 0.019), (210, 130, 0.028, 0.82), ((980, 0.026, 0.5),), ((0.040, 1700, 0.05),), ground=0.0021),
    'Deagle': Gun(YARD, 1.3, (87, 6600, 0.049), (140, 44, 0.068, 1.1), ((2870, 0.060, 0.15), (4310, 0.045, 0.10)), ((0.072, 1200, 0.08),), press=4, ground=0.0031),
    'UMP45': Gun(ROOM, 0.3, (97, 1100, 0.021), (150, 76, 0.032, 1.2), ((480, 0.020, 0.4),), ((0.036, 1050, 0.08), (0.070, 1250, 0.10)), ground=0.0042, crack=0.5),
    'P90': Gun(ROOM, 0.15, (2400, 14000, 0.012), (420, 250, 0.01, 0.5), ((3900, 0.014, 0.3),), ((0.022, 5200, 0.04), (0.044, 6000, 0.04)), ground=0.0005),
    'AKR': Gun(STREET, 0.48, (380, 2900, 0.028), (150, 82, 0.03, 0.65), ((530, 0.040, 0.7), (790, 0.034, 0.5)), ((0.044, 1300, 0.14), (0.080, 1500, 0.12)), press=5, ground=0.0036),
    'AKR12': Gun(STREET, 0.13, (570, 6700, 0.014), (190, 130, 0.019, 0.81), ((1500, 0.030, 0.6),), ((0.030, 2500, 0.06),), press=3, ground=0.0013),
    'M4': Gun(STREET, 0.23, (2600, 14000, 0.013), (130, 82, 0.023, 0.77), (), ((0.028, 2350, 0.06), (0.055, 2790, 0.06)), press=2, ground=0.0007, crack=0.7),
    'M16': Gun(STREET, 0.62, (1500, 12000, 0.030), (105, 61, 0.025, 0.56), ((2350, 0.08, 0.45), (2790, 0.07, 0.35)), ((0.040, 1900, 0.05),), press=2, ground=0.0017),
    'FAMAS': Gun(STREET, 0.26, (1100, 2900, 0.020), (125, 74, 0.036, 0.8), ((1490, 0.034, 1.0),), ((0.024, 4300, 0.08),), press=3, ground=0.0029),
    'AWM': Gun(VALLEY, 0.66, (48, 2900, 0.09), (95, 31, 0.17, 2), (), ((0.11, 900, 0.02),), press=6, ground=0.0050, crack=1.0),
    'M40': Gun(VALLEY, 0.23, (1800, 14000, 0.038), (120, 44, 0.046, 0.91), ((3300, 0.050, 0.25),), (), press=3, ground=0.0019, crack=0.4),
    'SM1014': Gun(COURT, 0.59, (95, 1400, 0.028), (90, 38, 0.068, 1.0), ((240, 0.05, 0.5),), ((0.095, 800, 0.10), (0.135, 980, 0.12)), press=4, ground=0.0045, blows=(0, 0.008, 0.018), crack=1.7),
}


PUSH = 0.8                 # how loud the air's blow is beside the hiss


def blast(gun, rng):
    """The shot itself, without notes, works and place."""
    seconds = 0.6
    low, high, half = gun.blast
    parts = []
    for at in gun.blows:
        gas = band(noise(seconds, rng), low, high, order=1)
        parts.append((at, gas / np.sqrt(np.mean(gas ** 2)) * 0.35 * decay(seconds, half, attack=0.0002)))
    first, last, half, loudness = gun.push
    push = tone(seconds, first * 3, last, 0.006) * decay(seconds, half, attack=0.001)
    whip = band(noise(seconds, rng), 1500, 6000)
    whip = whip / np.sqrt(np.mean(whip ** 2)) * 0.35 * decay(seconds, 0.020, attack=0.0004)
    # Each by itself: together the push would chop up the hiss, which buzzes.
    dry = mix((0, drive(mix(*parts), gun.press)), (0, drive(push, gun.press), loudness * PUSH), (0, whip, gun.crack))
    dry = mix((0, dry), (gun.ground, dry, 0.7))
    # Pressing the peaks together draws the blast out; its first moment must stay far above the rest.
    return high_pass(dry, 36) * (0.3 + 0.7 * decay(len(dry) / RATE, 0.010 + gun.push[2] * 0.6, attack=0.0001))


def notes(gun, rng):
    """What barrel, spring and casing sing: coloured noise, since a pure tone would be a toy's."""
    parts = [(0, np.zeros(samples(0.6)))]
    for pitch, half, loudness in gun.notes:
        note = band(noise(0.6, rng), pitch * 0.9, pitch * 1.1)
        parts.append((0, note / np.sqrt(np.mean(note ** 2)) * 0.3 * decay(0.6, half, attack=0.001), loudness))
    return mix(*parts)


def works(gun, rng):
    parts = [(0, np.zeros(samples(0.2)))]
    for at, pitch, loudness in gun.works:
        parts.append((at, struck(0.12, pitch, METAL, 0.009, rng, 0.004), loudness * 0.5))
        parts.append((at, click(rng, pitch * 1.3), loudness * 1.4))
    return mix(*parts)


def shot(gun, rng):
    """As the shooter hears it."""
    bang = blast(gun, rng)
    back = fftconvolve(bang, gun.place.sound(1.5))
    return trim(mix((0, bang), (0, notes(gun, rng)), (0, works(gun, rng)), (0, back, gun.wet * 0.25)), 0.003, 0.08)


def far_shot(gun, rng):
    """From the other end of the level: no works, fewer highs, more of what comes back."""
    bang = low_pass(mix((0, blast(gun, rng)), (0, notes(gun, rng))), 5500, order=1)
    back = fftconvolve(bang, gun.place.sound(1.7))
    return trim(mix((0, bang), (0, back, gun.wet * 0.8)), 0.004, 0.1)


def shell(rng):
    """An empty case falls on stone and hops."""
    pitch = rng.uniform(3600, 4600)
    hops = [(0, 1), (0.09 + rng.uniform(0, 0.03), 0.55), (0.15 + rng.uniform(0, 0.03), 0.3), (0.19 + rng.uniform(0, 0.02), 0.16)]
    return trim(mix(*[(at, struck(0.14, pitch * rng.uniform(0.97, 1.03), METAL, 0.016, rng), loud) for at, loud in hops]))


def make(clips):
    for name, gun in GUNS.items():
        loudness = -11 if gun.place in (VALLEY, COURT) else -16 if gun.place in (YARD, ROOM) and name != 'Deagle' else -13
        clips.add(f'weapons/{name}/shot', shot, gun, variants=3, loudness=loudness)
        clips.add(f'weapons/{name}/far', far_shot, gun, variants=2, loudness=loudness - 2)
    clips.add('weapons/shell', shell, variants=4, loudness=-26)
