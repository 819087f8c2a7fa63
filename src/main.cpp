#include "config/game.h"

int main() {
    if (!config::startGame({})) return 1;
    platform::loop().run();
    config::endGame();
}
