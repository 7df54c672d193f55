/// The accounts of one player id as a list, with a cell for each slot.
#pragma once

#include "records/server/UserRecords.h"
#include "sdk/core/ChannelConnectOption.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace engine {
class Button;
class Image;
} // namespace engine

namespace game {

class LocalizeText;
class UserAvatarThumbnailPrefabParts;

/// The cell of one slot. Parts that its template lacks are passed over.
class ConnectToChannelAccountItem : public engine::Component {
    ENGINE_CLASS(ConnectToChannelAccountItem, engine::Component)

public:
    using Event = engine::BoundEvent<engine::Ref<ConnectToChannelAccountItem>>;

    // No listener is added twice.
    void AddOnClickItemListener(const engine::Callback<>& action);
    void AddOnClickDeleteListener(const engine::Callback<>& action);
    void RemoveOnClickItemListener(const engine::Callback<>& action);
    void RemoveOnClickDeleteListener(const engine::Callback<>& action);

    /// `showStart` says that a new account can begin here.
    void SetEmpty(bool showStart);
    void SetHas(bool hasItem);
    void SetPossibleToDelete(bool possible);
    /// An account that has no name yet looks like an empty slot.
    void Set(const UserSlot& userSlot);

private:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Button> deleteButton;
    engine::Ref<engine::Image> empty;
    engine::Ref<engine::Image> has;
    engine::Ref<engine::GameObject> m_delete;
    engine::Ref<engine::GameObject> start;
    engine::Ref<UserAvatarThumbnailPrefabParts> thumbnailPrefab;
    engine::Ref<LocalizeText> levelText;
    engine::Ref<LocalizeText> nicknameText;
    engine::Ref<LocalizeText> lastLoginDateTimeText;
};

/// Holds one cell, and tells of its clicks.
class ConnectToChannelAccountItemPrefabParts : public PrefabPartsWithType<ConnectToChannelAccountItem> {
    ENGINE_CLASS(ConnectToChannelAccountItemPrefabParts, PrefabPartsWithType<ConnectToChannelAccountItem>)

public:
    using Event = ConnectToChannelAccountItem::Event;

    void AddOnClickItemListener(const Event::Listener& action);
    void AddOnClickDeleteListener(const Event::Listener& action);
    void RemoveOnClickItemListener(const Event::Listener& action) { onClickItem.Remove(action); }
    void RemoveOnClickDeleteListener(const Event::Listener& action) { onClickDelete.Remove(action); }

protected:
    bool OnCreateParts() override;
    bool OnDestroyParts() override;

private:
    void OnClickItem() { onClickItem.Call(PartsComponent()); }
    void OnClickDelete() { onClickDelete.Call(PartsComponent()); }

    Event onClickItem;
    Event onClickDelete;
};

/// The holders below it stand for the slots 0, 1, 2... in their order.
class ConnectToChannelAccountItems : public engine::Component {
    ENGINE_CLASS(ConnectToChannelAccountItems, engine::Component)

public:
    struct ViewItem {
        ViewItem(RecordList<UserSlot> slots, ZanthorS::ChannelConnectOption option);
        /// For the present player, with an option that changes nothing.
        explicit ViewItem(RecordList<UserSlot> slots);

        RecordList<UserSlot> userSlots;
        ZanthorS::ChannelConnectOption channelConnectOption;
        bool isValidChannelConnectOption = false;
    };

    /// Empties all cells first. False without an item.
    bool Set(const ViewItem* viewItem, bool showStart);
    /// False for an absent list.
    bool SetUserSlots(const RecordList<UserSlot>& userSlots);

    /// In edit mode the cells show their buttons for deleting.
    bool editMode() const { return m_editMode; }
    void SetEditMode(bool editMode);
    void ToggleEditMode() { SetEditMode(!m_editMode); }

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    using Event = ConnectToChannelAccountItem::Event;

    void OnClickItem(engine::Ref<ConnectToChannelAccountItem> item) { onClickItem.Call(item); }
    void OnClickDelete(engine::Ref<ConnectToChannelAccountItem> item) { onClickDelete.Call(item); }

    Event onClickItem;
    Event onClickDelete;

    std::vector<engine::Ref<ConnectToChannelAccountItemPrefabParts>> m_accountItemParts;
    bool m_editMode = false;
};

} // namespace game
