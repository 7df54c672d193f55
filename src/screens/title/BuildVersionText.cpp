#include "screens/title/BuildVersionText.h"

#include "core/config/Config.h"
#include "engine/platform/SystemFacts.h"
#include "tables/localize/LocalizeText.h"
#include "ui/framework/Constants.h"

namespace game {

CLASS_TABLE(BuildVersionText, FIELD(m_VersionText))

engine::Ref<LocalizeText> BuildVersionText::versionText() {
    if (!m_VersionText) m_VersionText = GetComponent<LocalizeText>();
    return m_VersionText;
}

void BuildVersionText::OnFirstFrame() {
    versionText()->SetText("");
    engine::AsyncStepExecutor::Start(ShowVersion(m_VersionText));
}

engine::Routine BuildVersionText::ShowVersion(engine::Ref<LocalizeText> label) {
    while (label && !Config::Instance().cdnConfig())
        co_await UI::Constants::WaitForLoading;
    if (!label) co_return;
    const std::string name = Config::Instance().cdnVersionName();
    label->SetText(name.empty() ? engine::SystemFacts::Current().applicationVersion : name);
}

} // namespace game
