/*
 * Holds the table of slots through which references find living objects, and runs destruction and
 * scene changes on top of it. Destroying has two stages: steps run and the slot is given up, which
 * makes references absent, while the memory waits in a list until FreeDestroyed. Put-off
 * destruction and scene loads are queued and do their work when their Run functions are called.
 * Everything shares one Store, and steps can call back into it at almost any point, so loops and
 * lists here are written to bear changes while they run.
 */
#include "engine/objects/ObjectStore.h"
#include "engine/base/Log.h"
#include "engine/objects/Clock.h"
#include "engine/objects/LiveObjects.h"

namespace engine {

namespace {

/// Stands in until the first object is made, so that empty references can always be read.
ObjectSlot g_noSlots[1];

// An entry whose object has become absent counts as done and is swept out by RunPutOffDestruction.
struct PutOff {
    AnyRef object;
    double due; // by game time; 0 for this frame's end
};

struct Store {
    std::vector<ObjectSlot> slots{1}; // slot 0 stays empty
    std::vector<uint32_t> freeSlots;
    std::vector<Object*> destroyed; // references are absent, the memory isn't free yet
    std::vector<PutOff> putOff;
    uint32_t lastSerial = 0;

    std::unique_ptr<Scene> active = std::make_unique<Scene>();
    std::unique_ptr<Scene> kept = std::make_unique<Scene>();
    std::vector<std::unique_ptr<Scene>> left; // scenes whose objects may still be on the stack
    Scenes::Source source;
    struct QueuedLoad {
        std::shared_ptr<SceneLoad> load;
        bool overFrames;
    };
    std::vector<QueuedLoad> loads;
};

Store& TheStore() {
    static auto* store = new Store; // never torn down: objects with static life may go later
    return *store;
}

} // namespace

ObjectSlot* detail::g_objectSlots = g_noSlots;

// Null, or an object that has given up its slot, yields an empty reference. Otherwise the slot's
// present generation is kept, to tell this object from later ones in the same slot.
AnyRef::AnyRef(const Object* object) {
    if (!object || !object->m_slot) return;
    m_slot = object->m_slot;
    m_generation = detail::g_objectSlots[m_slot].generation;
}

void detail::RaiseAbsent(const ClassTable& expected) {
    throw AbsentObjectError(std::string("there is no ") + expected.name + " here: it is destroyed or was never set");
}

const ClassTable& Object::Class() {
    static ClassState* state;
    static constexpr ClassTable table{.name = "Object", .state = &state};
    return table;
}

Object::Object() {
    ObjectStore::Register(*this);
}

// An object that went through Release has slot 0 by now; one that is deleted directly still has to
// give its slot back.
Object::~Object() {
    if (m_slot) ObjectStore::Forget(*this);
}

void ObjectStore::Register(Object& object) {
    Store& store = TheStore();
    // With no free slot a new one is added at the end and used at once. The vector may have moved
    // in growing, so the pointer that references read through is set again.
    if (store.freeSlots.empty()) {
        store.freeSlots.push_back(static_cast<uint32_t>(store.slots.size()));
        store.slots.emplace_back();
        detail::g_objectSlots = store.slots.data();
    }
    object.m_slot = store.freeSlots.back();
    store.freeSlots.pop_back();
    object.m_serial = ++store.lastSerial;
    ObjectSlot& slot = store.slots[object.m_slot];
    slot.object = &object;
    // The generation goes up here and again in Forget. If an object gets 5, the slot has 6 when it
    // is free and 7 for the next object, so references that hold 5 fit neither.
    ++slot.generation;
    slot.holds = 0;
}

void ObjectStore::Forget(Object& object) {
    Store& store = TheStore();
    ObjectSlot& slot = store.slots[object.m_slot];
    slot.object = nullptr;
    ++slot.generation;
    store.freeSlots.push_back(object.m_slot);
    object.m_slot = 0;
}

void ObjectStore::Release(Object& object) {
    // Without a slot the object is in the destroyed list already, and a second entry would free it
    // twice.
    if (!object.m_slot) return;
    Forget(object);
    TheStore().destroyed.push_back(&object);
}

void ObjectStore::DestroyNow(Object& object) {
    if (auto* gameObject = object.As<GameObject>())
        DestroyTree(*gameObject);
    else if (auto* component = object.As<Component>())
        DestroyComponent(*component);
    else
        Release(object);
}

// The step runs while the component is still in its owner's list and references still find it;
// both end afterwards.
void ObjectStore::DestroyComponent(Component& component) {
    if (component.m_destroyed) return;
    RunDestroyStep(component);
    std::erase(component.m_owner->m_components, &component);
    Release(component);
}

// Steps run for the whole tree before any part is released, so a step can still reach its
// relatives. The mark set by RunDestroySteps turns a repeated call from inside a step into
// nothing.
void ObjectStore::DestroyTree(GameObject& root) {
    if (root.m_destroyed) return;
    // The flags stay as they are: a destruction step may ask whether its object was shown.
    RunDestroySteps(root);
    root.Detach();
    ReleaseTree(root);
}

void ObjectStore::RunDestroySteps(GameObject& object) {
    if (object.m_destroyed) return;
    // Set before the steps, so that a step which destroys its own object again doesn't start over.
    object.m_destroyed = true;
    Walk(object.m_components, [](Component& component) {
        RunDestroyStep(component);
        return true;
    });
    Walk(object.m_children, [](GameObject& child) {
        RunDestroySteps(child);
        return true;
    });
}

void ObjectStore::RunDestroyStep(Component& component) {
    if (component.m_destroyed) return;
    component.m_destroyed = true;
    // Disabling comes before OnDestroy, and OnDestroy is only for components whose creation step
    // was reached. Routines are stopped last, which also ends those that these steps started.
    component.RunDisable();
    if (component.m_created) Guarded(component, "OnDestroy", [&] { component.OnDestroy(); });
    component.StopAllRoutines();
}

// Releases from the bottom up: children, then components, then the object itself. For parts that
// had their steps already, the calls to run them return at once.
void ObjectStore::ReleaseTree(GameObject& object) {
    // The steps are for parts that another part's destruction step has brought here late.
    Walk(object.m_children, [](GameObject& child) {
        RunDestroySteps(child);
        ReleaseTree(child);
        return true;
    });
    Walk(object.m_components, [](Component& component) {
        RunDestroyStep(component);
        Release(component);
        return true;
    });
    object.m_active = false;
    object.m_scene = nullptr;
    Release(object);
}

void ObjectStore::PutOffDestruction(const AnyRef& object, double due) {
    if (object) TheStore().putOff.push_back({object, due});
}

void ObjectStore::RunPutOffDestruction() {
    std::vector<PutOff>& putOff = TheStore().putOff;
    // What the steps put off meanwhile is due at this frame's end too.
    for (size_t index = 0; index < putOff.size(); ++index) {
        // At game time 10 an entry due at 10.5 stays, while one with 0 is carried out.
        if (putOff[index].due > Clock::Now()) continue;
        // Taken out of the list before the call, because a step may add entries and so move the
        // vector's memory. The emptied reference marks the entry for removal below.
        const AnyRef object = std::exchange(putOff[index].object, AnyRef());
        if (Object* due = object.GetObject()) DestroyNow(*due);
    }
    std::erase_if(putOff, [](const PutOff& entry) { return !entry.object; });
}

// Deletes what was released, except objects whose memory routines still read; these return to the
// list for the next call.
void ObjectStore::FreeDestroyed() {
    Store& store = TheStore();
    std::vector<Object*> stillRead;
    // Destructors may drop what held other objects, so the list can grow.
    while (!store.destroyed.empty()) {
        const std::vector<Object*> destroyed = std::exchange(store.destroyed, {});
        // A game object that outlasts this round leaves its tree first, since its relatives may be
        // deleted in the loop below.
        for (Object* object : destroyed)
            if (auto* gameObject = object->m_routineFrames ? object->As<GameObject>() : nullptr)
                gameObject->LeaveTree();
        for (Object* object : destroyed) {
            if (object->m_routineFrames)
                stillRead.push_back(object);
            else
                delete object;
        }
    }
    store.destroyed = std::move(stillRead);
    // Scenes go after the objects.
    store.left.clear();
}

// Ends both scenes first and then whatever has a slot but stood in neither, such as templates and
// assets. Memory is left to FreeDestroyed.
void ObjectStore::DestroyAll() {
    Store& store = TheStore();
    Close(*store.active);
    Close(*store.kept);
    // Goes by index and reads the size each time, since a destruction step may make objects and so
    // enlarge the vector.
    for (size_t slot = 1; slot < store.slots.size(); ++slot)
        if (Object* object = store.slots[slot].object) DestroyNow(*object);
    store.putOff.clear();
    store.loads.clear();
    store.source = nullptr;
    // The old scenes are set aside and not freed, as code further up the stack may still use them;
    // empty ones take their place, so there is always an active and a kept scene.
    store.left.push_back(std::exchange(store.active, std::make_unique<Scene>()));
    store.left.push_back(std::exchange(store.kept, std::make_unique<Scene>()));
}

// Scenes

Scene& ObjectStore::ActiveScene() {
    return *TheStore().active;
}

Scene& ObjectStore::KeptScene() {
    return *TheStore().kept;
}

void ObjectStore::SetSceneSource(Scenes::Source source) {
    TheStore().source = std::move(source);
}

// The queue and the caller share the load, so the caller can watch its progress even after it has
// left the queue.
std::shared_ptr<SceneLoad> ObjectStore::QueueSceneLoad(std::string name, bool overFrames) {
    auto load = std::make_shared<SceneLoad>();
    load->m_name = std::move(name);
    TheStore().loads.push_back({load, overFrames});
    return load;
}

void ObjectStore::DropSceneLoads() {
    // The queue is emptied before the loads are marked. They end as done without being marked as
    // succeeded.
    for (const Store::QueuedLoad& dropped : std::exchange(TheStore().loads, {}))
        dropped.load->m_done = true;
}

void ObjectStore::RunSceneLoads() {
    // The count is taken at the start: with two loads waiting, a third that the first one's steps
    // ask for isn't reached in this call. The test for empty is for steps that drop the loads.
    Store& store = TheStore();
    // What the new scenes' own steps ask for waits for the next frame.
    for (size_t left = store.loads.size(); left > 0 && !store.loads.empty(); --left) {
        // A copy and not a reference, since it keeps the load alive once the entry is erased.
        const Store::QueuedLoad next = store.loads.front();
        SceneLoad& load = *next.load;
        Scenes::SceneContent content;
        try {
            if (store.source) content = store.source(load.m_name, next.overFrames);
        } catch (...) {
            Log::CurrentException("loading the scene \"" + load.m_name + "\"");
        }
        load.m_progress = content.progress;
        // The entry stays at the front, so the next call asks the source for the same scene again.
        if (!content.ready) return; // later ones wait their turn

        // Removed before the scene is replaced, so that a step which drops or queues loads can't
        // disturb this one.
        store.loads.erase(store.loads.begin());
        if (content.found)
            ReplaceScene(load.m_name, content);
        else
            Log::Error("There is no scene \"" + load.m_name + "\" that can be loaded");
        load.m_succeeded = content.found;
        load.m_progress = 1.0f;
        // Set last, so whoever sees it finds the result and the progress settled.
        load.m_done = true;
    }
}

/// Destroys its objects, in order. What their steps make in it meanwhile never comes to life.
void ObjectStore::Close(Scene& scene) {
    scene.m_closing = true;
    // Each stays in the list until all are gone: to take out the first of many is slow.
    Walk(scene.m_roots, [](GameObject& root) {
        RunDestroySteps(root);
        ReleaseTree(root);
        return true;
    });
    scene.m_roots.clear();
}

void ObjectStore::ReplaceScene(const std::string& name, const Scenes::SceneContent& content) {
    Store& store = TheStore();
    Close(*store.active);
    // The new scene must be active before the roots are copied, because InstantiateTogether puts
    // them in the active one. The kept scene isn't touched.
    store.left.push_back(std::exchange(store.active, std::make_unique<Scene>()));
    store.active->m_name = name;
    InstantiateTogether(content.roots);
}

std::vector<Ref<Component>> ObjectStore::LiveComponents(const ClassTable& componentClass) {
    std::vector<Ref<Component>> found;
    // The casts below rely on this: for a class that isn't a component's the answer is an empty
    // list.
    if (!componentClass.Is(Component::Class())) return found;
    for (const ObjectSlot& slot : TheStore().slots) {
        if (!slot.object || !slot.object->GetClass().Is(componentClass)) continue;
        auto* component = static_cast<Component*>(slot.object);
        // Components without an owner and those on inactive objects are left out.
        if (component->m_owner && component->m_owner->IsActive()) found.push_back(component);
    }
    // Slots are used again, so their order says nothing about age; sorting by id puts the oldest
    // first.
    std::ranges::sort(found, {}, [](const Ref<Component>& component) { return component->InstanceId(); });
    return found;
}

// Works on a list taken beforehand: components made by a call aren't told, and those an earlier
// call destroyed are passed over.
void ObjectStore::TellAll(const std::function<void(Component&)>& call, const char* step) {
    for (const Ref<Component>& component : LiveComponents(Component::Class()))
        if (component) Guarded(*component, step, [&] { call(*component); });
}

std::vector<Ref<GameObject>> Scene::Roots() const {
    std::vector<Ref<GameObject>> roots(m_roots.begin(), m_roots.end());
    std::erase(roots, nullptr); // gone already, while the scene closes
    return roots;
}

Scene& Scenes::Active() {
    return ObjectStore::ActiveScene();
}

Scene& Scenes::Kept() {
    return ObjectStore::KeptScene();
}

void Scenes::SetSource(Source source) {
    ObjectStore::SetSceneSource(std::move(source));
}

// Only queues the load; the active scene stays until RunSceneLoads gets to it.
std::shared_ptr<SceneLoad> Scenes::Load(std::string name) {
    return ObjectStore::QueueSceneLoad(std::move(name), false);
}

std::shared_ptr<SceneLoad> Scenes::LoadOverFrames(std::string name) {
    return ObjectStore::QueueSceneLoad(std::move(name), true);
}

void Scenes::DropLoads() {
    ObjectStore::DropSceneLoads();
}

std::vector<Ref<Component>> Scenes::Find(const ClassTable& componentClass) {
    return ObjectStore::LiveComponents(componentClass);
}

Ref<GameObject> Scenes::FindObject(std::string_view name) {
    Ref<GameObject> oldest;
    for (const ObjectSlot& slot : TheStore().slots) {
        auto* object = slot.object ? slot.object->As<GameObject>() : nullptr;
        // Objects outside a scene, such as templates, are skipped, but inactive ones are found.
        if (!object || !object->GetScene() || object->Name() != name) continue;
        // Of several with the name the lowest id wins: id 12 in slot 7 goes before id 40 in slot
        // 3.
        if (!oldest || object->InstanceId() < oldest->InstanceId()) oldest = object;
    }
    return oldest;
}

void LogStepError(const Object& object, const char* step) {
    Log::CurrentException(std::string(object.GetClass().name) + "." + step);
}

// Destruction

void Destroy(const AnyRef& object) {
    ObjectStore::PutOffDestruction(object, 0.0);
}

void DestroyAfter(const AnyRef& object, float seconds) {
    // With 0 seconds or fewer it is due the next time put-off destruction runs.
    ObjectStore::PutOffDestruction(object, Clock::Now() + seconds);
}

void DestroyNow(const AnyRef& object) {
    if (Object* living = object.GetObject()) ObjectStore::DestroyNow(*living);
}

int32_t LatestInstanceId() {
    // 0 as long as no object has been made.
    return static_cast<int32_t>(TheStore().lastSerial);
}

void VisitLiveObjects(const std::function<void(Object&)>& visit) {
    // Making an object may move the slots under this loop, which is why the visitor mustn't.
    for (const ObjectSlot& slot : TheStore().slots)
        if (slot.object) visit(*slot.object);
}

} // namespace engine
