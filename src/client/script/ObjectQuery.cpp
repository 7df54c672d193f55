#include "client/script/ObjectQuery.h"

#include "core/text/StringExtension.h"
#include "engine/base/Error.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Utf16.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/RectMask.h"
#include "engine/canvas/TextHolder.h"
#include "engine/canvas/widgets/Control.h"
#include "engine/content/AssetLoaders.h"
#include "engine/content/Resources.h"
#include "engine/content/text/TextFault.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/Renderer.h"
#include "engine/fonts/Markup.h"
#include "engine/objects/Layers.h"
#include "engine/objects/Scenes.h"
#include "tables/localize/StringMng.h"
#include "ui/components/lists/ListItemView.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/views/ViewController.h"

#include <set>

namespace game::ObjectQuery {

using engine::GameObject;
using engine::Ref;
using engine::Vector2;

namespace {

using Objects = std::vector<Ref<GameObject>>;

bool IsThere(const GameObject& object) {
    if (!object.IsActive() || object.GetComponent<ViewPool>()) return false;
    if (const auto canvas = object.GetComponent<engine::Canvas>(); canvas && !canvas->IsEnabled()) return false;
    const auto group = object.GetComponent<engine::CanvasGroup>();
    return !group || !group->IsEnabled() || group->Alpha() > 0.0f;
}

template <class Visitor>
void VisitWhatIsThere(const GameObject& object, const Visitor& visit) {
    if (!IsThere(object)) return;
    visit(object);
    for (size_t index = 0; index < object.ChildCount(); ++index)
        VisitWhatIsThere(*object.Child(index), visit);
}

Objects SceneRoots() {
    Objects roots = engine::Scenes::Active().Roots();
    std::ranges::copy(engine::Scenes::Kept().Roots(), std::back_inserter(roots));
    return roots;
}

Objects ChildrenOf(const Objects& parents) {
    Objects children;
    for (const Ref<GameObject>& parent : parents)
        std::ranges::copy(parent->Children(), std::back_inserter(children));
    return children;
}

std::string AsRead(const std::string& text, engine::TextMarkup markup) {
    std::string plain =
        markup == engine::TextMarkup::On ? engine::ToUtf8(engine::ParseMarkup(engine::ToUtf16(text)).plain) : text;
    std::ranges::replace(plain, '\n', ' ');
    return plain;
}

std::string PatternOfKey(std::string_view keyAndValues);

/// The value of a text's placeholder, as "{1}" or "{1:#,0}". Other marks are the dialog's own tags, as for a picture
/// between words, and may stand for anything.
std::string PatternOfMark(std::string_view mark, const std::vector<std::string_view>& values) {
    const auto index =
        static_cast<size_t>(engine::ParseInt32(mark.substr(1, mark.find_first_of(":}") - 1)).value_or(-1));
    if (mark.front() != '{' || index >= values.size()) return "*";
    return values[index].starts_with('$') ? PatternOfKey(values[index].substr(1)) : std::string(values[index]);
}

std::string PatternOfKey(std::string_view keyAndValues) {
    const size_t open = std::min(keyAndValues.find('('), keyAndValues.size());
    const std::string_view key = keyAndValues.substr(0, open);
    std::vector<std::string_view> values;
    if (open < keyAndValues.size() && keyAndValues.ends_with(')'))
        values = StringExtension::Split(keyAndValues.substr(open + 1, keyAndValues.size() - open - 2), ',');

    const StringMng& texts = StringMng::Instance();
    const std::string* found = texts.FindString(key);
    const std::string text = AsRead(found ? *found : texts.GetBuiltInString(key), engine::TextMarkup::On);
    std::string pattern;
    for (size_t place = 0; place < text.size();) {
        const size_t mark = std::min(text.find_first_of("{<", place), text.size());
        pattern += text.substr(place, mark - place);
        if (mark == text.size()) break;
        place = std::min(text.find_first_of("}>", mark), text.size() - 1) + 1;
        pattern += PatternOfMark(std::string_view(text).substr(mark, place - mark), values);
    }
    return pattern;
}

/// Takes the mark and what follows it off the end.
std::optional<std::string_view> TakeSuffix(std::string_view& step, char mark) {
    const size_t place = step.find(mark);
    if (place == std::string_view::npos) return std::nullopt;
    return std::exchange(step, step.substr(0, place)).substr(place + 1);
}

/// A list uses its cells again and again, so their order in the tree says nothing.
void SortCellsByIndex(Objects& found) {
    const auto isCellOfFirst = [&](const Ref<GameObject>& object) {
        return object->Parent() == found.front()->Parent() && object->GetComponent<ListItemView>();
    };
    if (!std::ranges::all_of(found, isCellOfFirst)) return;
    std::ranges::sort(found, {},
                      [](const Ref<GameObject>& cell) { return cell->GetComponent<ListItemView>()->Index(); });
}

Objects FindAmong(const Objects& trees, std::string_view step) {
    const std::optional<std::string_view> text = TakeSuffix(step, '=');
    const std::optional<std::string_view> number = TakeSuffix(step, '#');
    Objects found;
    for (const Ref<GameObject>& tree : trees)
        VisitWhatIsThere(*tree, [&](const GameObject& object) {
            if (object.Name() == step && (!text || Shows(object, *text)))
                found.emplace_back(const_cast<GameObject*>(&object));
        });
    SortCellsByIndex(found);
    if (!number) return found;
    const int place = engine::ParseInt32(*number).value_or(0);
    if (place < 1) throw engine::Error("objects are counted from 1, as in \"Cell#1\"");
    return std::cmp_less_equal(place, found.size()) ? Objects{found[static_cast<size_t>(place - 1)]} : Objects();
}

/// The middle first, then places near the rim, for what is partly hidden.
std::vector<Vector2> PointsOnCanvas(const engine::CanvasRect& place, engine::Canvas& canvas) {
    const std::array<engine::Vector3, 4> corners = place.WorldCorners();
    std::vector<Vector2> points;
    for (const float up : {0.5f, 0.9f, 0.1f})
        for (const float right : {0.5f, 0.9f, 0.1f})
            points.push_back(
                canvas.WorldToScreen(corners[0] + (corners[1] - corners[0]) * up + (corners[3] - corners[0]) * right));
    return points;
}

/// Whether the window of a list hides that place: it takes a drag to see it.
bool IsScrolledAway(const GameObject& object, engine::Canvas& canvas, const Vector2& point) {
    const auto window = object.GetComponentInParents<engine::RectMask>();
    const auto place = window ? window->GetComponent<engine::CanvasRect>() : nullptr;
    if (!place) return false;
    const std::array<engine::Vector3, 4> corners = place->WorldCorners();
    const Vector2 low = canvas.WorldToScreen(corners[0]), high = canvas.WorldToScreen(corners[2]);
    return !engine::Rect{low.x, low.y, high.x - low.x, high.y - low.y}.Contains(point);
}

std::vector<Vector2> PointsInScene(const GameObject& object) {
    const Ref<engine::Camera> camera = engine::Camera::Main();
    if (!camera) return {};
    const auto renderer = object.GetComponentInChildren<engine::Renderer>();
    const engine::Vector3 seen = camera->WorldToScreen(renderer ? renderer->GetBounds().Center() : object.Position());
    if (seen.z <= 0.0f) return {};
    return {Vector2{seen.x, seen.y}};
}

} // namespace

Objects Find(std::string_view path) {
    Objects trees = SceneRoots();
    Objects found;
    for (const std::string_view step : StringExtension::Split(path, '/')) {
        found = FindAmong(trees, step);
        trees = ChildrenOf(found);
    }
    return found;
}

std::string NearestTo(std::string_view path) {
    Objects trees = SceneRoots();
    for (const std::string_view step : StringExtension::Split(path, '/')) {
        const Objects found = FindAmong(trees, step);
        if (found.empty()) {
            std::set<std::string_view> names;
            for (const Ref<GameObject>& tree : trees)
                VisitWhatIsThere(*tree, [&](const GameObject& object) { names.insert(object.Name()); });
            constexpr std::size_t Few = 8;
            std::string nearest =
                engine::NearestOf(step.substr(0, step.find_first_of("#=")), {names.begin(), names.end()});
            if (!nearest.empty() || names.size() > Few) return nearest;
            for (const std::string_view name : names)
                nearest += (nearest.empty() ? "; below it are " : ", ") + std::string(name);
            return nearest;
        }
        trees = ChildrenOf(found);
    }
    return {};
}

Objects FindAll(const std::function<bool(const GameObject&)>& matches) {
    Objects found;
    for (const Ref<GameObject>& root : SceneRoots())
        VisitWhatIsThere(*root, [&](const GameObject& object) {
            if (matches(object)) found.emplace_back(const_cast<GameObject*>(&object));
        });
    return found;
}

std::string PathOf(const GameObject& object) {
    return object.Parent() ? PathOf(*object.Parent()) + "/" + object.Name() : object.Name();
}

std::vector<std::string> Texts(const GameObject& object) {
    std::vector<std::string> texts;
    VisitWhatIsThere(object, [&texts](const GameObject& each) {
        for (const engine::Component* component : each.Components())
            if (const auto* label = dynamic_cast<const engine::TextHolder*>(component); label && component->IsEnabled())
                texts.push_back(AsRead(label->Text(), label->Markup()));
    });
    return texts;
}

std::vector<std::string> Pictures(const GameObject& object) {
    std::vector<std::string> pictures;
    VisitWhatIsThere(object, [&pictures](const GameObject& each) {
        const auto image = each.GetComponent<engine::Image>();
        const Ref<engine::Sprite> sprite = image && image->IsEnabled() ? image->GetSprite() : nullptr;
        if (!sprite) return;
        const std::string file = engine::Resources::PathOf(*sprite);
        const std::string_view path = engine::WithoutAssetRoot(file);
        const std::string_view extension = engine::ExtensionOf(path);
        std::string& picture = pictures.emplace_back(path.substr(0, path.size() - extension.size()));
        if (extension == ".atlas") picture += "/" + sprite->Name();
    });
    return pictures;
}

bool Matches(std::string_view text, std::string_view pattern) {
    const size_t star = pattern.find('*');
    if (star == std::string_view::npos) return text == pattern;
    if (!text.starts_with(pattern.substr(0, star))) return false;
    for (size_t rest = star; rest <= text.size(); ++rest)
        if (Matches(text.substr(rest), pattern.substr(star + 1))) return true;
    return false;
}

bool Shows(const GameObject& object, std::string_view text) {
    const auto withoutBlanks = [](std::string words) {
        std::erase(words, ' ');
        return words;
    };
    const std::string pattern = withoutBlanks(text.starts_with('$') ? PatternOfKey(text.substr(1)) : std::string(text));
    // "*" stands for some text, not for an empty label.
    const auto matches = [&](const std::string& shown) {
        return shown.empty() == pattern.empty() && Matches(withoutBlanks(shown), pattern);
    };
    return std::ranges::any_of(Texts(object), matches);
}

Reach ReachFor(const GameObject& object, Approach approach) {
    const auto control = object.GetComponentInParents<engine::Control>();
    if (approach == Approach::Press && control && !control->IsInteractable()) return {std::nullopt, "it is grey"};
    engine::Canvas* const canvas = engine::Canvas::Around(object);
    const auto place = object.GetComponent<engine::CanvasRect>();
    const bool isOnCanvas = canvas && place;
    if (isOnCanvas && engine::Pointer::GetCanvasTouches() == engine::Pointer::CanvasTouches::Off)
        return {std::nullopt, "the interface takes no touches"};

    const engine::Rect screen{0.0f, 0.0f, engine::Screen::Size().x, engine::Screen::Size().y};
    // A guide lifts things of the scene above the interface.
    const bool isUncovered =
        !isOnCanvas && (approach == Approach::Drop || object.Layer() == engine::Layers::Find("PostUIObject"));
    std::string obstacle;
    for (const Vector2& point : isOnCanvas ? PointsOnCanvas(*place, *canvas) : PointsInScene(object)) {
        if (!screen.Contains(point)) continue;
        const std::vector<Ref<engine::Graphic>> hits = engine::Canvas::GraphicsAt(point);
        const GameObject* hit = hits.empty() || isUncovered ? nullptr : &hits.front()->Owner();
        if (hit ? hit == &object || hit->IsDescendantOf(object) : !isOnCanvas) return {point, ""};
        if (obstacle.empty() && isOnCanvas && IsScrolledAway(object, *canvas, point)) obstacle = "it is scrolled away";
        if (obstacle.empty()) obstacle = hit ? "a finger there meets " + PathOf(*hit) : "it takes no touches";
    }
    return {std::nullopt, obstacle.empty() ? "it is off the screen" : obstacle};
}

std::string OpenViews() {
    engine::OrderedMap<std::string, int> counts;
    for (const Ref<ViewController>& view : engine::Scenes::Find<ViewController>())
        if (view->IsVisible()) ++counts[view->Owner().Name()];
    std::string names;
    for (const auto& [name, count] : counts)
        names += (names.empty() ? "" : ", ") + name + (count > 1 ? engine::Format(" x {0}", count) : "");
    return names.empty() ? "none" : names;
}

} // namespace game::ObjectQuery
