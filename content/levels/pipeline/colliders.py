"""The closed shapes that players, bullets and thrown things meet. Needs numpy only.

Boxes share one cube; their nodes place, turn and stretch it, and say so with "box": true.
"""
import numpy

from kit.glb import UNSIGNED_SHORT, Glb


CUBE = ([(x - 0.5, y - 0.5, z - 0.5) for z in (0, 1) for y in (0, 1) for x in (0, 1)],
        [(0, 2, 3, 1), (4, 5, 7, 6), (0, 1, 5, 4), (1, 3, 7, 5), (3, 2, 6, 7), (2, 0, 4, 6)])


def write_colliders(path, shapes):
    """One node a shape, named and marked with its surface. Returns how many there are of each."""
    glb = Glb()
    glb.document.update(meshes=[], nodes=[], scenes=[{'nodes': []}], scene=0)
    cube = add_shape(glb, 'Cube', *CUBE)
    numbers = {}
    for shape in shapes:
        numbers[shape.surface] = numbers.get(shape.surface, 0) + 1
        name = f'{shape.surface}_{numbers[shape.surface]:03d}'
        node = {'name': name, 'extras': {'surface': shape.surface}}
        if shape.layer is not None:
            node['extras']['layer'] = shape.layer
        if shape.box:
            node.update(box_placement(shape.box), mesh=cube)
            node['extras']['box'] = True
        else:
            node['mesh'] = add_shape(glb, name, shape.corners, shape.faces)
        glb.document['scenes'][0]['nodes'].append(len(glb.document['nodes']))
        glb.document['nodes'].append(node)
    glb.write(path)
    return numbers


def add_shape(glb, name, corners, faces):
    points = numpy.array([(x, z, -y) for x, y, z in corners], numpy.float32)
    triangles = numpy.array([(face[0], face[i], face[i + 1]) for face in faces for i in range(1, len(face) - 1)])
    primitive = {'attributes': {'POSITION': glb.add_array(points, limits=True)}, 'indices': glb.add_array(triangles.ravel(), UNSIGNED_SHORT)}
    glb.document['meshes'].append({'name': name, 'primitives': [primitive]})
    return len(glb.document['meshes']) - 1


def box_placement(matrix):
    """The node's place in the file's axes, which are (x, z, -y)."""
    position, turn, size = matrix.decompose()
    placement = {'translation': [position.x, position.z, -position.y], 'scale': [size.x, size.z, size.y]}
    if abs(turn.w) < 0.999999:
        placement['rotation'] = [turn.x, turn.z, -turn.y, turn.w]
    return {key: [round(number, 6) + 0.0 for number in numbers] for key, numbers in placement.items()}


def read_colliders(path):
    """Yields (name, surface, corners, triangles) in the game's axes: x right, y up, z forward."""
    glb = Glb(path)
    for node in glb.nodes():
        primitive = glb.document['meshes'][node['mesh']]['primitives'][0]
        corners = glb.array(primitive['attributes']['POSITION']) * node.get('scale', (1, 1, 1))
        corners = rotate(corners, node.get('rotation', (0, 0, 0, 1))) + node.get('translation', (0, 0, 0))
        corners = corners * (-1, 1, 1)
        triangles = glb.array(primitive['indices']).reshape(-1, 3)[:, ::-1].astype(int)
        yield node['name'], node.get('extras', {}).get('surface'), corners, triangles


def rotate(points, quaternion):
    axis, w = numpy.array(quaternion[:3]), quaternion[3]
    across = numpy.cross(axis, points)
    return points + 2 * (w * across + numpy.cross(axis, across))


def faults(corners, triangles):
    """Why a shape isn't closed and wound outwards; nothing if it is."""
    _, welded = numpy.unique(numpy.round(corners, 4), axis=0, return_inverse=True)
    welded = welded.ravel()[triangles]
    edges = {}
    for a, b in numpy.concatenate([welded[:, [0, 1]], welded[:, [1, 2]], welded[:, [2, 0]]]).tolist():
        edges[a, b] = edges.get((a, b), 0) + 1
    open_edges = sum(count != edges.get((b, a), 0) for (a, b), count in edges.items())
    if open_edges:
        return f'{open_edges} open edges'
    a, b, c = (corners[triangles[:, i]].astype(float) for i in range(3))
    volume = numpy.einsum('ij,ij->i', a, numpy.cross(b, c)).sum() / 6
    return '' if volume > 0 else 'its faces look inwards'
