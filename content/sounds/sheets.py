"""Draws the sounds, so that neighbours can be compared: sheets.py   Writes content/sheets/sounds-FAMILY.png"""
import os
import sys

import numpy as np
from scipy.signal import spectrogram

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from build import FAMILIES, collect, synthesize  # noqa: E402
from loudness import loudest_moment  # noqa: E402
from PIL import Image, ImageDraw, ImageFont  # noqa: E402
from synth import RATE  # noqa: E402

CELL = (230, 130)
COLUMNS = 6
SHEETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', 'sheets')


def picture(sound, seconds):
    """Pitch from 60 Hz to 16 kHz upwards, time to the right, the envelope below."""
    length = int(seconds * RATE)
    sound = np.pad(sound[:length], (0, max(0, length - len(sound))))
    pitches, _, power = spectrogram(sound, RATE, nperseg=1024, noverlap=768)
    rows = np.searchsorted(pitches, np.geomspace(16000, 60, 90)).clip(0, len(pitches) - 1)
    level = 10 * np.log10(power[rows] + 1e-12)
    level = np.clip((level - level.max() + 60) / 60, 0, 1)
    columns = np.linspace(0, level.shape[1] - 1, CELL[0] - 10).astype(int)
    level = level[:, columns]
    colour = np.stack([level ** 0.8 * 255, level ** 1.6 * 220, 60 + level ** 3 * 150], axis=-1).astype(np.uint8)
    steps = np.array_split(np.abs(sound), CELL[0] - 10)
    envelope = np.zeros((24, CELL[0] - 10, 3), np.uint8) + 24
    for x, part in enumerate(steps):
        envelope[24 - int(min(1, part.max()) * 24):, x] = (100, 224, 138)
    return Image.fromarray(np.concatenate([colour, envelope]))


def sheet(family):
    first = [entry for entry in collect([family]) if entry[0][-2:] not in ('_2', '_3', '_4', '_5')]
    rows = -(-len(first) // COLUMNS)
    image = Image.new('RGB', (CELL[0] * COLUMNS, CELL[1] * rows), (16, 24, 32))
    draw = ImageDraw.Draw(image)
    sounds = [np.mean(np.atleast_2d(synthesize(*entry)), axis=0) for entry in first]
    seconds = min(30 if family == 'music' else 1.5, max(len(sound) for sound in sounds) / RATE)
    for i, (entry, sound) in enumerate(zip(first, sounds)):
        x, y = i % COLUMNS * CELL[0], i // COLUMNS * CELL[1]
        image.paste(picture(sound, seconds), (x + 5, y + 14))
        draw.text((x + 5, y + 1), f'{entry[0]}  {len(sound) / RATE:.2f} s  {loudest_moment(sound):.0f} dB', font=ImageFont.load_default(), fill=(220, 230, 235))
    image.save(os.path.join(SHEETS, f'sounds-{family}.png'), optimize=True)


if __name__ == '__main__':
    for name in sys.argv[1:] or FAMILIES:
        sheet(name)
    print('wrote the sheets of all sounds')
