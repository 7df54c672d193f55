/// The dressing room's screen: the player tries parts on the avatar in the stage, buys them, takes them off, and saves
/// one change at a time. What is only tried on is UserInfoTF's `tempUserPartsData`.
#pragma once

#include "net/http/Listening.h"
#include "tables/TableEnum.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class BaseItemData;
class MAPartsBody;
class QZActor;
struct UnlockUserCharPartsResponse;
struct UserPartsData;

/// A screen whose panels the back key closes one by one.
class StackedTabs {
public:
    virtual void PushView(engine::Ref<View> view) = 0;
    /// Pops the top one, whichever that is.
    virtual void PopView(engine::Ref<View> view) = 0;

protected:
    ~StackedTabs() = default;
};

class UserCustomizeUI : public Listening<ViewControllerInMain>, public StackedTabs {
    ENGINE_CLASS(UserCustomizeUI, Listening<ViewControllerInMain>)

public:
    using ChangedParts = engine::BoundEvent<TableEnum::Parts>;
    using Item = std::shared_ptr<BaseItemData>;

    /// Absent until the stage's triggers have named the avatar's group.
    engine::Ref<QZActor> userActor() const { return m_userActor; }
    engine::Ref<MAPartsBody> partsBody() const;
    void SetTargetActorGroupID(std::int32_t groupID);

    /// Tries it on, owned or not.
    void OnClickChangeParts(Item data);
    /// Saves, if exactly one part differs from the saved outfit; a part with a price asks first.
    void OnClickConfirmCustomize();
    /// Saves at once.
    void UndressParts(Item data);
    void UnlockParts(Item data);
    /// Back to the saved outfit.
    void ResetUserCharacter();
    /// Whether the player may wear all that the avatar has on.
    bool CheckAllUnlockedCurParts() const;

    void PushView(engine::Ref<View> view) override { subPanelStack.push_back(view); }
    void PopView(engine::Ref<View> view) override;
    void OnBackPressed(bool pressed) override;
    void MoveToLobbyScene();
    /// For the stage's trigger file.
    void SendTriggerEvent(std::int32_t eventID);

protected:
    void OnViewCreate() override;

private:
    void UpdateModel();
    void RequestChangeCustomize(const UserPartsData& outfit);
    void CompleteChange(TableEnum::Parts partsType);
    void OnRecvChangeUserCharacter(const HttpResponsePacket& response);
    void OnRecvUnlockUserPart(const UnlockUserCharPartsResponse& response);

    ChangedParts onSelectParts;
    ChangedParts onChangeParts;
    ChangedParts onCompleteChangeParts;
    bool isDummyPlay = false; // saves without the server

    engine::Ref<QZActor> m_userActor;
    std::vector<engine::Ref<View>> subPanelStack;
    TableEnum::Parts lastChangedPartsType{};
};

} // namespace game
