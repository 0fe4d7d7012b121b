"""How loud a sound is to people, in decibels below the loudest that a file can hold."""
import numpy as np

from synth import high_pass, low_pass, samples

WINDOW = 0.05


def loudest_moment(sound):
    """The loudest twentieth of a second, weighed as ears do: little of the lows, more of the middle."""
    if sound.ndim == 2:
        sound = np.mean(sound, axis=0)
    weighed = high_pass(sound, 120, order=1)
    weighed = weighed + 0.6 * high_pass(low_pass(weighed, 9000), 1500)
    length = samples(WINDOW)
    energy = np.cumsum(np.pad(weighed ** 2, (length, length)))
    return 10 * np.log10(max(np.max(energy[length:] - energy[:-length]) / length, 1e-12))


def set_loudness(sound, decibels, ceiling=0.95):
    """Brings a sound to a loudness; peaks that would not fit are rounded off."""
    sound = sound - np.mean(sound)
    for _ in range(3):
        sound = sound * 10 ** ((decibels - loudest_moment(sound)) / 20)
        over = np.abs(sound) > ceiling * 0.7
        knee = ceiling * 0.7
        sound[over] = np.sign(sound[over]) * (knee + (ceiling - knee) * np.tanh((np.abs(sound[over]) - knee) / (ceiling - knee)))
    return sound
