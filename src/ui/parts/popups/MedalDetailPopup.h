/// One medal in detail, wherever it comes from. The opener names a view type, and the template says what belongs to it.
#pragma once

#include "state/season/SeasonPassTF.h"
#include "ui/components/misc/ObjectSelectors.h"
#include "ui/framework/making/ViewControllerWithData.h"
#include "ui/parts/families/CharacterModel.h"
#include "ui/parts/families/MedalParts.h"
#include "ui/parts/popups/AddOnViewTypeSeasonPass.h"

namespace game {

class MedalDetailPopupData : public IViewControllerData {
public:
    MedalDetailPopupData() = default;
    MedalDetailPopupData(std::shared_ptr<MedalData> data, MedalDetailViewType viewType);
    MedalDetailPopupData(const std::shared_ptr<UserMedalData>& data, MedalDetailViewType viewType);

    /// Empty without a `targetuid`: only the popup of a user's medal comes back after a scene change.
    std::string viewName() const override;
    bool has() const override { return m_has; }

    const std::shared_ptr<MedalData>& medalData() const { return m_medalData; }
    MedalDetailViewType viewType() const { return m_viewType; }
    const unique::id& targetuid() const { return m_targetuid; }

private:
    std::shared_ptr<MedalData> m_medalData;
    MedalDetailViewType m_viewType{};
    unique::id m_targetuid;
    bool m_has = false;
};

class MedalDetailPopup : public ViewControllerInWithData<MedalDetailPopupData> {
    ENGINE_CLASS(MedalDetailPopup, ViewControllerInWithData<MedalDetailPopupData>)

public:
    static constexpr const char* NAME = "MedalDetailPopup";
    using ObjectRef = engine::Ref<engine::GameObject>;

    // Nothing opens where the view is blocked for the opener. The caller starts the routines.

    using Base::Open;
    static engine::Routine Open(ObjectRef opener, std::shared_ptr<MedalData> data, MedalDetailViewType viewType);
    static engine::Routine Open(ObjectRef opener, std::shared_ptr<UserMedalData> data, MedalDetailViewType viewType);
    /// A medal that the player has never had keeps its name to itself.
    static void OpenCollectionDetail(ObjectRef opener, const std::shared_ptr<CharacterData>& charData,
                                     CollectionState state);
    /// The actions decide on the popup's buttons.
    static void OpenSeasonPassDetail(ObjectRef opener, const std::shared_ptr<CharacterData>& charData,
                                     SeasonPassTF::ClearState state, Action receivedCallback, Action gotoShopCallback);
    static engine::Routine OpenSeasonPassDetail(ObjectRef opener, std::shared_ptr<MedalData> data,
                                                Action receivedCallback, Action gotoShopCallback);

    // What these set is shown when the popup next appears.

    void Set(std::shared_ptr<MedalData> data, MedalDetailViewType viewType);
    void Set(const std::shared_ptr<UserMedalData>& data, MedalDetailViewType viewType);

    void SetViewType(MedalDetailViewType viewType);
    void SetStatsAndSkills(const std::shared_ptr<MedalData>& data);

    void OnClickSeasonPassReceiveReward() { seasonPassParts.RunAndClose(seasonPassParts.OnClickCallback, *this); }
    void OnClickSeasonPassGotoShop() { seasonPassParts.RunAndClose(seasonPassParts.gotoShopCallback, *this); }

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;

private:
    static engine::Routine FillAndOpen(ObjectRef opener, std::function<void(MedalDetailPopup&)> fill);

    engine::Ref<SetToAllMedalComponents> statsAndSkills;
    engine::Ref<SetToAllMyMedalComponents> setToAllMyMedal;
    engine::Ref<Parts::Characters::ModelPrefabParts> modelPrefabParts; // active only while the popup stands still
    engine::Ref<Parts::Medals::MedalInfoPrefabParts> medalInfoPrefabParts;
    MedalDetailViewTypeObjSelector objSelector;
    AddOnViewTypeSeasonPass seasonPassParts;
};

} // namespace game
