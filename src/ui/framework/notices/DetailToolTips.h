/// Tooltips of items and skills, with a line more than the plain one.
#pragma once

#include "ui/framework/notices/ToolTip.h"

namespace game {

struct THCharSkill;
struct THItemList;

/// What both have in common.
class ToolTipWithAddDescription : public ToolTip {
    ENGINE_CLASS(ToolTipWithAddDescription, ToolTip)

protected:
    ToolTipWithAddDescription() = default;
    /// Without a text the line is hidden.
    void SetAddDescription(std::string_view text);

private:
    engine::Ref<engine::GameObject> addDescriptionRoot;
    engine::Ref<LocalizeText> addDescriptionText;
};

class ToolTipItem : public ToolTipWithAddDescription {
    ENGINE_CLASS(ToolTipItem, ToolTipWithAddDescription)

public:
    using Pivot = std::optional<engine::Vector2>;

    static engine::Ref<ToolTipItem> OpenMine(const TargetRef& targetObject, std::string_view title,
                                             std::string_view desc, std::string_view addDesc, Pivot pivot = {});
    /// With the item's own texts, and those of the skill that it gives under a condition.
    static engine::Ref<ToolTipItem> OpenMine(const TargetRef& targetObject, const THItemList& itemData,
                                             Pivot pivot = {});
};

class ToolTipSkill : public ToolTipWithAddDescription {
    ENGINE_CLASS(ToolTipSkill, ToolTipWithAddDescription)

public:
    using Pivot = std::optional<engine::Vector2>;
    /// Whether it also says what the skill's level brings.
    enum class AddDescription { No, Yes };

    /// A cool-time of 0 seconds isn't shown.
    static engine::Ref<ToolTipSkill> OpenMine(const TargetRef& targetObject, std::string_view title,
                                              std::string_view desc, std::string_view addDesc, float cooltime,
                                              Pivot pivot = {});
    static engine::Ref<ToolTipSkill> OpenMine(const TargetRef& targetObject, const THCharSkill& charSkill,
                                              AddDescription addDescription, Pivot pivot = {});

private:
    void SetCooltime(float cooltime);

    engine::Ref<engine::GameObject> cooltimeRoot;
    engine::Ref<LocalizeText> cooltimeText;
};

} // namespace game
