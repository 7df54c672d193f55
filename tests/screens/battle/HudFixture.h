/// A battle whose views are opened and looked at as the sample has them.
#pragma once

#include "battle/abilities/MAAbilityState.h"
#include "battle/abilities/QZAbility.h"
#include "battle/skills/MASkillBase.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "tables/localize/LocalizeText.h"
#include "tests/battle/BattleFixture.h"
#include "triggers/engine/ViewProperty.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

class HudFixture : public BattleFixture {
protected:
    HudFixture() { StringMng::Instance().InitializationPost(); } // the sample's own texts, for their formats
    ~HudFixture() override { MessageAlarmUI::Clear(); }

    template <class T>
    static engine::Ref<T> Open(const std::string& viewName = {}) {
        const engine::Ref<T> view = CreateUIView<T>(viewName);
        view->Open();
        return view;
    }
    template <class T>
    static engine::Ref<T> Playing() {
        return UI::Manager::GetPlaying<T>();
    }

    /// "Health/Fill" is the child Fill of the first Health at any depth.
    static engine::GameObject& Part(const engine::Component& view, std::string_view path) {
        const size_t slash = path.find('/');
        const engine::Ref<engine::GameObject> first = view.Owner().FindByName(path.substr(0, slash));
        return slash == std::string_view::npos ? *first : *first->FindByPath(path.substr(slash + 1));
    }
    static engine::Image& ImageOf(const engine::Component& view, std::string_view path) {
        return *Part(view, path).GetComponent<engine::Image>();
    }
    static float FillOf(const engine::Component& view, std::string_view path) {
        return ImageOf(view, path).FillAmount();
    }
    /// The name of its sprite; empty for an image that is switched off.
    static std::string SpriteOf(const engine::Component& view, std::string_view path) {
        const engine::Image& image = ImageOf(view, path);
        return image.IsActiveAndEnabled() && image.GetSprite() ? image.GetSprite()->Name() : "";
    }
    static std::string TextOf(const engine::Component& view, std::string_view path) {
        return Part(view, path).GetComponent<engine::Label>()->Text();
    }
    /// What the guide is saying; empty for nothing.
    static std::string Alarm() {
        const auto line = UI::Manager::autoHide()->GetPlaying(MessageAlarmUI::Class());
        return line && line->IsShowingOrShown() ? line->Owner().GetComponentInChildren<LocalizeText>()->text() : "";
    }

    /// As a trigger file does: `Set(*bar, "slot1DeckIndex", 3)`.
    template <class Value>
    static void Set(View& view, const std::string& property, const Value& value) {
        const ViewProperty found = ViewProperty::Find(view.GetClass().name, property);
        ASSERT_TRUE(found) << property;
        found.Write(&view, value);
    }

    static void GiveAbility(const Actor& actor, std::int32_t skillAbilityID, float seconds) {
        const auto ability = QZAbility::CreateAbility(skillAbilityID, seconds, TableEnum::SkillType::Active);
        ability->hitData.attacker = actor;
        ASSERT_TRUE(actor->stateBase()->abilityStateBase->AddAbilityData(ability));
    }
    static void ChargeSkill(const Actor& actor, float ratio) {
        actor->skillBase()->ResetCooltime(TableEnum::SkillType::Active, 0, ratio);
    }
};

} // namespace game
