#include "ui/parts/popups/MedalDetailPopup.h"

#include "ui/framework/making/OpenViewController.h"

namespace game {

using engine::Ref;
using engine::Routine;

CLASS_TABLE(MedalDetailPopup, FIELD(statsAndSkills), NEEDED_FIELD(setToAllMyMedal), FIELD(modelPrefabParts),
            FIELD(medalInfoPrefabParts), FIELD(objSelector), FIELD(seasonPassParts),
            METHOD(OnClickSeasonPassReceiveReward), METHOD(OnClickSeasonPassGotoShop))

namespace {

std::shared_ptr<MedalData> NewMedalOf(const std::shared_ptr<CharacterData>& character) {
    const auto medal = std::make_shared<MedalData>();
    medal->Set(character);
    return medal;
}

} // namespace

MedalDetailPopupData::MedalDetailPopupData(std::shared_ptr<MedalData> data, MedalDetailViewType viewType)
    : m_medalData(std::move(data)), m_viewType(viewType), m_has(true) {}

MedalDetailPopupData::MedalDetailPopupData(const std::shared_ptr<UserMedalData>& data, MedalDetailViewType viewType)
    : m_medalData(data), m_viewType(viewType), m_targetuid(data ? data->UniqueID() : unique::id::zero), m_has(true) {}

std::string MedalDetailPopupData::viewName() const {
    return m_targetuid == unique::id::zero ? "" : MedalDetailPopup::NAME;
}

// Opening

Routine MedalDetailPopup::Open(ObjectRef opener, std::shared_ptr<MedalData> data, MedalDetailViewType viewType) {
    return FillAndOpen(opener, [=](MedalDetailPopup& popup) { popup.Set(data, viewType); });
}

Routine MedalDetailPopup::Open(ObjectRef opener, std::shared_ptr<UserMedalData> data, MedalDetailViewType viewType) {
    return FillAndOpen(opener, [=](MedalDetailPopup& popup) { popup.Set(data, viewType); });
}

void MedalDetailPopup::OpenCollectionDetail(ObjectRef opener, const std::shared_ptr<CharacterData>& charData,
                                            CollectionState state) {
    const auto viewType = state == CollectionState::Get ? MedalDetailViewType::Story : MedalDetailViewType::NotGet;
    engine::AsyncStepExecutor::Start(Open(opener, NewMedalOf(charData), viewType));
}

void MedalDetailPopup::OpenSeasonPassDetail(ObjectRef opener, const std::shared_ptr<CharacterData>& charData,
                                            SeasonPassTF::ClearState, Action receivedCallback,
                                            Action gotoShopCallback) {
    engine::AsyncStepExecutor::Start(
        OpenSeasonPassDetail(opener, NewMedalOf(charData), std::move(receivedCallback), std::move(gotoShopCallback)));
}

Routine MedalDetailPopup::OpenSeasonPassDetail(ObjectRef opener, std::shared_ptr<MedalData> data,
                                               Action receivedCallback, Action gotoShopCallback) {
    return FillAndOpen(opener, [=](MedalDetailPopup& popup) {
        popup.Set(data, MedalDetailViewType::Story);
        popup.seasonPassParts.SetActions(receivedCallback, gotoShopCallback);
    });
}

Routine MedalDetailPopup::FillAndOpen(ObjectRef opener, std::function<void(MedalDetailPopup&)> fill) {
    return OpenViewController::OpenViewStatic(opener, NAME, [fill = std::move(fill)](const Ref<ViewController>& view) {
        if (auto* popup = dynamic_cast<MedalDetailPopup*>(view.Get())) fill(*popup);
    });
}

void MedalDetailPopup::Set(std::shared_ptr<MedalData> data, MedalDetailViewType viewType) {
    SetData(std::make_shared<MedalDetailPopupData>(std::move(data), viewType));
}

void MedalDetailPopup::Set(const std::shared_ptr<UserMedalData>& data, MedalDetailViewType viewType) {
    SetData(std::make_shared<MedalDetailPopupData>(data, viewType));
}

// Appearing

/// The view type comes first: name and level go by its settings when they get the record.
void MedalDetailPopup::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    const MedalDetailPopupData shown = GetDefinedData();
    if (!shown.has()) return;
    SetViewType(shown.viewType());
    SetStatsAndSkills(shown.medalData());
    setToAllMyMedal->Set(shown.medalData());
}

void MedalDetailPopup::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    const MedalDetailPopupData shown = GetDefinedData();
    if (!shown.medalData() || !modelPrefabParts) return;
    if (const auto model = modelPrefabParts->PartsComponent()) model->Set(shown.medalData());
    Parts::Show(modelPrefabParts, true);
}

void MedalDetailPopup::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    Parts::Show(modelPrefabParts, false);
}

void MedalDetailPopup::SetViewType(MedalDetailViewType viewType) {
    objSelector.Set(viewType);
    const MedalDetailViewTypeObjSelectorData* entry = objSelector.GetData(viewType);
    if (!entry) return;
    if (modelPrefabParts) {
        modelPrefabParts->SetTextureColor(entry->modelColor);
        modelPrefabParts->SetInteractable(entry->modelInteractable);
    }
    if (const auto info = medalInfoPrefabParts ? medalInfoPrefabParts->PartsComponent() : nullptr) {
        info->isUnknownMedal = entry->isUnknownMedal;
        info->showLevelAndExp = entry->showLevelAndExp;
    }
}

void MedalDetailPopup::SetStatsAndSkills(const std::shared_ptr<MedalData>& data) {
    if (statsAndSkills) statsAndSkills->Set(data);
}

} // namespace game
