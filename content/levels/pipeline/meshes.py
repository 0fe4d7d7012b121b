"""Turns layers into Blender meshes for baking, and baked meshes into the file that the game draws."""
import math

import bmesh
import bpy
import numpy

from kit.glb import UNSIGNED_BYTE, UNSIGNED_SHORT, Glb
from kit.scene import named_material
from kit.unwrap import UV_LAYER

from levels.pipeline.planes import lift_overlaps, part_planes

SLIVER = 0.3                      # metres: what is narrower isn't cut off
BROAD = 1.5                       # metres: what is narrower covers little, and costs two more triangles for each cut
MOST_VERTICES = 65_535            # the game draws with 16-bit indices


def layer_object(name, polygons, colours, material='Level'):
    mesh = bpy.data.meshes.new(name)
    corners = [tuple(point) for polygon in polygons for point in polygon]
    faces, first = [], 0
    for polygon in polygons:
        faces.append(range(first, first + len(polygon)))
        first += len(polygon)
    mesh.from_pydata(corners, [], [tuple(face) for face in faces])
    mesh.update()
    attribute = mesh.color_attributes.new('Col', 'FLOAT_COLOR', 'CORNER')
    values = [channel for polygon, colour in zip(polygons, colours) for corner in corner_colours(polygon, colour) for channel in (*corner, 1.0)[:4]]
    attribute.data.foreach_set('color', values)
    result = bpy.data.objects.new(name, mesh)
    result.data.materials.append(named_material(material))
    bpy.context.scene.collection.objects.link(result)
    return result


def corner_colours(polygon, colour):
    """Polygons have one colour, or one for each corner."""
    return colour if isinstance(colour[0], tuple) else [colour] * len(polygon)


def part_faces(objects):
    """Moves faces that share a plane apart, in all objects together."""
    corners, polygons, places = [], [], []
    for target in objects:
        mesh = target.data
        mesh.calc_loop_triangles()
        of_corner, of_triangle = numpy.empty(len(mesh.loop_triangles) * 3, numpy.int32), numpy.empty(len(mesh.loop_triangles), numpy.int32)
        mesh.loop_triangles.foreach_get('vertices', of_corner)
        mesh.loop_triangles.foreach_get('polygon_index', of_triangle)
        place = numpy.empty(len(mesh.vertices) * 3, numpy.float32)
        mesh.vertices.foreach_get('co', place)
        places.append((mesh, of_corner, place.reshape(-1, 3)))
        corners.append(places[-1][2][of_corner])
        polygons.append(of_triangle + sum(len(other.data.polygons) for other in objects[:len(polygons)]))
    parted = part_planes(numpy.concatenate(corners), numpy.concatenate(polygons))
    for mesh, of_corner, place in places:
        place[of_corner], parted = parted[:len(of_corner)], parted[len(of_corner):]
        mesh.vertices.foreach_set('co', place.ravel())
        mesh.update()


def triangle_corners(target, with_light):
    """Position, colour and light coordinates of every triangle corner, in the file's axes, and each triangle's centre."""
    mesh = target.data
    mesh.calc_loop_triangles()
    loops = numpy.empty(len(mesh.loop_triangles) * 3, numpy.int32)
    mesh.loop_triangles.foreach_get('loops', loops)
    vertex_of_loop = numpy.empty(len(mesh.loops), numpy.int32)
    mesh.loops.foreach_get('vertex_index', vertex_of_loop)
    positions = numpy.empty(len(mesh.vertices) * 3, numpy.float32)
    mesh.vertices.foreach_get('co', positions)
    positions = positions.reshape(-1, 3)[vertex_of_loop[loops]]
    colours = numpy.empty(len(mesh.loops) * 4, numpy.float32)
    mesh.color_attributes['Col'].data.foreach_get('color', colours)
    colours = numpy.rint(numpy.clip(colours.reshape(-1, 4)[loops], 0, 1) * 255).astype(numpy.uint8)
    light = numpy.zeros((len(loops), 2), numpy.uint16)
    if with_light:
        uvs = numpy.empty(len(mesh.loops) * 2, numpy.float32)
        mesh.uv_layers[UV_LAYER].data.foreach_get('uv', uvs)
        uvs = uvs.reshape(-1, 2)[loops]
        light = numpy.rint(numpy.clip(numpy.stack([uvs[:, 0], 1 - uvs[:, 1]], 1), 0, 1) * 65535).astype(numpy.uint16)
    polygon_centres = numpy.empty(len(mesh.polygons) * 3, numpy.float32)
    mesh.polygons.foreach_get('center', polygon_centres)
    polygon_of_triangle = numpy.empty(len(mesh.loop_triangles), numpy.int32)
    mesh.loop_triangles.foreach_get('polygon_index', polygon_of_triangle)
    centres = polygon_centres.reshape(-1, 3)[polygon_of_triangle]
    exported = numpy.stack([positions[:, 0], positions[:, 2], -positions[:, 1]], 1).astype(numpy.float32)
    return exported, colours, light, centres


