/*
 * Plays a script against the real game: each step is turned into touches, keys, wheel turns or
 * waiting, and the game's loop is ticked so that it can respond. The script goes through the
 * public play() for all steps, which hands them one by one to the play() for a single step, and
 * that one starts the game when a step needs it. Things are looked up by name in the display tree
 * at the moment of the step. The current finger and the last place of each finger are kept between
 * steps, so press, move and release work together.
 */
#include "player.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>
#include <stdexcept>
#include <thread>

#include "config/game.h"
#include "lib/system/settings.h"
#include "lib/ui/component/button.h"
#include "lib/ui/component/ruvo_button.h"
#include "platform/drawing/renderer.h"
#include "platform/files/files.h"
#include "platform/input/touch_input.h"
#include "platform/program/errors.h"
#include "platform/program/events.h"
#include "platform/program/log.h"
#include "platform/program/system_info.h"
#include "platform/program/threads.h"

using namespace platform;

namespace {

// The time of a move or drag that names none, in ms.
constexpr double moveTime = 200;
// How long "until" and "gone" wait when the step sets no limit, in ms.
constexpr double waitLimit = 5000;
constexpr double tapTime = 60;

std::string join(const std::vector<std::string>& words) {
    std::string text;
    for (const std::string& word : words) text += (text.empty() ? "" : " ") + word;
    return text;
}

// The whole word has to be read as a number: "-20" is one, "3x" is not. An empty word needs its
// own test, because there the end is reached at once.
bool isNumber(const std::string& word) {
    char* end = nullptr;
    std::strtod(word.c_str(), &end);
    return !word.empty() && *end == 0;
}

// Names are compared without case, and "_" counts as a space.
std::string plain(std::string name) {
    for (char& c : name) c = c == '_' ? ' ' : static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return name;
}

std::runtime_error problemAt(const Step& step, const std::string& problem) {
    std::vector<std::string> line = step.words;
    line.insert(line.begin(), step.verb);
    return std::runtime_error(step.place + " (" + join(line) + "): " + problem);
}

// Takes "in 300" off the end of the words.
double takeTime(std::vector<std::string>& words, double otherwise) {
    // "900 400 in 300" leaves "900 400" and gives 300. Without a number after "in" the words stay
    // untouched and the default is returned, so a name may contain "in".
    if (words.size() < 2 || words[words.size() - 2] != "in" || !isNumber(words.back())) return otherwise;
    double ms = std::stod(words.back());
    words.resize(words.size() - 2);
    return ms;
}

double upTo(double most, std::mt19937& dice) { return std::uniform_real_distribution<>(0, most)(dice); }

// An overlap is enough; a thing that is partly outside still counts as in view.
bool isWithinView(const DisplayObject& object) {
    const Screen& area = screen();
    Bounds view{area.originX, area.originY, area.originX + area.actualWidth, area.originY + area.actualHeight, false};
    return view.overlaps(object.contentBounds());
}

// Everything of this name that a player could touch, the foremost thing last.
void collect(DisplayObject* object, const std::string& name, std::vector<DisplayObject*>& found, bool isInView = true) {
    // A hidden or transparent object is passed over with all its children, unless it can be hit:
    // then it takes touches although nobody sees it.
    if ((!object->isVisible() || object->alpha() == 0) && !object->isHitTestable()) return;
    std::string own = plain(object->name);
    // "play button" finds an object named "play button" and also one named just "play". The name
    // asked for must have gone through plain() already, since only the object's own name is
    // converted here.
    bool fits = own == name || own + " button" == name;
    if (fits && (!isInView || isWithinView(*object))) found.push_back(object);
    auto* group = dynamic_cast<Group*>(object);
    for (int i = 0; group && i < group->numChildren(); ++i) collect(group->child(i), name, found, isInView);
}

// "last cell" is "cell 40", when there are so many.
std::string withNumber(const std::string& name) {
    if (!name.starts_with("last ")) return name;
    const std::string kind = name.substr(5) + " ";
    int number = 0;
    // The list begins with one empty entry only to enter the loop. With 40 cells the search for
    // "cell 41" finds nothing and the counter ends at 41, hence the minus one below. With none the
    // result is "cell 0", which finds nothing. Things out of view are counted, and a gap in the
    // numbers ends the count.
    for (std::vector<DisplayObject*> found(1); !found.empty(); ++number) {
        found.clear();
        collect(stage(), kind + std::to_string(number + 1), found, false);
    }
    return kind + std::to_string(number - 1);
}

// Everything that has a name and can be seen.
void collectNamed(DisplayObject* object, std::vector<DisplayObject*>& found) {
    // Unlike collect(), this leaves out invisible things even if they can be hit.
    if (!object->isVisible() || object->alpha() == 0) return;
    if (!object->name.empty() && isWithinView(*object)) found.push_back(object);
    auto* group = dynamic_cast<Group*>(object);
    for (int i = 0; group && i < group->numChildren(); ++i) collectNamed(group->child(i), found);
}

// A button that is pressed just now.
const DisplayObject* heldButton(const DisplayObject* object) {
    // Both kinds of button are asked, then the children depth first; the first one that is held is
    // returned, or null.
    const auto* button = lib::Component::get<lib::Button>(object);
    const auto* ruvoButton = lib::Component::get<lib::RuvoButton>(object);
    if ((button && button->isPressed()) || (ruvoButton && ruvoButton->isPressed())) return object;
    const auto* group = dynamic_cast<const Group*>(object);
    for (int i = 0; group && i < group->numChildren(); ++i)
        if (const DisplayObject* held = heldButton(group->child(i))) return held;
    return nullptr;
}

}  // namespace

