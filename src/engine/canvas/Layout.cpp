/*
 * Collects the rectangles whose layout is out of date and works them out in passes. A change
 * climbs to the topmost rectangle of an unbroken chain of layout groups, and that root waits in a
 * list until the next rebuild. A pass goes over the tree below a root twice for widths, measuring
 * and then arranging, and twice more for heights. The lists and counters are shared, unlocked
 * state of the whole process.
 */
#include "engine/canvas/Layout.h"
#include "engine/base/Log.h"
#include "engine/canvas/LayoutElement.h"
#include "engine/canvas/LayoutGroup.h"
#include "engine/canvas/LayoutPass.h"

namespace engine {

namespace {

// Roots that wait for a pass, each held once; the references are counted, so an entry can outlive
// its place in the tree.
std::vector<Ref<CanvasRect>> g_changed;
Layout::Automatic g_automatic = Layout::Automatic::On;
// Passes under way, counted because a listener may start one within another.
int g_running = 0;

// Plain pointers to the enabled groups: a group must be removed before it goes away.
std::vector<LayoutGroup*> g_layoutGroups;
bool g_hierarchyChanged = false;
uint32_t g_arrangedOrder = 0;

template <class T>
T* Find(const GameObject& object) {
    auto* found = static_cast<T*>(object.FindComponent(T::Class()));
    return found && found->IsEnabled() ? found : nullptr;
}

bool HasLayout(const GameObject& object) {
    return Find<LayoutGroup>(object) || Find<ContentSizeFitter>(object) || Find<AspectFitter>(object);
}

float& Part(LayoutSize& size, int part) {
    return part == 0 ? size.minimum : part == 1 ? size.preferred : size.flexible;
}

} // namespace

void Layout::Rebuild(CanvasRect& rect) {
    LayoutPass::Run(rect);
}

// Each round takes the whole list first, so marks made during a pass go into a fresh one for the
// next round. What is left after the tenth round stays for the next call.
void Layout::RebuildChanged() {
    LayoutPass::MarkThoseWithOtherChildren();
    // Listeners may change more in answer to new sizes; two that answer each other for ever mustn't hold up the frame.
    for (int round = 0; round < 10 && !g_changed.empty(); ++round)
        for (const Ref<CanvasRect>& rect : std::exchange(g_changed, {}))
            if (rect && rect->Owner().IsActive()) LayoutPass::Run(*rect);
}

// Climbs while the parent has an enabled group, since a child's size can alter all of those. A
// rectangle with no layout on it and no group directly above is dropped.
void Layout::MarkChanged(const CanvasRect& rect) {
    const CanvasRect* root = &rect;
    bool hasLayout = HasLayout(rect.Owner());
    while (const CanvasRect* parent = root->ParentRect()) {
        if (!Find<LayoutGroup>(parent->Owner())) break;
        root = parent;
        hasLayout = true;
    }
    if (!hasLayout) return;
    const Ref<CanvasRect> changed = const_cast<CanvasRect*>(root);
    if (std::ranges::find(g_changed, changed) == g_changed.end()) g_changed.push_back(changed);
}

void Layout::SetAutomatic(Automatic automatic) {
    g_automatic = automatic;
}

Layout::Automatic Layout::GetAutomatic() {
    return g_automatic;
}

// Merges minimum, preferred and flexible separately. A negative value is no request; otherwise the
// higher priority wins, and equals take the larger. A preferred 40 at priority 0 and 30 at
// priority 1 give 30, whichever component comes first.
LayoutSize Layout::SizeOf(const CanvasRect& rect, Axis axis) {
    LayoutSize result;
    int priorities[3] = {};
    for (Component* component : rect.Owner().Components()) {
        if (!component->IsEnabled()) continue;
        const auto* source = dynamic_cast<const LayoutSource*>(component);
        if (!source) continue;
        LayoutSize size = source->GetLayoutSize(axis);
        const int priority = source->LayoutPriority();
        for (int part = 0; part < 3; ++part) {
            float& best = Part(result, part);
            const float value = Part(size, part);
            if (value < 0.0f || (best >= 0.0f && priority < priorities[part])) continue;
            best = best >= 0.0f && priority == priorities[part] ? std::max(best, value) : value;
            priorities[part] = priority;
        }
    }
    result.minimum = std::max(result.minimum, 0.0f);
    // A minimum of 50 with a preferred 30 makes both 50, so later steps may rely on preferred
    // being no less than minimum.
    result.preferred = std::max(result.preferred, result.minimum);
    result.flexible = std::max(result.flexible, 0.0f);
    return result;
}

float Layout::PreferredSize(const CanvasRect& rect, Axis axis) {
    return SizeOf(rect, axis).preferred;
}

// LayoutPass

void LayoutPass::OnShapeChanged(const CanvasRect& rect) {
    // Shapes set by a running pass are its own results; marking them would queue the same root
    // again and again.
    if (g_running == 0) Layout::MarkChanged(rect);
}

void LayoutPass::OnTreeChanged() {
    g_hierarchyChanged = true;
}

void LayoutPass::Add(LayoutGroup& group) {
    g_layoutGroups.push_back(&group);
}

void LayoutPass::Remove(LayoutGroup& group) {
    std::erase(g_layoutGroups, &group);
}

void LayoutPass::MarkThoseWithOtherChildren() {
    const uint32_t order = GameObject::SiblingOrderVersion();
    // The exchange stands first so that the flag is cleared even when the order has changed too.
    if (!std::exchange(g_hierarchyChanged, false) && order == g_arrangedOrder) return;
    g_arrangedOrder = order;
    for (LayoutGroup* group : g_layoutGroups)
        if (group->Children() != group->m_arranged) Layout::MarkChanged(group->Place());
}

// Widths are finished before heights are measured, because wrapped text and flexible grids take
// their height from the width. An exception ends this root's pass but is logged here, so the
// counter comes down again and other roots still get their turn.
void LayoutPass::Run(CanvasRect& root) {
    ++g_running;
    try {
        for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
            Measure(root.Owner(), axis);
            Arrange(root.Owner(), axis);
        }
    } catch (...) {
        Log::CurrentException("the layout of \"" + root.Name() + "\"");
    }
    --g_running;
}

// Children go first: a group reads the stored sizes of the groups inside it.
void LayoutPass::Measure(const GameObject& object, Axis axis) {
    for (size_t index = 0; index < object.ChildCount(); ++index)
        if (const Ref<GameObject> child = object.Child(index); child->IsActiveSelf()) Measure(*child, axis);
    if (auto* group = Find<LayoutGroup>(object)) group->m_sizes[static_cast<size_t>(axis)] = group->Measure(axis);
}

// The object's own size is settled before its group shares it out, and the children follow once
// they have been given theirs.
void LayoutPass::Arrange(const GameObject& object, Axis axis) {
    if (auto* fitter = Find<ContentSizeFitter>(object)) fitter->Apply(axis);
    if (auto* fitter = Find<AspectFitter>(object)) fitter->Apply();
    if (auto* group = Find<LayoutGroup>(object)) {
        group->Arrange(axis);
        if (axis == Axis::Vertical) group->m_arranged = group->Children();
    }
    for (size_t index = 0; index < object.ChildCount(); ++index)
        if (const Ref<GameObject> child = object.Child(index); child->IsActiveSelf()) Arrange(*child, axis);
}

} // namespace engine
