#include "devtools/UploadLog.h"

#include "core/time/TimeManager.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/platform/SystemFacts.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "state/TFMng.h"
#include "state/UserInfoTF.h"

namespace game {

std::string UploadLog::GetLogFileName(std::string_view tag) {
    const engine::Ref<UserInfoTF> user = TFMng::Instance().GetTF<UserInfoTF>();
    return engine::Format("{0}_{1}_{2}_{3}_{4}.log", Plugins::utility().GetModelName(), user ? user->userTag() : "",
                          engine::SystemFacts::Current().applicationVersion, TimeManager::Instance()->now(), tag);
}

bool UploadLog::PostLogFile(const std::string& fileName, const std::string& filePath) {
    // TODO: post the file.
    engine::Log::Warning("No address is set to which " + fileName + " could be sent.");
    return false;
}

} // namespace game
