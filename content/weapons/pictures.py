"""Pictures of weapons, rendered from their models: assets/pictures/weapons/NAME_KIND.png

icon: white shape for lists, kill feed and buttons. line: white drawing. glow: the same shape's halo, to be tinted.
All three fill the same frame, so that they fit on top of each other. preview: the weapon itself, large.
"""
import os
import sys
import tempfile

import numpy

from kit import *
from kit import preview
from kit.playback import Model
from kit.png import write_png
from weapons.bands import UPRIGHT
from weapons.grips import FAMILIES
from weapons.palette import KIND_OF, KINDS

FRAME, MARGIN = (256, 96), 12       # pixels
PREVIEW, PREVIEW_MARGIN = (640, 300), 14
FINER = 4                           # drawn so much larger, then reduced
SIDE, THREE_QUARTERS = (90, 0), (66, 14)        # turned about the upright axis, tipped to the viewer
VIEWS = {'Bomb': ((208, 32), (208, 32))}          # where a side view says too little


def place_camera(name, view, frame, margin):
    """Shows the weapon so that it fills the frame but for its margin."""
    reset()
    angle, tip = view
    model = Model(asset_path('models', 'weapons', name + '.glb'))
    shown = preview.show_model(model, model.pose(), turn(tip, 'X') @ turn(angle, 'Z') @ lying(name), skip=('SightReticle',))
    fill_frame(shown, frame, margin)
    return shown


def lying(name):
    """Turns what stands upright in the hand."""
    return turn(90 if name in UPRIGHT else 0, 'X')


def fill_frame(shown, frame, margin):
    points = [one.matrix_world @ vertex.co for one in shown for vertex in one.data.vertices]
    low, high = ([choose(point[i] for point in points) for i in (0, 2)] for choose in (min, max))
    metres_a_pixel = max((high[i] - low[i]) / (frame[i] - 2 * margin) for i in (0, 1))
    preview.front_camera(((low[0] + high[0]) / 2, 0, (low[1] + high[1]) / 2), frame[1] * metres_a_pixel)


def flat_colours(name, folder):
    """Which colour the weapon has at each pixel, without light and without soft edges; alpha tells where it is."""
    shown = place_camera(name, VIEWS.get(name, (SIDE,))[0], FRAME, MARGIN)
    material, tree, emission = preview.new_emitter('Flat')
    paint = tree.nodes.new('ShaderNodeVertexColor')
    paint.layer_name = 'Col'
    tree.links.new(paint.outputs['Color'], emission.inputs[0])
    for one in shown:
        one.data.materials[0] = material
    path = os.path.join(folder, 'flat.png')
    preview.render(path, FRAME[0] * FINER, FRAME[1] * FINER, samples=1, background=None, filter_width=0.01)
    return preview.read_picture(path).astype(int)


def reduced(values):
    height, width = values.shape
    return values.reshape(height // FINER, FINER, width // FINER, FINER).mean((1, 3))


def blurred(values, radius):
    reach = int(radius * 3)
    weights = numpy.exp(-0.5 * (numpy.arange(-reach, reach + 1) / radius) ** 2)
    weights /= weights.sum()
    for axis in (0, 1):
        values = numpy.apply_along_axis(numpy.convolve, axis, values, weights, 'same')
    return values


def borders(regions):
    """True beside every border between two regions."""
    changes = numpy.zeros(regions.shape, bool)
    changes[:, 1:] |= regions[:, 1:] != regions[:, :-1]
    changes[1:] |= regions[1:] != regions[:-1]
    return changes


def thicker(mask, pixels):
    """Grows by a disc of this width."""
    radius = pixels / 2
    reach = range(-int(radius), int(radius) + 1)
    grown = numpy.zeros(mask.shape, bool)
    for y, x in ((y, x) for y in reach for x in reach if y * y + x * x <= radius * radius):
        grown |= numpy.roll(mask, (y, x), (0, 1))
    return grown


def kinds(picture):
    """Numbers of the surface kind and of the colour at each pixel; 0 outside the weapon."""
    known = numpy.array([[round(channel * 255) for channel in colour] for colour in KIND_OF])
    numbers = numpy.array([1 + list(KINDS).index(kind) for kind in KIND_OF.values()])
    nearest = numpy.abs(picture[..., None, :3] - known).sum(-1).argmin(-1)
    return numpy.where(picture[..., 3] > 127, numbers[nearest], 0), numpy.where(picture[..., 3] > 127, 1 + nearest, 0)


def write_white(name, kind, alpha):
    pixels = numpy.full((*alpha.shape, 4), 255, numpy.uint8)
    pixels[..., 3] = numpy.clip(alpha * 255 + 0.5, 0, 255)
    pixels[alpha <= 0.002] = 0
    write_png(asset_path('pictures', 'weapons', f'{name}_{kind}.png'), pixels)


def large_regions(surfaces):
    """Without screws and marks: each pixel takes the surface that prevails around it."""
    shares = [blurred((surfaces == number).astype(float), 1.6 * FINER) for number in range(1, len(KINDS) + 1)]
    return numpy.argmax(shares, 0)


def draw(name, folder):
    picture = flat_colours(name, folder)
    surfaces, colours = kinds(picture)
    shape = surfaces > 0
    rim = thicker(~shape, 4 * FINER)
    seams = thicker(borders(large_regions(surfaces)), 1.5 * FINER) & ~rim
    write_white(name, 'icon', reduced(shape & ~seams))
    outline, details = thicker(borders(shape), 2.4 * FINER), thicker(borders(colours), 1.1 * FINER) & shape
    write_white(name, 'line', reduced(numpy.maximum(outline, 0.5 * details)))
    write_white(name, 'glow', numpy.clip(1.5 * blurred(reduced(shape), 3.6), 0, 1) ** 1.3)


def preview_picture(name):
    place_camera(name, VIEWS.get(name, (SIDE, THREE_QUARTERS))[1], PREVIEW, PREVIEW_MARGIN)
    take_preview(asset_path('pictures', 'weapons', f'{name}_preview.png'))


def take_preview(path):
    """Has fewer shades than the rendered picture, which nobody sees but in the size of the file."""
    preview.render(path, *PREVIEW, samples=32, background=None)
    pixels = preview.read_picture(path)
    shades = pixels // 5 * 5
    write_png(path, numpy.where(pixels[..., 3:] > 0, shades + (shades == 250) * 5, 0).astype(numpy.uint8))


def main(names):
    with tempfile.TemporaryDirectory() as folder:
        for name in names:
            draw(name, folder)
            preview_picture(name)
            print(f'wrote the pictures of {name}')


if __name__ == '__main__':
    main(sys.argv[sys.argv.index('--') + 1:] or list(FAMILIES))
