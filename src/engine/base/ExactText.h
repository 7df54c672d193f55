/// Numbers for files: with as many digits as it takes to read the same value again. Players see NumberFormat's.
#pragma once

#include <charconv>
#include <string>

namespace engine {

template <class Number>
std::string ExactText(Number value) {
    char digits[40];
    return {digits, std::to_chars(digits, digits + sizeof(digits), value).ptr};
}

} // namespace engine