UPPER = 4.5                       # metres: what is higher shows over the houses, what is lower hides behind them
DRAWN_APART = 4                   # metres: the game draws the level in squares of this size, the nearest first


def cut_long_faces(target):
    """Along the edges of the game's squares. A long wall in one piece is drawn with the square of its middle, before the windows that lie on it in others,
    and all that they hide is lit for nothing."""
    mesh = bmesh.new()
    mesh.from_mesh(target.data)
    for axis in (0, 1):
        broad = [face for face in mesh.faces if face.calc_area() > BROAD * max(side.calc_length() for side in face.edges)]
        for face in [face for face in broad if numpy.ptp([corner.co[axis] for corner in face.verts]) > DRAWN_APART]:
            low, high = (limit(corner.co[axis] for corner in face.verts) for limit in (min, max))
            pieces = [face]
            for edge in range(math.ceil((low + SLIVER) / DRAWN_APART), math.floor((high - SLIVER) / DRAWN_APART) + 1):
                parts = [*pieces, *{side for piece in pieces for side in piece.edges}, *{corner for piece in pieces for corner in piece.verts}]
                cut = bmesh.ops.bisect_plane(mesh, geom=parts, dist=1e-5, plane_co=[edge * DRAWN_APART * (i == axis) for i in range(3)], plane_no=[i == axis for i in range(3)])
                pieces = [part for part in cut['geom'] if isinstance(part, bmesh.types.BMFace)]
    mesh.to_mesh(target.data)
    mesh.free()


def cell_names(centres, edges):
    """The culling cell of each triangle."""
    columns = numpy.searchsorted(edges[0], centres[:, 0])
    rows = numpy.searchsorted(edges[1], centres[:, 1])
    names = numpy.char.add(numpy.char.add('Cell_', columns.astype(str)), numpy.char.add('_', rows.astype(str)))
    return numpy.char.add(names, numpy.where(centres[:, 2] > UPPER, '_upper', ''))


def foremost_first(positions):
    """An order of the triangles in which each comes before what it covers of those that face the same way. The game tells only whole centimetres apart, and
    a coat of paint is thinner: without this it would light a wall, and then what is painted on it."""
    triangles = positions.reshape(-1, 3, 3)
    normals = numpy.cross(triangles[:, 1] - triangles[:, 0], triangles[:, 2] - triangles[:, 0])
    numbers, ways = numpy.arange(len(triangles)), abs(normals).argmax(1)
    return numpy.argsort(-triangles.mean(1)[numbers, ways] * numpy.sign(normals[numbers, ways]), kind='stable')


def write_level(path, objects, backdrop, edges):
    """One mesh a cell and the unlit backdrop. Returns the number of triangles of each."""
    for target in objects:
        cut_long_faces(target)
    parts = [triangle_corners(target, True) for target in objects]
    positions, colours, light, centres = (numpy.concatenate(column) for column in zip(*parts))
    positions = lift_overlaps(positions, colours)
    order = foremost_first(positions)
    centres, (positions, colours, light) = centres[order], (column.reshape(len(order), 3, -1)[order].reshape(len(column), -1) for column in (positions, colours, light))
    cells = cell_names(centres, edges)
    glb = Glb()
    glb.document.update(materials=[{'name': 'Level'}, {'name': 'Unlit'}], meshes=[], nodes=[], scenes=[{'nodes': []}], scene=0)
    counts = {}
    for cell in sorted(set(cells)):
        chosen = numpy.repeat(cells == cell, 3)
        counts[cell] = add_mesh(glb, cell, 0, positions[chosen], colours[chosen], light[chosen])
    positions, colours, light, _ = triangle_corners(backdrop, False)
    counts['Backdrop'] = add_mesh(glb, 'Backdrop', 1, positions, colours, None)
    glb.write(path)
    return counts


