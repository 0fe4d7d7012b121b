"""Texture coordinates of weapons: the picture is a weapon's side view in bands, one for each kind of surface.

So a texture, or a skin, runs over neighbouring parts without a seam, and every weapon fits every texture.
"""
from kit import *
from weapons.bands import BANDS, BUTT, LENGTH, MIDDLE
from weapons.palette import KIND_OF


def lay_out(target, upright=False):
    """Fills the UV layer from the faces' colours and places."""
    mesh = target.data
    coordinates = mesh.uv_layers.new(name='Surface').data
    painted = mesh.color_attributes[0].data
    for polygon in mesh.polygons:
        start, band = BANDS[nearest_kind(tuple(painted[polygon.loop_indices[0]].color[:3]))]
        flat = abs(polygon.normal.y if upright else polygon.normal.z) > 0.75
        for corner in polygon.loop_indices:
            x, y, z = target.location + mesh.vertices[mesh.loops[corner].vertex_index].co
            if upright:
                y, z = -z, y
            height = (x if flat else z - MIDDLE) / LENGTH / 0.25
            coordinates[corner].uv = ((BUTT - y) / LENGTH, start + band * (0.5 + max(-0.49, min(0.49, height))))


def nearest_kind(colour):
    return KIND_OF[min(KIND_OF, key=lambda known: sum((a - b) ** 2 for a, b in zip(known, colour)))]
