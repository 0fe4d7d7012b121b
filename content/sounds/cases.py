"""Cases and crafting: a lid that rattles and opens, things that fly by, and what is won, grander with each rarity. In D, like the interface."""
import numpy as np

from instruments import bell, brass, choir, cymbal, great_drum, strings
from synth import METAL, WOOD, band, click, mix, noise, room, struck, times, trim

D, F_SHARP, A, B = 62, 66, 69, 71           # keys of a piano

# Rarity: (bells one after another, chords of brass as (start, seconds, keys), loudness)
WON = {
    'common': ((D + 12, A + 12), (), -25),
    'uncommon': ((D + 12, F_SHARP + 12, A + 12), (), -24),
    'rare': ((D + 12, F_SHARP + 12, A + 12, D + 24), ((0.27, 0.7, (D, A)),), -23),
    'epic': ((D + 12, F_SHARP + 12, A + 12, D + 24), ((0, 0.24, (D - 12, A - 12, D)), (0.27, 1.1, (D - 12, D, F_SHARP, A))), -21),
    'legendary': ((A + 12, D + 24, F_SHARP + 24, A + 24), ((0, 0.22, (D, A)), (0.24, 0.22, (67, B)), (0.48, 1.7, (D - 12, D, F_SHARP, A, D + 12))), -19.5),
    'arcane': ((D + 12, A + 12, D + 24, F_SHARP + 24, A + 24, D + 36),
               ((0, 0.42, (58, 62, 65, 70)), (0.44, 0.42, (60, 64, 67, 72)), (0.88, 2.3, (D - 12, D, F_SHARP, A, D + 12, F_SHARP + 12))), -18),
}


def clasp(rng, pitch=2300):
    """A small piece of metal against the body of a case."""
    return mix((0, struck(0.12, pitch, METAL, 0.012, rng, 0.04), 0.5), (0, struck(0.14, 210, WOOD, 0.018, rng, 0.05), 0.9), (0, click(rng, 3400, 0.0015), 0.4))


def shake(rng):
    """The lid jumps twice: up against its clasps, and down again."""
    parts = [(start + late, clasp(rng, pitch), loud) for start in (0, 0.2) for late, pitch, loud in ((0, 2500, 0.7), (0.055, 1900, 1), (0.085, 2700, 0.35))]
    return trim(room(mix(*parts), 0.4, 0.06, rng, 5000))


def opened(rng):
    """Both clasps spring open, the lid swings up, and light comes out."""
    air = band(noise(0.5, rng), 500, 5200) * np.sin(np.pi * times(0.5) / 0.5) ** 2
    glow = mix(*[(0.04 * i, bell(key, 1.4), 0.3) for i, key in enumerate((D + 12, A + 12, D + 24))])
    return trim(room(mix((0, clasp(rng, 2600)), (0.05, clasp(rng, 2200)), (0.07, air, 0.5), (0.14, glow, 0.55)), 0.9, 0.14, rng, 5200), 0.002, 0.1)


def passing(rng):
    """A thing that passes the marker: the tongue of a wheel of fortune."""
    return trim(mix((0, struck(0.07, 920, WOOD, 0.007, rng, 0.03)), (0, click(rng, 3000, 0.0016), 0.7)))


def flying(rng):
    """A card through the air, and how it arrives."""
    air = band(noise(0.13, rng), 900, 6500) * np.sin(np.pi * times(0.13) / 0.13) ** 1.5
    return trim(mix((0, click(rng, 2600, 0.002), 0.9), (0, air, 0.7), (0.11, struck(0.08, 430, WOOD, 0.012, rng, 0.05), 0.9)))


def won(rng, bells, chords):
    gap = 0.09
    parts = [(i * gap, bell(key, 1.6), 0.45) for i, key in enumerate(bells)]
    for start, seconds, keys in chords:
        parts += [(start, brass(key, seconds), 0.28) for key in keys]
        parts.append((start, great_drum(), 0.5 if seconds < 1 else 0.8))
    if chords and chords[-1][1] > 1.5:                        # only for what hardly anybody gets
        start, seconds, keys = chords[-1]
        parts.append((start, cymbal(), 0.16))
        parts += [(start, strings(key + 12, seconds), 0.12) for key in keys[-3:]]
    if len(chords) > 2 and chords[0][1] > 0.4:
        parts += [(start, choir(key, seconds), 0.22) for start, seconds, keys in chords for key in keys[1:4]]
    return trim(room(mix(*parts), 1.6, 0.22, rng, 5000), 0.002, 0.25)


def make(clips):
    clips.add('interface/case_shake', shake, loudness=-23)
    clips.add('interface/case_open', opened, loudness=-22)
    clips.add('interface/case_pass', passing, variants=3, loudness=-27)
    clips.add('interface/craft', flying, variants=3, loudness=-27)
    for rarity, (bells, chords, loudness) in WON.items():
        clips.add(f'interface/won_{rarity}', won, bells, chords, loudness=loudness)
