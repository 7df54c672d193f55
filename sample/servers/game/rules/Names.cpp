#include "sample/servers/game/rules/Names.h"

#include "engine/base/Utf16.h"
#include "tables/localize/LocalizeUtility.h"

namespace standin {

void RequireName(const Call& call, const std::string& name, const std::string& kind) {
    const auto length = static_cast<std::int32_t>(engine::Utf16Length(name));
    Require(length >= call.tables.Setting(kind + "_MIN") && length <= call.tables.Setting(kind + "_MAX"));
    Require(name.find(' ') == std::string::npos && !game::LocalizeUtility::IsBlank(name), "E0010004");
    Require(!call.tables.HoldsBannedWord(name), BannedWord);
}

} // namespace standin
