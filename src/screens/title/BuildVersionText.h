/// Shows the name that the CDN's configuration gives this version, or else the application's own number.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class LocalizeText;

class BuildVersionText : public engine::Component {
    ENGINE_CLASS(BuildVersionText, engine::Component)

public:
    engine::Ref<LocalizeText> versionText();

protected:
    void OnFirstFrame() override;

private:
    static engine::Routine ShowVersion(engine::Ref<LocalizeText> label);

    engine::Ref<LocalizeText> m_VersionText; // the one on its own object, unless it is set
};

} // namespace game
