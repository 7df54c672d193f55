/// The built-in content: what ships with the client, by short path without extension ("Table/LocalizeTable").
#pragma once

#include "engine/objects/Asset.h"
#include "engine/objects/GameObject.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A load that goes on over frames. Done without an asset when there is none, or none of that class.
class AssetLoad : public AsyncOperation {
public:
    bool keepWaiting() override { return !IsDone(); }
    virtual bool IsDone() = 0;
    /// 0 to 1.
    virtual float Progress() = 0;
    virtual Ref<Object> GetAsset() const = 0;

    template <class T>
    Ref<T> Get() const {
        const Ref<Object> asset = GetAsset();
        return asset ? asset->As<T>() : nullptr;
    }
};

namespace Resources {

/// The same path and class give the same asset. T is GameObject for an object template, the class of a component for
/// that component of its root, a DataAsset's class, TextAsset, or any class that a loader is registered for. One path
/// can answer for several classes.
Ref<Object> Load(std::string_view path, const ClassTable& assetClass);
template <class T>
Ref<T> Load(std::string_view path) {
    return static_cast<T*>(Load(path, T::Class()).Get());
}

/// Done in a later frame, also when the asset is there already.
std::shared_ptr<AssetLoad> LoadOverFrames(std::string_view path, const ClassTable& assetClass);

/// Destroys loaded assets, of bundles too, that no AssetRef and no other loaded or live object's field refers to.
void UnloadUnused();

/// Where the content lies; of two files with the same path the first folder's counts. Without a call it is
/// Folders::BuiltInContent(). The folders are looked through once, so a file that comes later needs another call.
void SetFolders(std::vector<std::string> folders);

/// Lets Scenes::Load find the scenes of the built-in content and of loaded bundles, by name or by path without
/// extension. To be called once for each Engine.
void ServeScenes();

/// The full path that an asset was loaded from; empty for one that was made by code.
std::string PathOf(const Object& asset);

} // namespace Resources

} // namespace engine
