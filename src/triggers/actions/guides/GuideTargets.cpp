/*
 * Turns a view or an object, together with an element's name, into the object to point at. The
 * overloads build on each other: ElementOrView settles the name, the one for views steps to the
 * view's own object, and the one for objects searches below it.
 */
#include "triggers/actions/guides/GuideTargets.h"

#include "ui/framework/ViewFunctions.h"

namespace game {

bool GuideTargets::IsKnown(std::string_view viewPath) {
    return SundriesFunc::GetViewTable(viewPath) != nullptr;
}

bool GuideTargets::IsNamed(std::string_view elementName) {
    return !elementName.empty() && elementName != "None";
}

GuideTargets::ObjectRef GuideTargets::Element(const ObjectRef& start, std::string_view elementName) {
    return IsNamed(elementName) ? SundriesFunc::FindChildObject(start, elementName) : start;
}

GuideTargets::ObjectRef GuideTargets::Element(const engine::Ref<View>& view, std::string_view elementName) {
    return view ? Element(ObjectRef(&view->Owner()), elementName) : nullptr;
}

GuideTargets::ObjectRef GuideTargets::ElementOrView(const engine::Ref<View>& view, std::string_view viewPath,
                                                    std::string_view elementName) {
    const ViewTable::Item* item = SundriesFunc::GetViewTable(viewPath);
    // The empty name makes Element return the view's own object.
    return Element(view, item && elementName == item->viewClassName() ? "" : elementName);
}

} // namespace game
