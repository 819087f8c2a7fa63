// Runs all benchmarks, or those whose names contain the argument.

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <string>
#include <vector>

#include "report.h"

namespace {

struct Entry {
    std::string name;
    void (*run)();
};

std::vector<Entry>& entries() {
    static std::vector<Entry> all;
    return all;
}

int overLimit = 0;

}  // namespace

Benchmark::Benchmark(const char* name, void (*run)()) { entries().push_back({name, run}); }

void report(const std::string& name, double value, std::optional<double> limit, const std::string& unit) {
    bool isOver = limit && !(value <= *limit);
    std::string most = limit ? "limit " + std::to_string(*limit) : "no limit";
    std::printf("%-36s %10.3f %-8s %s%s\n", name.c_str(), value, unit.c_str(), most.c_str(), isOver ? "  OVER" : "");
    std::fflush(stdout);
    overLimit += isOver;
}

double processorMs() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

int main(int count, char** arguments) {
    std::string wanted = count > 1 ? arguments[1] : "";
    std::sort(entries().begin(), entries().end(), [](const Entry& a, const Entry& b) { return a.name < b.name; });
    for (const Entry& entry : entries())
        if (entry.name.find(wanted) != std::string::npos) entry.run();
    return overLimit == 0 ? 0 : 1;
}
