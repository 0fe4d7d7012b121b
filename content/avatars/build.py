"""Pictures of new players, of the test accounts and of simulated players: animal heads out of a few smooth shapes, 192 pixels wide."""
import numpy as np

from kit.paths import asset_path
from kit.png import write_png

SIZE = 192
SOFTNESS = 1.5 / SIZE   # of the edges, in the picture's width

y, x = np.mgrid[0:SIZE, 0:SIZE] / (SIZE - 1) * 2 - 1


def colour(text):
    return np.array([int(text[i:i + 2], 16) for i in (1, 3, 5)], float)


def ellipse(cx, cy, rx, ry):
    """Below 0 inside. Coordinates run from -1 to 1, with y downwards."""
    return (np.hypot((x - cx) / rx, (y - cy) / ry) - 1) * min(rx, ry)


def triangle(*corners):
    """The corners run clockwise as seen."""
    inside = np.full_like(x, -9)
    for (ax, ay), (bx, by) in zip(corners, corners[1:] + corners[:1]):
        length = np.hypot(bx - ax, by - ay)
        inside = np.maximum(inside, ((x - ax) * (by - ay) - (y - ay) * (bx - ax)) / length)
    return inside


def both(shape, cx, *rest):
    return np.minimum(shape(cx, *rest), shape(-cx, *rest))


def ears(*corners):
    mirrored = [(-px, py) for px, py in reversed(corners)]
    return np.minimum(triangle(*corners), triangle(*mirrored))


def draw(background, layers):
    top, bottom = colour(background), colour(background) * 0.72
    picture = top + (bottom - top) * (y[..., None] + 1) / 2
    for shape, paint in layers:
        cover = np.clip(0.5 - shape / (2 * SOFTNESS), 0, 1)[..., None]
        picture = picture * (1 - cover) + colour(paint) * cover
    return picture.round().astype(np.uint8)


def eyes(paint='#20242c', height=-0.02, apart=0.24, size=0.075):
    return [(both(ellipse, apart, height, size, size * 1.2), paint), (both(ellipse, apart - 0.02, height - 0.03, 0.022, 0.022), '#ffffff')]


NOSE = (ellipse(0, 0.33, 0.1, 0.075), '#20242c')

