"""Makes assets/fonts/fallback.ttf: the letters of Chinese, Japanese and Korean names, which the interface's own font lacks.

It is the first face of WenQuanYi Micro Hei (Debian: fonts-wqy-microhei), with only those tables that the game reads.
"""
import struct

from kit.paths import asset_path

SOURCE = '/usr/share/fonts/truetype/wqy/wqy-microhei.ttc'
TABLES = ('OS/2', 'cmap', 'glyf', 'head', 'hhea', 'hmtx', 'loca', 'maxp')


def read_tables(file):
    start = struct.unpack_from('>I', file, 12)[0]           # of the collection's first face
    for i in range(struct.unpack_from('>H', file, start + 4)[0]):
        name, _, offset, length = struct.unpack_from('>4sIII', file, start + 12 + 16 * i)
        yield name.decode(), file[offset:offset + length]


with open(SOURCE, 'rb') as source:
    tables = {name: data for name, data in read_tables(source.read()) if name in TABLES}
head, body = struct.pack('>IHHHH', 0x10000, len(tables), 0, 0, 0), b''
for name, data in sorted(tables.items()):
    head += struct.pack('>4sIII', name.encode(), 0, 12 + 16 * len(tables) + len(body), len(data))
    body += data + bytes(-len(data) % 4)
path = asset_path('fonts', 'fallback.ttf')
with open(path, 'wb') as target:
    target.write(head + body)
print(f'wrote {path}, {len(head + body) // 1000} kB')
