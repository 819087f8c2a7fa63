#include "platform/program/events.h"
#include "platform/program/log.h"
#include "platform/display/shapes.h"

namespace platform {

Sprite::Sprite(Ref<Texture> shownSheet, std::vector<Frame> sheetFrames, std::vector<Sequence> all)
    : Rect(0, 0), sheet(std::move(shownSheet)), frames(std::move(sheetFrames)), sequences(std::move(all)) {
    if (sequences.empty()) {
        Sequence every;
        for (int i = 1; i <= static_cast<int>(frames.size()); ++i) every.frames.push_back(i);
        sequences.push_back(std::move(every));
    }
    show();
}

void Sprite::onRemove() { pause(); }

void Sprite::setSequence(const std::string& name) {
    auto found = std::find_if(sequences.begin(), sequences.end(), [&](const auto& each) { return each.name == name; });
    if (found == sequences.end()) {
        logOnce("A sprite has no sequence " + name);
        return;
    }
    sequence = static_cast<int>(found - sequences.begin());
    elapsed = 0;
    show();
}

void Sprite::setFrame(int number) {
    const Sequence& current = sequences[sequence];
    int count = static_cast<int>(current.frames.size());
    if (!count) return;
    // The middle of its time, so that rounding never shows a neighbour.
    elapsed = (std::clamp(number, 1, count) - 0.5) * current.time / count;
    show();
}

void Sprite::play() {
    if (playing || isRemoved()) return;
    const Sequence& current = sequences[sequence];
    if (current.loopCount > 0 && elapsed >= current.time * current.loopCount) elapsed = 0;
    playing = true;
    programEvents().listen<FrameEvent>(this, [this](FrameEvent& event) { advance(event.deltaTime * 1000); });
}

void Sprite::pause() {
    playing = false;
    programEvents().unlisten<FrameEvent>(this);
}

void Sprite::advance(double ms) {
    const Sequence& current = sequences[sequence];
    elapsed += ms * timeScale;
    bool isOver = current.loopCount > 0 && elapsed >= current.time * current.loopCount;
    show();
    if (!isOver) return;
    Ref<Sprite> kept(this);
    pause();
    if (onEnded) onEnded();
}

void Sprite::show() {
    const Sequence& current = sequences[sequence];
    int count = static_cast<int>(current.frames.size());
    if (!count) return;
    int step = current.time > 0 ? static_cast<int>(std::floor(elapsed / current.time * count)) : 0;
    bool isOver = current.loopCount > 0 && step >= count * current.loopCount;
    int number = current.frames[isOver ? count - 1 : (step % count + count) % count];
    if (number < 1 || number > static_cast<int>(frames.size())) return;
    const Frame& frame = frames[number - 1];
    // A sprite that was given another size keeps it while its frames are of one size.
    const Frame* before = paintFill.frame();
    if (!before || before->width != frame.width || before->height != frame.height) setSize(frame.width, frame.height);
    paintFill.changeFrame(current.sheet ? current.sheet : sheet, frame);
}

}  // namespace platform
