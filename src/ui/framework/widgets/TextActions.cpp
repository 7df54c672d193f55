/*
 * Copies a text to the clipboard, and explains the link under the pointer while it is held down. A
 * press stores the link's characters, opens the tooltip and colours the link; the release uses
 * that stored range to undo both.
 */
#include "ui/framework/widgets/TextActions.h"

#include "engine/canvas/Label.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/ToolTip.h"

namespace game {

using engine::Label;
using engine::Ref;

CLASS_TABLE(CopyTextToClipboard, FIELD(m_LocalizeText), FIELD(m_ResponseKey), METHOD(Copy))
CLASS_TABLE(OpenHyperlink)

void CopyTextToClipboard::Copy() {
    // Without a bound text the clipboard gets an empty string.
    Plugins::utility().SetClipboardText(m_LocalizeText ? m_LocalizeText->text() : std::string());
    if (!m_ResponseKey.empty()) MessageAlarmUI::ShowAlarm(m_ResponseKey);
}

void OpenHyperlink::OnPointerDown(const engine::PointerEvent& event) {
    // A press beside the links must leave no range, or its release would close a tooltip and
    // recolour characters for an earlier link.
    m_clicked.reset();
    const Ref<Label> label = GetComponent<Label>();
    const engine::TextLink* const link = label ? label->LinkAtScreen(event.position) : nullptr;
    if (!link) return;
    m_clicked = {link->start, link->end};
    ToolTip::Show(&label->Place(), link->text, StringMng::Get(link->id), engine::Vector2{0.5f, 0.0f});
    label->SetCharacterColors(m_clicked->start, m_clicked->end, {1.0f, 0.0f, 0.0f, 1.0f});
}

void OpenHyperlink::OnPointerUp(const engine::PointerEvent& event) {
    // Taken and cleared in one step, so a second release without a press does nothing.
    const std::optional<Link> clicked = std::exchange(m_clicked, std::nullopt);
    if (!clicked) return;
    ToolTip::CloseToolTip();
    // The characters return to the label's own colour, not to one they may have had singly.
    if (const Ref<Label> label = GetComponent<Label>())
        label->SetCharacterColors(clicked->start, clicked->end, label->GetColor());
}

} // namespace game
