/// All state holders and the sample's boxes, on the sample's tables, for a player who has just logged in.
#pragma once

#include "core/time/TimeManager.h"
#include "tests/SampleTables.h"
#include "tests/client/RunningClient.h"
#include "tests/net/CannedServer.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

class HoldersFixture : public RunningClient {
protected:
    /// Nine in the morning of a Wednesday, on the game's calendar.
    static constexpr std::int64_t Now = 1700006400;
    static constexpr std::int64_t Day = TimeManager::DaySecond;
    using Commands = std::vector<std::string>;

    /// The player has room for one more item, and for no medal. A bare popup stands in for the downloaded view of that
    /// name.
    explicit HoldersFixture(const std::string& viewName = "", std::string_view parts = "ViewControllerInModal {}") {
        if (!viewName.empty()) AddView(viewName, "object Bare { " + std::string(parts) + " }");
        // This box is downloaded, for the cell in which it shows an item.
        AddView("MessageBoxWithIcon",
                *engine::Files::Read("sample/content/Assets/Resources/UI/MessageBoxWithIcon.prefab"));
        m_folder.Write("joined/UI/Cells/RewardCell.prefab", "object RewardCell { CanvasRect {} }");
        UseSampleTables(m_folder.Path() + "/tables", {m_folder.Path() + "/joined", "sample/content/Resources"});
        UI::Manager::Instance();
        TimeManager::CreateInstance();
        TFMng::Instance().Initialization();
        m_engine.RunFrame();
        m_server.Deliver("PreLogin", R"({"userNo": 7, "userTag": "tag"})");
        m_server.Deliver("Login", R"({
            "now": 1700006400, "midnight": 1700060400, "initWeek": 1700406000, "initMonth": 1701356400, "day": 3,
            "accountInfo": {"userNo": 7, "level": 1, "gold": 1000, "cash": 30, "cashPay": 5, "energy": 4,
                "energyMaxCount": 10, "pvpBattery": 5, "pvpMaxBattery": 5, "maxMedalCnt": 1, "maxInvenCnt": 1},
            "medals": [{"medalNo": 1, "fennikID": 1001, "rank": 2, "lv": 1}], "quest": {"qInfo": []},
            "sp": {"spNo": 1, "spGrp": 1}, "spInfo": {"nowSpNo": 1, "spNo": 1, "lastGrd": 101}})");
    }
    ~HoldersFixture() override { MessageBox::Clear(); }

    static void SetClock(std::int64_t time) { TimeManager::Instance()->SetLastServerNow(time); }

    /// Presses that button of the box that comes up. Tells its title and message as "TITLE/MESSAGE", or "-" for no box.
    std::string Answer(bool (MessageBox::*button)() = &MessageBox::CloseByPositiveButton) {
        Pass(1.0);
        const engine::Ref<MessageBox> box = MessageBox::openedView();
        if (!box) return "-";
        const std::string texts = box->title() + "/" + box->message();
        EXPECT_TRUE((box.Get()->*button)()) << texts;
        return texts;
    }
    std::string Decline() { return Answer(&MessageBox::CloseByNegativeButton); }

    /// One number of each record.
    using Numbers = std::vector<std::int64_t>;
    static Numbers Each(const auto& records, auto member) {
        Numbers numbers;
        for (const auto& record : records)
            numbers.push_back(std::invoke(member, record));
        return numbers;
    }

    CannedServer m_server;

private:
    void AddView(const std::string& name, const std::string& prefab) {
        constexpr std::string_view ListStart = "m_Views = [";
        std::string table = *engine::Files::Read(m_folder.Path() + "/joined/Table/ViewTable.asset");
        table.insert(table.find(ListStart) + ListStart.size(),
                     "\n{ m_ItemName = \"" + name + "\", m_ResourcePath = \"" + name + "\", m_IsBuiltIn = true }\n");
        m_folder.Write("joined/Table/ViewTable.asset", table);
        m_folder.Write("joined/" + name + ".prefab", prefab);
    }
};

} // namespace game
