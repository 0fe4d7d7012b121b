"""A piece of music in the making: instruments are placed by beats, then mixed for two ears."""
import numpy as np
from scipy.signal import fftconvolve

from synth import RATE, band, decay, high_pass, low_pass, noise, samples, times

MAJOR, MINOR = (0, 4, 7), (0, 3, 7)


class Song:
    def __init__(self, tempo, beats, ring=0.0):
        """After the last beat it may ring on for some seconds."""
        self.beat = 60 / tempo
        self.beats = beats
        length = samples(beats * self.beat + ring)
        self.tracks = {name: np.zeros((2, length)) for name in ('plain', 'ducked', 'hall')}
        self.kicks = []

    def add(self, beat, note, loudness=1.0, side=0.0, hall=0.2, ducked=False):
        """Side runs from -1, left, to 1, right; hall is how much of the room answers; what is ducked makes way for kicks."""
        start = samples(beat * self.beat)
        length = min(len(note), self.tracks['plain'].shape[1] - start)
        if length <= 0:
            return
        ears = np.array([[np.cos((side + 1) * np.pi / 4)], [np.sin((side + 1) * np.pi / 4)]]) * loudness
        heard = ears * note[:length]
        self.tracks['ducked' if ducked else 'plain'][:, start:start + length] += heard
        self.tracks['hall'][:, start:start + length] += heard * hall

    def kick(self, beat, note, loudness=1.0):
        self.kicks.append(beat * self.beat)
        self.add(beat, note, loudness, hall=0.03)

    def chord(self, beat, instrument, keys, beats, loudness=1.0, **how):
        for i, key in enumerate(keys):
            side = (i / max(1, len(keys) - 1) - 0.5) * 0.9
            self.add(beat, instrument(key, beats * self.beat), loudness / len(keys) ** 0.6, side, **how)

    def line(self, beat, instrument, notes, loudness=1.0, **how):
        """Notes as (beat, key, beats)."""
        for at, key, beats in notes:
            self.add(beat + at, instrument(key, beats * self.beat), loudness, **how)

    def mixed(self, hall_seconds=1.8, hall_loudness=0.5):
        rng = np.random.default_rng(3)
        length = self.tracks['plain'].shape[1]
        t = times(length / RATE)[:length]
        duck = np.ones(length)
        for kick in self.kicks:
            since = t[t >= kick] - kick
            duck[-len(since):] = np.minimum(duck[-len(since):], 1 - 0.65 * 0.5 ** (since / 0.07))

        hall = []
        for ear in self.tracks['hall']:
            wash = band(noise(hall_seconds, rng), 250, 6500, order=1) * decay(hall_seconds, hall_seconds / 8, attack=0.02)
            hall.append(fftconvolve(ear, wash / np.sqrt(np.sum(wash ** 2)))[:length])
        song = self.tracks['plain'] + self.tracks['ducked'] * duck + np.array(hall) * hall_loudness
        # Small loudspeakers need air more than they need earthquakes.
        song = high_pass(song, 35) + 0.5 * high_pass(song, 3500) - 0.3 * low_pass(song, 75, order=1)
        return np.tanh(song / np.percentile(np.abs(song), 99.7) * 0.9)


def chord_keys(root, kind, count=3, lowest=None):
    """The keys of a chord, as many as wanted, upwards from a lowest one."""
    keys = [root + step + 12 * octave for octave in range(-3, 5) for step in kind]
    return [key for key in sorted(keys) if key >= (root if lowest is None else lowest)][:count]
