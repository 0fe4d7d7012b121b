"""Reads and writes binary glTF files. Needs numpy only, so checks can use it without Blender."""
import json
import struct

import numpy

COMPONENTS = {5120: numpy.int8, 5121: numpy.uint8, 5122: numpy.int16, 5123: numpy.uint16, 5125: numpy.uint32, 5126: numpy.float32}
WIDTHS = {'SCALAR': 1, 'VEC2': 2, 'VEC3': 3, 'VEC4': 4, 'MAT4': 16}
FLOAT, UNSIGNED_BYTE, UNSIGNED_SHORT = 5126, 5121, 5123


class Glb:
    """`document` is the file's JSON; arrays are read and added with `array` and `add_array`."""

    def __init__(self, path=None):
        self.document = {'asset': {'version': '2.0'}, 'accessors': [], 'bufferViews': [], 'buffers': [{'byteLength': 0}]}
        self.binary = bytearray()
        if path:
            self.read(path)

    def read(self, path):
        with open(path, 'rb') as file:
            data = file.read()
        magic, _, length = struct.unpack_from('<4sII', data)
        if magic != b'glTF' or length != len(data):
            raise ValueError(f'{path}: not a whole binary glTF file; build it again')
        json_length = struct.unpack_from('<I', data, 12)[0]
        self.document = json.loads(data[20:20 + json_length])
        self.binary = bytearray(data[20 + json_length + 8:])

    def write(self, path):
        self.document['buffers'] = [{'byteLength': len(self.binary)}]
        text = json.dumps(self.document, separators=(',', ':')).encode()
        text += b' ' * (-len(text) % 4)
        binary = bytes(self.binary) + b'\0' * (-len(self.binary) % 4)
        with open(path, 'wb') as file:
            file.write(struct.pack('<4sII', b'glTF', 2, 28 + len(text) + len(binary)))
            file.write(struct.pack('<I4s', len(text), b'JSON') + text)
            file.write(struct.pack('<I4s', len(binary), b'BIN\0') + binary)

    def nodes(self):
        return self.document.get('nodes', [])

    def node(self, name):
        """Index of the node with this name."""
        for i, node in enumerate(self.nodes()):
            if node.get('name') == name:
                return i
        raise KeyError(f'no node named {name}')

    def array(self, accessor_index):
        accessor = self.document['accessors'][accessor_index]
        view = self.document['bufferViews'][accessor['bufferView']]
        kind, width = COMPONENTS[accessor['componentType']], WIDTHS[accessor['type']]
        start = view.get('byteOffset', 0) + accessor.get('byteOffset', 0)
        values = numpy.frombuffer(self.binary, kind, accessor['count'] * width, start)
        return values.reshape(accessor['count'], width).copy()

    def add_array(self, values, component=FLOAT, kind=None, normalized=False, limits=False):
        """Appends an array and returns the number of its accessor."""
        values = numpy.ascontiguousarray(values, COMPONENTS[component])
        width = values.shape[1] if values.ndim > 1 else 1
        self.binary += b'\0' * (-len(self.binary) % 4)
        self.document['bufferViews'].append({'buffer': 0, 'byteOffset': len(self.binary), 'byteLength': values.nbytes})
        self.binary += values.tobytes()
        accessor = {'bufferView': len(self.document['bufferViews']) - 1, 'componentType': component,
                    'count': len(values), 'type': kind or {1: 'SCALAR', 2: 'VEC2', 3: 'VEC3', 4: 'VEC4'}[width]}
        if normalized:
            accessor['normalized'] = True
        if limits:
            rows = values.reshape(len(values), width)
            accessor['min'], accessor['max'] = rows.min(0).tolist(), rows.max(0).tolist()
        self.document['accessors'].append(accessor)
        return len(self.document['accessors']) - 1

    def pack(self):
        """Colours to bytes and weights to shorts (a third off the file), then drops data that nothing uses any more."""
        for mesh in self.document.get('meshes', []):
            for primitive in mesh['primitives']:
                attributes = primitive['attributes']
                self.pack_attribute(attributes, 'COLOR_0', UNSIGNED_BYTE, 255)
                self.pack_attribute(attributes, 'WEIGHTS_0', UNSIGNED_SHORT, 65535)
        self.drop_unused()

    def pack_attribute(self, attributes, name, component, full):
        if name not in attributes or self.document['accessors'][attributes[name]]['componentType'] != FLOAT:
            return
        values = numpy.clip(self.array(attributes[name]), 0, 1)
        packed = numpy.rint(values * full).astype(numpy.int64)
        if name == 'WEIGHTS_0':        # rounded weights must still add up to one
            strongest = packed.argmax(1)
            packed[numpy.arange(len(packed)), strongest] += full - packed.sum(1)
        attributes[name] = self.add_array(packed, component, normalized=True)

    def drop_unused(self):
        old, self.binary = self.document['accessors'], bytearray(self.binary)
        arrays = {}
        for index in sorted(set(self.used_accessors())):
            arrays[index] = (self.array(index), old[index])
        self.document['accessors'], self.document['bufferViews'], self.binary = [], [], bytearray()
        moved = {}
        for index, (values, accessor) in arrays.items():
            moved[index] = self.add_array(values, accessor['componentType'], accessor['type'], accessor.get('normalized', False))
            for limit in ('min', 'max'):
                if limit in accessor:
                    self.document['accessors'][-1][limit] = accessor[limit]
        self.replace_accessors(moved)

    def accessor_slots(self):
        """Every place that names an accessor, as (container, key)."""
        for mesh in self.document.get('meshes', []):
            for primitive in mesh['primitives']:
                yield from ((primitive['attributes'], name) for name in primitive['attributes'])
                if 'indices' in primitive:
                    yield primitive, 'indices'
        for skin in self.document.get('skins', []):
            yield skin, 'inverseBindMatrices'
        for animation in self.document.get('animations', []):
            for sampler in animation['samplers']:
                yield sampler, 'input'
                yield sampler, 'output'

    def used_accessors(self):
        return [container[key] for container, key in self.accessor_slots()]

    def replace_accessors(self, moved):
        for container, key in self.accessor_slots():
            container[key] = moved[container[key]]
