// Buttons by which the makers judge what players have shared.
#include "lib/screen.h"
#include "lib/system/logger.h"
#include "lib/ui/component/button.h"
#include "pomi_services/network/module.h"

namespace pomi_services {

using lib::ppi;
using platform::Color;

namespace {

struct Act {
    const char *name, *label;
    int status;
};
constexpr Act acts[] = {{"recommend", "推荐", 2}, {"reject", "拒绝", -1}, {"pass", "通过", 1}};
constexpr double size = 140, gap = 12;

Color tintOf(bool isChosen) { return {1, isChosen ? 1.0f : 0.0f, 0, 0.1f}; }

}  // namespace

void NetworkModule::createAuditButtons(platform::Group* cell, const std::string& id, int status) {
    if (!identity().isTest || cell->numChildren() == 0) return;
    double y = cell->child(0)->height() / 2 + 0.35 * ppi(size);
    auto row = platform::make<platform::Group>();
    cell->insert(0, row);
    for (int i = 0; i < 3; ++i) {
        const Act& act = acts[i];
        auto button = row->add<platform::Group>();
        button->name = act.name;
        button->setPosition((i - 1) * ppi(size + gap), y);
        auto plate = button->add<platform::Rect>(ppi(size), ppi(size));
        plate->setFillColor(tintOf(act.status == status));
        auto label = button->add<platform::Text>(act.label, platform::TextOptions{"sans", ppi(40)});
        label->setFillColor({0, 0, 0, 0.2f});

        lib::Button::Params params;
        params.onRelease = [row = platform::Weak(row), button = platform::Weak(button), act, id](platform::TouchEvent&) {
            button->setVisible(false);
            auto answered = [row, button, act](bool isDone) {
                lib::logOnScreen("[" + std::string(act.name) + "] " + (isDone ? "成功!" : "失败!"));
                if (!button || button->isRemoved()) return;
                button->setVisible(true);
                for (int i = 0; isDone && i < row->numChildren(); ++i) {
                    auto* each = static_cast<platform::Group*>(row->child(i));
                    static_cast<platform::Rect*>(each->child(0))->setFillColor(tintOf(each == button.get()));
                }
            };
            link({urlOf(Operation::audit), "POST", encodeForm({{"act", act.name}, {"id", id}}),
                  [answered](const platform::http::Reply&) { answered(true); },
                  [answered](const platform::http::Reply&) { answered(false); }});
        };
        lib::Component::add<lib::Button>(button, params);
    }
}

}  // namespace pomi_services
