#pragma once

#include <optional>
#include <string>

// Benchmarks. Each source registers what it measures, and every figure is one line: name, value, unit, limit. The
// program fails when a figure is over its limit.
//
//     static Benchmark water("water", [] { report("water_tick", measured, 4, "ms"); });

struct Benchmark {
    Benchmark(const char* name, void (*run)());
};

void report(const std::string& name, double value, std::optional<double> limit, const std::string& unit);

// Milliseconds of processor time that this thread has used: other programs on the machine hardly count.
double processorMs();

// MiB of memory that the program takes up now. Without a graphics card the textures count, too.
double memoryInUse();
