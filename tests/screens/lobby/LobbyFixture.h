/// The real lobby scene, for a player with the cottage's furniture and the medals 1 to 6 in the lobby's deck.
#pragma once

#include "battle/actors/QZActor.h"
#include "screens/lobby/LobbyDecoManager.h"
#include "screens/lobby/LobbyFrame.h"
#include "screens/lobby/QZLobbyStage.h"
#include "state/Holder.h"
#include "state/LobbyTF.h"
#include "state/UserInfoTF.h"
#include "tests/client/PlayerFixture.h"

namespace game {

class LobbyFixture : public PlayerFixture {
protected:
    using Actor = engine::Ref<QZActor>;
    static constexpr std::int32_t TeaTable = 90801;

    LobbyFixture() {
        UserInfoTF& user = Holder<UserInfoTF>();
        std::string furniture;
        for (std::int32_t type = 1; type <= 12; ++type)
            furniture += engine::Format(R"(, "{0}": {1})", LobbyDecoManager::SlotName(TableEnum::decoType(type)),
                                        90001 + type * 100);
        user.SetLobbyCustomize(0, R"({"trophy1": 0)" + furniture + "}");
        user.SetUserCustomizeInfo(UserPartsData::FromText("1.71011.72011.73011.74011.75011.0.0"));
        for (int slot = 0; slot < LobbyTF::deckCount; ++slot)
            Holder<LobbyTF>().SetDeck(slot, {UserNo, slot + 1});
    }

    /// Enters the lobby and runs until its first frame. The medals come later.
    void Enter() {
        UI::Manager::LoadSceneAsync("LobbyScene");
        WaitUntil([] { return UI::Manager::doSceneLoading(); });
        WaitUntil([] { return !UI::Manager::doSceneLoading(); });
        Steps();
    }

    /// The characters of the deck's units, in the order in which they came.
    static std::vector<std::int32_t> Residents() {
        constexpr std::int32_t FirstMedalGroup = 111;
        std::vector<std::int32_t> characters;
        for (const Actor& unit : QZActor::Actors(Association<QZActor>::listObject))
            if (IsInPlay(unit) && unit->triggerUnitGroupID >= FirstMedalGroup)
                characters.push_back(unit->charListTableID());
        return characters;
    }
    void WaitForResidents(std::size_t count) {
        WaitUntil([count] { return Residents().size() == count; });
    }

    static QZLobbyStage& Garden() { return *QZLobbyStage::Current(); }
    static LobbyDecoManager& Decorations() { return *Garden().DecoManager(); }
};

} // namespace game
