"""What a place sounds like when nobody shoots. Levels and places repeat without a seam; single sounds come from around."""
import numpy as np

from synth import RATE, band, decay, high_pass, low_pass, mix, noise, room, samples, seamless, struck, swell, tone, trim, BELL

SECONDS = 16
OVERLAP = 2
LONG, LONG_OVERLAP = 50, 4


def drift(rng, seconds, period):
    """A slow, wandering loudness from 0 to 1."""
    knots = rng.uniform(0, 1, int(seconds / period) + 3)
    at = np.arange(samples(seconds)) / RATE / period
    left = at.astype(int)
    blend = (1 - np.cos((at - left) * np.pi)) / 2
    return knots[left] * (1 - blend) + knots[left + 1] * blend


def wind(rng, low, high):
    length = SECONDS + OVERLAP
    return band(noise(length, rng), low, high, order=1) * (0.35 + 0.65 * drift(rng, length, 2.5))


def bird(rng):
    chirps = []
    pitch = rng.uniform(2600, 4200)
    for i in range(rng.integers(2, 6)):
        chirps.append((i * rng.uniform(0.09, 0.14), tone(0.08, pitch * rng.uniform(0.85, 1.0), pitch * rng.uniform(1.0, 1.25), 0.02) * swell(0.08, 0.02, 0.04)))
    return low_pass(mix(*chirps), 6500)


def scatter(rng, make_one, count, loudest):
    return mix(*[(rng.uniform(0.2, SECONDS - 2), make_one(rng), rng.uniform(0.3, 1) * loudest) for _ in range(count)])


# ---- whole levels: the ground of everything, without anything that one could name, or everybody would hear it repeat

def wide(make_side, rng):
    """Two channels, which share half of what they have."""
    middle, left, right = (make_side(rng) for _ in range(3))
    return np.stack([seamless(middle + side, LONG_OVERLAP) for side in (left, right)])


def air(rng, low, high, period=4.0):
    """Wind that comes and goes for a whole minute."""
    length = LONG + LONG_OVERLAP
    return band(noise(length, rng), low, high, order=1) * (0.35 + 0.65 * drift(rng, length, period))


def level_default(rng):
    """A warm afternoon: leaves, and the sea behind the houses."""
    return wide(lambda r: air(r, 300, 2400) * 0.20 + air(r, 120, 900, 5.5) * 0.40, rng)


def level_winter(rng):
    """Thin air over snow."""
    return wide(lambda r: air(r, 250, 1300) * 0.5 + air(r, 900, 2600, 2.7) * 0.12, rng)


def level_desert(rng):
    """Dry wind with grains of sand in it."""
    return wide(lambda r: air(r, 150, 900) * 0.6 + high_pass(air(r, 3000, 12000, 1.4), 5000) * 0.10, rng)


def level_pier(rng):
    """Waves under planks."""
    def side(r):
        length = LONG + LONG_OVERLAP
        wave = drift(r, length, 2.3) ** 2
        water = band(noise(length, r), 90, 700, order=1) * (0.25 + 0.75 * wave) + band(noise(length, r), 900, 5000, order=1) * 0.25 * np.roll(wave, samples(0.7)) ** 2
        return water * 0.6 + air(r, 250, 1500) * 0.15
    return wide(side, rng)


def level_glasshouse(rng):
    """Warm, wet air behind glass: leaves, pipes, the weather far away."""
    pipes = sum(tone(LONG + LONG_OVERLAP, pitch) * loud for pitch, loud in ((110, 0.015), (165.4, 0.01)))
    return wide(lambda r: low_pass(air(r, 90, 420), 500) * 0.6 + air(r, 1800, 5200) * 0.05 + pipes, rng)


# ---- what is heard now and then from somewhere around

def call(rng):
    """A bird that says its name two or three times."""
    return mix(*[(i * rng.uniform(0.5, 0.9), bird(rng), rng.uniform(0.5, 1)) for i in range(rng.integers(1, 4))])


def gull(rng):
    cries = [(i * 0.33, tone(0.26, rng.uniform(1250, 1400), 880, 0.09) + 0.5 * tone(0.26, rng.uniform(2500, 2800), 1760, 0.09)) for i in range(rng.integers(2, 5))]
    return low_pass(mix(*[(at, cry * swell(0.26, 0.05, 0.14)) for at, cry in cries]), 4200)


def bell(rng):
    """A tower strikes, once or twice."""
    toll = low_pass(struck(5, 392, BELL, 0.7, rng, 0.0), 1500)
    return mix(*[(i * 2.4, toll) for i in range(rng.integers(1, 3))])


def creak(rng):
    """Ropes, shutters and boards under strain."""
    return band(noise(0.5, rng), 240, 620) * swell(0.5, 0.2, 0.25) * (0.5 + 0.5 * np.sign(tone(0.5, rng.uniform(28, 44))))


def drops(rng):
    """Water that falls into water, a few times."""
    def drop():
        pitch = rng.uniform(900, 1900)
        fall = tone(0.09, pitch, pitch * 1.5, 0.02) * decay(0.09, 0.012)
        return mix((0, fall), (0.07, low_pass(fall, 1600), 0.3), (0.15, low_pass(fall, 1200), 0.15))
    return mix(*[(i * rng.uniform(0.25, 0.6), drop(), rng.uniform(0.4, 1)) for i in range(rng.integers(2, 5))])


