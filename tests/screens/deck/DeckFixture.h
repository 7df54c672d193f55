/// The sample's deck editor, for a player with the medals 1 to 6 and what a test gives them.
#pragma once

#include "screens/deck/EditDeckUI.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "tests/screens/medal/UpgradeFixture.h"

namespace game {

class DeckFixture : public UpgradeFixture {
protected:
    /// Stores the medals 1 to 6 as that deck.
    void UseDeck(std::int32_t deckType) {
        Holder<DeckTF>().SetDeckInfo(deckType, {Own(1), Own(2), Own(3), Own(4), Own(5), Own(6)}, false);
        m_deck = Holder<DeckTF>().GetDeckHelper(deckType);
    }
    /// It has had no frame yet.
    engine::Ref<EditDeckUI> OpenEditor(std::int32_t deckType) {
        UseDeck(deckType);
        const engine::Ref<EditDeckUI> screen = CreateUIView<EditDeckUI>();
        screen->SetData(
            std::make_shared<EditDeckUI::ViewData>("PVP_TITLE", false, m_deck, Action(), Action(), Action()));
        screen->Open(Tween::No);
        return screen;
    }
    /// The serial numbers in the working copy: "1 2 0 4 5 6".
    std::string Slots() const {
        std::string text;
        for (const unique::id& medal : m_deck->tempDeck())
            text += (text.empty() ? "" : " ") + std::to_string(medal.osn);
        return text;
    }

    std::shared_ptr<DeckHelper> m_deck;
};

} // namespace game
