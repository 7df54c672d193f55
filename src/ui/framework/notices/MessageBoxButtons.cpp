#include "ui/framework/notices/MessageBoxButtons.h"

#include "core/scene/SceneObjects.h"
#include "tables/localize/LocalizeText.h"

namespace game {

CLASS_TABLE(MessageBoxButtons, FIELD(extraButton), FIELD(negativeButton), FIELD(positiveButton), FIELD(extraButtonText),
            FIELD(negativeButtonText), FIELD(positiveButtonText), FIELD(onClose), METHOD(OnClickPositiveButton),
            METHOD(OnClickNegativeButton), METHOD(OnClickExtraButton))

namespace {

void ShowButton(const engine::Ref<engine::GameObject>& button, const engine::Ref<LocalizeText>& label,
                const std::string& text) {
    SundriesFunc::SetActive(button, true);
    if (label && !text.empty()) label->SetText(text);
}

} // namespace

void MessageBoxButtons::OnCreate() {
    ComponentEx::OnCreate();
    for (const auto& button : {extraButton, negativeButton, positiveButton})
        SundriesFunc::SetActive(button, false);
}

void MessageBoxButtons::SetPositiveButton(const std::string& text, Action callback) {
    m_positive = {true, std::move(callback)};
    ShowButton(positiveButton, positiveButtonText, text);
}

void MessageBoxButtons::SetNegativeButton(const std::string& text, Action callback) {
    m_negative = {true, std::move(callback)};
    ShowButton(negativeButton, negativeButtonText, text);
}

void MessageBoxButtons::SetExtraButton(const std::string& text, Action callback) {
    m_extra = {true, std::move(callback)};
    ShowButton(extraButton, extraButtonText, text);
}

void MessageBoxButtons::Click(const Answer& answer) {
    if (!answer.isShown) return;
    answer.callback();
    onClose.Call();
}

} // namespace game
