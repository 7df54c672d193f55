/*
 * Turns paths into objects and objects back into paths. FindObject cuts the path into steps and
 * then either follows them from a fixed object or searches the trees below the roots for a place
 * where all of them fit. PathFromRoot goes the other way and writes steps that ReadStep can take
 * apart again, falling back to bare places for names that would be misread.
 */
#include "engine/content/text/ObjectPath.h"

#include <charconv>

namespace engine {

namespace {

struct Step {
    std::string_view name; // empty for a child told by its place alone
    size_t index = 0;
    bool hasName = true;
};

// "Row[2]" becomes the name "Row" with index 2, "[3]" a nameless step with index 3, and "Row" the
// name with index 0.
Step ReadStep(std::string_view text) {
    Step step{text};
    const size_t bracket = text.rfind('[');
    if (bracket == std::string_view::npos || !text.ends_with(']')) return step;
    const char* const last = text.data() + text.size() - 1;
    const auto [end, error] = std::from_chars(text.data() + bracket + 1, last, step.index);
    // Starts afresh because from_chars may have stored a number already: "a[1x]" must be a plain
    // name with index 0, not 1.
    if (error != std::errc() || end != last) return Step{text};
    step.name = text.substr(0, bracket);
    step.hasName = bracket > 0;
    return step;
}

std::vector<Step> ReadSteps(std::string_view path) {
    std::vector<Step> steps;
    while (!path.empty()) {
        const size_t slash = std::min(path.find('/'), path.size());
        steps.push_back(ReadStep(path.substr(0, slash)));
        // Removes the slash too, but no more than is left. A slash at the very end therefore adds
        // no step.
        path.remove_prefix(std::min(slash + 1, path.size()));
    }
    return steps;
}

/// The children of an object, or the roots of a scope.
struct Siblings {
    const GameObject* parent = nullptr;
    const std::vector<GameObject*>* roots = nullptr;

    size_t Count() const { return parent ? parent->ChildCount() : roots->size(); }
    GameObject* At(size_t index) const { return parent ? parent->Child(index).Get() : (*roots)[index]; }
};

GameObject* TakeStep(const Siblings& siblings, const Step& step) {
    // Without a name the index counts all siblings; with one it counts only those of that name, so
    // "Row[2]" is the third Row.
    if (!step.hasName) return step.index < siblings.Count() ? siblings.At(step.index) : nullptr;
    size_t toSkip = step.index;
    for (size_t index = 0, count = siblings.Count(); index < count; ++index)
        if (GameObject* object = siblings.At(index); object->Name() == step.name && toSkip-- == 0) return object;
    return nullptr;
}

GameObject* Follow(GameObject* from, std::span<const Step> steps) {
    // The check keeps a failed step null to the end. Siblings without a parent would turn to the
    // roots, which are not set here.
    for (const Step& step : steps)
        if (from) from = TakeStep({from}, step);
    return from;
}

/// The first, or by its index a later one, from which the steps behind the first lead on.
GameObject* SearchTree(const Siblings& siblings, std::span<const Step> steps, size_t& toSkip) {
    // The count to skip is shared by the whole search and falls only when the full path fits. For
    // "Row[1]/Label" a Row without a Label is not counted, and the second one that has a Label is
    // found.
    for (size_t index = 0, count = siblings.Count(); index < count; ++index) {
        GameObject* object = siblings.At(index);
        if (object->Name() == steps.front().name)
            if (GameObject* found = Follow(object, steps.subspan(1)); found && toSkip-- == 0) return found;
        if (GameObject* found = SearchTree({object}, steps, toSkip)) return found;
    }
    return nullptr;
}

} // namespace

GameObject* FindObject(const PathScope& scope, std::string_view path) {
    // A bare "/" has no steps, so Follow hands back the root itself.
    if (path.starts_with('/')) return Follow(scope.root, ReadSteps(path.substr(1)));
    const std::vector<Step> steps = ReadSteps(path);
    if (steps.empty()) return nullptr;
    // A nameless first step picks among the roots alone, since a place means nothing across a
    // whole tree.
    if (!steps.front().hasName)
        return Follow(TakeStep({nullptr, &scope.roots}, steps.front()), std::span(steps).subspan(1));
    size_t toSkip = steps.front().index;
    return SearchTree({nullptr, &scope.roots}, steps, toSkip);
}

// A "/" would be split by ReadSteps, and a closing "]" could be taken for an index by ReadStep.
bool CanBeStep(std::string_view name) {
    return !name.empty() && name.find('/') == std::string_view::npos && !name.ends_with(']');
}

// Climbs by recursion until it meets the root, so the root must be the object itself or one of its
// ancestors.
std::string PathFromRoot(const GameObject& root, const GameObject& object) {
    if (&object == &root) return "/";
    const GameObject& parent = *object.Parent();
    std::string path = PathFromRoot(root, parent);
    if (&parent != &root) path += '/';

    // With children Row, Label, Row, the last has place 2 and one namesake before it, which gives
    // "Row[1]". The first gets plain "Row".
    size_t place = 0, ofSameName = 0;
    for (; parent.Child(place).Get() != &object; ++place)
        ofSameName += parent.Child(place)->Name() == object.Name();
    if (!CanBeStep(object.Name())) return path + '[' + std::to_string(place) + ']';
    return path + object.Name() + (ofSameName ? '[' + std::to_string(ofSameName) + ']' : "");
}

} // namespace engine
