/// How the actions that guide the player find what they point at. Whatever is missing makes the result absent, and the
/// action then ends without a word; only a scene load makes it wait.
#pragma once

#include "triggers/engine/core/TriggerFamily.h"
#include "ui/framework/views/ViewController.h"

namespace game {

/// The names under which a trigger system keeps the guides that later actions close.
namespace GuideNames {
inline constexpr std::string_view Overlays = "FocusUIComponent";
inline constexpr std::string_view Drags = "DragInduceUI";
inline constexpr std::string_view Highlights = "HighlightComponent";
inline constexpr std::string_view HighlightCarriers = "HighlightListComponent";
} // namespace GuideNames

namespace GuideTargets {

using ObjectRef = engine::Ref<engine::GameObject>;

/// Whether a view table knows the path of a template.
bool IsKnown(std::string_view viewPath);
/// Files write "None", or nothing, where they name no element.
bool IsNamed(std::string_view elementName);

/// By name or path below an object; the object itself without a name.
ObjectRef Element(const ObjectRef& start, std::string_view elementName);
ObjectRef Element(const engine::Ref<View>& view, std::string_view elementName);
/// Like `Element`, but the class name of the view's entry in the table also stands for the view itself.
ObjectRef ElementOrView(const engine::Ref<View>& view, std::string_view viewPath, std::string_view elementName);

/// The first of the open views, or else of the pool's views in use, whose property is of that type and value.
template <class T>
engine::Ref<View> ViewByProperty(std::string_view viewPath, const ViewProperty& property, const T& value) {
    return TriggerViews::Choose(viewPath,
                                [&](const engine::Ref<View>& view) { return property.Read<T>(view) == value; });
}

template <class T>
engine::Ref<T> ComponentOn(const ObjectRef& object) {
    return object ? object->GetComponent<T>() : nullptr;
}

} // namespace GuideTargets

} // namespace game
