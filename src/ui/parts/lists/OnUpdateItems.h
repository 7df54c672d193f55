/// Has an owned list drawn again after the replies that change medals or items. While its view is hidden it only notes
/// them, as any other change of what the list shows: the list is drawn once, as soon as it can be seen again.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "net/http/Listening.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

class ViewController;

class OnUpdateItems : public Listening<BindFiendsByViewTableEditor> {
    ENGINE_CLASS(OnUpdateItems, Listening<BindFiendsByViewTableEditor>)

public:
    virtual engine::BoundEvent<>& onUpdateItems() = 0;
    virtual void OnUpdate(const HttpResponsePacket& response);

    /// Raises the event if something has changed since it was last raised, unless that must wait.
    void Invoke();
    void SetDirtyAndInvoke();

    bool dirty() const { return m_dirty; }

    bool blockInvoke = false; ///< Once it is lifted, the list catches up by the end of the frame.

protected:
    /// Counts the changes of what the list shows. A listener without a holder hears replies only.
    virtual std::uint32_t HolderChangeCount() const { return 0; }

    void OnCreate() override;
    void OnLateFrame() override;
    void OnDisable() override;

private:
    bool MayInvoke();

    engine::Ref<ViewController> m_ParentViewController;
    bool m_dirty = false;
    bool m_isFollowing = false; // since its view can be seen and nothing blocks it
    std::uint32_t m_drawnChangeCount = 0;
};

/// The listeners differ in the name of their event, in their holder, and in the commands that their class table lists.
#define UPDATE_LISTENER(Type)                                                                                          \
    class Type : public OnUpdateItems {                                                                                \
        ENGINE_CLASS(Type, OnUpdateItems)                                                                              \
    public:                                                                                                            \
        engine::BoundEvent<>& onUpdateItems() override {                                                               \
            return m_##Type;                                                                                           \
        }                                                                                                              \
        void OnUpdate(const HttpResponsePacket& response) override {                                                   \
            Base::OnUpdate(response);                                                                                  \
        }                                                                                                              \
                                                                                                                       \
    protected:                                                                                                         \
        std::uint32_t HolderChangeCount() const override;                                                              \
                                                                                                                       \
    private:                                                                                                           \
        engine::BoundEvent<> m_##Type;                                                                                 \
    };

UPDATE_LISTENER(OnUpdateMyItems)
UPDATE_LISTENER(OnUpdateConsumables)
UPDATE_LISTENER(OnUpdateEquipments)
UPDATE_LISTENER(OnUpdateMyMedals)
UPDATE_LISTENER(OnUpdateFriendMedals)

#undef UPDATE_LISTENER

/// Keeps the item lists of a screen as they are while a result plays over them.
class HeldItemLists {
public:
    /// The listeners below the object, inactive ones too.
    void Collect(const engine::GameObject& screen);
    void Block();
    /// Each list refreshes once if a reply has come meanwhile.
    void Release();

private:
    std::vector<engine::Ref<OnUpdateMyItems>> m_listeners;
};

} // namespace game
