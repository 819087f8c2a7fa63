#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string>

#include "player.h"

// driver SCRIPT FOLDER [STEP]: the step is where a game that was started again goes on.
int main(int count, char** arguments) {
    if (count < 3) {
        std::fprintf(stderr, "usage: driver SCRIPT FOLDER\n");
        return 2;
    }
    try {
        std::vector<Step> script = readScript(arguments[1]);
        int first = count > 3 ? std::atoi(arguments[3]) : 0;
        Player(arguments[2], first > 0).play(script, first);
    } catch (const Restart& restart) {
        std::string step = std::to_string(restart.step);
        execl("/proc/self/exe", arguments[0], arguments[1], arguments[2], step.c_str(), nullptr);
        return 1;
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "%s\n", problem.what());
        return 1;
    }
}
