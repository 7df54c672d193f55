/*
 * Writes numbers by way of decimal digits: a value becomes a Decimal, is rounded there, and is
 * then laid out by Fixed, General or Custom. TryFormat walks the text from brace to brace and
 * gives each placeholder to AppendPlaceholder, which reads its parts, formats the argument with
 * FormatValue and pads it. FormatNumber chooses between the short forms and a custom pattern. A
 * damaged pattern travels up as an empty optional, and only Format and ToText turn that into a
 * fallback text. Nothing here keeps state between calls.
 */
#include "engine/base/NumberFormat.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <vector>

#include "engine/base/Utf16.h"

namespace engine {

namespace {

constexpr std::size_t GroupSize = 3;
/// Keeps a pattern out of a table from asking for a gigabyte of blanks.
constexpr std::size_t MostAlignment = 1000;

/// A number as its decimal digits: 0.digits times 10 to the power of `point`. No digits at all: zero.
struct Decimal {
    // 123.45 is "12345" with point 3, and 0.05 is "5" with point -1. After RoundTo there are no
    // trailing zeros, and zero has no digits, point 0 and no minus sign.
    std::string digits;
    int point = 0;
    bool isNegative = false;

    /// The digit that stands for 10 to the power of `power`.
    char At(int power) const {
        // Powers outside the stored digits read as '0'. With 123.45, power 0 is index 2, the '3',
        // and power -1 is index 3, the '4'.
        const int index = point - 1 - power;
        return index >= 0 && index < static_cast<int>(digits.size()) ? digits[static_cast<std::size_t>(index)] : '0';
    }

