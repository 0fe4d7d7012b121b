"""The bomb and the kit against it."""
import numpy as np

from synth import RATE, band, click, decay, drive, low_pass, mix, noise, room, samples, swell, tone, trim


def beep(rng, pitch, seconds=0.09):
    sound = tone(seconds, pitch) + 0.3 * tone(seconds, pitch * 2)
    return trim(sound * swell(seconds, 0.004, 0.02))


def final(rng):
    """The last second: one tone that climbs until it can't any more."""
    seconds = 1.25
    climb = tone(seconds, 1980, 3300, 0.8) + 0.35 * tone(seconds, 3960, 6600, 0.8)
    flutter = 0.75 + 0.25 * np.sin(2 * np.pi * np.cumsum(np.linspace(14, 40, samples(seconds))) / RATE)
    return trim(climb * flutter * swell(seconds, 0.004, 0.02))


def key(rng):
    return trim(mix((0, click(rng, 2400)), (0.004, tone(0.06, 1650) * swell(0.06, 0.004, 0.03), 0.35)))


def arm(rng):
    notes = [(i * 0.085, beep(rng, pitch, 0.07), 0.8) for i, pitch in enumerate((1318, 1318, 1976))]
    return trim(mix(*notes, (0, click(rng, 1500), 0.5)))


def defused(rng):
    return trim(mix((0, click(rng, 1800), 0.8), *[(0.04 + i * 0.09, beep(rng, pitch, 0.1), 0.8) for i, pitch in enumerate((1976, 1568, 1046))], (0.3, tone(0.4, 900, 60, 0.08) * decay(0.4, 0.06), 0.3)))


def cut(rng):
    """Pliers through a wire."""
    return trim(mix((0, band(noise(0.08, rng), 1500, 6000) * swell(0.08, 0.05, 0.02), 0.4), (0.07, click(rng, 3600)), (0.07, tone(0.05, 2200, 1500, 0.01) * decay(0.05, 0.006), 0.3)))


def explosion(rng):
    fire = low_pass(noise(3.2, rng), 5200) * decay(3.2, 0.12)
    rumble = low_pass(noise(3.2, rng), 240, order=3) * decay(3.2, 0.5, attack=0.02) * 5
    push = tone(3.2, 130, 26, 0.09) * decay(3.2, 0.32)
    debris = mix(*[(rng.uniform(0.25, 2.4), band(noise(0.1, rng), 400, 2600) * decay(0.1, 0.008), rng.uniform(0.02, 0.10)) for _ in range(60)])
    dry = drive(mix((0, fire), (0, rumble), (0, push, 1.6)), 3)
    return trim(mix((0, room(dry, 2.2, 0.35, rng, 2600, echoes=[(0.15, 0.2), (0.33, 0.12)])), (0, debris)), 0.003, 0.3)


def make(clips):
    for step in range(5):
        clips.add(f'bomb/beep_{step}', beep, 1175 * 2 ** (step / 6), loudness=-21)
    clips.add('bomb/final', final, loudness=-19)
    clips.add('bomb/key', key, variants=4, loudness=-25)
    clips.add('bomb/arm', arm, loudness=-20)
    clips.add('bomb/cut', cut, variants=2, loudness=-23)
    clips.add('bomb/defused', defused, loudness=-19)
    clips.add('bomb/explosion', explosion, loudness=-7)

