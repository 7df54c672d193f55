// What the journey "growth" can't reach: replies that the stand-in server never sends, and things that change under a
// choice.

#include "screens/medal/upgrade/LevelUpInfoPanelUI.h"
#include "tests/screens/medal/UpgradeFixture.h"

namespace game {
namespace {

class Upgrading : public UpgradeFixture {
protected:
    static constexpr std::int32_t StarSeedOfRankE = 30101;
};

TEST_F(Upgrading, ALinkWithoutAKindOpensTheRankPanel) {
    for (const char* type : {"5", "-1", "level", ""}) {
        UpgradeUI::upgradeType = UpgradeType::Soul;
        const engine::Ref<UpgradeUI> screen = OpenScreen(type);
        EXPECT_TRUE(UpgradeUI::IsRankUp() && screen->GetCurrentOpenPanel()) << type;
        screen->Close(Tween::No);
    }
}

TEST_F(Upgrading, SeedsAreSentUnderTheirOwnStackOnceAndLeavingFreesThem) {
    GiveMedal(10, Capling, 10);
    const engine::Ref<QZItem> first = GiveItem(20, StarSeedOfRankE, 1);
    const engine::Ref<QZItem> second = GiveItem(21, StarSeedOfRankE, 2);
    UpgradeUI::OpenMine(UpgradeType::RankUp, Own(10), {}, Own(21));
    Play("wait for Places/Material2\nexpect no Places/Material3");
    EXPECT_EQ(first->data()->selectCount, 0);
    EXPECT_EQ(second->data()->selectCount, 2);

    Play("touch MedalsTab\ntouch UpgradeMedalCell=$CHAR_FERNLING\n"
         "touch UpgradeUI/Go\ntouch BuyPopupWithStatChange/Positive");
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"RankUpFennik"});
    EXPECT_EQ(m_server.LastBody(), R"({"medalNo":10,"delMedals":"6","items":"21-2"})");

    m_server.Refuse("E0000002");
    Play("touch MessageBox/Positive\ntouch UpgradeUI/Back\nwait gone UpgradeUI");
    EXPECT_EQ(second->data()->selectCount, 0);
}

TEST_F(Upgrading, AMaterialThatIsLockedMeanwhileIsDropped) {
    OpenScreen("3");
    Play("touch UpgradeMedalCell=$CHAR_EMBERCUB\ntouch UpgradeMedalCell=$CHAR_CAPLING\n"
         "touch UpgradeMedalCell=$CHAR_FERNLING");
    m_server.Deliver("LockFennik", R"({"medal": {"medalNo": 5, "fennikID": 1005, "lockYN": 1}})");
    Play("expect MessageAlarmUI $INVEN_MSG_CHAR_EXCEPT\nexpect no Places/Food1\nwait for Places/Food2");
}

TEST_F(Upgrading, ThePreviewDoesNotWaitForTheGaugeAndALimitedMedalHasItsOwnQuestion) {
    QZMedal::Search(Own(3))->data()->limitedType = TableEnum::limitedType::Theme;
    const engine::Ref<UpgradeUI> screen = OpenScreen("3");
    Steps(30);
    screen->PreSelectMedal(Own(1));
    screen->PreSelectMedal(Own(3));
    dynamic_cast<LevelUpInfoPanelUI&>(*screen->GetCurrentOpenPanel()).ShowBuyPopup();
    Play("expect BuyPopupWithStatChange/Level/After 6\ntouch BuyPopupWithStatChange/Negative\n"
         "touch UpgradeUI/Go\nexpect MessageBox $LEVELUP_WARNING_THEME_POP");
}

TEST_F(Upgrading, ASoulThatWasMadeIsPresented) {
    OpenScreen("2");
    Steps(30);
    m_server.Deliver("CreateSoul", R"({"medalNo": 6, "item": {"isn": 30, "itemID": 10002, "qty": 1}})");
    Play("wait for Card/Flash\nexpect no PopupSoulDetail\nexpect PopupSoulDetail/Title $ITEM_SOUL_TIDE\n"
         "touch PopupSoulDetail/Positive\nwait gone PopupSoulDetail\nexpect no UpgradeUI/Shield");
}

} // namespace
} // namespace game
