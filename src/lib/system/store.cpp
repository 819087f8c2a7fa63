#include "lib/system/store.h"

#include <algorithm>
#include <stdexcept>

#include "lib/system/settings.h"

namespace lib {
namespace {

constexpr struct {
    const char* name;
    bool wantsAgreement;
} stores[] = {{"onestore", false}, {"egame", true},       {"xunfei", true},       {"yxp", true},     {"bbk", true},
              {"jdf", true},       {"apple_ios", false},  {"apple_macos", false}, {"google", false}, {"vivo", true},
              {"oppo", true},      {"tencent", true},     {"huawei", true},       {"xiaomi", true},  {"samsung", true},
              {"win32", false},    {"steam", false},      {"ohos", true},         {"amazon", false}, {"legend", true},
              {"pomi", true},      {"gdsa", false},       {"xy", true}};

const auto& targetStore() {
    const std::string& name = settings().appstore;
    auto isTarget = [&](const auto& store) { return name == store.name; };
    auto found = std::find_if(std::begin(stores), std::end(stores), isTarget);
    if (found == std::end(stores)) throw std::runtime_error("getTargetStore() return " + (name.empty() ? "nil" : name));
    return *found;
}

}  // namespace

std::string getTargetStore() { return targetStore().name; }
bool checkIfNeedsAgreementAndPrivacyPopup() { return targetStore().wantsAgreement; }

}  // namespace lib
