/// An interface root that doesn't belong to a scene: the canvases of later scenes' "UIRoot" objects are merged into it.
/// Views don't go through it.
///
/// It also binds fields to things by their names: a field `m_title` of a component is filled with the object or
/// component below it that is called "m_title".
#pragma once

#include "core/Singleton.h"

#include <string>
#include <string_view>

namespace game {

class UIMng : public Singleton<UIMng> {
    friend Singleton;

public:
    using GameObjectRef = engine::Ref<engine::GameObject>;

    /// Takes the scene's root, if it has one.
    void Initialization() override;
    /// Like `Initialization`, but makes the root from its template if the scene has none.
    engine::Routine InitializationAsync();
    void Finalization() override;
    /// Once a frame: takes over what a new scene brings.
    void Update();

    /// Finds an object by its path, from the canvas or one of its children on: "Popup/Button". Absent for none.
    GameObjectRef FindUI(std::string_view uiName) const;
    GameObjectRef canvasRoot() const { return m_canvasRoot; }

    enum class WhenMissing { Answer, Raise };
    /// Fills one field; its name may lead there: "Popup/m_title". False, or an Error, when the class has no such field
    /// or nothing is called like it.
    static bool MatchingUIComponent(engine::Component& uiBase, std::string_view fieldName,
                                    WhenMissing whenMissing = WhenMissing::Answer);

private:
    UIMng() = default;
    void TakeRoot(const GameObjectRef& root);

    GameObjectRef m_uiRoot;
    GameObjectRef m_canvasRoot;
    std::string m_lastLoadedSceneName;
};

} // namespace game
