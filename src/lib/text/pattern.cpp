#include "lib/text/pattern.h"

#include <cctype>
#include <stdexcept>

namespace lib::pattern {
namespace {

bool isOfClass(unsigned char c, unsigned char name) {
    auto is = [&](int answer) { return (answer != 0) == (std::islower(name) != 0); };
    switch (std::tolower(name)) {
        case 'a': return is(std::isalpha(c));
        case 'c': return is(std::iscntrl(c));
        case 'd': return is(std::isdigit(c));
        case 'l': return is(std::islower(c));
        case 'p': return is(std::ispunct(c));
        case 's': return is(std::isspace(c));
        case 'u': return is(std::isupper(c));
        case 'w': return is(std::isalnum(c));
        case 'x': return is(std::isxdigit(c));
        default: return c == name;
    }
}

class Matcher {
public:
    Matcher(std::string_view text, std::string_view pattern) : text(text), pattern(pattern) {}

    // Where the match that begins at `s` ends.
    std::optional<std::size_t> match(std::size_t s, std::size_t p) const {
        while (p < pattern.size()) {
            if (pattern[p] == '(' || pattern[p] == ')') {
                ++p;
                continue;
            }
            if (pattern[p] == '$' && p + 1 == pattern.size()) return s == text.size() ? std::optional(s) : std::nullopt;
            const std::size_t next = endOfItem(p);
            const char repeat = next < pattern.size() ? pattern[next] : 0;
            if (repeat == '*') return most(s, p, next, 0);
            if (repeat == '+') return most(s, p, next, 1);
            if (repeat == '-') return fewest(s, p, next);
            if (repeat == '?') {
                if (fits(s, p, next))
                    if (const auto end = match(s + 1, next + 1)) return end;
                p = next + 1;
                continue;
            }
            if (!fits(s, p, next)) return {};
            ++s;
            p = next;
        }
        return s;
    }

private:
    std::size_t endOfItem(std::size_t p) const {
        auto behindMark = [&](std::size_t at) {
            if (at + 1 >= pattern.size()) throw std::invalid_argument("the pattern ends with a lone %");
            return at + 2;
        };
        if (pattern[p] == '%') return behindMark(p);
        if (pattern[p] != '[') return p + 1;
        std::size_t at = p + 1;
        if (at < pattern.size() && pattern[at] == '^') ++at;
        do {  // a "]" that stands first belongs to the set
            if (at >= pattern.size()) throw std::invalid_argument("a set of the pattern has no ]");
            at = pattern[at] == '%' ? behindMark(at) : at + 1;
        } while (at >= pattern.size() || pattern[at] != ']');
        return at + 1;
    }

    bool isInSet(unsigned char c, std::size_t at, std::size_t end) const {
        const bool isWanted = pattern[at] != '^';
        if (!isWanted) ++at;
        while (at < end) {
            if (pattern[at] == '%') {
                if (isOfClass(c, pattern[at + 1])) return isWanted;
                at += 2;
            } else if (at + 2 < end && pattern[at + 1] == '-') {
                if (static_cast<unsigned char>(pattern[at]) <= c && c <= static_cast<unsigned char>(pattern[at + 2]))
                    return isWanted;
                at += 3;
            } else if (static_cast<unsigned char>(pattern[at++]) == c) {
                return isWanted;
            }
        }
        return !isWanted;
    }

    bool fits(std::size_t s, std::size_t p, std::size_t next) const {
        if (s >= text.size()) return false;
        const unsigned char c = text[s];
        switch (pattern[p]) {
            case '.': return true;
            case '%': return isOfClass(c, pattern[p + 1]);
            case '[': return isInSet(c, p + 1, next - 1);
            default: return static_cast<unsigned char>(pattern[p]) == c;
        }
    }

    std::optional<std::size_t> most(std::size_t s, std::size_t p, std::size_t next, std::size_t least) const {
        std::size_t count = 0;
        while (fits(s + count, p, next)) ++count;
        for (; count + 1 > least; --count) {
            if (const auto end = match(s + count, next + 1)) return end;
            if (count == 0) break;
        }
        return {};
    }

    std::optional<std::size_t> fewest(std::size_t s, std::size_t p, std::size_t next) const {
        while (true) {
            if (const auto end = match(s, next + 1)) return end;
            if (!fits(s, p, next)) return {};
            ++s;
        }
    }

    std::string_view text, pattern;
};

}  // namespace

std::optional<Match> find(std::string_view text, std::string_view pattern, std::size_t from) {
    const bool isAnchored = pattern.starts_with('^');
    const Matcher matcher(text, pattern);
    for (std::size_t begin = from; begin <= text.size(); ++begin) {
        if (const auto end = matcher.match(begin, isAnchored)) return Match{begin, *end};
        if (isAnchored) break;
    }
    return {};
}

}  // namespace lib::pattern
