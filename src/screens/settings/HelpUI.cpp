/*
 * Builds the list of help topics from the string table and writes a chosen topic out in a panel.
 * Cells and panel work on the same kind of item, whose title travels as a key and whose body
 * travels as finished text. The panel stores that text first and then shows itself, since its
 * appearance is what starts the writing.
 */
#include "screens/settings/HelpUI.h"

#include "camera/dialogs/DialogTextPrefabParts.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"

namespace game {

CLASS_TABLE(HelpItems, LIST_EVENTS)
CLASS_TABLE(HelpItem, NEEDED_FIELD(itemText))
CLASS_TABLE(HelpDescription, NEEDED_FIELD(titleText), NEEDED_FIELD(dialogPrefabParts), METHOD(SetData),
            METHOD(OnClickHide))
CLASS_TABLE(HelpUI, NEEDED_FIELD(helpDescription))

void HelpItems::OnCreate() {
    GridList::OnCreate();
    SetHelpItems();
}

void HelpItems::SetHelpItems() {
    const StringMng& texts = StringMng::Instance();
    ItemList itemData;
    // The bound itself is left out, so numbers run from 1 to 98. With titles for 1, 2 and 4, only
    // 1 and 2 are listed.
    for (int number = 1; number < MAX_ITEM_COUNT; ++number) {
        auto topic = std::make_shared<ViewItem>();
        topic->titleStrKey = engine::Format(TITLE_KEY, number);
        if (!texts.HasString(topic->titleStrKey)) break;
        topic->descStrKey = texts.GetString(engine::Format(DESC_KEY, number));
        itemData.push_back(std::move(topic));
    }
    SetItems(std::move(itemData), ShowItems::Now, Tween::Yes);
}

bool HelpItem::Set() {
    const std::shared_ptr<HelpViewItem> topic = Data();
    if (topic) itemText->SetTextByTableID(topic->titleStrKey);
    return topic != nullptr;
}

void HelpDescription::SetData(int index, std::shared_ptr<HelpViewItem> viewData) {
    titleText->SetTextByTableID(viewData->titleStrKey);
    m_strKey = viewData->descStrKey;
    Show();
}

void HelpDescription::OnViewWillAppear(bool first) {
    View::OnViewWillAppear(first);
    // Nothing to write until a topic has been set.
    if (m_strKey.empty()) return;
    const StringMng& texts = StringMng::Instance();
    m_writing.Stop(); // the topic before may not be written out yet
    // Accepts a key as well as a text: what the table doesn't know as a key is written as it
    // stands, which is the usual way for topics from HelpItems.
    m_writing = engine::AsyncStepExecutor::Start(
        dialogPrefabParts->SetMessageTextSequential(texts.HasString(m_strKey) ? texts.GetString(m_strKey) : m_strKey));
}

void HelpDescription::OnDestroy() {
    m_writing.Stop();
    View::OnDestroy();
}

void HelpUI::OnBackPressed(bool pressed) {
    // While blocked, the press is swallowed and neither the panel nor the screen closes.
    if (blockBackPressed()) return;
    if (helpDescription->IsActiveAndEnabled()) return helpDescription->Hide();
    ViewControllerInMain::OnBackPressed(pressed);
}

} // namespace game