Player::Player(std::string pictureFolder, bool goesOn) : pictures(std::move(pictureFolder)) {
    std::filesystem::create_directories(pictures);
    std::filesystem::path home = std::filesystem::absolute(pictures) / "player";
    // A fresh run begins without documents of an earlier one. After a restart they have to stay,
    // since the script goes on with what the game saved.
    if (!goesOn) std::filesystem::remove_all(home);
    settings.isHeadless = true;
    settings.documentsFolder = home / "documents";
    settings.temporaryFolder = home / "temporary";
    settings.cachesFolder = home / "caches";
    settings.picturesFolder = home / "pictures";
    for (const std::string& folder : {settings.documentsFolder, settings.temporaryFolder, settings.cachesFolder,
                                      settings.picturesFolder})
        std::filesystem::create_directories(folder);
    files::setFolder(Folder::resource, settings.resourceFolder);  // modes change the settings that lie there
}

Player::~Player() { end(); }

void Player::end() {
    // Calling this again does no harm: play() ends the game after the last step, and the
    // destructor calls it once more.
    if (started) config::endGame();
    started = false;
}

void Player::start() {
    if (started) return;
    // Addresses are written to the log instead of being opened, and the game is told that it
    // worked.
    setBrowser([](const std::string& address) {
        log("The game opens " + address);
        return true;
    });
    if (!config::startGame(settings)) throw std::runtime_error("the game did not start");
    started = true;
}

// Steps before "first" were played by the process before this one. After a failure the exception
// carries the place of the step, and the rest is not played.
void Player::play(const std::vector<Step>& steps, int first) {
    for (const Step& step : steps) {
        // The index of the step comes from its address, so the loop must go over the vector itself
        // and not over copies.
        bool wasPlayed = &step - steps.data() < first;
        // The window, the server and the modes lived in the old process only, so these steps are
        // repeated; what the others did is in the documents.
        if (wasPlayed && (step.verb == "window" || step.verb == "server" || step.verb == "mode")) play(step);
        if (wasPlayed) continue;
        // Counted anew for each step, so that an error is blamed on the step during which it was
        // reported.
        int errors = reportedErrors();
        try {
            play(step);
            if (started) loop().draw();  // as a window does: what goes wrong by drawing is to show here, too
            if (reportedErrors() > errors) throw std::runtime_error("the game reported an error");
        } catch (const Restart&) {
            // The step that threw does not know its index. It is filled in here as the one after
            // the restart: a restart at index 4 goes on at 5.
            throw Restart{static_cast<int>(&step - steps.data()) + 1};
        } catch (const std::logic_error&) {
            throw problemAt(step, "this step needs other words");
        } catch (const std::exception& problem) {
            if (started) savePicture("failed");
            throw problemAt(step, problem.what());
        }
    }
    end();
}

