/// How one record reaches all parts of a cell. A family is an abstract part and a broadcaster for one kind of record:
///
///     NAMED_CLASS(SetByQuest, SetBy<QuestData>)
///     template <class T>
///     using SetToAllQuestComponentsWithType = ForRecord<T, SetToAll<SetByQuest>>;
///     NAMED_CLASS(SetToAllQuestComponents, SetToAllQuestComponentsWithType<QuestData>)
///
/// Its parts stand anywhere below the broadcaster in a template, and know neither it nor each other:
///
///     class QuestTitle : public SetByQuest {
///         LEAF_PART(QuestTitle, SetByQuest)
///         TextRef text;
///     };
///     // in the source
///     CLASS_TABLE(QuestTitle, FIELD(text))
///     void QuestTitle::Set(RecordRef data) { SetTextKey(text, data->title()); }
///
/// The parts of a family share a namespace within `Parts`. Templates know a part by its plain name; where another class
/// has that name, the namespace stands in front: "Medals.MedalInfo".
#pragma once

#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

/// A class that adds nothing to its base but a name for templates. It has its CLASS_TABLE like any other.
#define NAMED_CLASS(Type, BaseType)                                                                                    \
    class Type : public BaseType {                                                                                     \
        ENGINE_CLASS(Type, BaseType)                                                                                   \
    };

/// In place of ENGINE_CLASS in a part of a family: declares its `Set` too.
#define LEAF_PART(Type, BaseType)                                                                                      \
    ENGINE_CLASS(Type, BaseType)                                                                                       \
public:                                                                                                                \
    void Set(RecordRef data) override;                                                                                 \
                                                                                                                       \
private:

namespace game {

/// The base of the parts that show a `T`.
///
/// A part on an inactive object gets its record before its creation step, which then must not undo what is shown.
template <class T>
class SetBy : public BindFiendsByViewTableEditor {
public:
    using Record = T;
    using RecordRef = const std::shared_ptr<T>&;

    /// A broadcaster never passes null, but the record may be an empty one.
    virtual void Set(RecordRef data) = 0;
};

/// What the first level of every family stands on.
class FamilyBroadcaster : public SetToAllComponentItemDataComponents {
public:
    using SetToAllComponentItemDataComponents::Set;
    bool Set() override { return Takes(Data().get()); }

    /// Whether the record is of the class that the most derived level is for.
    virtual bool Takes(const ComponentItemData* record) const = 0;
};

/// One level of a broadcaster: serves the parts of one family, after those of the families that it derives from.
/// It collects them at its first record. Parts that come later are never reached; destroyed ones are passed over.
template <class Part, class Upper = FamilyBroadcaster>
class SetToAll : public Upper {
public:
    using Record = typename Part::Record;

    /// Null for a record that this broadcaster doesn't take.
    std::shared_ptr<Record> Data() const {
        const ComponentItemDataRef& kept = SetToAllComponentItemDataComponents::Data();
        return this->Takes(kept.get()) ? std::static_pointer_cast<Record>(kept) : nullptr;
    }

    void Set(const ComponentItemDataRef& data) override {
        if (!m_parts) m_parts = SundriesFunc::GetComponentsIgnoreSetByItemData<Part>(this->Owner());
        Upper::Set(data);
    }

    /// Pushes the kept record again.
    bool Set() override {
        if (!Upper::Set() || !m_parts) return false;
        const std::shared_ptr<Record> data = Data();
        if (!data) return false; // a part above has given the cell another record
        for (const engine::Ref<Part>& part : *m_parts)
            if (part) part->Set(data);
        return true;
    }

private:
    std::optional<std::vector<engine::Ref<Part>>> m_parts;
};

/// Closes the levels on a record class. A record of another class is kept, but reaches no part of any level.
template <class T, class Levels>
class ForRecord : public Levels {
    static_assert(std::derived_from<T, typename Levels::Record>);

public:
    std::shared_ptr<T> Data() const { return std::static_pointer_cast<T>(Levels::Data()); }
    bool Takes(const ComponentItemData* record) const final { return dynamic_cast<const T*>(record) != nullptr; }
};

/// The base of what a cell's button does with the record of the `Broadcaster` on the same object. A template binds the
/// `Do` without arguments, which the family's own class lists in its table.
template <class Broadcaster>
class DoSomethingBy : public BindFiendsByViewTableEditor {
public:
    using RecordRef = const std::shared_ptr<typename Broadcaster::Record>&;

    void Do() {
        const engine::Ref<Broadcaster> broadcaster = GetComponent<Broadcaster>();
        if (const auto data = broadcaster ? broadcaster->Data() : nullptr) Do(data);
    }

protected:
    virtual void Do(RecordRef data) = 0;
};

} // namespace game
