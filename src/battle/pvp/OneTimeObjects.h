/// The medals and items that are made for one match, and the player's decks that hold them meanwhile.
#pragma once

#include "engine/objects/GameObject.h"
#include "records/UniqueId.h"

#include <span>

namespace game {

class DeckHelper;

class OneTimeObjects {
public:
    /// A QZMedal or a QZItem. A live one of that id stands aside until `Clear`. Absent if the tables don't have it.
    template <class Live, class Info>
    static engine::Ref<Live> MakeCopy(const unique::id& id, const Info& info) {
        if (const engine::Ref<Live> present = Live::Search(id)) present->SetStoreReserve(true);
        return Live::Create(id.usn, info, false);
    }
    /// Puts the object below the keeper, with whom it outlasts the change of scenes.
    void Add(engine::GameObject& object, engine::GameObject& keeper);
    /// Replaces all that the deck holds as it is saved.
    void BorrowDeck(const std::shared_ptr<DeckHelper>& helper, std::span<const unique::id> medals);

    /// Ends the objects, and gives the player's own their ids and their decks back.
    void Clear();

private:
    std::vector<engine::Ref<engine::GameObject>> listOneTimeObject;
    std::map<std::shared_ptr<DeckHelper>, std::vector<unique::id>> m_ownDecks; // as they were before
};

} // namespace game
