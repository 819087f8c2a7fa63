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

const auto* findTargetStore() {
    auto isTarget = [](const auto& store) { return settings().appstore == store.name; };
    return std::find_if(std::begin(stores), std::end(stores), isTarget);
}

const auto& targetStore() {
    const std::string& name = settings().appstore;
    const auto* found = findTargetStore();
    if (found == std::end(stores)) throw std::runtime_error("getTargetStore() return " + (name.empty() ? "nil" : name));
    return *found;
}

}  // namespace

bool hasTargetStore() { return findTargetStore() != std::end(stores); }
std::string getTargetStore() { return targetStore().name; }
bool checkIfNeedsAgreementAndPrivacyPopup() { return targetStore().wantsAgreement; }

}  // namespace lib
