"""Ogg files carry a number drawn at random. Here it becomes a fixed one, so that the same sound is the same file."""
import struct


def checksums():
    for value in range(256):
        value <<= 24
        for _ in range(8):
            value = (value << 1 ^ 0x04C11DB7 if value & 0x80000000 else value << 1) & 0xFFFFFFFF
        yield value


CHECKSUMS = tuple(checksums())


def fix_serial_number(file):
    data, start = bytearray(file.read_bytes()), 0
    while start < len(data):
        if data[start:start + 4] != b"OggS":
            raise ValueError("not an Ogg file")
        lengths = data[start + 27:start + 27 + data[start + 26]]
        end = start + 27 + len(lengths) + sum(lengths)
        data[start + 14:start + 18] = struct.pack("<I", 1)
        data[start + 22:start + 26] = bytes(4)
        checksum = 0
        for byte in data[start:end]:
            checksum = (checksum << 8 & 0xFFFFFFFF) ^ CHECKSUMS[checksum >> 24 ^ byte]
        data[start + 22:start + 26] = struct.pack("<I", checksum)
        start = end
    file.write_bytes(data)
