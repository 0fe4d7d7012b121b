"""The tune of the menu: an evening on a roof, with friends below. It repeats without a seam, and leaves room for talk."""
import numpy as np

from instruments import bass, clap, electric_piano, flute, hat, kick, marimba, pad, shaker
from song import Song, chord_keys
from synth import samples

TEMPO = 88
BAR = 4
RING = 4

MAJOR_7, MINOR_7, OPEN = (0, 4, 7, 11), (0, 3, 7, 10), (0, 5, 7, 12)
D, E, F_SHARP, G, A, B = 50, 52, 54, 55, 57, 47

# Eight bars each: who comes up first, the tune itself, and the answer to it.
ARRIVAL = ((D, MAJOR_7), (G, MAJOR_7), (D, MAJOR_7), (G, MAJOR_7), (B, MINOR_7), (G, MAJOR_7), (E, MINOR_7), (A, OPEN))
TUNE = ((D, MAJOR_7), (F_SHARP, MINOR_7), (G, MAJOR_7), (A, OPEN), (B, MINOR_7), (F_SHARP, MINOR_7), (G, MAJOR_7), (A, OPEN))
ANSWER = ((G, MAJOR_7), (A, OPEN), (F_SHARP, MINOR_7), (B, MINOR_7), (E, MINOR_7), (F_SHARP, MINOR_7), (G, MAJOR_7), (A, OPEN))

# For each bar, notes as (beat, key, beats).
SUNG = (
    ((0, 69, 0.75), (0.75, 71, 0.75), (1.5, 74, 1.5), (3, 78, 1)),
    ((0, 76, 1.5), (1.5, 73, 0.5), (2, 69, 1.8)),
    ((0, 71, 0.75), (0.75, 74, 0.75), (1.5, 78, 1.5), (3, 81, 1)),
    ((0, 76, 2.8), (3, 78, 0.5), (3.5, 76, 0.5)),
    ((0, 74, 0.75), (0.75, 78, 0.75), (1.5, 83, 1.5), (3, 81, 1)),
    ((0, 78, 1.5), (1.5, 76, 1), (2.5, 73, 1.4)),
    ((0, 74, 1), (1, 76, 0.5), (1.5, 74, 0.5), (2, 71, 1), (3, 74, 1)),
    ((0, 76, 2.6),),
)
ANSWERED = (
    ((0, 71, 2), (2, 69, 1), (3, 66, 1)),
    ((0, 69, 3),),
    ((0, 73, 2), (2, 71, 1), (3, 69, 1)),
    ((0, 66, 3),),
    ((0, 79, 1.5), (1.5, 78, 0.5), (2, 76, 1), (3, 74, 1)),
    ((0, 76, 1.5), (1.5, 73, 2.3)),
    ((0, 74, 3.5),),
    (),
)
# What the marimba plays over a chord of four keys and the octave above: (beat, which key).
RIPPLE = ((0, 0), (0.75, 2), (1.5, 1), (2.25, 3), (3, 2), (3.5, 4))


def ground(song, beat, root, kind):
    """Two soft chords a bar, and what holds them together."""
    keys = chord_keys(root, kind, 4, 57)
    for at, length, loud in ((0, 1.4, 0.60), (1.5, 2.3, 0.45)):
        song.chord(beat + at, electric_piano, keys, length, loud, hall=0.35)
    song.chord(beat, pad, chord_keys(root, kind, 3, 50), BAR, 0.20, hall=0.4, ducked=True)


def walk(song, beat, root):
    low = root - 12 if root > 48 else root
    song.line(beat, bass, [(0, low, 1.3), (1.5, low, 0.4), (2.5, low + 7, 0.45), (3, low, 0.8)], 0.30, hall=0, ducked=True)


def groove(song, beat):
    for at in (0, 2.5):
        song.kick(beat + at, kick(), 0.34)
    for at in (1, 3):
        song.add(beat + at, clap(), 0.18, 0.1, hall=0.4)
    for i in range(8):
        song.add(beat + i / 2, shaker(), 0.22 if i % 2 else 0.11, 0.45, hall=0.1)
    song.add(beat + 3.5, hat(), 0.10, -0.3)


def ripple(song, beat, root, kind, loud):
    keys = chord_keys(root, kind, 5, 66)
    for i, (at, step) in enumerate(RIPPLE):
        song.add(beat + at, marimba(keys[step]), loud, -0.5 if i % 2 else 0.4, hall=0.4)


def evening(rng):
    song = Song(TEMPO, 3 * 8 * BAR, ring=RING)
    for part, chords in enumerate((ARRIVAL, TUNE, ANSWER)):
        for i, (root, kind) in enumerate(chords):
            beat = (part * 8 + i) * BAR
            ground(song, beat, root, kind)
            if part > 0 or i >= 4:
                walk(song, beat, root)
            if part == 1 or part == 2 and i < 6:
                groove(song, beat)
            if part != 1:
                ripple(song, beat, root, kind, 0.20 if part == 0 else 0.13)
            if part > 0:
                song.line(beat, flute, (SUNG if part == 1 else ANSWERED)[i], 0.26, side=-0.1, hall=0.6)
    return folded(song.mixed(2.4), samples(song.beats * song.beat))


def folded(sound, length):
    """What still rings at the end sounds into the beginning."""
    whole = sound[:, :length].copy()
    ringing = sound[:, length:]
    whole[:, :ringing.shape[1]] += ringing
    return np.clip(whole, -1, 1)


def make(clips):
    clips.add('music/evening', evening, loudness=-18)
