/// What a cell of a list, or any shared part of a screen, shows. Lists and parts share the records with who made them.
#pragma once

#include "engine/math/Rect.h"
#include "engine/math/Vector3.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace game {

class ComponentItemData {
public:
    virtual ~ComponentItemData() = default;

    /// The kind of record, "ToastItem".
    virtual std::string_view prefix() const = 0;
    /// "ToastItem:7"
    std::string GetStringID() const { return std::string(prefix()) + ':' + std::to_string(key); }
    /// What tells it from all others, also in a list that is filled anew: "QuestItem:1501". Empty for a record that
    /// only its address tells from others.
    virtual std::string Identity() const { return key == 0 ? "" : GetStringID(); }

    std::int32_t key = 0; ///< Among its kind.

    // For the list that it is in.

    engine::Vector2 localPosition; ///< Where the cell's pivot is, from the upper left of the list's content.
    engine::Vector3 localScale = engine::Vector3::One();
    engine::Rect rect;         ///< A width or height above 0 takes the place of the template's.
    std::int32_t viewType = 0; ///< Which of the list's templates shows it.
};

using ComponentItemDataRef = std::shared_ptr<ComponentItemData>;

} // namespace game
