/// Reads a record of settings that ships with the client.
#pragma once

#include "engine/content/Resources.h"

#include <string>

namespace game {

template <class T>
class SettingsSetter {
public:
    virtual ~SettingsSetter() = default;
    virtual std::string ResourceName() const = 0;

    /// A copy of its own: what is changed in it stays in this process. Absent when there is no such record.
    engine::Ref<T> Get() const {
        const engine::Ref<T> asset = engine::Resources::Load<T>(ResourceName());
        return asset ? engine::CopyOf(*asset)->template As<T>() : nullptr;
    }
};

} // namespace game
