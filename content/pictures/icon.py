"""The game's icon, for its window and for its file on every system: assets/pictures/icon.png, src/App/Icon/

The first letter of the wordmark on a plate of the interface's yellow.
"""
import os
import struct
import tempfile

import numpy

from kit.paths import CONTENT, asset_path
from pictures.interface import facets
from pictures.painter import Picture
from pictures.wordmark import LETTERS

SIZES = 16, 32, 48, 64, 128, 256, 512
PLATE = 'M5 1 L19 1 C21.8 1 23 2.2 23 5 L23 19 C23 21.8 21.8 23 19 23 L5 23 C2.2 23 1 21.8 1 19 L1 5 C1 2.2 2.2 1 5 1 Z'
LETTER = 0.2        # of the wordmark's units, in which the letter is 56 wide and 73 high
MAC_KINDS = {32: b'ic11', 128: b'ic07', 256: b'ic08', 512: b'ic09'}


def draw(size):
    sharp = size * 4 if size < 256 else size        # small ones are drawn large and averaged
    picture = Picture(sharp)
    picture.fill(PLATE, ('#ffd152', '#f4b52a'))
    if size > 32:
        ground = facets(sharp, sharp, cell=sharp // 4, light=0.2, dark=0.16, fine=2)
        picture.colours = picture.colours * (1 - ground.alpha[..., None]) + ground.colours * ground.alpha[..., None]
    picture.fill(LETTERS[0], '#132230', scale=LETTER, at=(12 - 33.4 * LETTER, 12 - 58.6 * LETTER))
    if sharp != size:
        weighted = (picture.colours * picture.alpha[..., None]).reshape(size, 4, size, 4, 3).mean((1, 3))
        picture.alpha = picture.alpha.reshape(size, 4, size, 4).mean((1, 3))
        picture.colours = weighted / numpy.maximum(picture.alpha, 1e-6)[..., None]
    return picture


def main():
    files = {}
    with tempfile.TemporaryDirectory() as folder:
        for size in SIZES:
            path = os.path.join(folder, 'icon.png')
            draw(size).save(path)
            with open(path, 'rb') as file:
                files[size] = file.read()
    with open(asset_path('pictures', 'icon.png'), 'wb') as file:
        file.write(files[256])

    # Both systems' files hold PNG pictures behind a table of their own.
    folder = os.path.join(os.path.dirname(CONTENT), 'src', 'App', 'Icon')
    small = [size for size in SIZES if size <= 256]
    place = 6 + 16 * len(small)
    table = b''
    for size in small:
        table += struct.pack('<BBBBHHII', size % 256, size % 256, 0, 0, 1, 32, len(files[size]), place)
        place += len(files[size])
    with open(os.path.join(folder, 'zandrove.ico'), 'wb') as file:
        file.write(struct.pack('<HHH', 0, 1, len(small)) + table + b''.join(files[size] for size in small))
    parts = b''.join(kind + struct.pack('>I', len(files[size]) + 8) + files[size] for size, kind in MAC_KINDS.items())
    with open(os.path.join(folder, 'zandrove.icns'), 'wb') as file:
        file.write(b'icns' + struct.pack('>I', len(parts) + 8) + parts)
    print('wrote the icon')


if __name__ == '__main__':
    main()
