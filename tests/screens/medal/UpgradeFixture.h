/// The sample's upgrade screen, for a player with the medals 1 to 6 at level 1 and what a test gives them.
#pragma once

#include "records/server/InventoryRecords.h"
#include "screens/medal/upgrade/UpgradeInfoPanel.h"
#include "screens/medal/upgrade/UpgradeUI.h"
#include "state/inventory/InvenTF.h"
#include "tests/client/PlayerFixture.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {

class UpgradeFixture : public PlayerFixture {
protected:
    static unique::id Own(std::int64_t serial) { return {UserNo, serial}; }
    static engine::Ref<QZMedal> GiveMedal(std::int64_t serial, std::int32_t character, std::int32_t level) {
        MedalInfo info;
        info.medalNo = serial;
        info.fennikID = character;
        info.lv = level;
        info.skills = engine::Format("{0}01.{0}11.{0}21", character);
        const engine::Ref<QZMedal> medal = QZMedal::Create(UserNo, info, false);
        InvenTF::Medals()->Add(medal);
        return medal;
    }
    static engine::Ref<QZItem> GiveItem(std::int64_t serial, std::int32_t itemID, std::int32_t quantity) {
        const auto item = QZItem::Create(UserNo, {.isn = serial, .itemID = itemID, .qty = quantity, .opt = {}}, false);
        InvenTF::Items()->Add(item);
        return item;
    }

    /// Opens it as a deep link with that "type" does. It has had no frame yet.
    static engine::Ref<UpgradeUI> OpenScreen(const std::string& type) {
        const engine::Ref<UpgradeUI> screen = CreateUIView<UpgradeUI>();
        screen->SetParameters({{"type", type}});
        screen->Open(Tween::No);
        return screen;
    }
};

} // namespace game
