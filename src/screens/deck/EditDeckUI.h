/// The editor of the decks that belong to no stage: the lobby's, and the two for PvP. What differs between them comes
/// from the operation that opens it.
#pragma once

#include "screens/deck/AbstractEditDeckUI.h"
#include "ui/parts/lists/OnUpdateItems.h"

namespace game {

class EditDeckUIViewData : public IEditDeckUIViewData {
public:
    EditDeckUIViewData() = default;
    EditDeckUIViewData(std::string title, bool transparent, std::shared_ptr<DeckHelper> deckHelper, Action onClickApply,
                       Action onNotEnough, Action onNotModify);

    std::string viewName() const override { return "EditDeckUI"; }
    bool has() const override { return m_has; }

    std::string title() const override { return m_Title; }
    bool transparent() const override { return m_Transparent; }
    std::shared_ptr<DeckHelper> deckHelper() const override { return m_DeckHelper; }
    Action onClickApply() const override { return m_OnClickApply; }
    Action onNotEnough() const override { return m_OnNotEnough; }
    Action onNotModify() const override { return m_OnNotModify; }

private:
    std::string m_Title;
    bool m_Transparent = false;
    std::shared_ptr<DeckHelper> m_DeckHelper;
    Action m_OnClickApply;
    Action m_OnNotEnough;
    Action m_OnNotModify;
    bool m_has = false;
};

class EditDeckUI : public AbstractEditDeckUI<EditDeckUIViewData> {
    ENGINE_CLASS(EditDeckUI, AbstractEditDeckUI<EditDeckUIViewData>)

public:
    using ViewData = EditDeckUIViewData;

    // Each ends when the screen is open, or can't be made. The caller starts the routine.

    static engine::Routine OpenLobbyDeck();
    static engine::Routine OpenDefensePVPDeck();
    static engine::Routine OpenSyncPVPDeck();
};

/// Refreshes a deck screen after medals were healed.
class OnUpdateMyEditDeck : public OnUpdateItems {
    ENGINE_CLASS(OnUpdateMyEditDeck, OnUpdateItems)

public:
    engine::BoundEvent<>& onUpdateItems() override { return m_OnUpdateMyEditDeck; }
    void OnUpdate(const HttpResponsePacket& response) override { Base::OnUpdate(response); }

private:
    engine::BoundEvent<> m_OnUpdateMyEditDeck;
};

/// Says which deck its object stands for.
class GetDeckInfo : public engine::Component {
    ENGINE_CLASS(GetDeckInfo, engine::Component)

public:
    virtual std::shared_ptr<DeckHelper> Helper() const = 0;
};

class LobbyEditDeckMethod : public GetDeckInfo {
    ENGINE_CLASS(LobbyEditDeckMethod, GetDeckInfo)

public:
    std::shared_ptr<DeckHelper> Helper() const override { return helper; }

protected:
    void OnCreate() override;

private:
    std::shared_ptr<DeckHelper> helper;
};

} // namespace game
