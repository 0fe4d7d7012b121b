"""Plays the clips of finished model files, as the game does: layers, skinning, sockets. Needs numpy only.

Everything here is in the file's own axes: Y up, +Z forward.
"""
import numpy

from kit.glb import Glb


class Model:
    """A skinned or rigid model from a file. Clips may come from other files with the same bones."""

    def __init__(self, path, *clip_paths):
        self.glb = Glb(path)
        self.nodes = self.glb.nodes()
        self.names = [node.get('name', '') for node in self.nodes]
        self.parents = [None] * len(self.nodes)
        for i, node in enumerate(self.nodes):
            for child in node.get('children', []):
                self.parents[child] = i
        self.clips = {}
        for glb in [self.glb, *map(Glb, clip_paths)]:
            for animation in glb.document.get('animations', []):
                self.clips[animation['name']] = Track(glb, animation)

    def pose(self, *layers, turned=None):
        """World matrices of all nodes. layers: (clip name, seconds); a later one overrides the bones it moves.

        turned: bone -> 3 × 3 rotation about the world's axes, applied on top, as code bends bones after the animator.
        """
        local = [rest_transform(node) for node in self.nodes]
        for name, seconds in layers:
            for bone, path, value in self.clips[name].at(seconds):
                if bone in self.names:
                    local[self.names.index(bone)][path] = value
        world = [None] * len(self.nodes)

        def place(i):
            if world[i] is None:
                matrix = to_matrix(local[i])
                parent = self.parents[i]
                world[i] = matrix if parent is None else place(parent) @ matrix
                if turned and self.names[i] in turned:
                    world[i][:3, :3] = turned[self.names[i]] @ world[i][:3, :3]
            return world[i]

        return {name: place(i) for i, name in enumerate(self.names)}

    def meshes(self, world, skip=()):
        """(points, normals, triangles, colours) of every mesh in the pose that `pose` returned."""
        for node in self.nodes:
            if 'mesh' not in node or node['name'] in skip:
                continue
            for primitive in self.glb.document['meshes'][node['mesh']]['primitives']:
                attributes = {name: self.glb.array(index) for name, index in primitive['attributes'].items()}
                if 'skin' in node:
                    matrices = self.skin_matrices(self.glb.document['skins'][node['skin']], attributes, world)
                else:
                    matrices = world[node['name']][None]
                points = numpy.einsum('vij,vj->vi', matrices[:, :3, :3], attributes['POSITION']) + matrices[:, :3, 3]
                normals = numpy.einsum('vij,vj->vi', matrices[:, :3, :3], attributes['NORMAL'])
                triangles = self.glb.array(primitive['indices']).reshape(-1, 3)
                colours = attributes['COLOR_0'] / 255 if 'COLOR_0' in attributes else numpy.ones((len(points), 4))
                yield points, normals, triangles, colours

    def skin_matrices(self, skin, attributes, world):
        """One matrix for each vertex."""
        inverse = self.glb.array(skin['inverseBindMatrices']).reshape(-1, 4, 4).transpose(0, 2, 1)
        joints = numpy.array([world[self.names[joint]] for joint in skin['joints']]) @ inverse
        weights = attributes['WEIGHTS_0'] / 65535
        return numpy.einsum('vkij,vk->vij', joints[attributes['JOINTS_0']], weights)


class Track:
    """One animation: its curves, its length and the notes that came with it."""

    def __init__(self, glb, animation):
        self.notes = animation.get('extras', {})
        self.curves = []
        for channel in animation['channels']:
            sampler = animation['samplers'][channel['sampler']]
            bone = glb.nodes()[channel['target']['node']]['name']
            self.curves.append((bone, channel['target']['path'], glb.array(sampler['input'])[:, 0], glb.array(sampler['output'])))
        self.seconds = max(curve[2][-1] for curve in self.curves)

    def at(self, seconds):
        for bone, path, times, values in self.curves:
            if path == 'rotation':
                i = min(max(numpy.searchsorted(times, seconds, 'right') - 1, 0), len(times) - 2)
                share = numpy.clip((seconds - times[i]) / (times[i + 1] - times[i]), 0, 1)
                value = values[i] * (1 - share) + values[i + 1] * share
                yield bone, path, value / numpy.linalg.norm(value)
            else:
                yield bone, path, numpy.array([numpy.interp(seconds, times, values[:, k]) for k in range(values.shape[1])])


def rest_transform(node):
    return {'translation': node.get('translation', (0, 0, 0)), 'rotation': node.get('rotation', (0, 0, 0, 1)), 'scale': node.get('scale', (1, 1, 1))}


def to_matrix(transform):
    x, y, z, w = transform['rotation']
    matrix = numpy.eye(4)
    matrix[:3, :3] = ((1 - 2 * (y * y + z * z), 2 * (x * y - z * w), 2 * (x * z + y * w)),
                      (2 * (x * y + z * w), 1 - 2 * (x * x + z * z), 2 * (y * z - x * w)),
                      (2 * (x * z - y * w), 2 * (y * z + x * w), 1 - 2 * (x * x + y * y)))
    matrix[:3, :3] *= transform['scale']
    matrix[:3, 3] = transform['translation']
    return matrix
