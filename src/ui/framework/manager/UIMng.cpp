/*
 * Keeps one interface root across scenes and finds objects in it by name. The root is taken from
 * the scene, or made from its template by the asynchronous start, and TakeRoot remembers its
 * canvas. From then on Update moves the contents of each new scene's canvas over, and FindUI
 * searches the result. MatchingUIComponent needs none of this: it works from the component that it
 * is given.
 */
#include "ui/framework/manager/UIMng.h"

#include "assets/loader/AssetLoads.h"
#include "core/text/StringExtension.h"
#include "engine/objects/Instantiate.h"
#include "engine/objects/Scenes.h"

namespace game {

using engine::GameObject;
using GameObjectRef = UIMng::GameObjectRef;

namespace {

constexpr const char* RootName = "UIRoot";
constexpr const char* CanvasName = "Canvas";

/// Only at the start may a path begin one level further down.
enum class Start { Here, HereOrBelow };

GameObjectRef FindPath(const GameObjectRef& object, std::string_view path, Start start) {
    // For "Popup/Button" from the canvas, the canvas has another name, so its children are tried
    // with the whole path. The child "Popup" matches and passes "Button" on to its own children.
    // Those calls use Start::Here, so nothing deeper is searched.
    const size_t slash = path.find('/');
    const bool isLast = slash == std::string_view::npos;
    const bool isNamed = object->Name() == path.substr(0, slash);
    if (isNamed && isLast) return object;
    if (!isNamed && start == Start::Here) return nullptr;
    for (const GameObjectRef& child : object->Children())
        if (const GameObjectRef found = FindPath(child, isNamed ? path.substr(slash + 1) : path, Start::Here))
            return found;
    return nullptr;
}

/// Sets the field if what it refers to is on the object.
bool Bind(engine::Component& uiBase, const engine::Member& field, GameObject& object) {
    engine::Object* bound = &object;
    // A field for a GameObject takes the object itself, any other the component of its type. If
    // there is none, the field keeps its value.
    if (&field.type->table() != &GameObject::Class()) bound = object.FindComponent(field.type->table());
    if (bound) *static_cast<engine::AnyRef*>(field.In(&uiBase)) = engine::AnyRef(bound);
    return bound != nullptr;
}

} // namespace

void UIMng::Initialization() {
    Singleton::Initialization();
    if (!m_uiRoot) TakeRoot(engine::Scenes::FindObject(RootName));
}

engine::Routine UIMng::InitializationAsync() {
    Singleton::Initialization();
    if (m_uiRoot) co_return;
    GameObjectRef root = engine::Scenes::FindObject(RootName);
    if (!root) {
        const auto loaded =
            co_await LoadAssetAsyncOperation<GameObject>::Start(SundriesFunc::GetAssetPath("UI/UIRoot", ".prefab"));
        if (loaded) root = engine::Instantiate(loaded);
    }
    TakeRoot(root);
}

void UIMng::TakeRoot(const GameObjectRef& root) {
    // Neither a scene without a root nor a failed load is an error: the members stay empty and
    // FindUI finds nothing.
    if (!root) return;
    m_uiRoot = root;
    m_canvasRoot = root->FindByName(CanvasName);
    root->SetParent(rootHierarchy());
}

void UIMng::Finalization() {
    if (m_uiRoot) engine::DestroyNow(m_uiRoot);
    Singleton::Finalization();
}

void UIMng::Update() {
    const std::string& scene = engine::Scenes::Active().Name();
    // The name is noted even when there is no canvas yet. The roots are searched only in the frame
    // in which the name has changed.
    if (std::exchange(m_lastLoadedSceneName, scene) == scene || !m_canvasRoot) return;
    for (const GameObjectRef& root : engine::Scenes::Active().Roots()) {
        const GameObjectRef canvas = root->Name() == RootName ? root->FindByName(CanvasName) : nullptr;
        if (!canvas) continue;
        for (const GameObjectRef& child : canvas->Children())
            child->SetParent(m_canvasRoot);
        // Only after the children have moved out, or they would be destroyed with it.
        engine::Destroy(root);
        return;
    }
}

GameObjectRef UIMng::FindUI(std::string_view uiName) const {
    return m_canvasRoot && !uiName.empty() ? FindPath(m_canvasRoot, uiName, Start::HereOrBelow) : nullptr;
}

bool UIMng::MatchingUIComponent(engine::Component& uiBase, std::string_view fieldName, WhenMissing whenMissing) {
    // The last part names both the field and the object: "Popup/m_title" goes down to "Popup",
    // then to "m_title" below it, and fills the field m_title.
    const std::vector<std::string_view> names = StringExtension::Split(fieldName, '/');
    const engine::Member* field = uiBase.GetClass().FindField(names.back());
    const bool isReference = field && field->type->kind == engine::ValueKind::Reference;
    GameObjectRef object(&uiBase.Owner());
    for (size_t i = 0; isReference && object && i < names.size(); ++i)
        object = object->FindByName(names[i]);
    if (isReference && object && Bind(uiBase, *field, *object)) return true;
    if (whenMissing == WhenMissing::Answer) return false;
    const std::string place = std::string(uiBase.GetClass().name) + "/" + std::string(fieldName);
    // The first text also stands for an object that lacks the wanted component, the second for a
    // field that is absent or isn't a reference.
    throw engine::Error((isReference ? "Can't Find UI prefab name. " : "Can't Find UI FieldInfo. ") + place);
}

} // namespace game
