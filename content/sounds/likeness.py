"""How far two sounds are apart to an ear that knows neither: decibels, over 32 bands and the first third of a second."""
import numpy as np
from scipy.signal import stft

from synth import RATE

MOMENTS = 60
QUIET = -60


def levels(sound):
    """Loudness by band and moment."""
    pitches, _, waves = stft(sound, RATE, nperseg=1024, noverlap=768)
    edges = np.geomspace(60, 16000, 33)
    power = np.array([np.sum(np.abs(waves[(pitches >= low) & (pitches < high)]) ** 2, axis=0) for low, high in zip(edges, edges[1:])])
    return 10 * np.log10(power + 1e-10)


def portrait(sound):
    """The levels of the first moments against the loudest; what is 60 dB below it counts as silence."""
    loudness = levels(sound)
    loudness = np.maximum(loudness - loudness.max(), QUIET)[:, :MOMENTS]
    return np.pad(loudness, ((0, 0), (0, MOMENTS - loudness.shape[1])), constant_values=QUIET)


def difference(one, other):
    """Between two portraits. Two recordings of one gun differ by 2 to 5 dB."""
    return np.sqrt(np.mean((one - other) ** 2))


def closest(kinds):
    """Of several kinds of sounds, each with the portraits of its recordings, the two that are most alike: (decibels, one, other)."""
    names = sorted(kinds)
    return min(
        (np.mean([difference(a, b) for a in kinds[one] for b in kinds[other]]), one, other)
        for i, one in enumerate(names) for other in names[i + 1:])
