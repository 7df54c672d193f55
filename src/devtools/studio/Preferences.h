/// The studio library's records of configuration. Their fields are the names in their JSON.
#pragma once

#include "core/config/Services.h"
#include "engine/classes/ClassTable.h"

#include <memory>
#include <string>
#include <vector>

namespace game::Vantor {

namespace Defines {
inline constexpr const char* GameCode = "fennik";
}

enum class BuildOption : std::int32_t { Dev, QA, InhouseQA, ResourceQA, FeaturedQA, Dist };

namespace EditorPreferences {

struct PreferencesData {
    ENGINE_RECORD(PreferencesData)
    ServiceType serviceType = ServiceType::Global;
    BuildOption buildOption = BuildOption::Dev;
    std::string platform;
    std::string cdnVersion;
};

/// "EditorPreferences.json" of the working folder: an empty record without that file, an Error for a damaged one.
PreferencesData Load();
/// Loaded once in a process.
const PreferencesData& Data();

} // namespace EditorPreferences

struct GamePreferences {
    ENGINE_RECORD(GamePreferences)

    struct SelectServer {
        ENGINE_RECORD(SelectServer)
        std::string type;
    };

    struct ForumURL {
        ENGINE_RECORD(ForumURL)
        std::string KR;
        std::string EN;
    };

    struct ChatServerConfiguration {
        ENGINE_RECORD(ChatServerConfiguration)
        std::int32_t minChannel = 0;
        std::int32_t maxChannel = 0;
        std::string ip;
        std::int32_t port = 0;
    };

    struct ChatServerConfigurations {
        ENGINE_RECORD(ChatServerConfigurations)
        ChatServerConfiguration KR;
        ChatServerConfiguration EN;
    };

    struct ContentsConfigurations {
        ENGINE_RECORD(ContentsConfigurations)
        std::int32_t showPromotionView = 0;
        std::int32_t chatEnabled = 0;
    };

    struct Preferences {
        ENGINE_RECORD(Preferences)
        std::string type; ///< the server's name
        std::int32_t maintenance = 0;
        std::int32_t minVersion = 0;
        std::int32_t recommendVersion = 0;
        std::string http;
        std::string https;
        std::string zone;
        std::string iapZone;
        ForumURL forum;
        ChatServerConfigurations chat;
        ContentsConfigurations contents;
    };

    std::string marketURL;
    std::string cdnVersion;
    SelectServer selectServer;
    std::vector<Preferences> servers;
    std::shared_ptr<Preferences> currentPreferences;

    /// The selected server, or else the first, or else an empty one. The first call chooses, and drops the list.
    const Preferences& CurrentPreferences();
};

} // namespace game::Vantor
