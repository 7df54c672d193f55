/// The badge over a thing in the lobby, which counts by the menu that the thing opens.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/objects/GameObject.h"

namespace game {

class NewMarkCountPrefabParts;

enum class NEWMARK_TYPE : std::int32_t { NONE, TROPHY, MAILBOX, USERCUMA, DICTIONARY, ATTENDANCE, LOBBYDECO, POSTER };
ENGINE_ENUM(NEWMARK_TYPE)

class LobbyNewMarkUpdater : public engine::Component {
    ENGINE_CLASS(LobbyNewMarkUpdater, engine::Component)

public:
    /// With `NONE` the badge goes on counting as it did.
    void Set(NEWMARK_TYPE newMarkType);

private:
    std::int32_t CountSeason();

    engine::Ref<NewMarkCountPrefabParts> newMarkParts;
    engine::Ref<engine::GameObject> receivedAlarm; // shows while a reward of the season waits
};

} // namespace game
