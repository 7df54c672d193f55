/// Where the player feeds a medal with items, and sees beforehand which level they reach.
#pragma once

#include "net/http/ListeningComponent.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/common/LevelAndProgressUpdate.h"
#include "ui/parts/families/CharacterParts.h"

namespace game {

class InteractableOrNotButton;
class InventoryAddExpItemData;
class InventoryAddExpItems;
class MyItemSimplePrefabParts;
struct ExpUpFennikByItemResponse;

class InventoryAddExpPopup : public Listening<ViewControllerInMain> {
    ENGINE_CLASS(InventoryAddExpPopup, Listening<ViewControllerInMain>)

public:
    // The caller starts the routines.
    static engine::Routine OpenMine(unique::id medal, Action onRefresh = {});
    /// Opens it with some of one item counted in.
    static engine::Routine OpenMine(unique::id medal, unique::id item, std::int32_t count, Action onRefresh);

    /// The fewest items that give that much experience; no number of items that give none does.
    static std::int64_t CountToFill(std::int64_t room, std::int64_t expPerEach);

    bool CanComeBack() const override { return false; }

    /// False, and nothing changed, for a medal that isn't there. The count is cut to what the medal can take.
    bool SetData(const unique::id& medal, unique::id item, std::int32_t count, Action onRefresh);
    void SetTitle(const engine::Ref<QZMedal>& medal);
    void SetMedalData(const engine::Ref<QZMedal>& medal);
    void UpdateCurrentInfo();

    /// The medal's character.
    std::int32_t medalID() const;
    bool IsPossibleAdd(std::int32_t privateCharID) const;
    /// What the medal can take beyond the chosen items; below 0 when they give too much.
    std::int64_t GetAvailableExp() const;

    void ResetAmount(std::shared_ptr<InventoryAddExpItemData> keep);
    void OnClickRequestLevelUp();

private:
    std::int64_t ChosenExp() const;
    void InitializeProgress();
    void OnRecvRequestLevelUp(const ExpUpFennikByItemResponse& response);
    void ShowLevelUpResult();

    engine::Ref<InventoryAddExpItems> items;
    engine::Ref<Parts::Characters::CharacterName> setNameComp;
    engine::Ref<InteractableOrNotButton> useButton;
    engine::Ref<Parts::LevelAndProgressUpdate> progressUpdateComp;
    engine::Ref<MyItemSimplePrefabParts> medalParts;
    engine::BoundEvent<> onCompleteLevelUp;

    Action m_onRefresh;
    engine::Ref<QZMedal> m_medal;
    std::int32_t m_curLevel = 0; // when the request was sent
    std::int32_t m_expectExp = 0;
    std::int32_t m_maximumExp = 0; // with which it reaches its maximum level
};

/// Tells a screen that a medal was fed, whoever opened the popup.
class OnAddExp : public ListeningComponent {
    ENGINE_CLASS(OnAddExp, ListeningComponent)

private:
    void OnRecvRequestLevelUp(const ExpUpFennikByItemResponse& response);

    engine::BoundEvent<> onRefresh;
};

class OpenAddExp : public DoSomethingByMyMedal {
    ENGINE_CLASS(OpenAddExp, DoSomethingByMyMedal)

public:
    using Base::Do;
    void Do(RecordRef medal) override;
    void Do(std::shared_ptr<MyMedalData> medal, std::shared_ptr<MyItemData> item, int count);
};

} // namespace game
