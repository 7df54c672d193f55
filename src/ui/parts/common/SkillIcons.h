/// The icon and the texts of one of a character's skills.
#pragma once

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "tables/rows/SkillRows.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"
#include "ui/parts/Pieces.h"

namespace engine {
class CanvasRect;
class Label;
class ScrollView;
} // namespace engine

namespace game::Parts {

/// The colours of a skill's level, as fields of the parts that write one.
struct SkillColors {
    /// White for the other types.
    engine::Color Of(TableEnum::SkillType type) const;

    engine::Color normalSkill{0.18f, 0.19f, 0.63f, 1.0f};
    engine::Color activeSkill{0.76f, 0.23f, 0.01f, 1.0f};
    engine::Color tagSkill{0.0f, 0.41f, 0.62f, 1.0f};
};

/// Tables spell two of the icons' folders in another case than the files do.
std::string SkillIconPath(const THCharSkill& row);

/// Where the tooltip of a pressed button stands; absent for no button.
Ref<engine::CanvasRect> TooltipTarget(const ObjectRef& button);

/// Explains itself while it is pressed.
class SkillIcon : public BindFiendsByViewTableEditor, private SkillColors {
    ENGINE_CLASS(SkillIcon, BindFiendsByViewTableEditor)

public:
    /// Hidden for a skill without a row or without an icon.
    void Set(std::int32_t skillID, bool showLv);
    void SetSkillType(TableEnum::SkillType type) { skillType = type; }
    void SetSkillImageUI(const std::string& path);
    void SetSkillLevelText(bool active, std::int32_t level);
    static const THCharSkill* GetCharSkillNewItem(std::int32_t skillID) { return RowOf<THCharSkill>(skillID); }

    void OnSelected(ObjectRef button);
    void OnDeselected() { CloseToolTip(); }
    void CloseToolTip();

private:
    TableEnum::SkillType skillType{};
    Ref<LoadSpriteInSpriteAtlasImage> image;
    TextRef lvText; // the first text below it unless set
    std::int32_t skillID = 0;
};

/// Each setter answers false without its text.
class SkillDescription : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(SkillDescription, BindFiendsByViewTableEditor)

public:
    void Set(std::string_view nameKey, std::int32_t level, std::string_view description, float cooltime,
             std::string_view nextNameKey, std::int32_t nextLevel);
    void Set(const THCharSkill& data);
    /// Dashes and zeros.
    void SetNone() { Set("-", 0, "-", 0.0f, "-", 0); }
    void SetBase(std::string_view nameKey, std::string_view description);

    bool SetName(std::string_view key) { return SetTextKey(nameText, key); }
    bool SetDescription(std::string_view description) { return SetTextKey(descriptionText, description); }
    bool SetLevel(std::int32_t level) { return SetTextKey(levelText, "LEVEL_MARK", {level}); }
    bool SetNextName(std::string_view key) { return SetTextKey(nextNameText, key); }
    bool SetNextLevel(std::int32_t level);
    bool SetCooltime(float seconds) { return SetText(cooltimeText, engine::Format("{0}s", seconds)); }

protected:
    void OnEnable() override { ScrollToTop(); }

private:
    void ScrollToTop();

    TextRef nameText;
    TextRef descriptionText;
    Ref<engine::ScrollView> descriptionScroll;
    TextRef levelText;
    TextRef nextNameText;
    Ref<engine::Label> nextLevelText;
    TextRef cooltimeText;
};

} // namespace game::Parts
