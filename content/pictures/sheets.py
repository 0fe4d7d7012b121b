"""Contact sheets on the interface's dark ground: its icons at two sizes (icons.png), all pictures (pictures.png), all skins (skins.png)."""
import glob
import os

import numpy

from pictures.painter import ICONS, Picture, colour
from kit import SHEETS, asset_path
from kit import preview
from kit.png import write_png

GROUND = colour('#1b2c3c')


def on_ground(pixels):
    alpha = pixels[..., 3:] / 255
    return pixels[..., :3] / 255 * alpha + GROUND * (1 - alpha)


def halved(picture):
    height, width = (side // 2 * 2 for side in picture.shape[:2])
    return picture[:height, :width].reshape(height // 2, 2, width // 2, 2, 3).mean((1, 3))


def lay_out(pictures, width, gap=8):
    """Rows from left to right, as high as their highest picture."""
    rows, row, x = [], [], gap
    for picture in pictures:
        if row and x + picture.shape[1] + gap > width:
            rows.append(row)
            row, x = [], gap
        row.append((x, picture))
        x += picture.shape[1] + gap
    rows.append(row)
    strips = []
    for row in rows:
        strip = numpy.ones((max(picture.shape[0] for _, picture in row) + gap, width, 3)) * GROUND
        for x, picture in row:
            strip[gap // 2:gap // 2 + picture.shape[0], x:x + picture.shape[1]] = picture
        strips.append(strip)
    return numpy.concatenate(strips)


def save(path, pictures, width):
    write_png(path, (numpy.clip(lay_out(pictures, width), 0, 1) * 255 + 0.5).astype(numpy.uint8))
    print(f'wrote {os.path.relpath(path)}')


def icons():
    for name in ICONS:
        for size in (72, 24):
            picture = Picture(size).icon(name, '#f5f2ea')
            yield on_ground(numpy.concatenate([picture.colours, picture.alpha[..., None]], 2) * 255)


def pictures(*folders):
    for folder in folders:
        for path in sorted(glob.glob(asset_path('pictures', folder, '*.png'))):
            picture = on_ground(preview.read_picture(path).astype(float))
            yield halved(picture) if picture.shape[1] > 200 else picture


save(f'{SHEETS}/icons.png', icons(), 1100)
save(f'{SHEETS}/pictures.png', pictures('interface', 'items', 'weapons'), 1500)
save(f'{SHEETS}/skins.png', pictures('skins'), 1648)