def from_afar(make_one, rng):
    """Between houses."""
    return trim(room(make_one(rng), 1.4, 0.35, rng, 2600), 0.002, 0.1)


SINGLES = {'bird': (call, 5), 'gull': (gull, 4), 'bell': (bell, 2), 'creak': (creak, 3), 'drops': (drops, 4)}


# ---- places within levels

def birds(rng):
    return fit(wind(rng, 800, 3000) * 0.05, scatter(rng, bird, 26, 0.30))


def pigeon(rng):
    """Cooing under the eaves, wings now and then."""
    def coo(r):
        notes = [(0, 0.18), (0.24, 0.42), (0.72, 0.22)]
        pitch = r.uniform(330, 400)
        return mix(*[(at, low_pass(tone(length, pitch, pitch * 0.86, 0.1) * swell(length, 0.06, 0.09), 900), 1) for at, length in notes])

    def wings(r):
        return mix(*[(i * 0.075, band(noise(0.06, r), 500, 3200) * swell(0.06, 0.02, 0.03), 0.5) for i in range(r.integers(6, 12))])

    return fit(wind(rng, 300, 1500) * 0.05, mix((0, scatter(rng, coo, 9, 0.5)), (0, scatter(rng, wings, 3, 0.4))))


def garbage_flies(rng):
    """Each fly has its own pitch and comes and goes."""
    length = SECONDS + OVERLAP
    buzz = np.zeros(samples(length))
    for _ in range(5):
        pitch = rng.uniform(170, 260) * (1 + 0.06 * drift(rng, length, 0.3))
        wave = np.sign(np.sin(2 * np.pi * np.cumsum(pitch) / RATE)) * drift(rng, length, 0.9) ** 3
        buzz += low_pass(wave, 2600)
    return fit(buzz * 0.2, np.zeros(1))


def room_radio(rng):
    """A slow tune out of a small loudspeaker."""
    scale = [293.7, 349.2, 392.0, 440.0, 523.3, 587.3]
    beat, at, notes, step = 0.5, 0.0, [], 3
    while at < SECONDS + OVERLAP - 1:
        step = int(np.clip(step + rng.integers(-2, 3), 0, len(scale) - 1))
        length = beat * rng.choice([1, 1, 2])
        notes.append((at, (tone(length, scale[step]) + 0.4 * tone(length, scale[step] * 2) + 0.2 * tone(length, scale[step] * 3)) * swell(length, 0.03, 0.12), 0.5))
        at += length
    bass = [(i * beat * 2, tone(beat, scale[(i // 2) % 2 * 2] / 2) * decay(beat, 0.12), 0.5) for i in range(int(SECONDS / beat / 2))]
    tune = mix(*notes, *bass)
    hiss = noise(SECONDS + OVERLAP, rng) * 0.03
    hiss[:len(tune)] += tune[:len(hiss)]
    return fit(band(np.tanh(hiss * 1.6), 450, 3300), np.zeros(1))


def clock(rng):
    """Wheels of the tower behind its wall."""
    beats = [(0.1 + i, mix((0, struck(0.3, 420 if i % 2 else 500, [(1, 1, 1), (2.7, 0.5, 0.5), (5.1, 0.3, 0.3)], 0.02, rng)), (0, band(noise(0.05, rng), 1500, 5000) * decay(0.05, 0.003), 0.7))) for i in range(SECONDS)]
    return fit(low_pass(wind(rng, 90, 500), 400) * 0.1, mix(*beats))


def building(rng):
    """Inside: the outside through walls, and the house itself."""
    hum = sum(tone(SECONDS + OVERLAP, pitch) * loud for pitch, loud in ((98, 0.05), (147, 0.03)))
    return fit(low_pass(wind(rng, 90, 500), 400) * 0.8 + hum, scatter(rng, lambda r: struck(0.3, r.uniform(180, 420), [(1, 1, 1), (2.3, 0.5, 0.6)], 0.02, r), 4, 0.10))


def fountain(rng):
    length = SECONDS + OVERLAP
    wash = band(noise(length, rng), 500, 7000, order=1) * (0.8 + 0.2 * drift(rng, length, 0.15))
    drops = scatter(rng, lambda r: tone(0.05, r.uniform(900, 2200), r.uniform(1800, 3200), 0.012) * decay(0.05, 0.008), 260, 0.5)
    return fit(wash * 0.35, drops)


def fit(ground, events):
    """Lays single events over a ground without making it longer."""
    sound = ground.copy()
    length = min(len(sound), len(events))
    sound[:length] += events[:length]
    return seamless(sound, OVERLAP)


PLACES = (level_default, level_winter, level_desert, level_pier, level_glasshouse, birds, pigeon, garbage_flies, room_radio, clock, building, fountain)


def make(clips):
    for place in PLACES:
        clips.add(f'ambience/{place.__name__}', place, loudness=-32)
    for name, (make_one, variants) in SINGLES.items():
        clips.add(f'ambience/{name}', from_afar, make_one, variants=variants, loudness=-24)
