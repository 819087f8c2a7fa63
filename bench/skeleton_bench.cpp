#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "app/lib/skel_helper/skel_animation.h"
#include "platform/files/files.h"
#include "platform/program/loop.h"
#include "report.h"

using namespace platform;

namespace {

constexpr int characters = 50;
constexpr int bones = 20;

// A skeleton folder with one limb after the other, each with an image, that all turn, move and stretch.
class Dancers {
public:
    Dancers() {
        std::string pattern = (std::filesystem::temp_directory_path() / "skeleton_bench_XXXXXX").string();
        root = mkdtemp(pattern.data());
        std::filesystem::path home = root / "assets/skel/shape/dancer";
        std::filesystem::create_directories(home / "export");
        std::filesystem::create_directories(home / "images");
        std::ofstream(home / "images/limb.png") << "P6 1 1 255 " << "abc";
        std::ofstream(home / "export/skeleton.json") << skeleton();
        files::setFolder(Folder::resource, root.string());
        for (int i = 0; i < characters; ++i) {
            auto node = app::SkelAnimation::create("dancer");
            stage()->insert(node);
            node->play(0, "dance", {.loop = true});
            node->play(1, "blink", {.loop = true});
        }
    }
    ~Dancers() {
        stage()->removeChildren();
        std::filesystem::remove_all(root);
    }

private:
    static std::string skeleton() {
        std::string list, slots, attachments, moves;
        for (int i = 0; i < bones; ++i) {
            std::string name = "\"b" + std::to_string(i) + "\"", comma = i ? "," : "";
            std::string parent = i ? ",\"parent\":\"b" + std::to_string((i - 1) / 2) + "\"" : "";
            list += comma + "{\"name\":" + name + parent + ",\"x\":10}";
            slots += comma + "{\"name\":" + name + ",\"bone\":" + name + ",\"attachment\":\"limb\"}";
            attachments += comma + name + R"(:{"limb":{"width":20,"height":8}})";
            moves += comma + name + R"(:{"rotate":[{},{"time":0.7,"angle":40,"curve":0.3},{"time":2}],
                "translate":[{},{"time":1,"x":5,"curve":0.3},{"time":2}],
                "scale":[{},{"time":1,"x":1.2,"y":0.9},{"time":2}]})";
        }
        return "{\"bones\":[" + list + "],\"slots\":[" + slots + R"(],"skins":[{"name":"default","attachments":{)" +
               attachments + "}}],\"animations\":{\"dance\":{\"bones\":{" + moves +
               R"(}},"blink":{"slots":{"b3":{"color":[{"color":"ffffffff"},{"time":1,"color":"ffffff00"}]}}}}})";
    }
    std::filesystem::path root;
};

// The usual time of a tick without drawing.
double tickTime() {
    std::vector<double> times;
    for (int i = 0; i < 600; ++i) {
        double start = processorMs();
        loop().tick();
        times.push_back(processorMs() - start);
    }
    std::nth_element(times.begin(), times.begin() + 300, times.end());
    return times[300];
}

void dance() {
    double without = tickTime();
    Dancers dancers;
    report("skeleton_50_characters_tick", tickTime() - without, 1, "ms");
}

Benchmark dancing("skeleton", dance);

}  // namespace
