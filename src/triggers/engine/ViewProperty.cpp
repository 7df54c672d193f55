/*
 * Resolves a property name to a marked member in the class tables, and reads or writes that member
 * on the component that a view's object carries. Find does the name lookup once and keeps the
 * declaring class and the member; the component is looked up again on each access, so one property
 * serves many views. TriggerViews supplies those views: it turns a template path into a view table
 * entry, then searches the open views by class name and the pool by the entry's name.
 */
#include "triggers/engine/ViewProperty.h"

#include "triggers/engine/TriggerAccess.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/views/ViewController.h"

namespace game {

ViewProperty ViewProperty::Find(std::string_view qualifiedName) {
    // The last dot separates the property, so a namespace stays with the class:
    // "game.PhaseAlarmUI.phaseCount" gives "game.PhaseAlarmUI" and "phaseCount".
    const size_t dot = qualifiedName.rfind('.');
    if (dot == std::string_view::npos) return {};
    return Find(qualifiedName.substr(0, dot), qualifiedName.substr(dot + 1));
}

ViewProperty ViewProperty::Find(std::string_view className, std::string_view propertyName) {
    // The full name goes first, then the part after its last dot. For a name without a dot rfind
    // gives npos, and npos + 1 is 0, so the second attempt just repeats the whole name.
    const engine::ClassTable* viewClass = engine::Classes::Find(className);
    // A file may name the class with its namespace, which the tables of views leave out.
    if (!viewClass) viewClass = engine::Classes::Find(className.substr(className.rfind('.') + 1));
    const engine::Member* member = viewClass ? FindTriggerProperty(*viewClass, propertyName) : nullptr;
    if (!member) return {};

    ViewProperty property;
    // Keeping the declaring class instead of the named one makes a property equal to itself when
    // it is found through two different derived classes.
    property.m_declaringClass = viewClass->DeclaringClass(*member);
    property.m_member = member;
    const bool isInherited = property.m_declaringClass != viewClass;
    // An inherited static property is refused, and must be named through the class that declares
    // it. Inherited properties of an instance are fine.
    return member->isStatic && isInherited ? ViewProperty() : property;
}

// Needs a property that isn't empty, as m_declaringClass is dereferenced. The public templates see
// to that: Holds is false for an empty one and is tested first.
void* ViewProperty::TargetOn(const engine::Ref<View>& view) const {
    return view ? view->Owner().FindComponent(*m_declaringClass) : nullptr;
}

bool ViewProperty::Get(const engine::Ref<View>& view, void* value) const {
    void* target = TargetOn(view);
    // A property without a getter can't be read. A null target passes only for a static property.
    if (!m_member->call || (!target && !IsStatic())) return false;
    // The result is written straight into value, which must point to an object of the member's
    // exact type; Holds has checked that in Read.
    m_member->call(target, nullptr, value);
    return true;
}

bool ViewProperty::GetOfClass(void* value) const {
    // Tests the member's own flag and not IsStatic(), which would turn away a static property that
    // has no setter.
    if (!m_member->call || !m_member->isStatic) return false;
    m_member->call(nullptr, nullptr, value);
    return true;
}

bool ViewProperty::Set(const engine::Ref<View>& view, const void* value) const {
    void* target = TargetOn(view);
    if (!m_member->set || (!target && !IsStatic())) return false;
    // The setter takes a list of pointers to its arguments, so it gets the address of the pointer:
    // a list of one.
    m_member->set(target, &value, nullptr);
    return true;
}

engine::Ref<ViewController> TriggerViews::FindOpen(std::string_view templatePath) {
    const ViewTable::Item* item = SundriesFunc::GetViewTable(templatePath);
    // The path only leads to the class name, and the search among open views goes by that.
    return item ? SundriesFunc::FindUIView(item->viewClassName()) : nullptr;
}

engine::Ref<ViewController> TriggerViews::FindOrTake(std::string_view templatePath) {
    if (const auto open = FindOpen(templatePath)) return open;
    const ViewTable::Item* item = SundriesFunc::GetViewTable(templatePath);
    // The pool is asked by the entry's name, not by its class name as the open views are.
    const engine::Ref<View> taken = item ? ViewPool::AddOrGetUsingOperation(item->name()).uiView() : nullptr;
    return taken ? taken->As<ViewController>() : nullptr;
}

engine::Ref<View> TriggerViews::Choose(std::string_view templatePath,
                                       const std::function<bool(const engine::Ref<View>&)>& matches) {
    const ViewTable::Item* item = SundriesFunc::GetViewTable(templatePath);
    if (!item) return nullptr;
    // Generic because the open views and the pool's come as different lists. Null entries are
    // skipped before matches sees them.
    const auto firstOf = [&](const auto& views) -> engine::Ref<View> {
        for (const auto& view : views)
            if (view && matches(view)) return view;
        return nullptr;
    };
    // Once there is a list of open views the pool isn't asked, even if none of them matches.
    if (const auto open = SundriesFunc::FindUIViews(item->viewClassName())) return firstOf(*open);
    return firstOf(ViewPool::Instance()->GetUsingList(item->name()));
}

} // namespace game
