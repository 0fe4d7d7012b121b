"""The interface: short, soft, in one key (D), so that nothing clashes."""
from synth import BELL, band, click, decay, mix, noise, room, struck, swell, tone, trim

D4, E4, F4, G4, A4, B4, C5, D5, E5, F5, G5, A5, D6 = 293.7, 329.6, 349.2, 392, 440, 493.9, 523.3, 587.3, 659.3, 698.5, 784, 880, 1174.7


def tap(rng, pitch, length=0.014):
    return trim(mix((0, tone(0.09, pitch * 1.4, pitch, 0.004) * decay(0.09, length)), (0, click(rng, 3800, 0.0012), 0.25)))


def chime(rng, notes, gap, length=0.16, wet=0.12):
    parts = [(i * gap, struck(length * 7, pitch, BELL, length, rng, 0.0), 1 / (1 + 0.1 * i)) for i, pitch in enumerate(notes)]
    return trim(room(mix(*parts), 0.7, wet, rng, 4500), 0.002, 0.1)


def brass(seconds, pitch):
    """A warm, sawing tone that opens and closes."""
    parts = [(0, tone(seconds, pitch * k) * (0.5 ** (0.45 * k)), 1) for k in range(1, 9)]
    return mix(*parts) * swell(seconds, 0.05, 0.16)


def fanfare(rng, chords, wet=0.22):
    """Chords as (start, length, pitches)."""
    parts = [(start, brass(length, pitch), 0.6) for start, length, pitches in chords for pitch in pitches]
    drum = low_drum(rng)
    return trim(room(mix(*parts, *[(start, drum, 1.4) for start, _, _ in chords]), 1.2, wet, rng, 3500), 0.002, 0.15)


def low_drum(rng):
    return mix((0, tone(0.4, 150, 62, 0.03) * decay(0.4, 0.06)), (0, band(noise(0.1, rng), 200, 1400) * decay(0.1, 0.012), 0.4))


def shutter(rng):
    """A mirror goes up, the curtain runs, the mirror comes down."""
    def knock(pitch, length):
        return mix((0, band(noise(0.08, rng), 900, 6500) * decay(0.08, length), 1), (0, tone(0.08, pitch, pitch * 0.6, 0.01) * decay(0.08, length * 1.6), 0.5))
    return trim(room(mix((0, knock(420, 0.006), 1), (0.035, band(noise(0.05, rng), 2500, 9000) * swell(0.05, 0.02, 0.02), 0.12), (0.085, knock(300, 0.009), 0.8)), 0.3, 0.08, rng, 5000))


def rush(rng):
    """Air past somebody who flies."""
    return trim(band(noise(0.7, rng), 250, 1100) * swell(0.7, 0.4, 0.25), 0.002, 0.1)


def make(clips):
    clips.add('interface/click', tap, 760, loudness=-27)
    clips.add('interface/back', tap, 560, loudness=-27)
    clips.add('interface/hover', tap, 980, 0.006, loudness=-34)
    clips.add('interface/open', chime, (D5, A5), 0.05, 0.06, loudness=-28)
    clips.add('interface/close', chime, (A5, D5), 0.05, 0.05, loudness=-29)
    clips.add('interface/error', chime, (F4, D4), 0.09, 0.05, loudness=-25)
    clips.add('interface/message', chime, (A5, D6), 0.08, 0.10, loudness=-26)
    clips.add('interface/invite', chime, (D5, F5 * 1.0595, A5), 0.09, 0.14, loudness=-24)
    clips.add('interface/reward', chime, (D5, F5 * 1.0595, A5, D6), 0.10, 0.26, 0.25, loudness=-20)
    clips.add('interface/level_up', chime, (D5, A5, D6, D6 * 1.4983), 0.13, 0.34, 0.3, loudness=-19)
    clips.add('interface/buy', chime, (G5, D6), 0.05, 0.05, loudness=-25)
    clips.add('interface/shutter', shutter, loudness=-21)
    clips.add('interface/rush', rush, loudness=-31)
    clips.add('interface/kill', chime, (D6, A5 * 2), 0.045, 0.05, loudness=-22)
