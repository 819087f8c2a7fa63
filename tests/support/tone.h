/*
 * Builds a sine tone in memory, header first and samples after, with every number written low byte
 * first.
 */
#pragma once

#include <cmath>
#include <string>

// A tone as a WAV file: 16 bit, one channel.
inline std::string tone(int ms) {
    // tone(1000) has 22050 samples, so 44100 bytes of data follow a header of 44.
    const int rate = 22050, count = rate * ms / 1000;
    std::string file;
    const auto number = [&file](unsigned value, int bytes) {
        for (int i = 0; i < bytes; ++i) file += static_cast<char>(value >> (8 * i));
    };
    file += "RIFF", number(36 + 2 * count, 4), file += "WAVEfmt ", number(16, 4), number(1, 2), number(1, 2);
    number(rate, 4), number(2 * rate, 4), number(2, 2), number(16, 2), file += "data", number(2 * count, 4);
    for (int i = 0; i < count; ++i) number(static_cast<unsigned>(16000 * std::sin(i * 0.125)), 2);
    return file;
}
