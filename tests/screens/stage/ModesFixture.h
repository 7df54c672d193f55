/// A player to whom the whole map is open, with what the server says of the train and the wanted dungeons.
#pragma once

#include "records/server/StageRecords.h"
#include "state/Holder.h"
#include "tests/battle/WholeBattleFixture.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class ModesFixture : public WholeBattleFixture {
protected:
    static constexpr std::int32_t WantedChapter = 301;

    ModesFixture() {
        for (const THChapterTable* chapter :
             GTableMng::Instance().FindItems<THChapterTable>([](auto&) { return true; }))
            Holder<StageTF>().UnlockStage(OpenStage::Chapter, chapter->key);
        Holder<StageTF>().RefreshCleared();
    }

    static engine::Ref<ViewController> Open(const std::string& viewName) {
        const engine::Ref<ViewController> view = CreateUIView<ViewController>(viewName);
        view->Open(Tween::No);
        return view;
    }

    /// A run whose second train is golden, with the first `cleared` of its seven stages won. `more` are further
    /// members.
    static std::string TrainReply(std::size_t cleared, const std::string& more = "") {
        const std::vector<std::vector<std::int32_t>> trains = {
            {4010101, 4010102, 4010103}, {4010251, 4010252, 4010253}, {4010301}};
        engine::JsonValue run;
        run["orderID"] = 1;
        std::size_t count = 0;
        for (std::int32_t level = 1; const std::vector<std::int32_t>& stages : trains) {
            engine::JsonValue train;
            train["level"] = level;
            train["gt"] = level == 2 ? 1 : 0;
            for (const std::int32_t stageID : stages) {
                if (count <= cleared) run["level"] = level, run["stage"] = stageID;
                engine::JsonValue stage;
                stage["stageID"] = stageID;
                stage["rType"] = count++ < cleared ? 0 : 1;
                train["stageList"].Add(std::move(stage));
            }
            run["stagePlayInfo"].Add(std::move(train));
            ++level;
        }
        return R"({"mtPlayInfo": )" + run.ToText() + more + "}";
    }

    /// One dungeon for each of the users from 1 on, of whom the player is the seventh.
    void ListWantedDungeons(std::int32_t count) {
        engine::JsonValue reply;
        for (std::int32_t user = 1; user <= count; ++user) {
            engine::JsonValue dungeon;
            dungeon["userNo"] = user;
            dungeon["ownerLevel"] = user;
            dungeon["wantedID"] = 1 + user % 2;
            dungeon["TTL"] = ServerNow() + 3600;
            reply["wantedStageList"].Add(std::move(dungeon));
        }
        m_server.Deliver("ListWantedStage", reply.ToText());
    }
};

} // namespace game
