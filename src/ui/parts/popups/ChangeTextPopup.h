/// Where the player renames something. A screen puts an OpenChangeTextPopup of its own beside its button, which says
/// what a text must be like and sends it.
#pragma once

#include "ui/framework/BindFiendsByViewTableEditor.h"
#include "ui/framework/views/ViewController.h"

#include <functional>

namespace engine {
class InputField;
} // namespace engine

namespace game {

class InteractableOrNotButton;
class LocalizeText;
struct HttpResponsePacket;

class ChangeTextPopup : public ViewControllerIn {
    ENGINE_CLASS(ChangeTextPopup, ViewControllerIn)

public:
    /// What a change costs, by keys of the game's configuration. A key without a row reads 0.
    struct ItemDataFromGameConfig {
        ENGINE_RECORD(ItemDataFromGameConfig)

        std::int32_t itemType() const;
        /// The kind of wealth.
        std::int32_t itemID() const;
        std::int32_t itemQuantity() const;
        bool IsFree() const { return itemType() == 0 || itemQuantity() == 0; }

        std::string m_KeyOfItemType;
        std::string m_KeyOfItemID;
        std::string m_KeyOfItemQuantity;
    };
    using AskDelegate = Action;
    /// A refusal names the text that says why.
    using CheckDelegate = std::function<bool(std::string& errorCode)>;

    bool CanComeBack() const override { return false; }
    std::string inputText() const;

    /// Without a check of the opener's, no text passes.
    bool Check(std::string& errorCode) const { return onCheckNickname && onCheckNickname(errorCode); }
    bool Check(bool showAlert) const;
    /// Asks for the price, if there is one, and then has the text sent. False for a text that doesn't pass.
    bool CheckAndAsk();
    void OnAskChangeNickname() { onAskChangeNickname(); }

    void OnValueChanged();
    void OnClickChangeName() { CheckAndAsk(); }

    // The opener sets these before it opens.

    ItemDataFromGameConfig requireItemData;
    std::int32_t minCharacterLength = 0;
    std::int32_t maxCharacterLength = 0;
    std::int32_t line = 1;
    std::string keyOfTitle;
    std::string keyOfAskMessageFormat; ///< {0} is the new text.
    std::string initialText;
    AskDelegate onAskChangeNickname;
    CheckDelegate onCheckNickname;

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;

private:
    engine::Ref<LocalizeText> m_TitleText;
    engine::Ref<engine::InputField> m_InputField;
    float m_HeightOfInputFieldPerLine = 80.0f;
    engine::Ref<InteractableOrNotButton> m_AskButton;
};

class OpenChangeTextPopup : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(OpenChangeTextPopup, BindFiendsByViewTableEditor)

public:
    void Open() { StartRoutine(OpenByCoroutine()); }
    engine::Routine OpenByCoroutine();
    void ClosePopup();

    /// The text of the popup that was opened last; empty once that is gone.
    std::string inputText() const { return m_changeNamePopup ? m_changeNamePopup->inputText() : std::string(); }
    std::int32_t minCharacterLength() const;
    std::int32_t maxCharacterLength() const;

protected:
    /// Sends `inputText`.
    virtual void Ask() = 0;
    virtual bool Check(std::string& errorCode) = 0;
    /// For the server's reply. After a failure the popup stays open.
    virtual void OnAsk(const HttpResponsePacket& response);
    /// What the field begins with.
    virtual std::string initialText() const { return {}; }

private:
    std::string m_KeyOfTitleInPopup;
    std::string m_KeyOfAskMessageFormat;
    std::string m_KeyOfSuccessMessage;
    std::string m_KeyOfMinCharacterLength; // of the game's configuration, as the next
    std::string m_KeyOfMaxCharacterLength;
    std::int32_t m_LineCountOfInputField = 1;
    ChangeTextPopup::ItemDataFromGameConfig m_ItemDataFromGameConfig;

    engine::Ref<ChangeTextPopup> m_changeNamePopup;
};

} // namespace game
