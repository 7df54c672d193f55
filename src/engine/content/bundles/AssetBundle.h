/// A file that holds many assets, by full path ("Assets/Resources/UI/Coin.png") and class, or scenes.
#pragma once

#include "engine/content/Resources.h"

#include <string>
#include <vector>

namespace engine {

class AssetBundleLoad;
class AssetShelf;

/// What is held against its checksum when a bundle is opened. An asset's own bytes are checked whenever they are read.
enum class BundleCheck { Index, Everything };

class AssetBundle : public Object {
    ENGINE_CLASS(AssetBundle, Object)

public:
    /// None for a file that is missing or damaged, which is logged with the place of the damage. A bundle whose load
    /// over frames is under way is finished at once and given; so is one that is loaded already.
    static Ref<AssetBundle> LoadFromFile(const std::string& file, BundleCheck check = BundleCheck::Index);
    static std::shared_ptr<AssetBundleLoad> LoadFromFileOverFrames(const std::string& file,
                                                                   BundleCheck check = BundleCheck::Index);
    /// In the order in which they were loaded.
    static std::vector<Ref<AssetBundle>> AllLoaded();
    static void UnloadAll(bool withAssets);

    /// The file's name without folder.
    const std::string& Name() const override { return m_name; }

    /// By its full path first, then by its file name alone, each in the letter case given if there is one. References
    /// to other bundles are resolved when an asset is taken; those whose bundle isn't loaded stay absent.
    template <class T>
    Ref<T> Load(std::string_view path) {
        return static_cast<T*>(Load(path, T::Class()).Get());
    }
    Ref<Object> Load(std::string_view path, const ClassTable& assetClass);
    std::shared_ptr<AssetLoad> LoadOverFrames(std::string_view path, const ClassTable& assetClass);

    const std::vector<std::string>& AssetPaths() const { return m_assetPaths; }
    /// Full paths of its scenes; while the bundle is loaded, Scenes::Load finds them by name.
    const std::vector<std::string>& ScenePaths() const { return m_scenePaths; }

    /// Closes the file. With its assets, everything taken from it is destroyed; without, that stays usable.
    void Unload(bool withAssets);

protected:
    ~AssetBundle() override;

private:
    friend class BundleLoad;
    AssetBundle(const std::string& file, std::shared_ptr<AssetShelf> shelf);

    std::string m_file;
    std::string m_name;
    std::shared_ptr<AssetShelf> m_shelf;
    std::vector<std::string> m_assetPaths;
    std::vector<std::string> m_scenePaths;
};

class AssetBundleLoad : public AsyncOperation {
public:
    bool keepWaiting() override { return !IsDone(); }
    virtual bool IsDone() = 0;
    /// 0 to 1.
    virtual float Progress() = 0;
    virtual Ref<AssetBundle> GetBundle() const = 0;
};

} // namespace engine
