#pragma once

namespace lib {

// Decides which held buttons are cancelled when another one is released. As they come, every two buttons conflict.
struct Filter {
    int groupIndex = 0;
    int categoryBits = 1;
    int maskBits = 65535;

    static bool check(const Filter& a, const Filter& b) {
        if (a.groupIndex == b.groupIndex && a.groupIndex != 0) return a.groupIndex > 0;
        return (a.maskBits & b.categoryBits) != 0 && (a.categoryBits & b.maskBits) != 0;
    }
};

}  // namespace lib
