/// The base of what is loaded and shared: textures, sounds, texts, saved data. Object templates are GameObjects
/// without a scene, and are kept and unloaded in the same way.
#pragma once

#include "engine/objects/Object.h"

namespace engine {

class Asset : public Object {
    ENGINE_CLASS(Asset, Object)

public:
    /// The file's name without folder and extension.
    const std::string& Name() const override { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }

protected:
    Asset() = default;
    ~Asset() override = default;

private:
    std::string m_name;
};

/// A saved data asset: a class of its own whose fields a text file fills.
class DataAsset : public Asset {
    ENGINE_CLASS(DataAsset, Asset)

public:
    /// After its fields are filled, in a loaded asset and in each copy: the place to build look-ups.
    virtual void OnLoaded() {}
};

/// A copy of a data asset for its reader alone, with fields and shared records of its own.
Ref<DataAsset> CopyOf(const DataAsset& asset);

} // namespace engine
