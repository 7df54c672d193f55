/// The editor of one of the player's decks.
#pragma once

#include "ui/framework/widgets/PrefabParts.h"

namespace game {

class DeckHelper;

// TODO: show the deck's slots and edit them.
class EditDeckMine : public View {
    ENGINE_CLASS(EditDeckMine, View)

public:
    /// Null while there is no deck to edit.
    const std::shared_ptr<game::DeckHelper>& DeckHelper() const { return m_deckHelper; }
    void SetDeckHelper(std::shared_ptr<game::DeckHelper> deck) { m_deckHelper = std::move(deck); }

private:
    std::shared_ptr<game::DeckHelper> m_deckHelper;
};

class EditDeckMinePrefabParts : public PrefabPartsWithType<EditDeckMine> {
    ENGINE_CLASS(EditDeckMinePrefabParts, PrefabPartsWithType<EditDeckMine>)

public:
    std::shared_ptr<game::DeckHelper> DeckHelper() {
        const engine::Ref<EditDeckMine> editor = PartsComponent();
        return editor ? editor->DeckHelper() : nullptr;
    }
};

} // namespace game
