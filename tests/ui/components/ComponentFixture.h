// Templates of a test's own, and a component that notes what their events tell.
#pragma once

#include "engine/objects/Instantiate.h"
#include "records/UniqueId.h"
#include "tables/localize/LocalizeText.h"
#include "tests/state/HoldersFixture.h"

namespace game {

// Receives the events of a test's template, which binds them to these methods by name. Each Note
// method adds its value to one string in angle brackets, so order and borders stay visible:
// Note("A") and then NoteFlag(false) leave "<A><no>", and an empty text still leaves "<>".
class EventDiary : public engine::Component {
    ENGINE_CLASS(EventDiary, engine::Component)

public:
    void Note(const std::string& text) { notes += "<" + text + ">"; }
    void NoteFlag(bool flag) { Note(flag ? "yes" : "no"); }
    void NoteNumber(std::int32_t number) { Note(std::to_string(number)); }
    void NotePieces(const std::vector<std::string>& pieces) { Note(std::to_string(pieces.size()) + " pieces"); }
    void NoteID(unique::id id) { Note(id.ToString()); }
    void FinishAtOnce(bool, Action done) { done(); }
    // Keeps the callback so that the test decides when to call finish; a second call replaces the
    // callback kept before.
    void FinishLater(bool, Action done) { finish = done; }

    std::string notes;
    Action finish;
};
inline CLASS_TABLE(EventDiary, METHOD(Note), METHOD(NoteFlag), METHOD(NoteNumber), METHOD(NotePieces), METHOD(NoteID),
                   METHOD(FinishAtOnce), METHOD(FinishLater));

class ComponentFixture : public HoldersFixture {
protected:
    ComponentFixture() {
        static const engine::ClassTable* const classes[] = {&EventDiary::Class()};
        engine::Classes::Register(classes);
    }

    /// What stands in the template's root, which has a diary too. Once for each test.
    void Make(const std::string& inside) {
        // The root is named Thing because Part looks for that name by default. The file has to be
        // written before the folders are set and the template is loaded.
        m_folder.Write("Own/Thing.prefab", "object Thing { CanvasRect {} Canvas {} EventDiary {} " + inside + " }");
        engine::Resources::SetFolders({m_folder.Path() + "/Own", m_folder.Path() + "/tables",
                                       m_folder.Path() + "/joined", "sample/content/Resources"});
        m_thing = engine::Instantiate(engine::Resources::Load<engine::GameObject>("Thing"));
        // ASSERT_TRUE can stand only in a function that returns void, so the result is kept in
        // m_thing.
        ASSERT_TRUE(m_thing);
    }

    engine::Ref<engine::GameObject> Object(std::string_view name) const { return m_thing->FindByName(name); }
    template <class T>
    engine::Ref<T> Part(std::string_view name = "Thing") const {
        // The name must exist in the template, since the object found is used at once.
        return Object(name)->GetComponent<T>();
    }
    std::string Text(std::string_view name) const { return Part<LocalizeText>(name)->text(); }
    /// What was noted since the last call.
    std::string Notes() const { return std::exchange(Part<EventDiary>()->notes, {}); }

    engine::Ref<engine::GameObject> m_thing;
};

} // namespace game
