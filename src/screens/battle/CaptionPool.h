/// The base of views that keep many short-lived captions open and unseen, so that showing one makes no object.
#pragma once

#include "engine/canvas/CanvasGroup.h"
#include "engine/objects/Instantiate.h"
#include "ui/framework/views/ViewController.h"

namespace game {

// These take the view of that name from the view pool and open it at once.

void CacheBattleView(const std::string& viewName);
engine::Routine CacheBattleViewAsync(std::string viewName);

/// `Caption` is a view with a `groupBase`. The pool begins with `FirstCount` of them, and grows when all are busy.
template <class Pool, class Caption, int FirstCount>
class CaptionPool : public ViewControllerInGame {
public:
    using Captions = std::vector<engine::Ref<Caption>>;

    /// Absent outside a battle.
    static engine::Ref<Pool> Instance() { return static_cast<Pool*>(s_instance.Get()); }

    const Captions& listUsed() const { return m_listUsed; }
    const Captions& listUnused() const { return m_listUnused; }

    void CreatePoolObject() {
        const engine::Ref<Caption> caption = engine::Instantiate(baseObject)->template GetComponent<Caption>();
        caption->Open(Tween::No, ShowNow::Yes);
        caption->Owner().SetParent(&Owner(), engine::KeepPlace::Local);
        caption->groupBase()->SetAlpha(0.0f);
        m_listUnused.push_back(caption);
    }

protected:
    /// The last unused caption, which counts as used from now on.
    engine::Ref<Caption> Take() {
        // Captions stand on a stack of views too, and end when that is cleared.
        while (!m_listUnused.empty() && !m_listUnused.back())
            m_listUnused.pop_back();
        if (m_listUnused.empty()) CreatePoolObject();
        m_listUsed.push_back(m_listUnused.back());
        m_listUnused.pop_back();
        return m_listUsed.back();
    }

    void BringToFront(Caption& caption) {
        if (caption.Owner().Parent().Get() != &Owner()) caption.Owner().SetParent(&Owner());
        caption.Owner().SetSiblingIndex(std::numeric_limits<int>::max());
    }

    void OnCreate() override {
        ViewControllerInGame::OnCreate();
        s_instance = this;
        for (int made = 0; made < FirstCount; ++made)
            CreatePoolObject();
    }

    void OnDestroy() override {
        if (s_instance.Get() == this) s_instance = nullptr;
        for (Captions* list : {&m_listUsed, &m_listUnused})
            for (const engine::Ref<Caption>& caption : std::exchange(*list, {}))
                if (caption) engine::DestroyNow(&caption->Owner());
        ViewControllerInGame::OnDestroy();
    }

    engine::AssetRef<engine::GameObject> baseObject; // the template of one caption

    Captions m_listUsed;
    Captions m_listUnused;

private:
    static inline engine::Ref<ViewControllerInGame> s_instance;
};

} // namespace game
