/*
 * Has cached files purged by an outside program and judges the result from its output.
 * CommandPurge_Patch turns the command line into paths, PurgeWithRemoteFilePath puts the host
 * before them, and Purge runs the program with the joined list. Account data and program come from
 * ToolSettings, which is loaded anew for each use.
 */
#include "devtools/studio/release/QZAkamai.h"

#include "core/text/GetArguments.h"
#include "core/text/StringExtension.h"
#include "devtools/ToolSettings.h"
#include "devtools/studio/release/Programs.h"
#include "engine/content/json/JsonValue.h"
#include "engine/platform/SystemFacts.h"

#include <cstdio>

namespace game::QZAkamai {

namespace {

/// Finds the answer's status. Of several, at whatever depth, the last one stays.
void FindHttpStatus(const engine::JsonValue& value, std::string& status) {
    // The recursion shares one status, so each find replaces the one before: a list with 400 and
    // then 201 ends at 201.
    for (const engine::JsonValue& item : value.GetItems())
        FindHttpStatus(item, status);
    for (const auto& [name, member] : value.GetMembers()) {
        if (name == "httpStatus") status = member.IsText() ? *member.AsText() : member.NumberText();
        FindHttpStatus(member, status);
    }
}

/// The answer is JSON between the output's last ">" and the next "<".
bool ReportsSuccess(std::string_view output) {
    // Without a ">" rfind gives npos, and adding 1 wraps to 0, the start of the text. In
    // sent>{"httpStatus":201}<done the JSON runs from 5 up to 23.
    const std::size_t start = output.rfind('>') + 1;
    const std::size_t end = output.find('<', start);
    if (end == std::string_view::npos) return false;
    std::string status;
    if (const auto answer = engine::JsonValue::Parse(output.substr(start, end - start)))
        FindHttpStatus(*answer, status);
    // Stays empty, and so fails, when the JSON can't be parsed or names no status. A text such as
    // "201 Created" counts too.
    return status.find("201") != std::string::npos;
}

} // namespace

Setting GetSetting() {
    const ToolSettings settings = ToolSettings::Load();
    return {settings.cdnHost, settings.cdnUser, settings.cdnPassword};
}

bool Purge(const std::vector<std::string>& targetURL) {
    const auto hasComma = [](const std::string& address) { return address.find(',') != std::string::npos; };
    // An empty list is a failure, not a purge with nothing to do.
    if (targetURL.empty() || std::ranges::any_of(targetURL, hasComma)) return false;
    const ToolSettings settings = ToolSettings::Load();
    if (!ToolSettings::AreSet("The purge", {settings.purgeURL, settings.purgeClientToken, settings.purgeAccessToken,
                                            settings.purgeSecret}))
        return false;

    // The addresses travel as one argument, joined like "a/1,a/2".
    const std::optional<Programs::Output> output = Programs::Run(
        settings.purgeProgram, {"--host", settings.purgeURL, "--client_token", settings.purgeClientToken,
                                "--access_token", settings.purgeAccessToken, "--client_secret", settings.purgeSecret,
                                "--purge_list", StringExtension::ToStringWithToken(targetURL, ",")});
    // Anything on the error stream, even a mere warning, makes the purge count as failed. The exit
    // status plays no part, since Run doesn't pass it on.
    return output && output->errors.empty() && ReportsSuccess(output->standard);
}

bool PurgeWithRemoteFilePath(const std::string& path) {
    return PurgeWithRemoteFilePath(std::vector{path});
}

bool PurgeWithRemoteFilePath(const std::vector<std::string>& paths) {
    const std::string host = GetSetting().host;
    // Checked before the addresses are built, as without a host they would be bare paths that
    // Purge can't tell from real ones.
    if (!ToolSettings::AreSet("The purge", {host})) return false;
    std::vector<std::string> addresses;
    for (const std::string& path : paths)
        addresses.push_back(host + '/' + path);
    return Purge(addresses);
}

std::string CreateRequestData(const std::vector<std::string>& targetURL) {
    engine::JsonValue request;
    // Two addresses give an object whose "objects" member is a list of two texts.
    request["objects"] = engine::JsonValue::List({targetURL.begin(), targetURL.end()});
    return request.ToText();
}

// The field names are also the names of the command line's switches, so renaming one changes how
// build scripts must call this.
CLASS_TABLE_NAMED("QZAkamai.Arguments", Arguments, FIELD(cdnZone), FIELD(version), FIELD(android), FIELD(ios))

bool CommandPurge_Patch() {
    Arguments arguments;
    GetArguments(engine::SystemFacts::Current().commandLine, arguments);
    std::vector<std::string> paths;
    if (arguments.android) AppendPathFilesRemotePath(paths, arguments.cdnZone, arguments.version, "android");
    if (arguments.ios) AppendPathFilesRemotePath(paths, arguments.cdnZone, arguments.version, "ios");
    // With neither platform switched on the list is empty, which Purge reports as a failure.
    const bool isPurged = PurgeWithRemoteFilePath(paths);
    std::puts(isPurged ? "[Akamai] Purge Success." : "[Akamai] Purge Failed.");
    return isPurged;
}

void AppendPathFilesRemotePath(std::vector<std::string>& list, std::string_view zone, std::string_view version,
                               std::string_view platform) {
    // For zone "dev", version "1.0.0" and platform "android" this gives
    // "dev/1.0.0/android/patch_android.json". The layout must match the one the files were
    // uploaded under, or the purge misses them.
    list.push_back(engine::Format("{0}/{1}/{2}/patch_{2}.json", zone, version, platform));
    list.push_back(engine::Format("{0}/{1}/{2}/assetBundleGroups.json", zone, version, platform));
}

} // namespace game::QZAkamai
