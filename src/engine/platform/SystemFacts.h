/// What the device says about itself, and the few things asked of the system around the client. The desktop build
/// answers as a phone would.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class SystemLanguage {
    Unknown,
    Korean,
    Japanese,
    English,
    Thai,
    SimplifiedChinese,
    TraditionalChinese,
    Turkish,
    Arabic,
    French,
    Italian,
    German,
    Spanish,
    Portuguese,
    Indonesian,
    Russian,
    Dutch,
    Vietnamese,
};

struct SystemFacts {
    std::string platform = "android"; // every branch by platform follows this one
    std::string deviceModel;
    std::string systemVersion = "33"; // the phone system's interface level, in digits
    SystemLanguage language = SystemLanguage::Unknown;
    int processorCount = 1;
    int memoryInMegabytes = 0;
    std::string applicationIdentifier = "example.medalgarden";
    std::string applicationVersion = "1.0.0";
    std::vector<std::string> commandLine; // the program's own name first
    bool isDebugBuild = false;            // made for developers, whose preferences go before the configuration

    /// The facts of the machine that this runs on.
    static SystemFacts Read(int argumentCount = 0, const char* const* arguments = nullptr);

    /// What the client goes by: read at the first call, unless `Use` has said otherwise.
    static const SystemFacts& Current();
    static void Use(SystemFacts facts);
};

/// The language of a locale name such as "ko_KR.UTF-8".
SystemLanguage LanguageOfLocale(std::string_view locale);

/// Bytes that the client may still write below `folder`; nothing when the system can't tell.
std::optional<std::int64_t> FreeDiskSpace(const std::string& folder);

/// The device's IPv4 address in its network; "0.0.0.0" outside of any.
std::string LocalNetworkAddress();

/// Hands an address to the system's browser, store or messenger. Addresses come from tables and servers: any scheme but
/// "http", "https", "market" and "line" is refused, and no shell ever sees the text. False when nothing was opened.
bool OpenWebAddress(const std::string& address);

} // namespace engine
