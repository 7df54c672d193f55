/// Explains a medal's skill while a finger rests on the medal or on its card.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "ui/framework/views/ViewController.h"

#include <functional>

namespace engine {
class Image;
} // namespace engine

namespace game::Parts::Characters {
class CharacterPortrait;
class Skill;
} // namespace game::Parts::Characters

namespace game {

class LocalizeText;
class PrefabParts;
class QZActor;

/// Whoever opened it closes it when the finger is lifted. It closes itself when the medal can't use the skill any more.
class BattleSkillTooltipUI : public ViewControllerInModal {
    ENGINE_CLASS(BattleSkillTooltipUI, ViewControllerInModal)

public:
    enum class TooltipPosition : std::int32_t {
        Top = 0,    ///< For active skills.
        Bottom = 1, ///< For tag skills.
    };
    using Opened = std::function<void(const engine::Ref<BattleSkillTooltipUI>&)>;

    using ViewControllerInModal::Open;
    /// Waits out a long press first, so stopping the routine opens nothing. Calls back without a view if there is none.
    static engine::Routine Open(TooltipPosition tipPos, engine::Ref<QZActor> attachActor, std::int32_t skillTableID,
                                Opened callback);
    /// In seconds.
    static float GetLongPressDuration(TooltipPosition tipPos);

    void SetPosition(TooltipPosition tipPos);
    void SetInfo(const engine::Ref<QZActor>& attachActor, std::int32_t skillTableID);
    /// Lets the field shine through, for a press that has become a drag.
    void DoBackgroundInvisible();

protected:
    void OnFrame() override;

private:
    bool HasReasonToStay() const;

    engine::Ref<engine::GameObject> topAnchor;
    engine::Ref<engine::GameObject> bottomAnchor;
    engine::Ref<engine::GameObject> messageBox;
    engine::Ref<engine::Image> background;
    float InvisibleBackAlpha = 0.2f;
    engine::Ref<PrefabParts> medalParts;
    engine::Ref<Parts::Characters::Skill> skillIcon;
    engine::Ref<LocalizeText> skillName;
    engine::Ref<LocalizeText> skillDescription;

    engine::Ref<Parts::Characters::CharacterPortrait> m_characterPortrait;
    Held<QZActor> m_attachActor;
    bool m_isBackgroundFading = false; // every movement of the finger asks for that again
    bool m_destroySelf = false;
};

} // namespace game
