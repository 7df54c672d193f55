#include "engine/platform/AddressOpener.h"

#include "engine/base/Log.h"
#include "engine/base/TextCase.h"
#include "engine/platform/SystemFacts.h"

#include <algorithm>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

extern char** environ;

namespace engine {

namespace {

constexpr std::string_view OpenedSchemes[] = {"http", "https", "market", "line"};

AddressOpener::Opener s_addressOpener;

bool IsOpened(std::string_view address) {
    const std::string_view scheme = address.substr(0, address.find(':'));
    const bool known = std::any_of(std::begin(OpenedSchemes), std::end(OpenedSchemes),
                                   [&](std::string_view opened) { return EqualsIgnoreCase(opened, scheme); });
    const bool printable =
        std::all_of(address.begin(), address.end(), [](char c) { return static_cast<unsigned char>(c) > ' '; });
    return known && printable && address.substr(scheme.size()).starts_with("://");
}

bool StartSystemOpener(const std::string& address) {
    const char* const arguments[] = {"xdg-open", address.c_str(), nullptr};
    pid_t opener = 0;
    if (posix_spawnp(&opener, arguments[0], nullptr, nullptr, const_cast<char* const*>(arguments), environ) != 0) {
        Log::Warning("xdg-open is not there to open a web address");
        return false;
    }
    // The opener may live as long as the browser does.
    std::thread([opener] { waitpid(opener, nullptr, 0); }).detach();
    return true;
}

} // namespace

void AddressOpener::Use(Opener opener) {
    s_addressOpener = std::move(opener);
}

void AddressOpener::UseTheSystem() {
    Use(&StartSystemOpener);
}

bool OpenWebAddress(const std::string& address) {
    if (!IsOpened(address)) {
        Log::Warning("an address was not opened: its scheme isn't allowed or it holds blanks");
        return false;
    }
    if (s_addressOpener) return s_addressOpener(address);
    Log::Info("an address was not opened: no person is at the controls");
    return false;
}

} // namespace engine
