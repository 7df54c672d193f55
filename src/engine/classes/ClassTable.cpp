/*
 * Answers look-ups by name over constant class and enumeration tables. The first question about a
 * class's fields, properties or methods flattens its table and its bases' into one set of maps,
 * hung on the table's `state` pointer; later questions read those maps. `HasMark` walks the tables
 * themselves on each call. A separate process-wide registry leads from class names to tables:
 * `Register` has to run before `Find`, `All` or `DerivedFrom` can return a class, while look-ups
 * on a table already in hand don't need it.
 */
#include "engine/classes/ClassTable.h"
#include "engine/base/Error.h"
#include "engine/classes/EnumTable.h"

#include <atomic>
#include <memory>
#include <string>
#include <unordered_map>

namespace engine {

// These match the `extern template` lines in ValueType.h; a type listed there needs its
// instantiation here, or its users may fail to link.
template void detail::Assign<std::string>(void* to, const void* from);
template void detail::Assign<std::optional<std::string>>(void* to, const void* from);
template void detail::Assign<Curve>(void* to, const void* from);

/// Look-ups worked out once for each class.
struct ClassState {
    // Hidden base fields stay in this list: if base and derived both list `m_key`, both are here,
    // while `fieldsByName` leads to the derived one.
    std::vector<const Member*> fields;
    std::unordered_map<std::string_view, const Member*> fieldsByName;
    std::unordered_map<std::string_view, const Member*> propertiesByName;
    /// Each name's overloads, the derived class first.
    std::unordered_map<std::string_view, std::vector<const Member*>> methodsByName;
};

namespace {

// Bases go first, so a derived class's entries replace theirs in the maps. `field` is local to
// each call, so a mark can't attach to a field of another class.
void Collect(const ClassTable& table, ClassState& state) {
    if (const ClassTable* base = table.Base()) Collect(*base, state);
    const Member* field = nullptr;
    for (const Member& member : table.members) {
        switch (member.kind) {
        case Member::Kind::Field:
            field = &member;
            state.fields.push_back(field);
            state.fieldsByName[member.name] = field;
            break;
        case Member::Kind::Property:
            field = nullptr;
            state.propertiesByName[member.name] = &member;
            break;
        case Member::Kind::Method: {
            field = nullptr;
            std::vector<const Member*>& overloads = state.methodsByName[member.name];
            // Inserting in front puts the latest first: a base that lists A, B and a derived class
            // that lists C give C, B, A.
            overloads.insert(overloads.begin(), &member);
            break;
        }
        case Member::Kind::Mark:
            // `emplace` leaves an existing entry alone, so a former name can't displace a field
            // listed earlier or in a base. A field listed later under that name still replaces it
            // by assignment.
            if (field && std::string_view(member.name) == "FormerName") state.fieldsByName.emplace(member.text, field);
            break;
        }
    }
}

/// Whether a method that takes `wanted` can be given a `given`: the same type, or a reference to a derived class.
bool Fits(const ValueType* wanted, const ValueType* given) {
    // Descriptions are compared by address, since each C++ type has just one.
    return wanted == given || (wanted->kind == ValueKind::Reference && given->kind == ValueKind::Reference &&
                               given->table().Is(wanted->table()));
}

const ClassState& StateOf(const ClassTable& table) {
    // Records are also read beside the main thread: of two threads that come first, one's look-ups count.
    const std::atomic_ref<ClassState*> state(*table.state);
    if (const ClassState* known = state.load()) return *known;
    auto made = std::make_unique<ClassState>();
    Collect(table, *made);
    // If another thread stored first, the exchange fails and writes that thread's pointer here,
    // and `made` frees the spare copy. `release` runs only on success.
    ClassState* known = nullptr;
    // Kept for the process: tables are constants, and so is what follows from them.
    return state.compare_exchange_strong(known, made.get()) ? *made.release() : *known;
}

const Member* FindIn(const std::unordered_map<std::string_view, const Member*>& members, std::string_view name) {
    const auto found = members.find(name);
    return found == members.end() ? nullptr : found->second;
}

struct Registry {
    std::vector<const ClassTable*> inOrder;
    std::unordered_map<std::string_view, const ClassTable*> byName;
};

// Built on the first call, so it can be used during static initialisation. No lock guards it:
// registration must not overlap with use on other threads.
Registry& TheRegistry() {
    static Registry registry;
    return registry;
}

} // namespace

void detail::RaiseBaseNotFirst(const char* name) {
    throw Error(std::string(name) + " doesn't begin with its base: name the base with the class table before the " +
                "interfaces, and give it virtual methods if the class has some");
}

std::span<const Member* const> ClassTable::Fields() const {
    return StateOf(*this).fields;
}

const Member* ClassTable::FindField(std::string_view field) const {
    return FindIn(StateOf(*this).fieldsByName, field);
}

const Member* ClassTable::FindProperty(std::string_view property) const {
    return FindIn(StateOf(*this).propertiesByName, property);
}

// Compares addresses, so `member` must be the table's own entry; a copy of it gives null.
const ClassTable* ClassTable::DeclaringClass(const Member& member) const {
    for (const ClassTable* table = this; table; table = table->Base())
        if (std::ranges::any_of(table->members, [&](const Member& own) { return &own == &member; })) return table;
    return nullptr;
}

const Member* ClassTable::FindMethod(std::string_view method) const {
    const auto& methods = StateOf(*this).methodsByName;
    const auto found = methods.find(method);
    return found == methods.end() ? nullptr : found->second.front();
}

const Member* ClassTable::FindMethod(std::string_view method, std::span<const ValueType* const> parameters) const {
    const auto& methods = StateOf(*this).methodsByName;
    const auto found = methods.find(method);
    if (found == methods.end()) return nullptr;
    // The exact pass covers the bases' overloads too before a looser match counts: if the derived
    // class takes a reference to Animal and its base one to Dog, a Dog picks the base's method.
    for (const Member* overload : found->second)
        if (std::ranges::equal(overload->Parameters(), parameters)) return overload;
    for (const Member* overload : found->second)
        if (std::ranges::equal(overload->Parameters(), parameters, Fits)) return overload;
    return nullptr;
}

bool ClassTable::HasMark(const Member& member, std::string_view kind) const {
    bool marked = false;
    // `ForEachMark` steps on from the member's address, so it must run on the table that lists the
    // member.
    if (const ClassTable* table = DeclaringClass(member))
        table->ForEachMark(&member, kind, [&](const Member&) { marked = true; });
    return marked;
}

bool ClassTable::HasMark(std::string_view kind) const {
    for (const ClassTable* table = this; table; table = table->Base()) {
        bool marked = false;
        table->ForEachMark(nullptr, kind, [&](const Member&) { marked = true; });
        if (marked) return true;
    }
    return false;
}

void Classes::Register(std::span<const ClassTable* const> tables) {
    Registry& registry = TheRegistry();
    for (const ClassTable* table : tables) {
        const auto [named, isNewName] = registry.byName.emplace(table->name, table);
        if (named->second == table && !isNewName) continue;
        // Of two tables named "Door", the second is added to `inOrder` but not to `byName`; the
        // search keeps it from being added again.
        if (isNewName || std::ranges::find(registry.inOrder, table) == registry.inOrder.end())
            registry.inOrder.push_back(table);
    }
}

const ClassTable* Classes::Find(std::string_view name) {
    const auto& byName = TheRegistry().byName;
    const auto found = byName.find(name);
    return found == byName.end() ? nullptr : found->second;
}

// Views the registry's own vector, so don't hold the span across a later `Register`, which may
// reallocate it.
std::span<const ClassTable* const> Classes::All() {
    return TheRegistry().inOrder;
}

std::vector<const ClassTable*> Classes::DerivedFrom(const ClassTable& base) {
    std::vector<const ClassTable*> derived;
    for (const ClassTable* table : TheRegistry().inOrder)
        if (table != &base && table->Is(base)) derived.push_back(table);
    return derived;
}

std::optional<int64_t> EnumTable::Find(std::string_view member) const {
    for (const EnumMember& entry : members)
        if (member == entry.name) return entry.value;
    return std::nullopt;
}

const char* EnumTable::NameOf(int64_t value) const {
    for (const EnumMember& entry : members)
        if (entry.value == value) return entry.name;
    return nullptr;
}

// A nameless 7 becomes "7", which `EnumTable::Find` doesn't turn back into a value.
std::string EnumText(const EnumTable& table, int64_t value) {
    const char* name = table.NameOf(value);
    return name ? name : std::to_string(value);
}

} // namespace engine
