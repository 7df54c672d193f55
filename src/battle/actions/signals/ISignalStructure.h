/// The base of the records that signals carry. A record belongs to its cached file: all who play the file share it.
#pragma once

#include "assets/loader/AssetLoads.h"
#include "engine/draw/assets/Texture.h"
#include "engine/sound/AudioClip.h"

#include <algorithm>
#include <memory>
#include <span>

namespace game {

struct ISignalStructure {
    ENGINE_RECORD(ISignalStructure)

    using TemplateRef = engine::AssetRef<engine::GameObject>;
    using ClipRef = engine::AssetRef<engine::AudioClip>;
    using TextureRef = engine::AssetRef<engine::Texture>;
    /// A text asset, or the name of a script.
    using TextRef = SundriesFunc::SignalTextAsset;

    virtual ~ISignalStructure() = default;
    virtual const engine::ClassTable& Kind() const = 0;

    /// An empty record of the kind "Sound"; none for a name that no kind has in exactly this case.
    static std::shared_ptr<ISignalStructure> CreateSignalStructure(std::string_view signalName);
};

/// The first `count` of a record's list, as far as the list reaches.
template <class T>
std::span<const T> Counted(const std::vector<T>& items, int32_t count) {
    return std::span(items).first(std::min(items.size(), static_cast<size_t>(std::max(count, 0))));
}

} // namespace game

/// In a kind's record, first thing. With its class table, the readers and writers of all file forms know the kind.
#define SIGNAL_RECORD(Type)                                                                                            \
    ENGINE_DERIVED_RECORD(Type, ISignalStructure)                                                                      \
    const ::engine::ClassTable& Kind() const override {                                                                \
        return Class();                                                                                                \
    }
