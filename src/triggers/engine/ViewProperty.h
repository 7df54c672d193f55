/// How a trigger file looks into a screen: it names a property that the view's class offers to triggers
/// (TriggerAccess.h), and the template of the view to read it from or write it to.
///
///     PropertyName="SystemValue.Property:PhaseAlarmUI.phaseCount"
#pragma once

#include "engine/classes/ClassTable.h"
#include "engine/objects/Ref.h"

#include <functional>
#include <optional>
#include <string_view>

namespace game {

class View;
class ViewController;

/// A property by its name. An empty one is neither read nor written. Values are never converted: a property of another
/// type than the one asked for isn't there.
class ViewProperty {
public:
    ViewProperty() = default;
    /// From "Class.property". Empty for a class that isn't known, or a property that it doesn't offer to triggers.
    static ViewProperty Find(std::string_view qualifiedName);
    static ViewProperty Find(std::string_view className, std::string_view propertyName);

    explicit operator bool() const { return m_member != nullptr; }
    bool operator==(const ViewProperty&) const = default;

    /// True for a property that needs no view. A static one that can only be read is still reached through a view.
    bool IsStatic() const { return m_member && m_member->isStatic && m_member->set; }
    template <class T>
    bool Holds() const {
        return m_member && m_member->type == engine::TypeOf<T>();
    }

    /// From the component of the declaring class on the view's object; none without such a component.
    template <class T>
    std::optional<T> Read(const engine::Ref<View>& view) const {
        T value{};
        return Holds<T>() && Get(view, &value) ? std::optional(std::move(value)) : std::nullopt;
    }
    /// A property of the class itself, whether it can be written or not.
    template <class T>
    std::optional<T> ReadOfClass() const {
        T value{};
        return Holds<T>() && GetOfClass(&value) ? std::optional(std::move(value)) : std::nullopt;
    }
    /// False when nothing was written.
    template <class T>
    bool Write(const engine::Ref<View>& view, const T& value) const {
        return Holds<T>() && Set(view, &value);
    }

private:
    void* TargetOn(const engine::Ref<View>& view) const;
    bool Get(const engine::Ref<View>& view, void* value) const;
    bool GetOfClass(void* value) const;
    bool Set(const engine::Ref<View>& view, const void* value) const;

    const engine::ClassTable* m_declaringClass = nullptr;
    const engine::Member* m_member = nullptr;
};

/// Finds views by the asset path of their template. A path that the view table doesn't know finds none.
namespace TriggerViews {

/// The one on a view stack.
engine::Ref<ViewController> FindOpen(std::string_view templatePath);
/// The open one, else the pool's: the one that was taken last, or a hidden one that is taken for the purpose.
engine::Ref<ViewController> FindOrTake(std::string_view templatePath);
/// The first that `matches` among the open ones, or, where none is open, among those of the pool that are in use.
engine::Ref<View> Choose(std::string_view templatePath, const std::function<bool(const engine::Ref<View>&)>& matches);

} // namespace TriggerViews

} // namespace game
