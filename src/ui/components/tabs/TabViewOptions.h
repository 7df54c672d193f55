/// Beside a TabView: what else changes with the selection. Each is told of every tab, at every selection.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/draw/assets/Sprite.h"
#include "engine/math/Color.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

#include <unordered_map>

namespace engine {
class Canvas;
} // namespace engine

namespace game {

class AbstractNewMarkAndCountPrefabParts;

class TabViewWithOption : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(TabViewWithOption, BindFiendsByViewTableEditor)

public:
    /// Before or after the tab's content is switched.
    enum class Timing : std::int32_t { Pre = 0, Post = 1 };

    Timing timing() const { return m_timing; }
    virtual void SetContent(const engine::Ref<engine::GameObject>& tab, std::int32_t index, bool selected) = 0;

private:
    Timing m_timing = Timing::Post;
};
ENGINE_ENUM(TabViewWithOption::Timing)

/// A tab's new things count as seen once it is selected, and lose their mark when the player leaves it.
class TabViewWithOption_SetNewState : public TabViewWithOption {
    ENGINE_CLASS(TabViewWithOption_SetNewState, TabViewWithOption)

public:
    void SetContent(const engine::Ref<engine::GameObject>& tab, std::int32_t index, bool selected) override;
    /// For a screen that closes: what was seen loses its mark.
    void ClearNew();

protected:
    void OnDisable() override { m_selected.clear(); }

private:
    std::vector<engine::Ref<AbstractNewMarkAndCountPrefabParts>> newMarkPrefabParts; // by tab; gaps are fine

    std::unordered_map<std::int32_t, bool> m_selected;
};

class TabViewWithOption_ShowCanvas : public TabViewWithOption {
    ENGINE_CLASS(TabViewWithOption_ShowCanvas, TabViewWithOption)

public:
    struct Element {
        ENGINE_RECORD(Element)
        std::vector<engine::Ref<engine::Canvas>> m_ShowCanvases; ///< Switched off when the tab is selected.
        std::vector<engine::Ref<engine::Canvas>> m_HideCanvases; ///< Switched on then.
    };

    void SetContent(const engine::Ref<engine::GameObject>& tab, std::int32_t index, bool selected) override;

private:
    std::vector<Element> elements; // by tab
};

/// The last object of a list also stands for all later tabs, of which the last one decides.
class TabViewWithOption_ShowObject : public TabViewWithOption {
    ENGINE_CLASS(TabViewWithOption_ShowObject, TabViewWithOption)

public:
    void SetContent(const engine::Ref<engine::GameObject>& tab, std::int32_t index, bool selected) override;

private:
    std::vector<engine::Ref<engine::GameObject>> hideWhenSelected;
    std::vector<engine::Ref<engine::GameObject>> showWhenSelected;
};

/// The picture and the tint of the tab itself.
class TabViewWithOption_Sprite : public TabViewWithOption {
    ENGINE_CLASS(TabViewWithOption_Sprite, TabViewWithOption)

public:
    void SetContent(const engine::Ref<engine::GameObject>& tab, std::int32_t index, bool selected) override;

private:
    engine::AssetRef<engine::Sprite> normalSprite;
    engine::Color normalSpriteColor = engine::Color::White();
    engine::AssetRef<engine::Sprite> selectedSprite;
    engine::Color selectedSpriteColor = engine::Color::White();
};

} // namespace game
