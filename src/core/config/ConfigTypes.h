/// The choices that build settings, developer preferences and downloaded configuration are made of.
#pragma once

#include "engine/classes/EnumTable.h"

#include <cstdint>

namespace game {

/// Where configuration comes from.
enum class SetConfigurationsBy : int32_t {
    BuiltIn = 0,    ///< the build settings and the defaults
    CDN = 1,        ///< the files that are downloaded at the start
    Customized = 2, ///< what a developer chose
};
ENGINE_ENUM(SetConfigurationsBy)

/// The crash reporter's flavour, one for each way in which game code can be compiled.
enum class CrashReporterType : int32_t { ManagedRuntime = 0, NativeCompiled = 1 };
ENGINE_ENUM(CrashReporterType)

/// The zone of the platform SDK.
enum class ZanthorSZone : int32_t { Dev = 0, Real = 1 };
ENGINE_ENUM(ZanthorSZone)

/// How a family of script files (tables, actions, triggers) is stored.
enum class LoadTextAssetType : int32_t {
    Auto = 0, ///< the loader finds out
    TextOrBinary = 1,
    DataAsset = 2,
};
ENGINE_ENUM(LoadTextAssetType)

enum class DownloadAssetBundleFromType : int32_t { None = 0, Local = 1, Remote = 2 };
ENGINE_ENUM(DownloadAssetBundleFromType)

/// The variant of the interface's art.
enum class UIQuality : int32_t { Normal = 0, Low = 1 };
ENGINE_ENUM(UIQuality)

} // namespace game
