/// The sign-in channels of this platform, each with its button. The settings and the title show the list.
#pragma once

#include "core/CustomEventManager.h"
#include "ui/framework/views/ViewController.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace game {

class ConnectToChannelItem;

class ConnectToChannelList : public BindFiendsByViewTableEditor, public IEventListener {
    ENGINE_CLASS(ConnectToChannelList, BindFiendsByViewTableEditor)

public:
    void Refresh();

    // For the items' events.
    engine::Routine OnClickConnectToChannel(engine::Ref<ConnectToChannelItem> item);
    engine::Routine OnClickDisconnectFromChannel(engine::Ref<ConnectToChannelItem> item);

    engine::BoundEvent<> onRefresh;

protected:
    void OnCreate() override;
    void OnFirstFrame() override { Refresh(); }
    void OnDestroy() override;

private:
    void SetConnected();
    void RefreshChannelDisconnect() { Refresh(); }

    engine::Ref<ConnectToChannelItem> m_FacebookButton;
    engine::Ref<ConnectToChannelItem> m_TwitterButton;
    engine::Ref<ConnectToChannelItem> m_GoogleButton;
    engine::Ref<ConnectToChannelItem> m_GameCenterButton;
    engine::Ref<ConnectToChannelItem> m_SignInWithAppleButton; // never shown
};

class ConnectToChannelListPrefabParts : public PrefabPartsWithType<ConnectToChannelList> {
    ENGINE_CLASS(ConnectToChannelListPrefabParts, PrefabPartsWithType<ConnectToChannelList>)

protected:
    bool OnCreateParts() override;
    bool OnDestroyParts() override;

private:
    void OnRefresh() { m_OnRefresh.Call(); }

    engine::BoundEvent<> m_OnRefresh;
};

/// The list by itself, over the title.
class ConnectToChannelPopup : public ViewControllerInModal {
    ENGINE_CLASS(ConnectToChannelPopup, ViewControllerInModal)

private:
    engine::Ref<ConnectToChannelListPrefabParts> m_ChannelListPrefabParts;
};

} // namespace game
