#include "screens/gacha/directing/GachaResultMedalItems.h"

#include "battle/actors/QZActor.h"
#include "core/scene/SceneObjects.h"
#include "net/packets/ShopPackets.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/MedalInven.h"
#include "state/inventory/QZMedal.h"
#include "tables/rows/CharacterRows.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

using engine::Ref;

CLASS_TABLE(GachaRewardMedalGroup, NEEDED_FIELD(back), NEEDED_FIELD(medal), NEEDED_FIELD(front))
CLASS_TABLE(GachaMedalItem)
CLASS_TABLE(GachaResultMedalItems, FIELD(medalRoot), FIELD(detail), FIELD(medalBackEffects), FIELD(medalFrontEffects))

void GachaResultMedalItems::OnCreate() {
    Base::OnCreate();
    SetUseToggle(false);
}

void GachaResultMedalItems::OnFirstFrame() {
    Base::OnFirstFrame();
    if (const auto show = GachaDirectingCutScene::currentScene) SetResultData(show->newFennikList());
}

void GachaResultMedalItems::SetResultData(const GachaDirectingCutScene::Medals& medals) {
    items.clear();
    for (const std::shared_ptr<MedalInfo>& drawn : medals) {
        const Ref<QZMedal> owned = InvenTF::Medals()->Search(unique::id::Create(drawn->medalNo));
        if (owned && items.size() < medalRoot.size()) items.emplace_back(std::make_shared<MyMedalData>())->Set(owned);
    }
    StartRoutine(CreateViews());
}

engine::Routine GachaResultMedalItems::CreateViews() {
    const Ref<GachaResultMedalItems> self = this;
    std::vector<engine::RoutineHandle> creations;
    for (int index = 0; index < ItemCount(); ++index)
        creations.push_back(StartRoutine(CreateView(index, ItemAt(index), {this, [this, index] { Decorate(index); }})));
    while (std::ranges::any_of(creations, &engine::RoutineHandle::IsRunning))
        co_await engine::EndOfFrame();
    if (self) co_await ShowViewsWithTween();
}

void GachaResultMedalItems::SetViewBase(int index, const Cell& view, const ComponentItemDataRef& item) {
    view->SetParent(medalRoot[index]->medal);
    Base::SetViewBase(index, view, item);
    if (index == 0 && !SelectedView()) SelectView(view);
}

void GachaResultMedalItems::Decorate(int index) {
    const THCharList* character = QZActor::GetCharListItem(items[index]->MyMedal()->charListTableID());
    const auto ball = GachaDirectingCutScene::SetRank(character ? static_cast<std::int32_t>(character->rank) : 0);
    const auto light = [ball](const Effects& effects, const Ref<engine::GameObject>& place) {
        const auto effect =
            SundriesFunc::Instantiate(SundriesFunc::SafeGet(effects, static_cast<int>(ball)), UsePool::No);
        if (effect) effect->SetParent(place, engine::KeepPlace::Local);
    };
    light(medalBackEffects, medalRoot[index]->back);
    light(medalFrontEffects, medalRoot[index]->front);
}

void GachaResultMedalItems::OnSelectedView(Cell view) {
    const Item data = std::dynamic_pointer_cast<MyMedalData>(view->Data());
    if (IsToggleMode() || !data) return;
    if (detail) {
        detail->Owner().SetActive(true);
        detail->Set(data);
    }
    SetSelected(static_cast<int>(std::ranges::find(Views(), view) - Views().begin()));
}

} // namespace game
