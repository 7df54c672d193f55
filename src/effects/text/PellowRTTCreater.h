/// Sets a title for a prop to draw into a texture: downwards or across, as the language likes it, over a gradient.
///
/// It stands far below the scene, where only the prop's own camera sees it.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/draw/scene/MeshRenderer.h"

namespace game {

class LocalizeText;

class PellowRTTCreater : public engine::Component {
    ENGINE_CLASS(PellowRTTCreater, engine::Component)

public:
    enum class DrawDirection : std::int32_t { Vertical = 0, Horizontal = 1 };

    /// In hundredths of the font's size, for titles of exactly that many UTF-16 units.
    struct SpaceByCharacter {
        ENGINE_RECORD(SpaceByCharacter)

        std::int32_t characterCount = 0;
        std::int32_t space = 0;
    };

    /// One character each, as a dash and its upright form.
    struct ReplaceCharInfo {
        ENGINE_RECORD(ReplaceCharInfo)

        std::string origChar;
        std::string replaceChar;
    };

    /// The layout of one language.
    struct SpaceBetweenLetter {
        ENGINE_RECORD(SpaceBetweenLetter)

        std::string langauge;
        DrawDirection drawDirection = DrawDirection::Vertical;
        std::vector<SpaceByCharacter> listInfo;
        std::vector<ReplaceCharInfo> listReplaceChar;
    };

    void Initialize(std::string_view stringTableID, const engine::Color& topColor, const engine::Color& bottomColor);

    // For the current language. One without a layout is set downwards, as it is.

    DrawDirection GetDrawDirection() const;
    std::span<const ReplaceCharInfo> GetReplaceCharList() const;
    std::int32_t GetSpaceBetweenLatter(std::int32_t characterCount) const;

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    const SpaceBetweenLetter& CurrentLayout() const;

    engine::Ref<LocalizeText> textBaseVertical;
    engine::Ref<LocalizeText> textBaseHorizontal;
    engine::Ref<engine::MeshRenderer> gradationMesh;
    std::vector<SpaceBetweenLetter> listSpaceBetweenLetter;
};
ENGINE_ENUM(PellowRTTCreater::DrawDirection)

} // namespace game
