"""Texture coordinates of weapons: the picture is a weapon's side view in four bands, one for each kind of surface.

So a texture, or a skin, runs over neighbouring parts without a seam, and every weapon fits every texture.
"""
from kit import *
from weapons.palette import KIND_OF, KINDS

LENGTH = 1.2                        # metres that the picture is wide and high
BUTT = 0.32                         # the left edge lies so far behind the grip
BAND = 0.25                         # height of a band as share of the picture
MIDDLE = -0.005                     # height of a band's middle line above the grip


def lay_out(target):
    """Fills the UV layer from the faces' colours and places."""
    mesh = target.data
    coordinates = mesh.uv_layers.new(name='Surface').data
    painted = mesh.color_attributes[0].data
    bands = {kind: i for i, kind in enumerate(KINDS)}
    for polygon in mesh.polygons:
        colour = tuple(painted[polygon.loop_indices[0]].color[:3])
        band = bands[nearest_kind(colour)]
        flat = abs(polygon.normal.z) > 0.75
        for corner in polygon.loop_indices:
            x, y, z = target.location + mesh.vertices[mesh.loops[corner].vertex_index].co
            height = x if flat else z - MIDDLE
            coordinates[corner].uv = ((BUTT - y) / LENGTH, BAND * (band + 0.5) + max(-0.49 * BAND, min(0.49 * BAND, height / LENGTH)))


def nearest_kind(colour):
    return KIND_OF[min(KIND_OF, key=lambda known: sum((a - b) ** 2 for a, b in zip(known, colour)))]