    /// Keeps the first `count` digits; halves away from zero.
    void RoundTo(int count) {
        if (count < static_cast<int>(digits.size())) {
            // `count` may be 0 or negative when the number is smaller than the last place kept.
            // 0.005 to two decimals has count 0 and its '5' rounds up to 0.01; 0.0005 has count -1
            // and becomes zero.
            const bool isUp = count >= 0 && digits[static_cast<std::size_t>(count)] >= '5';
            digits.resize(static_cast<std::size_t>(std::max(count, 0)));
            if (isUp) Increment();
        }
        while (digits.ends_with('0'))
            digits.pop_back();
        // A number rounded away to nothing loses its sign too, so -0.004 with two decimals reads
        // "0.00", not "-0.00".
        if (!digits.empty()) return;
        point = 0;
        isNegative = false;
    }

private:
    // Adds one to the last digit. Nines at the end turn into zeros, which aren't stored, so they
    // are dropped. If only nines were there, the number becomes 1 one place higher: 9.96 to one
    // decimal keeps "99" with point 1, which turns into "1" with point 2, that is 10.
    void Increment() {
        while (digits.ends_with('9'))
            digits.pop_back();
        if (!digits.empty()) {
            ++digits.back();
            return;
        }
        digits = "1";
        ++point;
    }
};

Decimal ToDecimal(std::uint64_t magnitude, bool isNegative) {
    Decimal decimal;
    decimal.digits = std::to_string(magnitude);
    decimal.point = static_cast<int>(decimal.digits.size());
    decimal.isNegative = isNegative;
    // Nothing is cut here; the call strips trailing zeros and brings 0 to its empty form. 1200
    // becomes "12" with point 4.
    decimal.RoundTo(decimal.point);
    return decimal;
}

/// Cut to the digits that count, so that 0.145f is a half to the next step, as its reader takes it to be.
Decimal ToDecimal(double value, int significantDigits) {
    // Enough digits to tell a half from what is just below it.
    constexpr int Precision = 24;
    std::array<char, Precision + 16> buffer;
    const auto end = std::to_chars(buffer.data(), buffer.data() + buffer.size(), std::fabs(value),
                                   std::chars_format::scientific, Precision)
                         .ptr;
    // std::from_chars takes a minus but no plus, so the "+" of "e+09" has to be stepped over.
    const char* const exponentSign = std::find(buffer.data(), end, 'e') + 1;
    int exponent = 0;
    std::from_chars(exponentSign + (*exponentSign == '+' ? 1 : 0), end, exponent);

    Decimal decimal;
    // The buffer holds one digit, the point and then Precision digits; the point at index 1 is
    // left out. Since Decimal counts from 0.digits, `point` is one more than the exponent.
    decimal.digits.assign(1, buffer[0]).append(buffer.data() + 2, Precision);
    decimal.point = exponent + 1;
    decimal.isNegative = std::signbit(value);
    if (value == 0) decimal.digits.clear();
    // 0.145f is stored as 0.14499999..., and seven digits make it "145", so a later rounding to
    // two decimals gives 0.15. The sign must be set before this call, which clears it for zero.
    decimal.RoundTo(significantDigits);
    return decimal;
}

/// The digits before the point, at least `minimumDigits`.
std::string WholePart(const Decimal& number, int minimumDigits) {
    std::string text;
    // Pads with zeros on the left: 5 with a minimum of 3 is "005". With a minimum of 0, a number
    // below 1 gives an empty text.
    for (int power = std::max(number.point, minimumDigits) - 1; power >= 0; --power)
        text += number.At(power);
    return text;
}

std::string WithGroups(std::string whole) {
    // Goes from the right, so the places still to come aren't moved by a comma already put in.
    // "1234567" gets one at 4 and then at 1: "1,234,567".
    for (std::size_t place = whole.size(); place > GroupSize;)
        whole.insert(place -= GroupSize, ",");
    return whole;
}

std::string Fixed(Decimal number, int decimals, bool hasGroups) {
    // Rounding may add a whole digit, so it comes before WholePart. 1234.567 with two decimals
    // keeps 4 + 2 digits, "123457", and with groups reads "1,234.57".
    number.RoundTo(number.point + decimals);
    std::string text = WholePart(number, 1);
    if (hasGroups) text = WithGroups(std::move(text));
    if (decimals > 0) text += '.';
    for (int power = -1; power >= -decimals; --power)
        text += number.At(power);
    return number.isNegative ? "-" + text : text;
}

std::string General(const Decimal& number, int significantDigits) {
    const int exponent = number.point - 1;
    if (number.digits.empty()) return "0";
    // Plain notation from 0.0001 up to as many whole digits as are significant. 0.0001 has
    // exponent -4 and is written out; 0.00001 has -5 and becomes "1E-05".
    if (exponent > -5 && exponent < significantDigits) {
        // Just as many decimals as there are digits behind the point. 1500 is "15" with point 4,
        // which would be -2, hence the lower limit of 0.
        return Fixed(number, std::max(0, static_cast<int>(number.digits.size()) - number.point), false);
    }
    std::string text = number.isNegative ? "-" : "";
    text += number.digits[0];
    if (number.digits.size() > 1) text.append(".").append(number.digits, 1);
    const std::string exponentDigits = std::to_string(std::abs(exponent));
    // The exponent has a sign and at least two digits.
    return text + (exponent < 0 ? "E-" : "E+") + (exponentDigits.size() < 2 ? "0" : "") + exponentDigits;
}

/// One character of a pattern such as "#,0.0 m": a place for a digit, the point, or a character to copy.
struct PatternPart {
    enum class Kind { Digit, Point, Literal } kind;
    char character;
};

// A custom pattern after reading: its parts in order, and the counts Custom needs before it can
// write the first of them. "#,##0.0#" has 4 whole places with a minimum of 1, and 2 decimal places
// with a minimum of 1.
struct CustomPattern {
    std::vector<PatternPart> parts;
    int wholePlaces = 0;     // Digit places before the point.
    int minimumWhole = 0;    // Digit places from the first "0" to the point.
    int decimalPlaces = 0;   // Digit places behind the point.
    int minimumDecimals = 0; // Digit places from the point to the last "0".
    int percentSigns = 0;
    bool hasPoint = false;
    bool hasGroups = false;
};

std::optional<CustomPattern> ReadCustomPattern(std::string_view pattern) {
    CustomPattern read;
    const auto copy = [&](char character) { read.parts.push_back({PatternPart::Kind::Literal, character}); };
    for (std::size_t index = 0; index < pattern.size(); ++index) {
        const char character = pattern[index];
        if (character == '0' || character == '#') {
            read.parts.push_back({PatternPart::Kind::Digit, character});
            int& places = read.hasPoint ? read.decimalPlaces : read.wholePlaces;
            ++places;
            if (read.hasPoint && character == '0') read.minimumDecimals = places;
            // Once a "0" has been seen, a "#" after it counts as well: "0##" asks for at least
            // three digits.
            if (!read.hasPoint && (character == '0' || read.minimumWhole > 0)) ++read.minimumWhole;
        } else if (character == '.') {
            // A second point is dropped, and the digit places after it go on counting as decimals.
            if (!read.hasPoint) read.parts.push_back({PatternPart::Kind::Point, character});
            read.hasPoint = true;
        } else if (character == ',') {
            // A comma anywhere switches groups on for the whole number and is not a part of its
            // own, so its place in the pattern doesn't matter.
            read.hasGroups = true;
        } else if (character == '\'' || character == '"') {
            const std::size_t end = pattern.find(character, index + 1);
            // A quote without its partner, like a backslash at the very end, makes the pattern
            // damaged.
            if (end == std::string_view::npos) return std::nullopt;
            for (char quoted : pattern.substr(index + 1, end - index - 1))
                copy(quoted);
            index = end;
        } else if (character == '\\') {
            if (++index == pattern.size()) return std::nullopt;
            copy(pattern[index]);
        } else {
            // Only a bare "%" scales the number; a quoted or escaped one is copied without being
            // counted.
            if (character == '%') ++read.percentSigns;
            copy(character);
        }
    }
    return read;
}

std::optional<std::string> Custom(Decimal number, std::string_view text) {
    const std::optional<CustomPattern> pattern = ReadCustomPattern(text);
    if (!pattern) return std::nullopt;
    // Each percent sign multiplies by 100 by moving the point, which leaves the digits exact: 0.25
    // is "25" with point 0, then point 2, and "0%" gives "25%".
    if (!number.digits.empty()) number.point += 2 * pattern->percentSigns;
    number.RoundTo(number.point + pattern->decimalPlaces);

    // Trailing zeros are gone after rounding, so what remains behind the point is worth showing,
    // and "0" places add to it. 1.5 in "0.00#" shows two decimals, "1.50"; 12 in "0.##" shows none
    // and loses the point too.
    const int shownDecimals = std::max(pattern->minimumDecimals, static_cast<int>(number.digits.size()) - number.point);
    const std::string whole = WholePart(number, pattern->minimumWhole);
    std::string result = number.isNegative ? "-" : "";
    std::size_t written = 0;
    // Writes whole digits until `digitsLeft` of them remain for the places to come. The first
    // place thus takes any surplus: for 1234 in "#,0" the "#" writes "1,23" and the "0" writes
    // "4". With fewer digits than places, the first places write nothing.
    const auto writeWhole = [&](std::size_t digitsLeft) {
        for (; whole.size() - written > digitsLeft; ++written) {
            const bool startsGroup = written > 0 && (whole.size() - written) % GroupSize == 0;
            if (pattern->hasGroups && startsGroup) result += ',';
            result += whole[written];
        }
    };
    int placesLeft = pattern->wholePlaces;
    int power = 0;
    for (const PatternPart& part : pattern->parts) {
        if (part.kind == PatternPart::Kind::Literal) {
            result += part.character;
        } else if (part.kind == PatternPart::Kind::Point) {
            // Writes what is left of the whole part when no digit place stood before the point:
            // 12.5 in ".00" is "12.50".
            writeWhole(0);
            if (shownDecimals > 0) result += '.';
        } else if (placesLeft > 0) {
            // The places before the point use up placesLeft, so a digit place that finds it at 0
            // is a decimal one.
            writeWhole(static_cast<std::size_t>(--placesLeft));
        } else if (-power < shownDecimals) {
            result += number.At(--power);
        }
    }
    return result;
}

/// The number after a short form's letter: 2 in "N2". None when the pattern isn't a short form.
std::optional<int> ShortFormDigits(std::string_view pattern, int byDefault) {
    if (pattern.size() == 1) return byDefault;
    int digits = 0;
    const auto [end, error] = std::from_chars(pattern.data() + 1, pattern.data() + pattern.size(), digits);
    // At most two digits follow the letter, so "N100" is read as a custom pattern. The minus is
    // refused by hand because std::from_chars would take it.
    const bool isNumber = pattern.size() <= 3 && pattern[1] != '-' && end == pattern.data() + pattern.size();
    return isNumber && error == std::errc() ? std::optional<int>(digits) : std::nullopt;
}

bool IsLetter(char character) {
    return (character >= 'A' && character <= 'Z') || (character >= 'a' && character <= 'z');
}

std::string Padded(std::string text, std::size_t width) {
    if (text.size() < width) text.insert(0, width - text.size(), '0');
    return text;
}

struct Number {
    Decimal decimal;
    int significantDigits = 0;
    // Two's complement in the width of the stored type, for "X". When empty, the value was a
    // floating one, and "D" and "X" fail.
    std::optional<std::uint64_t> bits; // Of an integer.
};

std::optional<std::string> FormatNumber(const Number& number, std::string_view pattern) {
    if (pattern.empty()) return General(number.decimal, number.significantDigits);
    // Tests whether a count could be read, not whether it is 0. The dereferences below rely on
    // this, as the default has no say in it. "km" has a letter but no count and goes to Custom as
    // plain characters.
    const bool isShortForm = IsLetter(pattern[0]) && ShortFormDigits(pattern, 0);
    if (!isShortForm) return Custom(number.decimal, pattern);

    switch (pattern[0]) {
    case 'N':
    case 'n':
        return Fixed(number.decimal, *ShortFormDigits(pattern, 2), true);
    case 'F':
    case 'f':
        return Fixed(number.decimal, *ShortFormDigits(pattern, 2), false);
    case 'G':
    case 'g': {
        const int digits = *ShortFormDigits(pattern, 0);
        // "G" and "G0" mean the digits of the type itself. "G3" rounds first, so 12345 becomes
        // "123" with exponent 4, too large for three digits, and reads "1.23E+04".
        if (digits == 0) return General(number.decimal, number.significantDigits);
        Decimal rounded = number.decimal;
        rounded.RoundTo(digits);
        return General(rounded, digits);
    }
    case 'D':
    case 'd': {
        if (!number.bits) return std::nullopt;
        // The minimum counts digits without the sign: -7 with "D3" is "-007". Even "D0" writes one
        // digit, so zero stays visible.
        const std::string digits = WholePart(number.decimal, std::max(1, *ShortFormDigits(pattern, 1)));
        return number.decimal.isNegative ? "-" + digits : digits;
    }
    case 'X':
    case 'x': {
        if (!number.bits) return std::nullopt;
        // 64 bits make at most 16 hexadecimal digits.
        std::array<char, 16> buffer;
        const auto end = std::to_chars(buffer.data(), buffer.data() + buffer.size(), *number.bits, 16).ptr;
        std::string digits(buffer.data(), end);
        if (pattern[0] == 'X') std::transform(digits.begin(), digits.end(), digits.begin(), ::toupper);
        return Padded(std::move(digits), static_cast<std::size_t>(*ShortFormDigits(pattern, 1)));
    }
    default:
        // A letter alone or with a count, but of no known form, is an error and isn't copied as
        // text.
        return std::nullopt;
    }
}

std::optional<std::string> FormatFloating(double value, int significantDigits, std::string_view pattern) {
    // These must be caught before ToDecimal, which looks for an exponent that std::to_chars
    // doesn't write for them. The pattern has no effect on them.
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    return FormatNumber({ToDecimal(value, significantDigits), significantDigits, std::nullopt}, pattern);
}

template <class Integer>
std::optional<std::string> FormatInteger(Integer value, std::string_view pattern) {
    // The most digits an integer has, so that none is ever written with an exponent.
    constexpr int IntegerDigits = 20;
    const bool isNegative = value < 0;
    // The cast extends the sign to 64 bits, and subtracting from 0 without sign then gives the
    // magnitude. This also holds for the smallest int64, whose negation would overflow.
    const std::uint64_t wide = static_cast<std::uint64_t>(value);
    const std::uint64_t bits = static_cast<std::make_unsigned_t<Integer>>(value);
    return FormatNumber({ToDecimal(isNegative ? 0 - wide : wide, isNegative), IntegerDigits, bits}, pattern);
}

// Texts and flags ignore the pattern and can't fail. The last line expects the one type not tested
// above it, so a new alternative in FormatArgument::Value needs its own test before it.
std::optional<std::string> FormatValue(const FormatArgument& argument, std::string_view pattern) {
    const FormatArgument::Value& value = argument.value();
    if (const auto* text = std::get_if<std::string>(&value)) return *text;
    if (const auto* flag = std::get_if<bool>(&value)) return *flag ? "True" : "False";
    if (const auto* single = std::get_if<float>(&value)) return FormatFloating(*single, 7, pattern);
    if (const auto* wide = std::get_if<double>(&value)) return FormatFloating(*wide, 15, pattern);
    if (const auto* whole = std::get_if<std::int32_t>(&value)) return FormatInteger(*whole, pattern);
    if (const auto* whole = std::get_if<std::int64_t>(&value)) return FormatInteger(*whole, pattern);
    return FormatInteger(std::get<std::uint64_t>(value), pattern);
}

/// What stands between "{" and "}": index, then perhaps ",width", then perhaps ":pattern".
struct Placeholder {
    std::size_t index = 0;
    std::size_t width = 0;
    bool isLeftAligned = false;
    std::string_view pattern;
};

// Takes a number and the blanks around it off the front of `text`. A minus, no digit or an
// overflow gives none.
std::optional<std::size_t> ReadNumber(std::string_view& text) {
    const auto skipBlanks = [&] { text.remove_prefix(std::min(text.find_first_not_of(' '), text.size())); };
    skipBlanks();
    std::size_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc()) return std::nullopt;
    text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    skipBlanks();
    return number;
}

std::optional<Placeholder> ReadPlaceholder(std::string_view text) {
    Placeholder placeholder;
    const std::optional<std::size_t> index = ReadNumber(text);
    if (!index) return std::nullopt;
    placeholder.index = *index;
    if (text.starts_with(',')) {
        // Blanks after the comma go first, so that the minus is found: "1, -8:N2" is index 1,
        // width 8, left-aligned, pattern "N2".
        text.remove_prefix(std::min(text.find_first_not_of(' ', 1), text.size()));
        placeholder.isLeftAligned = text.starts_with('-');
        if (placeholder.isLeftAligned) text.remove_prefix(1);
        const std::optional<std::size_t> width = ReadNumber(text);
        if (!width || *width > MostAlignment) return std::nullopt;
        placeholder.width = *width;
    }
    if (text.empty()) return placeholder;
    if (!text.starts_with(':')) return std::nullopt;
    // The rest belongs to the pattern as it stands, blanks and further colons included.
    placeholder.pattern = text.substr(1);
    return placeholder;
}

bool AppendPlaceholder(std::string& result, std::string_view text, std::span<const FormatArgument> arguments) {
    const std::optional<Placeholder> placeholder = ReadPlaceholder(text);
    if (!placeholder || placeholder->index >= arguments.size()) return false;
    const std::optional<std::string> value = FormatValue(arguments[placeholder->index], placeholder->pattern);
    if (!value) return false;
    // Measured by Utf16Length and not in bytes, and only when a width is asked for. A value longer
    // than its width is not cut.
    const std::size_t length = placeholder->width > 0 ? Utf16Length(*value) : 0;
    const std::string blanks(placeholder->width > length ? placeholder->width - length : 0, ' ');
    result += placeholder->isLeftAligned ? *value + blanks : blanks + *value;
    return true;
}

} // namespace

