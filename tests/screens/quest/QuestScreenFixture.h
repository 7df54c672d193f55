/// The screens of quests on the sample's content, for a player with the quests that a test gives.
#pragma once

#include "records/server/StageRecords.h"
#include "screens/quest/QuestListPreLoad.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "tests/client/PlayerFixture.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {

class QuestScreenFixture : public PlayerFixture {
protected:
    enum QuestID : std::int32_t { Story = 1501, Mission = 3501, Event = 4501, Achievement = 5501, Daily = 11501 };

    QuestScreenFixture() {
        // The screens count their quests as fresh, and ask no server.
        QuestUIPreLoad::lastLoadedTime = SeasonUIPreLoad::lastLoadedTime = ServerNow();
    }

    /// With another `id`, one more quest of that row.
    static QuestRef Give(std::int32_t row, QuestClearState state = QuestClearState::Playing, std::int32_t id = 0) {
        const auto quest = std::make_shared<QuestData>();
        quest->Set(std::make_shared<QuestInfo>(QuestInfo{.qID = row, .qst = static_cast<std::int32_t>(state)}), false);
        if (id != 0) quest->questID = id;
        Holder<QuestTF>().AddQuestOrAchievement(quest);
        return quest;
    }

    /// Opens the screen and runs until its first frame.
    template <class Screen>
    engine::Ref<Screen> Open(const ViewParameters& parameters = {}) {
        const engine::Ref<Screen> screen = CreateUIView<Screen>();
        screen->SetParameters(parameters);
        screen->Open(Tween::No);
        Steps();
        return screen;
    }
};

} // namespace game
