"""What the game tells everybody: a fanfare that says it at once, and a voice over the radio that says it in words."""
import subprocess
import tempfile

import numpy as np
from scipy.signal import resample_poly

from interface import A4, A5, B4, C5, D4, D5, E4, F4, F5, G4, fanfare
from synth import RATE, band, click, decay, drive, high_pass, mix, noise, room, samples, tone, trim

SHARP = 2 ** (1 / 12)

# Chords as (start, length, pitches).
FANFARES = {
    'round_start': [(0, 0.22, (D4, A4)), (0.24, 0.6, (D4, A4, D5))],
    'ct_win': [(0, 0.2, (D4, A4)), (0.2, 0.2, (G4, B4)), (0.4, 0.9, (A4, D5, F5 * SHARP))],
    'tr_win': [(0, 0.2, (D4, F4)), (0.2, 0.2, (C5 / 2, E4)), (0.4, 0.9, (D4, A4, D5))],
    'draw': [(0, 0.35, (D4, G4)), (0.4, 0.8, (D4, A4))],
    'bomb_planted': [(0, 0.16, (D4, D5)), (0.18, 0.16, (D4, D5)), (0.36, 0.7, (D4 * SHARP, D5 * SHARP))],
    'bomb_defused': [(0, 0.16, (A4,)), (0.17, 0.7, (A4, D5, F5 * SHARP))],
    'match_won': [(0, 0.18, (D4, A4)), (0.18, 0.18, (D4, A4)), (0.36, 0.3, (G4, D5)), (0.7, 1.3, (A4, D5, F5 * SHARP, A5))],
    'match_lost': [(0, 0.4, (D4, A4)), (0.42, 0.4, (C5 / 2, G4)), (0.84, 1.2, (D4 / SHARP ** 2, F4, D5 / SHARP ** 2))],
    'last_kill': [(0, 0.5, (D4, A4, D5))],
}

WORDS = {
    'round_start': 'Go, go, go!',
    'ct_win': 'Defenders win.',
    'tr_win': 'Attackers win.',
    'draw': 'A draw.',
    'bomb_planted': 'The bomb has been planted.',
    'bomb_defused': 'The bomb has been defused.',
    'match_won': 'Victory!',
    'match_lost': 'We have lost.',
}

# What a player says over the radio while both hands are busy.
CALLS = {'planting': "I'm planting the bomb.", 'defusing': "I'm defusing the bomb."}


def spoken(text, slower=1.0, lower=1.0):
    """One of the free voices of Debian: festival with festvox-us-slt-hts. Lower makes the speaker taller."""
    with tempfile.NamedTemporaryFile(suffix='.wav') as file:
        subprocess.run(
            ['text2wave', '-eval', '(voice_cmu_us_slt_arctic_hts)', '-eval', f"(Parameter.set 'Duration_Stretch {slower / lower})", '-o', file.name],
            input=text.encode(), check=True)
        raw = subprocess.run(['ffmpeg', '-v', 'error', '-i', file.name, '-ac', '1', '-ar', str(RATE), '-f', 'f32le', '-'], capture_output=True, check=True).stdout
    voice = np.frombuffer(raw, '<f4').astype(float)
    if lower != 1:
        voice = resample_poly(voice, round(lower * 100), 100)
    loud = np.nonzero(np.abs(voice) > 0.02 * np.max(np.abs(voice)))[0]
    return voice[loud[0]:loud[-1]]


def levelled(voice):
    """Quiet syllables come up to the loud ones."""
    energy = np.sqrt(np.convolve(voice ** 2, np.ones(samples(0.03)) / samples(0.03), 'same'))
    return voice / (energy + 0.1 * np.max(energy)) ** 0.35


def over_radio(voice, rng, narrow):
    """The set opens with a click and closes with a breath of noise. Narrow is how much of the sound is the set's."""
    voice = high_pass(levelled(voice), 130)
    heard = (1 - narrow) * voice / np.std(voice)
    small = band(drive(voice, 1.4), 300, 5000, order=1)
    heard += narrow * small / np.std(small)
    closing = band(noise(0.09, rng), 900, 4200) * decay(0.09, 0.03)
    opening = mix((0, click(rng, 2200)), (0.012, tone(0.05, 1480) * decay(0.05, 0.02), 0.25))
    return mix((0, opening, 0.7), (0.08, heard, 0.3), (0.12 + len(voice) / RATE, closing, 0.25))


def announcement(rng, name):
    sign = fanfare(rng, FANFARES[name])
    if name not in WORDS:
        return sign
    voice = over_radio(spoken(WORDS[name], 1.05), rng, narrow=0.2)
    begins = FANFARES[name][-1][0] + 0.2
    # The music steps back while somebody speaks.
    quiet = np.ones(len(sign))
    start, fade = samples(begins), samples(0.12)
    quiet[start:] = 0.08
    quiet[start - fade:start] = np.linspace(1, 0.08, fade)
    return trim(mix((0, sign / np.max(np.abs(sign)) * quiet, 0.55), (begins, room(voice, 0.4, 0.03, rng, 3000))), 0.002, 0.1)


def call(rng, text):
    return trim(over_radio(spoken(text, lower=1.15), rng, narrow=0.6), 0.002, 0.03)


def make(clips):
    for name in FANFARES:
        clips.add(f'announcements/{name}', announcement, name, loudness=-17)
    for name, text in CALLS.items():
        clips.add(f'announcements/{name}', call, text, loudness=-20)