AVATARS = {
    'fox': ('#3fa7a0', [
        (ears((-0.62, -0.72), (-0.1, -0.38), (-0.6, 0.02)), '#d8642c'),
        (ears((-0.54, -0.55), (-0.26, -0.36), (-0.5, -0.12)), '#3a2a2a'),
        (ellipse(0, 0.08, 0.58, 0.5), '#e67a3a'),
        (both(ellipse, 0.32, 0.28, 0.27, 0.25), '#fff3e4'),
        (ellipse(0, 0.36, 0.2, 0.22), '#fff3e4')]),
    'bear': ('#e0a63c', [
        (both(ellipse, 0.42, -0.42, 0.2, 0.2), '#6d4630'),
        (both(ellipse, 0.42, -0.42, 0.11, 0.11), '#c98e69'),
        (ellipse(0, 0.08, 0.6, 0.55), '#7f553b'),
        (ellipse(0, 0.34, 0.27, 0.21), '#d9a983')]),
    'wolf': ('#5b6fb5', [
        (ears((-0.56, -0.82), (-0.12, -0.4), (-0.56, 0.0)), '#59616f'),
        (ellipse(0, 0.06, 0.56, 0.52), '#7c8696'),
        (ellipse(0, 0.36, 0.3, 0.26), '#e9edf2')]),
    'frog': ('#d96a6a', [
        (both(ellipse, 0.34, -0.3, 0.22, 0.22), '#5fae4b'),
        (ellipse(0, 0.14, 0.66, 0.48), '#6cc157'),
        (both(ellipse, 0.34, -0.3, 0.14, 0.14), '#ffffff'),
        (ellipse(0, 0.3, 0.4, 0.12), '#3d7d33'),
        (ellipse(0, 0.25, 0.42, 0.11), '#6cc157')]),
    'owl': ('#6f4d8f', [
        (ears((-0.56, -0.7), (-0.06, -0.42), (-0.52, -0.06)), '#8a6238'),
        (ellipse(0, 0.06, 0.58, 0.58), '#a87a48'),
        (both(ellipse, 0.25, -0.06, 0.25, 0.25), '#fbe9c8'),
        (triangle((-0.09, 0.14), (0.09, 0.14), (0, 0.36)), '#f0a52e')]),
    'panda': ('#67b26f', [
        (both(ellipse, 0.44, -0.42, 0.19, 0.19), '#272b33'),
        (ellipse(0, 0.08, 0.6, 0.55), '#f6f7f9'),
        (both(ellipse, 0.25, 0.0, 0.15, 0.18), '#272b33')]),
    'tiger': ('#3f6f9f', [
        (both(ellipse, 0.42, -0.4, 0.19, 0.19), '#e08a2c'),
        (ellipse(0, 0.08, 0.6, 0.54), '#f0a03c'),
        (triangle((-0.07, -0.46), (0.07, -0.46), (0, -0.18)), '#2b2622'),
        (ears((-0.6, -0.02), (-0.38, 0.05), (-0.6, 0.1)), '#2b2622'),
        (ears((-0.57, 0.2), (-0.36, 0.24), (-0.54, 0.31)), '#2b2622'),
        (both(ellipse, 0.14, 0.36, 0.18, 0.16), '#fff6e8')]),
    'cat': ('#d98a5a', [
        (ears((-0.58, -0.74), (-0.1, -0.42), (-0.56, 0.0)), '#30343d'),
        (ears((-0.5, -0.55), (-0.26, -0.38), (-0.48, -0.16)), '#e59aa6'),
        (ellipse(0, 0.08, 0.57, 0.51), '#3d424d')]),
    'rabbit': ('#7fa9d6', [
        (both(ellipse, 0.25, -0.56, 0.13, 0.38), '#e9e2d6'),
        (both(ellipse, 0.25, -0.53, 0.06, 0.28), '#e59aa6'),
        (ellipse(0, 0.14, 0.54, 0.48), '#f6f1e8'),
        (both(ellipse, 0.13, 0.37, 0.16, 0.13), '#ffffff')]),
    'dog': ('#8ad0c0', [
        (ellipse(0, 0.08, 0.57, 0.55), '#e9c48d'),
        (both(ellipse, 0.56, 0.0, 0.17, 0.37), '#9b6437'),
        (ellipse(0, 0.36, 0.27, 0.21), '#fbf1df')]),
    'koala': ('#c8d27a', [
        (both(ellipse, 0.56, -0.24, 0.29, 0.29), '#8d97a3'),
        (both(ellipse, 0.56, -0.22, 0.18, 0.18), '#e8d3d8'),
        (ellipse(0, 0.08, 0.57, 0.54), '#a5afba'),
        (ellipse(0, 0.22, 0.12, 0.2), '#20242c')]),
    'mouse': ('#b3a0e0', [
        (both(ellipse, 0.47, -0.4, 0.32, 0.32), '#b58f73'),
        (both(ellipse, 0.47, -0.38, 0.2, 0.2), '#f0b7b4'),
        (ellipse(0, 0.1, 0.53, 0.51), '#c9a386'),
        (ellipse(0, 0.36, 0.22, 0.16), '#f6e6d8')]),
    'penguin': ('#f0a7b5', [
        (ellipse(0, 0.06, 0.6, 0.58), '#2f3d4f'),
        (both(ellipse, 0.22, 0.08, 0.27, 0.33), '#f4f3ee'),
        (ellipse(0, 0.34, 0.35, 0.22), '#f4f3ee'),
        (triangle((-0.14, 0.16), (0.14, 0.16), (0, 0.36)), '#f2a33c')]),
}

for name, (background, layers) in AVATARS.items():
    face = eyes('#ffd45a' if name == 'cat' else '#20242c', height=-0.3 if name == 'frog' else -0.02, apart=0.34 if name == 'frog' else 0.25)
    if name == 'panda':
        face = [(both(ellipse, 0.24, -0.01, 0.06, 0.07), '#ffffff')]
    nose = [] if name in ('frog', 'owl', 'koala', 'penguin') else [(NOSE[0], '#e59aa6' if name in ('cat', 'mouse') else NOSE[1])]
    path = asset_path('data', 'backend', 'avatars', f'{name}.png')
    write_png(path, draw(background, layers + face + nose))
    print('wrote', path)