void Player::play(const Step& step) {
    Words words = step.words;
    const std::string& verb = step.verb;
    // Window and mode return before start() below, because they set up what the game reads when it
    // begins. Every other verb starts it.
    if (verb == "window") {
        settings.windowWidth = std::stoi(words.at(0));
        settings.windowHeight = std::stoi(words.at(1));
        if (settings.windowWidth <= 0 || settings.windowHeight <= 0) throw std::runtime_error("a window has a size");
        if (started) loop().resize(settings.windowWidth, settings.windowHeight);
        return;
    }
    if (verb == "mode") {
        if (started) throw std::runtime_error("the game has begun already");
        const std::string& mode = words.at(0);
        if (mode == "test") lib::settings().testMode = true;
        else if (mode == "debug") lib::settings().debug = true;
        else if (mode == "phone") lib::settings().deviceClass = mode;
        else throw std::runtime_error("there is no such mode");
        return;
    }
    start();
    if (verb == "server") {
        setServer(words);
    } else if (verb == "wait") {
        wait(std::stod(words.at(0)));
    } else if (verb == "tap") {
        tap(place(words));
    } else if (verb == "press") {
        finger(TouchPhase::began, place(words));
        wait(tickMs);
    } else if (verb == "move") {
        // The time is taken off first, or "in 300" would be read as part of the place.
        double ms = takeTime(words, moveTime);
        bool isRelative = !words.empty() && words.front() == "by";
        if (isRelative) words.erase(words.begin());
        Point to = place(words);
        // "by" adds to the last place of the current finger, so "move by 100 -20" from 900 400
        // ends at 1000 380.
        move(isRelative ? fingers[touch] + to : to, ms);
    } else if (verb == "release") {
        finger(TouchPhase::ended, fingers[touch]);
        wait(tickMs);
    } else if (verb == "drag" && words.size() == 2 && words[0] == "all") {
        // The last letter is dropped to get from the plural to the name of a single thing.
        dragAll(words[1].substr(0, words[1].size() - 1));  // "cells"
    } else if (verb == "drag") {
        double ms = takeTime(words, moveTime);
        // The first "to" divides the words: "cell 3 to 900 400" becomes the places "cell 3" and
        // "900 400".
        auto to = std::find(words.begin(), words.end(), "to");
        if (to == words.end()) throw std::runtime_error("where to?");
        drag(place(Words(words.begin(), to)), place(Words(to + 1, words.end())), ms);
    } else if (verb == "reach") {
        std::vector<DisplayObject*> things;
        // Things out of view are wanted as well here, since bringing them into view is the
        // purpose.
        collect(stage(), withNumber(plain(join(words))), things, false);
        if (things.empty()) throw std::runtime_error("nothing there is named so");
        reach(*things.back());
    } else if (verb == "finger") {
        touch = std::stoi(words.at(0));
    } else if (verb == "fiddle") {
        fiddle(std::stoi(words.at(0)), words.size() > 1 ? std::stoul(words[1]) : 1);
    } else if (verb == "hand") {
        fiddleWithHand(std::stoi(words.at(0)), words.size() > 1 ? std::stoul(words[1]) : 1);
    } else if (verb == "wheel") {
        MouseEvent event;
        event.x = std::stod(words.at(0));
        event.y = std::stod(words.at(1));
        event.scrollY = std::stod(words.at(2)) * 10;
        programEvents().dispatch(event);
        wait(tickMs);
    } else if (verb == "key") {
        // One press is two events, down and up, with a tick after each so that the game sees both.
        for (bool isDown : {true, false}) {
            KeyEvent event;
            event.keyName = words.at(0);
            event.isDown = isDown;
            programEvents().dispatch(event);
            wait(tickMs);
        }
    } else if (verb == "type") {
        TextInputEvent event{join(words)};
        programEvents().dispatch(event);
        wait(tickMs);
    } else if (verb == "until" || verb == "gone") {
        double ms = takeTime(words, waitLimit);
        waitFor(join(words), verb == "until", ms);
    } else if (verb == "picture") {
        savePicture(words.at(0));
        // The new picture is saved first and then compared with one that an earlier step or run
        // left in the folder.
        if (words.size() > 2 && words[1] == "like") wantSame(words[0], words[2]);
    } else if (verb == "restart") {
        end();
        // The index is still 0 here; the play() for the whole script puts in the right one.
        throw Restart{};
    } else {
        throw std::runtime_error("no such step");
    }
}

void Player::wait(double ms) {
    // A rest of up to 0.5 ms is dropped, so rounding does not cause an extra tick; a larger rest
    // takes a whole one.
    for (double left = ms; left > 0.5; left -= tickMs) tick();
}

// The server, and whatever else works beside the game, keeps to the clock.
void Player::tick() {
    loop().tick();
    if (hasOutsideWork()) std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(tickMs));
}

void Player::setServer(const Words& words) {
    const lib::Settings& keys = lib::settings();
    // The server is made at the first such step and kept. Later ones only change how it behaves.
    if (!server)
        server = std::make_unique<CommunityServer>(files::folderPath(Folder::resource), keys.accessKey, keys.signatureWord);
    server->packFolder = std::filesystem::absolute(pictures) / "pack";
    lib::settings().baseURL = lib::settings().authoringURL = server->url();
    // "hangs up at like" is split into the behaviour "hangs up" and the operation "like". Without
    // "at" the behaviour holds for all operations, and without any words it is "well".
    bool hasOperation = words.size() > 1 && words[words.size() - 2] == "at";
    Words how(words.begin(), words.end() - (hasOperation ? 2 : 0));
    server->behave(how.empty() ? "well" : join(how), hasOperation ? words.back() : "");
}

