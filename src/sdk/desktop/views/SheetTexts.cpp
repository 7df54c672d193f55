#include "sdk/desktop/views/SheetTexts.h"

#include "engine/platform/SystemFacts.h"
#include "sdk/desktop/ConfigurationStandIn.h"

namespace game::Desktop {

namespace {

/// For the SDK's languages and the system's alike.
template <class Language>
const char* TextIn(Language language, const SheetText& text) {
    if (language == Language::Korean) return text.korean;
    if (language == Language::Japanese) return text.japanese;
    if (language == Language::TraditionalChinese || language == Language::SimplifiedChinese) return text.chinese;
    return text.english;
}

} // namespace

SheetText::operator std::string() const {
    const ZanthorS::Language told = SdkSettings::Current().language;
    return told == ZanthorS::Language::None ? TextIn(engine::SystemFacts::Current().language, *this)
                                            : TextIn(told, *this);
}

} // namespace game::Desktop
