#include "records/Base64String.h"

#include "core/text/CompressUtil.h"
#include "core/text/TextFunctions.h"
#include "engine/base/Utf16.h"
#include "engine/content/json/RecordJson.h"

namespace game {

CLASS_TABLE(Base64String, JSON_AS_TEXT("encoded"), PROPERTY(encoded, Set))

namespace {

bool IsText(std::string_view bytes) {
    const auto isControl = [](unsigned char byte) {
        return byte < ' ' && byte != '\n' && byte != '\r' && byte != '\t';
    };
    return std::ranges::none_of(bytes, isControl) && engine::ToUtf8(engine::ToUtf16(bytes)) == bytes;
}

} // namespace

Base64String Base64String::FromText(std::string_view plainText) {
    Base64String made;
    made.m_text = SundriesFunc::ConvertByteArrayToUTF8String(plainText);
    return made;
}

std::optional<Base64String> Base64String::Decode(std::string_view text) {
    std::string digits(text);
    std::erase_if(digits, [](char letter) { return letter == '\r' || letter == '\n'; });
    std::ranges::replace(digits, ' ', '+'); // a web form on the way turns the one into the other
    // The decoder forgives a missing end, and so takes most plain names. What is Base64 comes out again.
    const std::optional<std::string> bytes = CompressUtil::Base64Decode(digits);
    if (!bytes || CompressUtil::Base64Encode(*bytes) != digits || !IsText(*bytes)) return std::nullopt;
    return FromText(*bytes);
}

std::string Base64String::Convert(std::string_view plainText) {
    return CompressUtil::Base64Encode(plainText);
}

void Base64String::Set(const std::string& text) {
    if (!text.empty()) *this = Decode(text).value_or(FromText(text));
}

} // namespace game
