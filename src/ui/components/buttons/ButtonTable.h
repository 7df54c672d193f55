/// The colour scheme of styled buttons, for the tools that lay out templates. The running client reads none of it.
#pragma once

#include "engine/animation/Animator.h"
#include "engine/classes/EnumTable.h"
#include "engine/draw/assets/Sprite.h"
#include "engine/math/Color.h"
#include "engine/objects/Asset.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

/// Beside a button: which entry of the table it was styled by.
class ColorButtonStyle : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(ColorButtonStyle, BindFiendsByViewTableEditor)

public:
    enum class ColorGroup : std::int32_t { V03, V03_01, V04, V04_Large, V05, V06, V07 };
    enum class ColorType : std::int32_t { Red, Orange, Yellow, Green, SkyBlue, Blue, Purple };

private:
    ColorGroup m_ColorGroup{};
    ColorType m_ColorType{};
};
ENGINE_ENUM(ColorButtonStyle::ColorGroup)
ENGINE_ENUM(ColorButtonStyle::ColorType)

class ButtonTable : public engine::DataAsset {
    ENGINE_CLASS(ButtonTable, engine::DataAsset)

public:
    struct ColorInfo {
        ENGINE_RECORD(ColorInfo)
        ColorButtonStyle::ColorType m_ColorType{};
        engine::AssetRef<engine::Sprite> m_Sprite;
        std::string m_FontMaterialName;
    };
    struct ColorGroup {
        ENGINE_RECORD(ColorGroup)
        ColorButtonStyle::ColorGroup m_ColorGroup{};
        std::vector<ColorInfo> m_ColorInfo;
    };

    engine::AssetRef<engine::Sprite> m_EmptySprite;
    engine::AssetRef<engine::AnimatorController> m_Animator;
    std::vector<ColorGroup> m_ColorGroups;
    engine::Color m_InteractableColor;
    engine::Color m_NotInteractableColor;
    float m_InteractableAlpha = 0.0f;
    float m_NotInteractableAlpha = 0.0f;
};

} // namespace game
