"""Building blocks of sounds. A sound is a numpy array of one channel at 48 kHz; times are seconds, pitches hertz."""
import numpy as np
from scipy.signal import butter, fftconvolve, sosfilt

RATE = 48000


def samples(seconds):
    return int(round(seconds * RATE))


def times(seconds):
    return np.arange(samples(seconds)) / RATE


def silence(seconds):
    return np.zeros(samples(seconds))


def noise(seconds, rng):
    return rng.uniform(-1, 1, samples(seconds))


def low_pass(sound, pitch, order=2):
    return sosfilt(butter(order, min(pitch, RATE * 0.49), 'low', fs=RATE, output='sos'), sound)


def high_pass(sound, pitch, order=2):
    return sosfilt(butter(order, pitch, 'high', fs=RATE, output='sos'), sound)


def band(sound, low, high, order=2):
    return sosfilt(butter(order, [low, min(high, RATE * 0.49)], 'band', fs=RATE, output='sos'), sound)


def decay(seconds, half_life, attack=0.0005):
    """Rises within the attack, then halves again and again."""
    t = times(seconds)
    return np.minimum(1, t / attack) * 0.5 ** (t / half_life)


def swell(seconds, rise, fall):
    """A soft bow: up within the rise, down within the fall."""
    t = times(seconds)
    return np.sin(np.clip(t / rise, 0, 1) * np.pi / 2) ** 2 * np.sin(np.clip((seconds - t) / fall, 0, 1) * np.pi / 2) ** 2


def tone(seconds, pitch, bend_to=None, bend=0.05):
    """A sine whose pitch falls or rises towards another one; the bend is the time of half the way."""
    t = times(seconds)
    end = pitch if bend_to is None else bend_to
    now = end + (pitch - end) * 0.5 ** (t / bend)
    return np.sin(2 * np.pi * np.cumsum(now) / RATE)


def struck(seconds, pitch, partials, half_life, rng, spread=0.01):
    """A solid thing that was hit: partials as (pitch factor, loudness, length factor)."""
    t = times(seconds)
    sound = np.zeros_like(t)
    for factor, loudness, length in partials:
        exact = pitch * factor * (1 + rng.uniform(-spread, spread))
        if exact < RATE * 0.45:
            sound += loudness * np.sin(2 * np.pi * exact * t + rng.uniform(0, 6)) * 0.5 ** (t / (half_life * length))
    return sound * np.minimum(1, t / 0.0003)


METAL = [(1, 1, 1), (1.83, 0.8, 0.9), (2.76, 0.7, 0.8), (4.12, 0.6, 0.6), (5.4, 0.5, 0.5), (7.9, 0.35, 0.35), (10.6, 0.2, 0.25)]
WOOD = [(1, 1, 1), (2.3, 0.5, 0.6), (3.9, 0.3, 0.4), (6.1, 0.12, 0.3)]
GLASS = [(1, 1, 1), (1.52, 0.8, 0.9), (2.31, 0.8, 0.8), (3.05, 0.7, 0.7), (4.4, 0.5, 0.5), (5.9, 0.4, 0.4)]
BELL = [(0.5, 0.5, 1.6), (1, 1, 1), (1.19, 0.5, 0.9), (1.5, 0.35, 0.8), (2, 0.6, 0.7), (2.74, 0.3, 0.5), (3.76, 0.2, 0.35)]


def click(rng, pitch=3000, half_life=0.002, seconds=0.03):
    return band(noise(seconds, rng), pitch * 0.5, pitch * 2) * decay(seconds, half_life)


def mix(*parts):
    """Parts as (start, sound) or (start, sound, loudness); the result is as long as they need."""
    end = max(samples(part[0]) + len(part[1]) for part in parts)
    sound = np.zeros(end)
    for part in parts:
        start = samples(part[0])
        sound[start:start + len(part[1])] += part[1] * (part[2] if len(part) > 2 else 1)
    return sound


def drive(sound, amount):
    """Presses the peaks together, as anything loud does to an ear or a microphone."""
    peak = np.max(np.abs(sound)) or 1
    return np.tanh(sound / peak * amount) / np.tanh(amount)


def room(sound, seconds, wet, rng, brightness=5000, echoes=()):
    """Adds what comes back from walls: single echoes as (delay, loudness), then a fading wash that gets duller."""
    wash = noise(seconds, rng) * decay(seconds, seconds / 7, attack=0.004)
    wash = high_pass(0.6 * low_pass(wash, brightness) + 0.4 * low_pass(wash, brightness / 4), 160)
    wash /= np.sqrt(np.sum(wash ** 2))
    parts = [(0, sound), (0.012, fftconvolve(sound, wash), wet)]
    for delay, loudness in echoes:
        parts.append((delay, low_pass(sound, brightness / 2), loudness))
    return mix(*parts)


def trim(sound, threshold=0.0008, fade=0.01):
    """Ends a sound where nobody hears it any more, softly."""
    peak = np.max(np.abs(sound))
    audible = np.nonzero(np.abs(sound) > peak * threshold)[0]
    sound = sound[:audible[-1] + 1].copy()
    length = min(len(sound), samples(fade))
    sound[-length:] *= np.linspace(1, 0, length)
    return sound


def seamless(sound, overlap):
    """Folds the end over the beginning, so that the sound can repeat without a seam."""
    length = samples(overlap)
    fade = np.sqrt(np.linspace(0, 1, length))
    body = sound[:-length].copy()
    body[:length] = body[:length] * fade + sound[-length:] * fade[::-1]
    return body
