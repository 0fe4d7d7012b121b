"""Writes PNG files; needs numpy only."""
import struct
import zlib

import numpy


def write_png(path, pixels):
    """pixels: bytes, height × width × 1, 3 or 4 channels, first row on top."""
    height, width, channels = pixels.shape
    differences = pixels.astype(numpy.int16)
    differences[:, 1:] -= pixels[:, :-1].astype(numpy.int16)      # filter "sub": halves the size of smooth pictures
    rows = numpy.ones((height, width * channels + 1), numpy.uint8)
    rows[:, 1:] = (differences & 255).astype(numpy.uint8).reshape(height, width * channels)
    colour_type = {1: 0, 3: 2, 4: 6}[channels]
    with open(path, 'wb') as file:
        file.write(b'\x89PNG\r\n\x1a\n')
        write_chunk(file, b'IHDR', struct.pack('>IIBBBBB', width, height, 8, colour_type, 0, 0, 0))
        write_chunk(file, b'IDAT', zlib.compress(rows.tobytes(), 9))
        write_chunk(file, b'IEND', b'')


def write_chunk(file, kind, data):
    file.write(struct.pack('>I', len(data)) + kind + data + struct.pack('>I', zlib.crc32(kind + data)))
