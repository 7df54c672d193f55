/// The developers' panel: who is playing on which build, the frame rate, and buttons that try single features.
#pragma once

#include "core/ComponentEx.h"
#include "devtools/aids/FrameRateMeter.h"

namespace game {

class LocalizeText;

class DeveloperSetting : public ComponentEx {
    ENGINE_CLASS(DeveloperSetting, ComponentEx)

public:
    void OnClickChangeLanguage(const std::string& languageKey);
    void OnClickResetSavedLanguage();
    void OnClickTestAttendanceAlarmPopup();
    void OnClickVideo();
    void OnClickCopyPID();
    void OnClickCopyUserNo();
    void OnClickDeeplink();
    void OnClickUseDeeplink();
    void OnClickNoticeView();
    void OnClickPromotionView();
    void OnClickReviewView();
    void OnClickSendScheme();
    void OnClickGetCommonLogElements();
    void OnClickDeleteAllPlayerPrefs();
    void OnClickDebugLocalPush();

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    // Each may be left out.
    engine::Ref<LocalizeText> pidText;
    engine::Ref<LocalizeText> userNoText;
    engine::Ref<LocalizeText> fileNameText;
    engine::Ref<LocalizeText> fpsText;
    float updateInterval = 1.0f;

    FrameRateMeter m_meter;
};

} // namespace game
