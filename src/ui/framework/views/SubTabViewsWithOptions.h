/// Tabs whose buttons look different when they are chosen.
#pragma once

#include "engine/draw/assets/Sprite.h"
#include "ui/framework/views/SubTabViews.h"

namespace game {

/// The picture of a tab's button, which stays without another, and its tint.
void SetTabLook(engine::GameObject& tab, const engine::Ref<engine::Sprite>& sprite, const engine::Color& color);

class SubTabViewsWithOptions : public SubTabViews {
    ENGINE_CLASS(SubTabViewsWithOptions, SubTabViews)

protected:
    void SetContent(int index, bool selected) override;

private:
    engine::AssetRef<engine::Sprite> normalSprite;
    engine::Color normalSpriteColor = engine::Color::White();
    engine::Color normalTextColor;
    engine::Color normalLineColor; // around the letters
    engine::Color normalShadowColor;
    engine::Vector3 normalLocalScale = engine::Vector3::One();
    engine::AssetRef<engine::Sprite> selectedSprite;
    engine::Color selectedSpriteColor = engine::Color::White();
    engine::Color selectedTextColor;
    engine::Color selectedLineColor;
    engine::Color SelectShadowColor;
    engine::Vector3 selectedLocalScale = engine::Vector3::One();
    float deltaY = 0.0f; // of the text of a tab that isn't chosen
};

} // namespace game
