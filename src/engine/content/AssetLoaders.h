/// How files become assets: each room of the engine registers what it can read.
#pragma once

#include "engine/objects/Asset.h"

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Where an asset's content comes from, and where the assets it refers to are found.
struct AssetSource {
    std::string path; ///< full path, for references and messages
    std::string_view bytes;
    /// Finds a referenced asset by the path as written; none where there is none.
    std::function<Ref<Object>(std::string_view path, const ClassTable& assetClass)> find;
    /// What the extension's preparation made of the bytes; none without one.
    std::shared_ptr<const void> prepared;
    /// Whether a reference to what isn't there is a fault worth a log line; what is in a bundle not loaded yet isn't.
    bool reportsAbsent = true;
};

struct AssetPath {
    std::string path; ///< as it is written
    const ClassTable* assetClass;
    bool isOptional = false; ///< Whether the file that names it does well without it.
};

namespace AssetLoaders {

/// Makes an asset from a file's bytes. None for a damaged one, after one log line that names file and place.
using Loader = std::function<Ref<Object>(const AssetSource& source)>;

/// `extension` as ".png"; one extension may serve several classes, each with a loader of its own.
void Register(std::string_view extension, const ClassTable& assetClass, Loader loader);

/// Work on a file's bytes that needs no engine object, such as unpacking pixels. Loads over frames do it beside the
/// main thread; others do it just before the loader is called.
struct Preparation {
    /// Called on any thread. None for damaged bytes, which the loader then meets itself.
    std::function<std::shared_ptr<const void>(std::string_view bytes)> prepare;
    /// The assets that it refers to, so that they are read ahead too. May be missing.
    std::function<std::vector<AssetPath>(const void* prepared)> references;
};
void RegisterPreparation(std::string_view extension, Preparation preparation);
/// Null for an extension without one.
const Preparation* PreparationFor(std::string_view extension);

/// Assets that lie in another one, as sprites in an atlas: "UI/Icons/Coin" is Coin in "UI/Icons".
struct Parts {
    const ClassTable* wholeClass;
    std::function<Ref<Object>(Object& whole, std::string_view name)> find;
};
void RegisterParts(const ClassTable& partClass, Parts parts);
/// Null for a class whose assets have files of their own only.
const Parts* PartsFor(const ClassTable& partClass);

/// For what is made at its first use and then serves everybody: if that use is in a loader, it still is no part of the
/// file, and doesn't go with the file's bundle.
void MarkShared(Object& asset);

/// The extensions that can hold an asset of the class or of one that derives from it, in the order of registration.
std::vector<std::string> ExtensionsFor(const ClassTable& assetClass);

/// The class whose loader reads such files when an asset of the class is asked for; null if none does.
const ClassTable* LoaderClassFor(std::string_view extension, const ClassTable& assetClass);

/// Reads the file as the class asked for, or as one that derives from it.
Ref<Object> Load(const AssetSource& source, const ClassTable& assetClass);

} // namespace AssetLoaders

/// A full path without the "Assets/Resources/" that it begins with; a short one as it is.
std::string_view WithoutAssetRoot(std::string_view path);
/// A path's last dot and what follows it; empty without one.
std::string_view ExtensionOf(std::string_view path);
/// A path without folder and extension: the name of the asset in it.
std::string_view AssetNameOf(std::string_view path);

} // namespace engine
