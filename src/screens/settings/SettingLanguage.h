/// The choice of the language.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class PairTransformIcon;

/// Starts the client again from the title in the language of that key. A player who is logged in changes it only once
/// the game server has taken it. A language that the server has no word for changes nothing.
void SwitchLanguage(std::string languageKey);

/// The button of one language.
class SettingLanguage : public engine::Component {
    ENGINE_CLASS(SettingLanguage, engine::Component)

public:
    /// Asks first, since the change ends the session.
    void OnClickItem();

protected:
    void OnEnable() override;

private:
    bool IsCurrent() const;

    std::string languageKey;
    engine::Ref<PairTransformIcon> toggle;
};

} // namespace game
