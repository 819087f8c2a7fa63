#pragma once

#include <map>
#include <random>
#include <string>

#include "community_server.h"
#include "platform/display/display.h"
#include "platform/input/touch.h"
#include "platform/program/loop.h"
#include "script.h"

// Thrown when the script wants the game to start again: a second start is a new process, as it is for a player.
struct Restart {
    int step;  // where to go on
};

// Does the steps of a script in the running game. A step that can't be done throws.
class Player {
public:
    // The player's own folders lie beside the pictures. They are empty unless the player goes on where one left.
    explicit Player(std::string pictureFolder, bool goesOn = false);
    ~Player();  // ends the game, wherever it is
    Player(const Player&) = delete;
    Player& operator=(const Player&) = delete;

    void play(const std::vector<Step>& steps, int first = 0);  // a whole script, to the end of the game
    void play(const Step& step);                               // the first step starts the game

private:
    using Words = std::vector<std::string>;
    void start();
    void end();
    void wait(double ms);
    void tick();
    void setServer(const Words& words);
    void waitFor(const std::string& name, bool there, double limit);
    void finger(platform::TouchPhase phase, platform::Point at);
    void move(platform::Point to, double ms);
    void tap(platform::Point at);
    void drag(platform::Point from, platform::Point to, double ms);
    void reach(const platform::DisplayObject& thing);
    void dragAll(const std::string& name);
    void fiddle(int times, unsigned seed);
    void fiddleWithHand(int times, unsigned seed);
    platform::Point anywhere(std::mt19937& dice) const;
    platform::Point something(std::mt19937& dice) const;  // more often something than nothing
    void savePicture(const std::string& name);
    void wantSame(const std::string& picture, const std::string& other) const;

    platform::DisplayObject* find(const std::string& name) const;
    platform::Point place(const Words& words) const;  // numbers or a name

    std::string pictures;
    platform::Settings settings;
    std::unique_ptr<CommunityServer> server;
    bool started = false;
    platform::TouchId touch = 1;
    std::map<platform::TouchId, platform::Point> fingers;
};
