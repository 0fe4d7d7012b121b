"""What players own besides weapons, built to be photographed: medals, cases, boxes and music."""
from kit import *

INK, DARK, SLATE, PAPER = (hex_colour(text) for text in ('#14181c', '#262c33', '#3d4751', '#e4dfd2'))


def disc(geo, radius, thickness, colour, y=0.0, count=28, bevel=0.0):
    return geo.add(cylinder(radius, thickness, count, bevel, centre=(0, y, 0), axis='-y'), colour)


def star(geo, points, outer, inner, y, thickness, colour, centre=(0, 0), turned=0.0):
    """Flat star that looks at the viewer."""
    corners = []
    for i in range(points * 2):
        angle, radius = math.pi * i / points + turned, outer if i % 2 == 0 else inner
        corners.append((centre[0] + math.sin(angle) * radius, centre[1] + math.cos(angle) * radius))
    return relief(geo, corners, y, thickness, colour)


def relief(geo, corners, y, thickness, colour):
    """An outline of (x, z) points, `thickness` high towards the viewer."""
    back = [Vector((x, y, z)) for x, z in corners]
    front = [Vector((x, y - thickness, z)) for x, z in corners]
    count = len(corners)
    faces = [[i, (i + 1) % count, count + (i + 1) % count, count + i] for i in range(count)] + [[count + i for i in range(count)]]
    area = sum(a[0] * b[1] - b[0] * a[1] for a, b in zip(corners, corners[1:] + corners[:1]))
    return geo.add((back + front, faces), colour, smooth=False, flip=area < 0)


def ribbon(geo, colours, width=0.34, top=1.15, bottom=0.42):
    """Two bands that meet behind the medal."""
    stripes = len(colours)
    for side in (1, -1):
        for i, colour in enumerate(colours):
            a, b = (width * (k / stripes - 0.5) for k in (i, i + 1))
            lean_out = side * 0.30
            relief(geo, [(a, bottom), (b, bottom), (b + lean_out, top), (a + lean_out, top)], 0.10 + 0.03 * (side > 0), 0.02, colour)


def medal(metal, bright, dark, ribbon_colours, sign):
    geo = Geo()
    ribbon(geo, ribbon_colours)
    geo.add(lathe([(0.085, -0.02), (0.085, 0.02), (0.055, 0.02), (0.055, -0.02), (0.085, -0.02)], 16, (0, 0.02, 0.52), '-y', False, False), metal)
    sign(geo, metal, bright, dark)
    return geo


def helping(geo, metal, bright, dark):
    """Round, with a cross of help and a wreath of beads."""
    disc(geo, 0.50, 0.08, metal, 0.06, 36, 0.02)
    disc(geo, 0.40, 0.02, dark, -0.02, 36)
    for i in range(18):
        angle = math.pi * 2 * i / 18
        geo.add(icosphere(0.030, 1, centre=(math.sin(angle) * 0.45, -0.03, math.cos(angle) * 0.45)), bright)
    a, b = 0.095, 0.27
    relief(geo, [(-a, b), (-a, a), (-b, a), (-b, -a), (-a, -a), (-a, -b), (a, -b), (a, -a), (b, -a), (b, a), (a, a), (a, b)], -0.04, 0.05, bright)


def served(geo, metal, bright, dark):
    """A star with a shield and two stripes."""
    star(geo, 8, 0.56, 0.40, 0.05, 0.06, metal)
    star(geo, 8, 0.47, 0.36, -0.01, 0.03, dark, turned=math.pi / 8)
    relief(geo, [(-0.23, 0.22), (0, 0.28), (0.23, 0.22), (0.21, -0.08), (0, -0.27), (-0.21, -0.08)], -0.04, 0.05, bright)
    for z in (0.10, -0.03):
        relief(geo, [(-0.14, z - 0.055), (0, z + 0.035), (0.14, z - 0.055), (0.14, z - 0.005), (0, z + 0.085), (-0.14, z - 0.005)], -0.09, 0.02, dark)


