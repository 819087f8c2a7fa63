// Runs all benchmarks, or those whose names contain the argument.

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <string>
#include <vector>

#include "report.h"

namespace {

struct Entry {
    std::string name;
    void (*run)();
};

// Benchmark objects in other files register before main, in no fixed order among files. A static
// inside the function is made at the first call, so the list exists whichever comes first.
std::vector<Entry>& entries() {
    static std::vector<Entry> all;
    return all;
}

// Counted in the child process; the parent's own stays 0 and learns of it through the exit status
// alone.
int overLimit = 0;

// In a process of its own: none sees what another left in memory.
bool runAlone(const Entry& entry) {
    pid_t child = fork();
    if (child == 0) {
        entry.run();
        // Leaves without running destructors or flushing streams, which is why report flushes each
        // line itself.
        std::_Exit(overLimit == 0 ? 0 : 1);
    }
    int status = 0;
    bool hasEnded = child > 0 && waitpid(child, &status, 0) == child && WIFEXITED(status);
    if (!hasEnded) std::fprintf(stderr, "The benchmark \"%s\" broke off.\n", entry.name.c_str());
    return hasEnded && WEXITSTATUS(status) == 0;
}

}  // namespace

Benchmark::Benchmark(const char* name, void (*run)()) { entries().push_back({name, run}); }

void report(const std::string& name, double value, std::optional<double> limit, const std::string& unit) {
    // Written as a negated comparison so that a value that is not a number counts as over the
    // limit too.
    bool isOver = limit && !(value <= *limit);
    std::string most = limit ? "limit " + std::to_string(*limit) : "no limit";
    std::printf("%-36s %10.3f %-8s %s%s\n", name.c_str(), value, unit.c_str(), most.c_str(), isOver ? "  OVER" : "");
    std::fflush(stdout);
    overLimit += isOver;
}

// Processor time of the calling thread only: waiting and work on other threads do not show in it.
double processorMs() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

// The second number in statm is the resident pages, given here in MiB; 0 if it cannot be read.
double memoryInUse() {
    long pages = 0;
    if (std::FILE* file = std::fopen("/proc/self/statm", "r")) {
        if (std::fscanf(file, "%*d %ld", &pages) != 1) pages = 0;
        std::fclose(file);
    }
    return pages * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

int main(int count, char** arguments) {
    std::string wanted = count > 1 ? arguments[1] : "";
    std::sort(entries().begin(), entries().end(), [](const Entry& a, const Entry& b) { return a.name < b.name; });
    std::erase_if(entries(), [&](const Entry& entry) { return entry.name.find(wanted) == std::string::npos; });
    if (entries().empty()) std::fprintf(stderr, "There is no benchmark \"%s\".\n", wanted.c_str());
    bool isGood = !entries().empty();
    // The call stands before isGood, or the first failure would keep the rest from running.
    for (const Entry& entry : entries()) isGood = runAlone(entry) && isGood;
    return isGood ? 0 : 1;
}
