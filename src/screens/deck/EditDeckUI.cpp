#include "screens/deck/EditDeckUI.h"

#include "battle/pvp/AsyncPvPTF.h"
#include "battle/pvp/RelayControlTF.h"
#include "net/http/HttpPackets.h"
#include "state/Holder.h"
#include "state/LobbyTF.h"
#include "state/inventory/DeckTF.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

CLASS_TABLE(EditDeckUI)
CLASS_TABLE(OnUpdateMyEditDeck, FIELD(m_OnUpdateMyEditDeck), METHOD(OnUpdate),
            PROTOCOL_METHOD("ReviveAndHealByItem", UIEvent))
CLASS_TABLE(GetDeckInfo)
CLASS_TABLE(LobbyEditDeckMethod)

namespace {

/// Opens the editor for one deck. The screen keeps the operation, which answers its apply button.
class OpenEditDeckUIAsyncOperation : public engine::AsyncOperation,
                                     public std::enable_shared_from_this<OpenEditDeckUIAsyncOperation> {
public:
    template <std::derived_from<OpenEditDeckUIAsyncOperation> Operation>
    static std::shared_ptr<Operation> Start() {
        const auto operation = std::make_shared<Operation>();
        operation->m_opening = engine::AsyncStepExecutor::Start(Open(operation));
        return operation;
    }

    bool keepWaiting() override { return m_opening.IsRunning(); }

protected:
    virtual std::shared_ptr<DeckHelper> deckHelper() const = 0;
    virtual bool transparent() const = 0;
    virtual const char* title() const = 0;
    virtual const char* messageOfSuccess() const = 0;
    virtual const char* messageOfNotEnough() const = 0;
    /// Sends the deck to the server.
    virtual void OnClickApply() = 0;

    /// What the request calls with its result.
    std::function<void(bool)> Answer() {
        return [self = shared_from_this()](bool result) { self->OnChangeDeck(result); };
    }

private:
    static engine::Routine Open(std::shared_ptr<OpenEditDeckUIAsyncOperation> self) {
        const engine::Ref<EditDeckUI> screen = co_await CreateUIViewAsyncOperation<EditDeckUI>::Start();
        if (!screen) co_return;
        screen->SetData(std::make_shared<EditDeckUI::ViewData>(
            self->title(), self->transparent(), self->deckHelper(), [self] { self->OnClickApply(); },
            [self] { self->ShowNotEnough(); }, [self] { self->ApplyAndNotice(); }));
        screen->Open();
    }

    void OnChangeDeck(bool result) {
        if (result)
            ApplyAndNotice();
        else // The client has stored the deck already: without this the next press would find nothing to send.
            deckHelper()->isForceModify = true;
    }
    void ShowNotEnough() const { MessageAlarmUI::Refuse(messageOfNotEnough()); }
    void ApplyAndNotice() const {
        deckHelper()->Apply();
        MessageAlarmUI::ShowAlarm(messageOfSuccess());
    }

    engine::RoutineHandle m_opening;
};

class OpenEditLobbyDeckUIAsyncOperation : public OpenEditDeckUIAsyncOperation {
    std::shared_ptr<DeckHelper> deckHelper() const override { return m_DeckHelper; }
    bool transparent() const override { return true; }
    const char* title() const override { return "LOBBY_ARRAY_TITLE"; }
    const char* messageOfSuccess() const override { return "LOBBY_COMPLETE_POP"; }
    const char* messageOfNotEnough() const override { return "LOBBY_ARRAY_NOTICE"; }
    void OnClickApply() override { Holder<LobbyTF>().RequestChangeLobbyDeck(Answer()); }

    std::shared_ptr<DeckHelper> m_DeckHelper = Holder<LobbyTF>().deckHelper();
};

class OpenEditPVPDeckUIAsyncOperation : public OpenEditDeckUIAsyncOperation {
    bool transparent() const override { return false; }
    const char* messageOfSuccess() const override { return "PVP_CHAR_SUCCESS"; }
    const char* messageOfNotEnough() const override { return "ALERT_EMPTY_SLOT_GO"; }
};

class OpenEditDefensePVPDeckUIAsyncOperation : public OpenEditPVPDeckUIAsyncOperation {
    std::shared_ptr<DeckHelper> deckHelper() const override { return m_DeckHelper; }
    const char* title() const override { return "PVP_TITLE"; }
    void OnClickApply() override { Holder<AsyncPvPTF>().RequestNonSyncPVPChangeDefenceDeck(Answer()); }

    std::shared_ptr<DeckHelper> m_DeckHelper = Holder<DeckTF>().GetDefenceDeckHelper();
};

class OpenEditSyncPVPDeckUIAsyncOperation : public OpenEditPVPDeckUIAsyncOperation {
    std::shared_ptr<DeckHelper> deckHelper() const override { return m_DeckHelper; }
    const char* title() const override { return "R_PVP_TITLE"; }
    void OnClickApply() override { Holder<RelayControlTF>().RequestChangeSyncPVPDeck(Answer()); }

    std::shared_ptr<DeckHelper> m_DeckHelper = Holder<DeckTF>().GetSyncPVPDeckHelper();
};

} // namespace

EditDeckUIViewData::EditDeckUIViewData(std::string title, bool transparent, std::shared_ptr<DeckHelper> deckHelper,
                                       Action onClickApply, Action onNotEnough, Action onNotModify)
    : m_Title(std::move(title)),
      m_Transparent(transparent),
      m_DeckHelper(std::move(deckHelper)),
      m_OnClickApply(std::move(onClickApply)),
      m_OnNotEnough(std::move(onNotEnough)),
      m_OnNotModify(std::move(onNotModify)),
      m_has(true) {}

engine::Routine EditDeckUI::OpenLobbyDeck() {
    co_await OpenEditDeckUIAsyncOperation::Start<OpenEditLobbyDeckUIAsyncOperation>();
}

engine::Routine EditDeckUI::OpenDefensePVPDeck() {
    co_await OpenEditDeckUIAsyncOperation::Start<OpenEditDefensePVPDeckUIAsyncOperation>();
}

engine::Routine EditDeckUI::OpenSyncPVPDeck() {
    co_await OpenEditDeckUIAsyncOperation::Start<OpenEditSyncPVPDeckUIAsyncOperation>();
}

void LobbyEditDeckMethod::OnCreate() {
    helper = Holder<LobbyTF>().deckHelper();
}

} // namespace game