void Player::waitFor(const std::string& name, bool there, double limit) {
    for (double waited = 0; waited <= limit; waited += tickMs) {
        // Looks before it ticks, so a condition that holds already costs no time.
        if ((find(name) != nullptr) == there) return;
        tick();
    }
    throw std::runtime_error(there ? "it never came" : "it never went");
}

void Player::finger(TouchPhase phase, Point at) {
    // Remembered for each finger, because release and a relative move start from here.
    fingers[touch] = at;
    touchInput().finger(phase, touch, at.x, at.y);
}

void Player::move(Point to, double ms) {
    // A copy, since finger() overwrites the entry at each step of the way.
    Point from = fingers[touch];
    // At least one step, so that even a time of 0 gets the finger there. The last step has the
    // fraction 1 and lands on the target.
    int steps = std::max(1, static_cast<int>(ms / tickMs));
    for (int i = 1; i <= steps; ++i) {
        finger(TouchPhase::moved, from + (to - from) * (static_cast<double>(i) / steps));
        wait(tickMs);
    }
}

void Player::tap(Point at) {
    finger(TouchPhase::began, at);
    wait(tapTime);
    finger(TouchPhase::ended, at);
    wait(tickMs);
}

Point Player::anywhere(std::mt19937& dice) const {
    const Screen& area = screen();
    // Braces fix the order, x before y, so the same seed gives the same point.
    return {area.originX + upTo(area.actualWidth, dice), area.originY + upTo(area.actualHeight, dice)};
}

Point Player::something(std::mt19937& dice) const {
    std::vector<DisplayObject*> things;
    collectNamed(stage(), things);
    // About four times in ten, or when nothing has a name, any point of the screen is taken;
    // otherwise the centre of a named thing.
    if (things.empty() || upTo(1, dice) < 0.4) return anywhere(dice);
    return things[dice() % things.size()]->contentBounds().centre();
}

void Player::fiddle(int times, unsigned seed) {
    // The seed alone decides the numbers, so a failing run can be repeated with the same
    // arguments.
    std::mt19937 dice(seed);
    int errors = reportedErrors();
    for (int i = 1; i <= times; ++i) {
        Point at = something(dice);
        // Seven of ten are taps, the others drags of 100 to 500 ms to a random point.
        if (upTo(1, dice) < 0.7) {
            tap(at);
        } else {
            finger(TouchPhase::began, at);
            wait(tickMs);
            move(anywhere(dice), 100 + upTo(400, dice));
            finger(TouchPhase::ended, fingers[touch]);
        }
        wait(upTo(500, dice));
        if (reportedErrors() == errors) continue;
        throw std::runtime_error("the game reported an error at touch " + std::to_string(i) + ", which began at " +
                                 std::to_string(at.x) + " " + std::to_string(at.y));
    }
}

void Player::fiddleWithHand(int times, unsigned seed) {
    constexpr int mostFingers = 4;
    std::mt19937 dice(seed);
    std::set<TouchId> down;
    int errors = reportedErrors();
    for (int i = 1; i <= times; ++i) {
        touch = 1 + dice() % mostFingers;
        // A finger that was up is put down. One that was down already is moved half the time, and
        // otherwise lifted or, in one of ten such cases, cancelled.
        if (down.insert(touch).second) {
            finger(TouchPhase::began, something(dice));
        } else if (upTo(1, dice) < 0.5) {
            move(anywhere(dice), 50 + upTo(300, dice));
        } else {
            finger(upTo(1, dice) < 0.9 ? TouchPhase::ended : TouchPhase::cancelled, fingers[touch]);
            down.erase(touch);
        }
        wait(upTo(200, dice));
        if (reportedErrors() > errors)
            throw std::runtime_error("the game reported an error at step " + std::to_string(i));
    }
    // Every finger still down is lifted before the check below, for a button may rightly be
    // pressed while one rests on it.
    for (TouchId each : down) {
        touch = each;
        finger(TouchPhase::ended, fingers[touch]);
    }
    // The loops changed the current finger; the steps that follow expect the first one again.
    touch = 1;
    if (const DisplayObject* held = heldButton(stage()))
        throw std::runtime_error("no finger is down, but a button stays pressed: " + held->name);
}

