/*
 * Heals medals through the healing popup and checks its choice of item, its preview and its
 * requests. Each test gives the player items, opens the popup with OpenFor at a chosen health,
 * touches Use and answers as the server. The health shown in the end must be the server's and not
 * the preview's.
 */
#include "screens/stage/train/MyMedalHealPopup.h"
#include "tests/screens/medal/UpgradeFixture.h"

namespace game {
namespace {

class Healing : public UpgradeFixture {
protected:
    /// Each gives 50 percent.
    static constexpr std::int32_t Feather = 30601;
    static constexpr std::int32_t Salve = 30701;

    void OpenFor(std::int32_t percent) {
        // The health is set both on the data handed to the popup and on the owned medal behind it,
        // so the two agree.
        const auto medal = std::make_shared<MyMedalData>();
        medal->SetUniqueID(Own(1));
        medal->remainHpRatio = medal->MyMedal()->remainHpRatio = percent;
        Run(MyMedalHealPopup::OpenAsync(medal));
    }
};

TEST_F(Healing, AFallenMedalIsRevivedThenHealedToTheFull) {
    GiveItem(20, Feather, 1);
    GiveItem(21, Salve, 3);
    OpenFor(0);
    Play("touch HealItemCell=$ITEM_SALVE\nexpect MessageAlarmUI $MURROW_HEAL_NOUSE_MSG\ntouch Use");
    // The item is written as its own number and the count used: one of item 20.
    EXPECT_EQ(m_server.LastBody(), R"({"medalNo":1,"item":"20-1"})");
    m_server.Reply(R"({"resultHp": "1-50", "item": {"isn": 20, "itemID": 30601, "qty": 0}})");

    Play("wait for HealItemCell=$ITEM_FEATHER/Dim\nwait 2s\ntouch Use");
    EXPECT_EQ(m_server.LastBody(), R"({"medalNo":1,"item":"21-1"})");
    m_server.Reply(R"({"resultHp": "1-100", "item": {"isn": 21, "itemID": 30701, "qty": 2}})");
    Play("expect MessageAlarmUI $MURROW_HEAL_COMPLETE_MSG\nexpect HealItemCell=$ITEM_SALVE/Amount *2\n"
         "wait for HealItemCell=$ITEM_SALVE/Dim\nexpect no After");
}

TEST_F(Healing, TheLastItemLeavesNoPreviewBehind) {
    GiveItem(21, Salve, 1);
    // The preview heads for 90 percent, 40 and 50, but the reply says 80. The label must settle on
    // 80 and the preview must go.
    OpenFor(40);
    Play("touch Use"); // while the preview still grows
    m_server.Reply(R"({"resultHp": "1-80", "item": {"isn": 21, "itemID": 30701, "qty": 0}})");
    const auto medal = std::make_shared<MyMedalData>();
    medal->SetUniqueID(Own(1));
    const std::int32_t full = MyMedalHealPopup::CalcMaxHp(medal);
    Play(
        engine::Format("expect no After\nwait 2s\nexpect Health/Value {0}/{1}", static_cast<float>(full) * 0.8f, full));
}

TEST_F(Healing, AnItemThatIsNotOwnedIsListedButRefused) {
    OpenFor(40);
    Play("touch HealItemCell=$ITEM_SALVE\nexpect MessageAlarmUI $MURROW_HEAL_NOITEM_MSG\nexpect no After");
}

TEST_F(Healing, ThePreviewStopsAtFullHealthAndARefusalClosesThePopup) {
    GiveItem(21, Salve, 1);
    // 95 and 50 would make 145 percent, so the preview has to stop at the full value.
    OpenFor(95);
    const auto medal = std::make_shared<MyMedalData>();
    medal->SetUniqueID(Own(1));
    Play(engine::Format("wait 2s\nexpect Health/Value {0}/{0}\ntouch Use", MyMedalHealPopup::CalcMaxHp(medal)));
    m_server.Refuse("E0000002");
    Play("touch MessageBox/Positive\nwait gone MyMedalHealPopup");
}

} // namespace
} // namespace game
