"""What a place sounds like when nobody shoots. Each repeats without a seam."""
import numpy as np

from synth import RATE, band, decay, high_pass, low_pass, mix, noise, samples, seamless, struck, swell, tone, BELL

SECONDS = 16
OVERLAP = 2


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


def level_default(rng):
    """A warm afternoon: leaves, the sea behind the houses, a bird somewhere."""
    sea = band(noise(SECONDS + OVERLAP, rng), 120, 900, order=1) * (0.2 + 0.8 * drift(rng, SECONDS + OVERLAP, 3.5))
    return fit(wind(rng, 300, 2400) * 0.20 + sea * 0.35, scatter(rng, bird, 5, 0.10))


def level_winter(rng):
    """Thin air over snow, a far bell."""
    toll = struck(5, 392, BELL, 0.7, rng, 0.0)
    return fit(wind(rng, 250, 1300) * 0.5 + wind(rng, 900, 2600) * 0.12, mix((4.5, low_pass(toll, 1500), 0.05)))


def level_desert(rng):
    """Dry wind with grains of sand in it."""
    sand = high_pass(noise(SECONDS + OVERLAP, rng), 5000) * drift(rng, SECONDS + OVERLAP, 1.2) ** 3
    return fit(wind(rng, 150, 900) * 0.6 + sand * 0.08, np.zeros(1))


def level_pier(rng):
    """Waves under planks, gulls over them, ropes that hold ships."""
    length = SECONDS + OVERLAP
    wave = drift(rng, length, 2.1) ** 2
    water = band(noise(length, rng), 90, 700, order=1) * (0.25 + 0.75 * wave) + band(noise(length, rng), 900, 5000, order=1) * 0.25 * np.roll(wave, samples(0.7)) ** 2

    def gull(r):
        cries = [(i * 0.33, tone(0.26, r.uniform(1250, 1400), 880, 0.09) + 0.5 * tone(0.26, r.uniform(2500, 2800), 1760, 0.09)) for i in range(r.integers(2, 5))]
        return low_pass(mix(*[(at, cry * swell(0.26, 0.05, 0.14)) for at, cry in cries]), 4200)

    def rope(r):
        return band(noise(0.5, r), 240, 620) * swell(0.5, 0.2, 0.25) * (0.5 + 0.5 * np.sign(tone(0.5, r.uniform(28, 44))))

    return fit(water * 0.6 + wind(rng, 250, 1500) * 0.15, mix((0, scatter(rng, gull, 4, 0.09)), (0, scatter(rng, rope, 3, 0.14))))


def level_glasshouse(rng):
    """Warm, wet air behind glass: drops, leaves, the weather far away."""
    length = SECONDS + OVERLAP

    def drop(r):
        pitch = r.uniform(900, 1900)
        fall = tone(0.09, pitch, pitch * 1.5, 0.02) * decay(0.09, 0.012)
        return mix((0, fall), (0.07, low_pass(fall, 1600), 0.3), (0.15, low_pass(fall, 1200), 0.15))

    air = low_pass(wind(rng, 90, 420), 500) * 0.6 + wind(rng, 1800, 5200) * 0.05
    pipes = sum(tone(length, pitch) * loud for pitch, loud in ((110, 0.03), (165.4, 0.02)))
    return fit(air + pipes, scatter(rng, drop, 22, 0.16))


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
