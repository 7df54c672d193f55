/// Names and loads assets the game's way: in the player's language and quality, from pools, bundles or the client
/// itself.
///
/// An asset path is full, "Assets/Resources/UI/Icon/Coin.png", and names something in the asset bundles. A resource
/// path is short, "UI/Icon/Coin", and names built-in content. What can't be loaded is absent, without a word.
#pragma once

#include "assets/loader/ResMng.h"
#include "core/scene/SceneObjects.h"

#include <memory>
#include <string>
#include <string_view>
#include <variant>

namespace game {

/// How an asset is loaded.
struct AssetLoadOptions {
    enum class From { AssetBundles, BuiltIn };

    From from = From::AssetBundles;
    /// Whether the template of a pool serves for an object template of that name.
    UsePool usePool = UsePool::Yes;
    /// Who keeps the asset when the scene changes; for assets of bundles.
    DontDestroyManager::PoolType poolType = DontDestroyManager::PoolType::None;
    ResMng::Keep keep = ResMng::Keep::No;
    /// For operations: without it the asset is read at once when its bundle is there.
    bool loadAsync = true;
};

namespace SundriesFunc {

/// The asset path of a file in a folder, which may be given from "Assets/Resources" on. Empty without either of them.
std::string GetAssetPath(std::string_view assetDirectory, std::string_view assetName, std::string_view extension);
/// The asset path of a resource path, in the current language if it names one.
enum class CheckVariant { No, Yes };
std::string GetAssetPath(std::string_view resourcePath, std::string_view extension,
                         CheckVariant checkVariant = CheckVariant::Yes);
/// Where a single picture lies: in the folder that the sprite tables name for the current quality or language, if any.
std::string GetSingleSpriteAssetPath(std::string_view assetPath, std::string_view extension,
                                     CheckVariant checkVariant = CheckVariant::Yes);
/// The language that a path names, as "ko-kr" in "UI/Variants/ko-kr/Title"; empty if it names none.
std::string_view GetVariantString(std::string_view resourcePath);
/// The path with the current language and quality in place of those that it was written with.
std::string GetAssetPathConvertedVariant(std::string assetPath, std::string_view originalVariant = "ko-kr",
                                         std::string_view originalQuality = "Normal");

/// What an action signal holds for a file: nothing, its path, or the loaded asset.
using SignalTextAsset = std::variant<std::monostate, std::string, engine::AssetRef<engine::Object>>;
/// The path as it is, or the asset's name; empty for nothing.
std::string GetSignalTextAssetString(const SignalTextAsset& value);

/// The template of the pool that has the file's name; absent without such a pool.
GameObjectRef GetObjectFromPool(std::string_view resourceOrAssetPath);

engine::Ref<engine::Object> LoadObject(const std::string& path, const engine::ClassTable& assetClass,
                                       const AssetLoadOptions& options);

template <class T>
engine::Ref<T> LoadAsset(const std::string& assetPath, AssetLoadOptions options = {}) {
    return static_cast<T*>(LoadObject(assetPath, T::Class(), options).Get());
}
template <class T>
engine::Ref<T> LoadBuiltInResource(const std::string& resourcePath, UsePool usePool = UsePool::Yes) {
    const AssetLoadOptions options{.from = AssetLoadOptions::From::BuiltIn, .usePool = usePool};
    return static_cast<T*>(LoadObject(resourcePath, T::Class(), options).Get());
}

} // namespace SundriesFunc

/// Something being loaded over frames. It always ends; what couldn't be loaded is then absent.
class AbstractLoadAssetAsyncOperation : public engine::AsyncOperation {
public:
    bool keepWaiting() override { return !m_isLoaded; }

protected:
    static engine::Routine LoadObject(std::shared_ptr<AbstractLoadAssetAsyncOperation> self, std::string path,
                                      const engine::ClassTable& assetClass, AssetLoadOptions options);
    static engine::Routine LoadScene(std::shared_ptr<AbstractLoadAssetAsyncOperation> self, std::string sceneName,
                                     AssetLoadOptions::From from);

    engine::AssetRef<engine::Object> m_asset;

private:
    bool m_isLoaded = false;
};

///     const auto coin = co_await LoadAssetAsyncOperation<engine::Sprite>::Start(path);
template <class T>
class LoadAssetAsyncOperation : public AbstractLoadAssetAsyncOperation {
public:
    static std::shared_ptr<LoadAssetAsyncOperation> Start(std::string path, AssetLoadOptions options = {}) {
        auto operation = std::make_shared<LoadAssetAsyncOperation>();
        engine::AsyncStepExecutor::Start(LoadObject(operation, std::move(path), T::Class(), options));
        return operation;
    }

    static std::shared_ptr<LoadAssetAsyncOperation> StartBuiltIn(std::string resourcePath,
                                                                 UsePool usePool = UsePool::Yes) {
        return Start(std::move(resourcePath), {.from = AssetLoadOptions::From::BuiltIn, .usePool = usePool});
    }

    engine::Ref<T> Asset() const { return static_cast<T*>(m_asset.Get()); }
    bool IsValid() const { return static_cast<bool>(m_asset); }
    /// What `co_await` gives. It also keeps the asset, as the operation does.
    engine::AssetRef<T> Result() const { return Asset(); }
};

/// Replaces the scene by one of that name.
class LoadSceneAsyncOperation : public AbstractLoadAssetAsyncOperation {
public:
    static std::shared_ptr<LoadSceneAsyncOperation> Start(std::string sceneName, AssetLoadOptions::From from);
};

} // namespace game
