#include "ui/parts/popups/ChangeTextPopup.h"

#include "core/util/GameConfig.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/widgets/InputField.h"
#include "engine/fonts/EscapeMarkup.h"
#include "net/http/HttpPackets.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

CLASS_TABLE(ChangeTextPopup::ItemDataFromGameConfig, FIELD(m_KeyOfItemType), FIELD(m_KeyOfItemID),
            FIELD(m_KeyOfItemQuantity))
CLASS_TABLE(ChangeTextPopup, NEEDED_FIELD(m_TitleText), NEEDED_FIELD(m_InputField), FIELD(m_HeightOfInputFieldPerLine),
            NEEDED_FIELD(m_AskButton), METHOD(OnValueChanged), METHOD(OnClickChangeName))
CLASS_TABLE(OpenChangeTextPopup, FIELD(m_KeyOfTitleInPopup), FIELD(m_KeyOfAskMessageFormat),
            FIELD(m_KeyOfSuccessMessage), FIELD(m_KeyOfMinCharacterLength), FIELD(m_KeyOfMaxCharacterLength),
            FIELD(m_LineCountOfInputField), FIELD(m_ItemDataFromGameConfig), METHOD(Open), METHOD(ClosePopup))

// The price

std::int32_t ChangeTextPopup::ItemDataFromGameConfig::itemType() const {
    return SundriesFunc::GetGameConfigInt(m_KeyOfItemType);
}

std::int32_t ChangeTextPopup::ItemDataFromGameConfig::itemID() const {
    return SundriesFunc::GetGameConfigInt(m_KeyOfItemID);
}

std::int32_t ChangeTextPopup::ItemDataFromGameConfig::itemQuantity() const {
    return SundriesFunc::GetGameConfigInt(m_KeyOfItemQuantity);
}

// The popup

void ChangeTextPopup::OnViewWillAppear(bool first) {
    // The field takes a little more than is allowed, so that the player is told of the limit.
    constexpr std::int32_t Leeway = 5;
    Base::OnViewWillAppear(first);
    if (!first) return;
    StartRoutine(StringMng::Instance().LoadBanAndWhiteStringsAsync());
    m_TitleText->SetTextByTableID(keyOfTitle);
    m_InputField->SetCharacterLimit(maxCharacterLength + Leeway);
    m_InputField->SetText(initialText, engine::ChangeEvent::Silent);
    engine::CanvasRect::Of(m_InputField->Owner())
        .SetSize(engine::Axis::Vertical, m_HeightOfInputFieldPerLine * static_cast<float>(line));
    OnValueChanged();
}

void ChangeTextPopup::OnViewWillDisappear(bool last) {
    if (last) StringMng::Instance().UnloadBanAndWhiteStrings();
    Base::OnViewWillDisappear(last);
}

std::string ChangeTextPopup::inputText() const {
    return m_InputField->Text();
}

void ChangeTextPopup::OnValueChanged() {
    m_AskButton->SetInteractable(Check(false));
}

bool ChangeTextPopup::Check(bool showAlert) const {
    std::string errorCode;
    if (Check(errorCode)) return true;
    if (!showAlert || errorCode.empty()) return false;
    if (errorCode == StringMng::ERROR_ENTER_MSG_FAIL_MIN)
        MessageAlarmUI::RefuseByText(StringMng::Instance().GetFormattedString(errorCode, minCharacterLength));
    else if (errorCode == StringMng::ERROR_ENTER_MSG_FAIL_MAX)
        MessageAlarmUI::RefuseByText(StringMng::Instance().GetFormattedString(errorCode, maxCharacterLength));
    else
        MessageAlarmUI::Refuse(errorCode);
    return false;
}

bool ChangeTextPopup::CheckAndAsk() {
    if (!Check(true)) return false;
    if (requireItemData.IsFree())
        OnAskChangeNickname();
    else
        BuyPopup::Show({.priceType = WealthType(requireItemData.itemID()),
                        .price = requireItemData.itemQuantity(),
                        .message = StringMng::Instance().GetFormattedString(keyOfAskMessageFormat,
                                                                            engine::EscapeMarkup(inputText())),
                        .confirmCallback = Action::To<&ChangeTextPopup::OnAskChangeNickname>(this)});
    return true;
}

// The popup's opener

std::int32_t OpenChangeTextPopup::minCharacterLength() const {
    return SundriesFunc::GetGameConfigInt(m_KeyOfMinCharacterLength);
}

std::int32_t OpenChangeTextPopup::maxCharacterLength() const {
    return SundriesFunc::GetGameConfigInt(m_KeyOfMaxCharacterLength);
}

engine::Routine OpenChangeTextPopup::OpenByCoroutine() {
    m_changeNamePopup = co_await CreateUIViewAsyncOperation<ChangeTextPopup>::Start();
    if (!m_changeNamePopup) co_return;
    ChangeTextPopup& popup = *m_changeNamePopup;
    popup.requireItemData = m_ItemDataFromGameConfig;
    popup.keyOfTitle = m_KeyOfTitleInPopup;
    popup.keyOfAskMessageFormat = m_KeyOfAskMessageFormat;
    popup.minCharacterLength = minCharacterLength();
    popup.maxCharacterLength = maxCharacterLength();
    popup.line = m_LineCountOfInputField;
    popup.initialText = initialText();
    popup.onAskChangeNickname = {this, [this] { Ask(); }};
    popup.onCheckNickname = [self = engine::Ref<OpenChangeTextPopup>(this)](std::string& errorCode) {
        return self && self->Check(errorCode);
    };
    popup.Open();
}

void OpenChangeTextPopup::ClosePopup() {
    if (m_changeNamePopup) m_changeNamePopup->Close();
}

void OpenChangeTextPopup::OnAsk(const HttpResponsePacket& response) {
    if (response.IsFail()) return;
    MessageAlarmUI::ShowAlarm(m_KeyOfSuccessMessage);
    ClosePopup();
}

} // namespace game