def replace_backdrop(path, backdrop):
    """Leaves all that is baked as it is. Returns the number of triangles."""
    glb = Glb(path)
    positions, colours, _, _ = triangle_corners(backdrop, False)
    count = add_mesh(glb, 'Backdrop', 1, positions, colours, None)
    glb.document['nodes'].pop(), glb.document['scenes'][0]['nodes'].pop()
    fresh = glb.document['meshes'].pop()
    old, = (mesh for mesh in glb.document['meshes'] if mesh['name'] == 'Backdrop')
    old['primitives'] = fresh['primitives']
    glb.drop_unused()
    glb.write(path)
    return count


def read_level(path):
    """The file as Blender objects: (baked meshes, backdrop)."""
    glb, baked, backdrop = Glb(path), [], None
    for node in glb.nodes():
        primitive = glb.document['meshes'][node['mesh']]['primitives'][0]
        attributes = primitive['attributes']
        positions = glb.array(attributes['POSITION'])
        triangles = glb.array(primitive['indices']).reshape(-1, 3).astype(int)
        mesh = bpy.data.meshes.new(node['name'])
        mesh.from_pydata(numpy.stack([positions[:, 0], -positions[:, 2], positions[:, 1]], 1).tolist(), [], triangles.tolist())
        corners = numpy.empty(len(mesh.loops), numpy.int32)
        mesh.loops.foreach_get('vertex_index', corners)
        colours = glb.array(attributes['COLOR_0'])[corners] / 255
        mesh.color_attributes.new('Col', 'FLOAT_COLOR', 'CORNER').data.foreach_set('color', colours.ravel())
        target = bpy.data.objects.new(node['name'], mesh)
        bpy.context.scene.collection.objects.link(target)
        if 'TEXCOORD_0' not in attributes:
            backdrop = target
            continue
        light = glb.array(attributes['TEXCOORD_0'])[corners] / 65535
        mesh.uv_layers.new(name=UV_LAYER).data.foreach_set('uv', numpy.stack([light[:, 0], 1 - light[:, 1]], 1).ravel())
        baked.append(target)
    return baked, backdrop


def add_mesh(glb, name, material, positions, colours, light):
    """Flat colours need no normals: the light is baked. So corners that look alike are stored once."""
    columns = [positions.view(numpy.uint8).reshape(len(positions), -1), colours]
    if light is not None:
        columns.append(light.view(numpy.uint8).reshape(len(light), -1))
    rows = numpy.ascontiguousarray(numpy.concatenate(columns, 1))
    _, first, index = numpy.unique(rows.view(f'V{rows.shape[1]}').ravel(), return_index=True, return_inverse=True)
    if len(first) > MOST_VERTICES:
        raise ValueError(f'{name} has {len(first)} vertices; cut it into smaller cells')
    order = numpy.argsort(first)                                 # keeps neighbours together
    rank = numpy.empty_like(order)
    rank[order] = numpy.arange(len(order))
    first, index = first[order], rank[index.ravel()]
    attributes = {'POSITION': glb.add_array(positions[first], limits=True),
                  'COLOR_0': glb.add_array(colours[first], UNSIGNED_BYTE, normalized=True)}
    if light is not None:
        attributes['TEXCOORD_0'] = glb.add_array(light[first], UNSIGNED_SHORT, normalized=True)
    primitive = {'attributes': attributes, 'indices': glb.add_array(index, UNSIGNED_SHORT), 'material': material}
    document = glb.document
    document['meshes'].append({'name': name, 'primitives': [primitive]})
    document['nodes'].append({'name': name, 'mesh': len(document['meshes']) - 1})
    document['scenes'][0]['nodes'].append(len(document['nodes']) - 1)
    return len(index) // 3