def case(body, edge, lining, sign):
    """Hard case with metal corners, handle and a sign on its lid."""
    geo = Geo()
    geo.add(box(1.50, 0.62, 0.42, 0.05, centre=(0, 0, -0.24)), body)
    geo.add(box(1.50, 0.62, 0.42, 0.05, centre=(0, 0, 0.20)), body)
    geo.add(box(1.46, 0.59, 0.05, centre=(0, 0, -0.02)), lining)
    for x in (-0.70, 0.70):
        for z in (-0.24, 0.20):
            geo.add(box(0.20, 0.67, 0.45, 0.05, centre=(x, 0, z)), edge)
    for x in (-0.36, 0.36):
        geo.add(box(0.16, 0.08, 0.22, 0.02, centre=(x, -0.33, -0.02)), edge)
        geo.add(box(0.08, 0.05, 0.09, 0.015, centre=(x, -0.38, -0.04)), lining)
    geo.add(tube([((-0.24, 0, 0.40), 0.035, 0.035), ((-0.20, 0, 0.54), 0.035, 0.035), ((0.20, 0, 0.54), 0.035, 0.035), ((0.24, 0, 0.40), 0.035, 0.035)],
                 up=(0, 1, 0), count=8), edge)
    sign(geo, lining, edge)
    return geo


def compass(geo, bright, dark):
    """Where everything began."""
    star(geo, 4, 0.17, 0.055, -0.30, 0.03, bright, (0, 0.205))
    star(geo, 4, 0.11, 0.045, -0.30, 0.025, bright, (0, 0.205), math.pi / 4)


def claws(geo, bright, dark):
    for i in range(3):
        x = -0.13 + 0.12 * i
        relief(geo, [(x - 0.05, 0.06), (x + 0.02, 0.20), (x + 0.09, 0.36), (x + 0.07, 0.19)], -0.30, 0.03, bright)


def parcel(paper, band):
    """Cardboard box with a band round it."""
    geo = Geo()
    geo.add(box(1.02, 1.02, 0.76, 0.025, centre=(0, 0, -0.10)), paper)
    geo.add(box(1.08, 1.08, 0.22, 0.025, centre=(0, 0, 0.30)), shade(paper, 1.12))
    geo.add(box(0.20, 1.10, 0.92, 0.01, centre=(0, 0, -0.03)), band)
    geo.add(box(1.10, 0.20, 0.92, 0.01, centre=(0, 0, -0.03)), band)
    for side in (1, -1):
        geo.add(tube([((0, 0, 0.42), 0.08, 0.03), ((side * 0.20, -0.04, 0.62), 0.09, 0.03), ((side * 0.36, -0.06, 0.52), 0.09, 0.03), ((side * 0.18, -0.02, 0.43), 0.07, 0.03)],
                     up=(0, 1, 0), count=6), band)
    geo.add(box(0.14, 0.14, 0.10, 0.03, centre=(0, 0, 0.45)), shade(band, 0.85))
    return geo


def record(label, sleeve, pattern):
    """A record that slides out of its sleeve."""
    geo = Geo()
    geo.add(box(1.10, 0.05, 1.10, 0.01, centre=(-0.18, 0, 0)), sleeve)
    pattern(geo, label, shade(sleeve, 0.65))
    for radius, colour, y in ((0.52, INK, 0.060), (0.46, DARK, 0.054), (0.40, INK, 0.050), (0.34, DARK, 0.046), (0.28, INK, 0.042), (0.19, label, 0.036), (0.03, PAPER, 0.030)):
        geo.add(cylinder(radius, 0.012, 40, centre=(0.34, y, 0), axis='-y'), colour)
    return geo


def bars(heights):
    def draw(geo, bright, dark):
        for i, height in enumerate(heights):
            x = -0.58 + 0.115 * i
            relief(geo, [(x, -0.42), (x, -0.42 + height), (x + 0.08, -0.42 + height), (x + 0.08, -0.42)], -0.02, 0.015, bright if i % 2 == 0 else dark)
    return draw


def rings(count):
    def draw(geo, bright, dark):
        for i in range(count):
            geo.add(cylinder(0.42 - 0.36 * i / count, 0.006, 32, centre=(-0.18, -0.025 - 0.006 * i, 0), axis='-y'), bright if i % 2 == 0 else dark)
    return draw


def sun(points):
    def draw(geo, bright, dark):
        star(geo, points, 0.44, 0.26, -0.02, 0.012, dark, (-0.18, 0))
        star(geo, points, 0.34, 0.20, -0.032, 0.012, bright, (-0.18, 0), math.pi / points)
    return draw