void Player::drag(Point from, Point to, double ms) {
    finger(TouchPhase::began, from);
    wait(tickMs);
    move(to, ms);
    finger(TouchPhase::ended, fingers[touch]);
    wait(tickMs);
}

// The strip is pulled along until the thing can be reached. It lies, or stands at the left edge.
void Player::reach(const DisplayObject& thing) {
    constexpr double side = 350, top = 250, bottom = 60, swipe = 500, glide = 1000;
    const Screen& area = screen();
    // The part of the screen where a thing counts as reachable, with margins at the edges.
    const Bounds seen{area.originX + side, area.originY + top, area.originX + area.actualWidth - side,
                      area.originY + area.actualHeight - bottom, false};
    // Gives 1 past the upper limit, -1 before the lower one and 0 between them.
    auto beyond = [](double at, double least, double most) { return at > most ? 1 : at < least ? -1 : 0; };
    // The place is measured anew each round, because the last swipe moved the thing. The limit of
    // 20 keeps the loop finite.
    for (int i = 0; i < 20; ++i) {
        const Point at = thing.contentBounds().centre(), middle = seen.centre();
        const int down = beyond(at.y, seen.yMin, seen.yMax);
        // The left limit lies half a margin further out, 175 from the edge instead of 350, so a
        // thing in a strip standing there needs no swipe.
        const int across = beyond(at.x, seen.xMin - side / 2, seen.xMax);
        // A thing that lies too low gives 1, and the finger pulls 500 upward to bring it up. Only
        // one direction is handled a round, the vertical one first.
        if (down != 0) drag({at.x, middle.y}, {at.x, middle.y - swipe * down}, 300);
        else if (across != 0) drag({middle.x, at.y}, {middle.x - swipe * across, at.y}, 300);
        else return;
        // The strip may glide on after the finger has left, so its place is read only after this
        // pause.
        wait(glide);
    }
}

void Player::dragAll(const std::string& name) {
    constexpr double step = 150, rowHeight = 130, top = 200, bottom = 1050, side = 350;
    const Screen& area = screen();
    double left = area.originX + side, right = area.originX + area.actualWidth - side;
    Point to{left, top};
    for (int number = 1;; ++number) {
        std::vector<DisplayObject*> things;
        collect(stage(), name + " " + std::to_string(number), things, false);
        if (things.empty()) return;
        reach(*things.back());
        // The place is asked for after reach(), which may have moved the thing.
        drag(things.back()->contentBounds().centre(), to, 300);
        wait(tickMs * 10);
        to.x += step;
        // Rows begin at 200 and lie 130 apart, so the seventh is at 980. An eighth would be at
        // 1110, past the limit of 1050.
        if (to.x > right) to = {left, to.y + rowHeight};
        if (to.y > bottom) throw std::runtime_error("no room for all of them");
    }
}

void Player::savePicture(const std::string& name) {
    // Drawn first, so that the picture shows the state after the last tick.
    loop().draw();
    std::string file = pictures + "/" + name + ".png";
    if (!renderer().savePicture(file)) throw std::runtime_error("no picture " + file);
}

void Player::wantSame(const std::string& name, const std::string& other) const {
    // The files are compared byte for byte. One that can't be opened reads as empty and so differs
    // from the picture just saved.
    auto contents = [this](const std::string& picture) {
        std::ifstream file(pictures + "/" + picture + ".png", std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(file), {});
    };
    if (contents(name) != contents(other)) throw std::runtime_error("it does not look like " + other);
}

DisplayObject* Player::find(const std::string& name) const {
    std::string wanted = withNumber(plain(name));
    std::vector<DisplayObject*> found;
    // The full name comes first, so an object really named "cell 3" wins over the third one named
    // "cell". Only things in view are counted for the latter.
    collect(stage(), wanted, found);
    if (!found.empty()) return found.back();
    // "cell 3": the third of that name
    std::size_t space = wanted.rfind(' ');
    if (space == std::string::npos || !isNumber(wanted.substr(space + 1))) return nullptr;
    std::size_t number = std::stoul(wanted.substr(space + 1));
    collect(stage(), wanted.substr(0, space), found);
    return number >= 1 && number <= found.size() ? found[number - 1] : nullptr;
}

Point Player::place(const Words& words) const {
    // Only two numbers make a point; "cell 3" is looked up as a name.
    if (words.size() == 2 && isNumber(words[0]) && isNumber(words[1]))
        return {std::stod(words[0]), std::stod(words[1])};
    DisplayObject* object = find(join(words));
    if (!object) throw std::runtime_error("nothing there is named so");
    return object->contentBounds().centre();
}
