/*
 * Reads facts about a Linux machine from the environment, sysconf and a file below /sys, and
 * answers questions about its disk and network. Read builds a new value at each call, while
 * Current keeps one in s_facts. Current fills it without arguments, so a program that needs
 * commandLine hands the result of Read(argc, argv) to Use first. As s_facts has no lock, the first
 * Current and each Use must not overlap with other calls on it.
 */
#include "engine/platform/SystemFacts.h"

#include <algorithm>
#include <arpa/inet.h>
#include <cstdlib>
#include <fstream>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/statvfs.h>
#include <thread>
#include <unistd.h>

namespace engine {

namespace {

std::optional<SystemFacts> s_facts;

constexpr std::pair<std::string_view, SystemLanguage> LanguageCodes[] = {
    {"ko", SystemLanguage::Korean},     {"ja", SystemLanguage::Japanese}, {"en", SystemLanguage::English},
    {"th", SystemLanguage::Thai},       {"tr", SystemLanguage::Turkish},  {"ar", SystemLanguage::Arabic},
    {"fr", SystemLanguage::French},     {"it", SystemLanguage::Italian},  {"de", SystemLanguage::German},
    {"es", SystemLanguage::Spanish},    {"ru", SystemLanguage::Russian},  {"pt", SystemLanguage::Portuguese},
    {"id", SystemLanguage::Indonesian}, {"nl", SystemLanguage::Dutch},    {"vi", SystemLanguage::Vietnamese},
};

std::string_view LocaleOfUser() {
    // POSIX ranks LC_ALL above LC_MESSAGES and that above LANG; a variable that is set but empty
    // is passed over like a missing one.
    for (const char* const variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* const locale = std::getenv(variable);
        if (locale && *locale) {
            return locale;
        }
    }
    return "";
}

std::string ReadDeviceModel() {
    std::ifstream file("/sys/devices/virtual/dmi/id/product_name");
    std::string model;
    // A file that can't be opened leaves the string empty, so one check covers it and a blank
    // name.
    std::getline(file, model);
    return model.empty() ? "Desktop" : model;
}

} // namespace

SystemFacts SystemFacts::Read(int argumentCount, const char* const* arguments) {
    SystemFacts facts;
    facts.deviceModel = ReadDeviceModel();
    facts.language = LanguageOfLocale(LocaleOfUser());
    facts.processorCount = static_cast<int>(std::max(std::thread::hardware_concurrency(), 1u));
    const std::int64_t pages = sysconf(_SC_PHYS_PAGES);
    const std::int64_t pageSize = sysconf(_SC_PAGE_SIZE);
    // sysconf answers -1 for what it doesn't know, which becomes 0 here. The product needs 64
    // bits: 4194304 pages of 4096 bytes are 17179869184 bytes, or 16384 megabytes.
    facts.memoryInMegabytes = pages > 0 ? static_cast<int>(pages * pageSize / (1024 * 1024)) : 0;
    facts.commandLine.assign(arguments, arguments + argumentCount);
    return facts;
}

const SystemFacts& SystemFacts::Current() {
    if (!s_facts) {
        s_facts = Read();
    }
    return *s_facts;
}

void SystemFacts::Use(SystemFacts facts) {
    s_facts = std::move(facts);
}

SystemLanguage LanguageOfLocale(std::string_view locale) {
    const std::string_view language = locale.substr(0, locale.find_first_of("_-.@"));
    if (language == "zh") {
        // Region and script stand behind the language, so the whole name is searched:
        // "zh_TW.UTF-8" is traditional, "zh_CN" and a bare "zh" are simplified.
        const bool isTraditional = locale.find("TW") != std::string_view::npos ||
                                   locale.find("HK") != std::string_view::npos ||
                                   locale.find("Hant") != std::string_view::npos;
        return isTraditional ? SystemLanguage::TraditionalChinese : SystemLanguage::SimplifiedChinese;
    }
    for (const auto& [code, value] : LanguageCodes) {
        if (code == language) {
            return value;
        }
    }
    return SystemLanguage::Unknown;
}

std::optional<std::int64_t> FreeDiskSpace(const std::string& folder) {
    struct statvfs disk{};
    if (statvfs(folder.c_str(), &disk) != 0) {
        return std::nullopt;
    }
    // f_bavail counts in units of f_frsize, not f_bsize: 262144 blocks of 4096 bytes are
    // 1073741824 bytes.
    return static_cast<std::int64_t>(disk.f_bavail) * static_cast<std::int64_t>(disk.f_frsize);
}

std::string LocalNetworkAddress() {
    char text[INET_ADDRSTRLEN] = "0.0.0.0";
    ifaddrs* interfaces = nullptr;
    if (getifaddrs(&interfaces) != 0) return text;
    for (const ifaddrs* each = interfaces; each; each = each->ifa_next) {
        // An interface without an address has a null ifa_addr. The first IPv4 address that isn't
        // loopback wins, in the system's order.
        if (!each->ifa_addr || each->ifa_addr->sa_family != AF_INET || (each->ifa_flags & IFF_LOOPBACK)) continue;
        inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(each->ifa_addr)->sin_addr, text, sizeof(text));
        break;
    }
    freeifaddrs(interfaces);
    return text;
}

} // namespace engine
