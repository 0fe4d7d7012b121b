"""Geo collects shapes in plain lists, with a colour for each face and bone weights for each vertex."""
import math

import bpy
from mathutils import Vector

from kit.shapes import MIRROR_X


class Geo:
    def __init__(self):
        self.vertices = []
        self.weights = []        # one table {bone name: share} for each vertex
        self.faces = []          # lists of vertex indices
        self.colours = []        # one for each face
        self.smooth = []         # one flag for each face
        self.picture = {}        # number of a face -> a place in the picture for each of its corners

    def add(self, part, colour, weight=None, matrix=None, smooth=True, flip=False, picture=()):
        """Adds a part from kit.shapes.

        colour: a colour, or a function (centre of the face, index of the face) -> colour.
        weight: a bone name, a table {bone name: share}, or a function (point) -> table.
        picture: for its faces, the places of their corners in the model's picture.
        """
        vertices, faces = part
        first = len(self.vertices)
        inside_out = flip != (matrix is not None and matrix.determinant() < 0)
        for vertex in vertices:
            point = matrix @ vertex if matrix is not None else Vector(vertex)
            self.vertices.append(point)
            self.weights.append(weight_table(weight, point))
        self.put_on_picture(dict(zip(range(len(faces)), picture)), inside_out)
        for i, face in enumerate(faces):
            face = [first + k for k in face]
            self.faces.append(face[::-1] if inside_out else face)
            self.colours.append(colour(self.centre(face), i) if callable(colour) else colour)
            self.smooth.append(smooth)
        return self

    def put_on_picture(self, places, inside_out):
        """For the faces that are added next."""
        first = len(self.faces)
        self.picture.update({first + face: corners[::-1] if inside_out else corners for face, corners in places.items()})

    def centre(self, face):
        return sum((self.vertices[k] for k in face), Vector()) / len(face)

    def join(self, other, matrix=None, weight=None):
        """Adds a copy of another Geo; weight, when given, replaces the copy's own."""
        first = len(self.vertices)
        inside_out = matrix is not None and matrix.determinant() < 0
        points = [matrix @ point if matrix is not None else point.copy() for point in other.vertices]
        self.vertices += points
        self.weights += other.weights if weight is None else [weight_table(weight, point) for point in points]
        self.colours += other.colours
        self.smooth += other.smooth
        self.put_on_picture(other.picture, inside_out)
        self.faces += [[first + k for k in (face[::-1] if inside_out else face)] for face in other.faces]
        return self

    def split(self, key):
        """Sorts the faces into several Geos by key(centre of the face)."""
        groups = {}
        for i, face in enumerate(self.faces):
            geo, index = groups.setdefault(key(self.centre(face)), (Geo(), {}))
            for k in face:
                if k not in index:
                    index[k] = len(geo.vertices)
                    geo.vertices.append(self.vertices[k])
                    geo.weights.append(self.weights[k])
            geo.faces.append([index[k] for k in face])
            geo.colours.append(self.colours[i])
            geo.smooth.append(self.smooth[i])
        return {name: geo for name, (geo, _) in sorted(groups.items())}

    def recolour(self, change):
        """change(colour, centre of the face) -> colour, for gradients over the finished model."""
        self.colours = [change(colour, self.centre(face)) for colour, face in zip(self.colours, self.faces)]
        return self

    def to_object(self, name, crease=35, parent=None):
        """Makes the Blender object. Edges sharper than `crease` degrees stay hard."""
        mesh = bpy.data.meshes.new(name)
        mesh.from_pydata([tuple(point) for point in self.vertices], [], self.faces)
        mesh.update()
        mesh.use_auto_smooth = True
        mesh.auto_smooth_angle = math.radians(crease)
        mesh.polygons.foreach_set('use_smooth', self.smooth)
        corners = mesh.color_attributes.new('Col', 'FLOAT_COLOR', 'CORNER').data
        for polygon, colour in zip(mesh.polygons, self.colours):
            for corner in polygon.loop_indices:
                corners[corner].color = (*colour, 1.0)
        result = bpy.data.objects.new(name, mesh)
        bpy.context.scene.collection.objects.link(result)
        result.parent = parent
        self.write_weights(result)
        return result

    def write_weights(self, target):
        groups = {}
        for i, table in enumerate(self.weights):
            total = sum(table.values())
            for bone, share in table.items():
                if share / total > 0.004:
                    group = groups.get(bone) or groups.setdefault(bone, target.vertex_groups.new(name=bone))
                    group.add([i], share / total, 'REPLACE')


def weight_table(weight, point):
    if weight is None:
        return {}
    if callable(weight):
        return weight(point)
    return {weight: 1.0} if isinstance(weight, str) else weight


def swap_sides(bone):
    """'LeftHand' <-> 'RightHand'."""
    return bone.replace('Left', '~').replace('Right', 'Left').replace('~', 'Right')


def mirrored(geo):
    """The same for the other side of the body, weights included."""
    result = Geo().join(geo, MIRROR_X)
    result.weights = [{swap_sides(bone): share for bone, share in table.items()} for table in geo.weights]
    return result