std::optional<std::string> TryFormat(std::string_view pattern, std::span<const FormatArgument> arguments) {
    std::string result;
    result.reserve(pattern.size() + 16);
    while (!pattern.empty()) {
        const std::size_t brace = pattern.find_first_of("{}");
        result += pattern.substr(0, brace);
        if (brace == std::string_view::npos) break;
        pattern.remove_prefix(brace);
        // Doubled braces are tested before placeholders, or "{{0}}" would be taken for a damaged
        // one.
        if (pattern.starts_with("{{") || pattern.starts_with("}}")) {
            result += pattern[0];
            pattern.remove_prefix(2);
            continue;
        }
        // A placeholder ends at the next brace of either kind, so its pattern can't contain one. A
        // single "}" or an unclosed "{" fails the whole text.
        const std::size_t end = pattern.find_first_of("{}", 1);
        const bool isPlaceholder = pattern[0] == '{' && end != std::string_view::npos && pattern[end] == '}';
        if (!isPlaceholder || !AppendPlaceholder(result, pattern.substr(1, end - 1), arguments)) return std::nullopt;
        pattern.remove_prefix(end + 1);
    }
    return result;
}

std::string Format(std::string_view pattern, std::span<const FormatArgument> arguments) {
    // What was filled in before the damage is thrown away; the caller gets the raw pattern.
    return TryFormat(pattern, arguments).value_or(std::string(pattern));
}

std::string ToText(const FormatArgument& value, std::string_view pattern) {
    const std::optional<std::string> text = FormatValue(value, pattern);
    // With an empty pattern FormatValue has a text for each kind of value, so the second
    // dereference finds one.
    return text ? *text : *FormatValue(value, {});
}

} // namespace engine
