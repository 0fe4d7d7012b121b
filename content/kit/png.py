"""Writes PNG files and reads them back; needs numpy only."""
import struct
import zlib

import numpy


def write_png(path, pixels):
    """pixels: bytes, height × width × 1, 3 or 4 channels, first row on top."""
    height, width, channels = pixels.shape
    differences = pixels.copy()
    differences[:, 1:] -= pixels[:, :-1]                          # filter "sub": halves the size of smooth pictures
    packed = min((pack_rows(kind, rows) for kind, rows in enumerate((pixels, differences))), key=len)
    colour_type = {1: 0, 3: 2, 4: 6}[channels]
    with open(path, 'wb') as file:
        file.write(b'\x89PNG\r\n\x1a\n')
        write_chunk(file, b'IHDR', struct.pack('>IIBBBBB', width, height, 8, colour_type, 0, 0, 0))
        write_chunk(file, b'IDAT', packed)
        write_chunk(file, b'IEND', b'')


def pack_rows(kind, pixels):
    """Each row begins with the number of its filter."""
    rows = pixels.reshape(len(pixels), -1)
    return zlib.compress(numpy.insert(rows, 0, kind, 1).tobytes(), 9)


def write_chunk(file, kind, data):
    file.write(struct.pack('>I', len(data)) + kind + data + struct.pack('>I', zlib.crc32(kind + data)))


def png_size(path):
    """Width and height."""
    with open(path, 'rb') as file:
        return struct.unpack('>II', file.read(24)[16:24])


def read_png(path):
    """Reads what write_png wrote: height × width × channels."""
    with open(path, 'rb') as file:
        data = file.read()
    width, height, _, colour_type = struct.unpack_from('>IIBB', data, 16)
    channels = {0: 1, 2: 3, 6: 4}[colour_type]
    packed, place = b'', 8
    while place < len(data):
        length, kind = struct.unpack_from('>I4s', data, place)
        packed += data[place + 8:place + 8 + length] if kind == b'IDAT' else b''
        place += length + 12
    rows = numpy.frombuffer(zlib.decompress(packed), numpy.uint8).reshape(height, -1)
    pixels = rows[:, 1:].reshape(height, width, channels)
    if (rows[:, 0] > 1).any():
        raise ValueError(f'{path} was not written by write_png')
    return numpy.where(rows[:, :1, None] == 1, numpy.cumsum(pixels, 1, dtype=numpy.uint8), pixels)
