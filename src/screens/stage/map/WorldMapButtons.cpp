#include "screens/stage/map/WorldMapButtons.h"

#include "engine/base/NumberParse.h"
#include "engine/canvas/widgets/Button.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(WorldMapButton, FIELD(worldNameText))
CLASS_TABLE(WorldMapButtons, NEEDED_FIELD(root))
CLASS_TABLE(SetWorld, METHOD(SetWorldID))

std::int32_t WorldMapButton::ViewData::ParseStringID(std::string_view name) {
    if (name.starts_with(PREFIX)) name.remove_prefix(PREFIX.size());
    if (name.starts_with(':')) name.remove_prefix(1);
    return engine::ParseInt32(name).value_or(0);
}

void WorldMapButton::SetData(const ViewData& data) {
    Owner().SetName(data.GetStringID());
    SetWorldName(data.worldName);
}

void WorldMapButton::SetWorldName(const std::string& key) {
    Parts::SetTextKey(worldNameText, key);
}

void WorldMapButtons::OnViewCreate() {
    constexpr int PooledButtons = 10;
    Base::OnViewCreate();
    ViewPool::Instance()->Add(WORLD_MAP_BUTTON_NAME, PooledButtons);

    for (const THWorldTable* row : GTableMng::Instance().FindItems<THWorldTable>([](const auto&) { return true; })) {
        WorldMapButton::ViewData& item = items.emplace_back();
        item.key = row->key;
        item.worldName = row->name;
        item.step = row->step;
    }
    for (const WorldMapButton::ViewData& item : items) {
        const engine::Ref<View> view = ViewPool::Instance()->Get(WORLD_MAP_BUTTON_NAME);
        const engine::Ref<WorldMapButton> button = view ? view->GetComponent<WorldMapButton>() : nullptr;
        if (!button) return;
        button->SetData(item);
        button->SetParent(root);
        button->Show();
    }
}

void WorldMapButtons::OnViewDestroy() {
    if (ViewPool::IsCreated()) ViewPool::Instance()->Remove(WORLD_MAP_BUTTON_NAME);
    Base::OnViewDestroy();
}

void SetWorld::OnCreate() {
    buttons = Owner().GetComponentsInChildren<engine::Button>(engine::Search::WithInactive);
    for (const engine::Ref<engine::Button>& button : buttons)
        button->Clicked().Add<&Self::OnClick>(this);
}

void SetWorld::OnDestroy() {
    for (const engine::Ref<engine::Button>& button : buttons)
        if (button) button->Clicked().Remove<&Self::OnClick>(this);
}

void SetWorld::SetWorldID() {
    Holder<StageTF>().SetWorldGroup(WorldMapButton::ViewData::ParseStringID(Owner().Name()));
}

} // namespace game
