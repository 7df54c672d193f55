/// The way to keep an engine object: a reference that reads as absent once the object is destroyed.
#pragma once

#include "engine/classes/ValueType.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <type_traits>

namespace engine {

class Object;
struct ClassTable;

/// Where objects are looked up. A slot is used again by later objects, each time with another generation.
struct ObjectSlot {
    Object* object = nullptr;
    uint32_t generation = 0;
    uint32_t holds = 0; ///< how many AssetRefs keep the object from being swept
};

namespace detail {

extern ObjectSlot* g_objectSlots;

[[noreturn]] void RaiseAbsent(const ClassTable& expected);

} // namespace detail

/// What all references share, whatever they point to.
class AnyRef {
public:
    constexpr AnyRef() = default;
    AnyRef(const Object* object);

    Object* GetObject() const {
        const ObjectSlot& slot = detail::g_objectSlots[m_slot];
        return slot.generation == m_generation ? slot.object : nullptr;
    }
    explicit operator bool() const { return GetObject() != nullptr; }

    /// Whether some AssetRef keeps the asset that it points to.
    bool IsHeld() const { return GetObject() && detail::g_objectSlots[m_slot].holds > 0; }

    /// Whether it ever pointed to anything, destroyed or not.
    bool WasSet() const { return m_slot != 0; }

    /// Absent references are all equal, and equal to null.
    friend bool operator==(const AnyRef& left, const AnyRef& right) { return left.GetObject() == right.GetObject(); }
    friend bool operator==(const AnyRef& left, std::nullptr_t) { return left.GetObject() == nullptr; }

    uint32_t Slot() const { return m_slot; }
    uint32_t Generation() const { return m_generation; }

protected:
    uint32_t m_slot = 0; // slot 0 never holds an object
    uint32_t m_generation = 0;
};

/// A reference to a T. Reading an absent one raises AbsentObjectError with the class's name.
template <class T>
class Ref : public AnyRef {
public:
    constexpr Ref() = default;
    constexpr Ref(std::nullptr_t) {}
    Ref(T* object) : AnyRef(object) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : AnyRef(other) {}

    /// The object, or null when absent; for use within the call, never to be kept.
    T* Get() const { return static_cast<T*>(GetObject()); }
    T* operator->() const { return &**this; }
    T& operator*() const {
        Object* object = GetObject();
        if (!object) [[unlikely]]
            detail::RaiseAbsent(T::Class());
        return *static_cast<T*>(object);
    }
};

/// A reference to an asset that also keeps it: unloading what nobody uses spares it.
template <class T>
class AssetRef : public Ref<T> {
public:
    constexpr AssetRef() = default;
    constexpr AssetRef(std::nullptr_t) {}
    AssetRef(T* asset) : Ref<T>(asset) { Hold(); }
    template <class U>
        requires std::is_convertible_v<U*, T*>
    AssetRef(const Ref<U>& other) : Ref<T>(other) {
        Hold();
    }
    AssetRef(const AssetRef& other) : Ref<T>(other) { Hold(); }
    AssetRef(AssetRef&& other) noexcept : Ref<T>(other) {
        other.m_slot = 0;
        other.m_generation = 0;
    }
    AssetRef& operator=(AssetRef other) noexcept {
        std::swap(this->m_slot, other.m_slot);
        std::swap(this->m_generation, other.m_generation);
        return *this;
    }
    ~AssetRef() {
        if (Holds()) --detail::g_objectSlots[this->m_slot].holds;
    }

private:
    bool Holds() const {
        return this->m_slot != 0 && detail::g_objectSlots[this->m_slot].generation == this->m_generation;
    }
    void Hold() {
        if (Holds()) ++detail::g_objectSlots[this->m_slot].holds;
    }
};

template <class T>
struct ValueTypeOf<Ref<T>> {
    static constexpr ValueType value{
        .kind = ValueKind::Reference, .size = sizeof(Ref<T>), .name = "reference", .table = &T::Class};
};

template <class T>
struct ValueTypeOf<AssetRef<T>> {
    static constexpr ValueType value{.kind = ValueKind::AssetReference,
                                     .size = sizeof(AssetRef<T>),
                                     .name = "asset",
                                     .table = &T::Class,
                                     .assign = &detail::Assign<AssetRef<T>>};
};

} // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
    /// By slot: stays the same when the object is destroyed.
    size_t operator()(const engine::Ref<T>& reference) const noexcept {
        return reference.Slot() * size_t{0x9E3779B97F4A7C15} + reference.Generation();
    }
};
