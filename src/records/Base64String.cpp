#include "records/Base64String.h"

#include "core/text/CompressUtil.h"
#include "core/text/TextFunctions.h"
#include "engine/content/json/RecordJson.h"

namespace game {

CLASS_TABLE(Base64String, JSON_AS_TEXT("encoded"), PROPERTY(encoded, Set))

Base64String Base64String::FromText(std::string_view plainText) {
    Base64String made;
    made.m_text = SundriesFunc::ConvertByteArrayToUTF8String(plainText);
    return made;
}

std::string Base64String::Convert(std::string_view plainText) {
    return CompressUtil::Base64Encode(plainText);
}

void Base64String::Set(const std::string& text) {
    if (!text.empty()) *this = FromText(CompressUtil::Base64Decode(text).value_or(text));
}

} // namespace game
