#pragma once

#include <optional>
#include <string_view>

// Patterns for texts, matched byte by byte:
//
//     .          any byte
//     %a %d %l %s %u %w %x %p %c   a letter, digit, small letter, blank, capital, letter or digit, hexadecimal digit,
//                punctuation mark, control character; with a capital (%D) whatever is none
//     %.         the mark itself, whichever follows the "%"
//     [a-z_%d]   one of a set, [^...] none of it
//     * + - ?    after one of these: as many as can be, at least one, as few as can be, one or none
//     ^ $        at the ends of the pattern: the ends of the text
//
// Brackets ( ) only group for the reader. A set without its end, and a lone "%" at the end, throw std::invalid_argument.
namespace lib::pattern {

struct Match {
    std::size_t begin, end;  // behind the last byte
};
// The first match from this place on. "^" then stands for the place.
std::optional<Match> find(std::string_view text, std::string_view pattern, std::size_t from = 0);
inline bool isIn(std::string_view text, std::string_view pattern) { return find(text, pattern).has_value(); }

}  // namespace lib::pattern
