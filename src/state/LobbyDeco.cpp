#include "state/LobbyDeco.h"

#include "engine/base/TextCase.h"
#include "engine/content/json/JsonValue.h"

namespace game {

LobbyDeco ReadLobbyDeco(std::int32_t tier, std::string_view lobbyData) {
    LobbyDeco deco;
    const std::optional<engine::JsonValue> json = engine::JsonValue::Parse(engine::ToLower(lobbyData));
    if (json && json->IsObject())
        for (const auto& [place, value] : json->GetMembers())
            if (const auto id = value.AsInt64(); id && std::in_range<std::int32_t>(*id))
                deco[place] = static_cast<std::int32_t>(*id);
    deco["tier"] = tier;
    return deco;
}

} // namespace game
