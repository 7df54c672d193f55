#include "screens/lobby/LobbyDecoManager.h"

#include "core/util/GameConfig.h"
#include "engine/base/TextCase.h"
#include "tables/GTableMng.h"
#include "tables/rows/LobbyRows.h"

namespace game {

CLASS_TABLE(LobbyDecoManager)

namespace {

bool IsSameLobbyGroupByType(const LobbyDeco& dicDeco, const char* typeName, std::int32_t checkGroupID) {
    const auto decoration = dicDeco.find(engine::ToLower(typeName));
    if (decoration == dicDeco.end()) return false;
    const auto* row = GTableMng::Instance().Key2Item<THLobbyDecoTable>(decoration->second);
    return row && row->decoGroupID == checkGroupID;
}

} // namespace

bool LobbyDecoManager::CheckLobbyFullSet(const LobbyDeco& dicDeco, std::int32_t checkGroupID) {
    int count = 0;
    for (const engine::EnumMember& type : EnumTableOf(TableEnum::decoType{}).members)
        if (type.value != static_cast<std::int64_t>(TableEnum::decoType::LobbyItem) &&
            IsSameLobbyGroupByType(dicDeco, type.name, checkGroupID))
            ++count;
    return count >= SundriesFunc::GetGameConfigInt("DECO_BGM_SET_QTY");
}

} // namespace game
