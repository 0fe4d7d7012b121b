"""How far two sounds are apart to an ear that knows neither: decibels, over 32 bands and the first third of a second."""
import numpy as np
from scipy.signal import stft

from synth import RATE

MOMENTS = 60
QUIET = -60


def portrait(sound):
    """Loudness by band and moment, against the loudest; what is 60 dB below it counts as silence."""
    pitches, _, waves = stft(sound, RATE, nperseg=1024, noverlap=768)
    edges = np.geomspace(60, 16000, 33)
    power = np.array([np.sum(np.abs(waves[(pitches >= low) & (pitches < high)]) ** 2, axis=0) for low, high in zip(edges, edges[1:])])
    levels = 10 * np.log10(power + 1e-10)
    levels = np.maximum(levels - levels.max(), QUIET)[:, :MOMENTS]
    return np.pad(levels, ((0, 0), (0, MOMENTS - levels.shape[1])), constant_values=QUIET)


def difference(one, other):
    """Between two portraits. Two recordings of one gun differ by 2 to 5 dB."""
    return np.sqrt(np.mean((one - other) ** 2))


def closest(kinds):
    """Of several kinds of sounds, each with the portraits of its recordings, the two that are most alike: (decibels, one, other)."""
    names = sorted(kinds)
    return min(
        (np.mean([difference(a, b) for a in kinds[one] for b in kinds[other]]), one, other)
        for i, one in enumerate(names) for other in names[i + 1:])
