#include "lib/text/string_ext.h"

namespace lib {

std::vector<std::string> fastSplit(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    while (!text.empty()) {
        std::size_t end = std::min(text.find(separator), text.size());
        if (end > 0) pieces.emplace_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return pieces;
}

std::string urlEncode(std::string_view text) {
    constexpr char digits[] = "0123456789ABCDEF";
    std::string encoded;
    for (unsigned char c : text) {
        bool isLetter = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'), isDigit = c >= '0' && c <= '9';
        if (isLetter || isDigit || c == '.' || c == '-') encoded += static_cast<char>(c);
        else if (c == ' ') encoded += '+';
        else encoded += {'%', digits[c >> 4], digits[c & 15]};
    }
    return encoded;
}

}  // namespace lib
