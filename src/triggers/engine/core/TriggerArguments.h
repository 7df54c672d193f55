/// What a raised event carries: up to five values, each boxed with its exact type.
///
///     QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnUnitDead, {uniqueID, triggerUnitGroupID, true});
///
/// A reader who asks for another type gets that type's zero: an enumeration is no integer, and a 16-bit number no
/// 32-bit one. Texts are read as std::string, lists of units as std::vector<unique::id>, engine objects as a Ref to
/// their class or to any base of it, and a timer as TriggerCustomVariable*. Records, such as a server's reply, are
/// boxed by value.
#pragma once

#include "engine/objects/Object.h"

#include <array>
#include <cstring>
#include <memory>
#include <new>
#include <string>
#include <string_view>
#include <type_traits>

namespace game {

class TriggerArguments;

class TriggerArgument {
public:
    /// An empty slot.
    TriggerArgument() = default;

    template <class T>
        requires(!std::is_same_v<T, TriggerArgument> && !std::is_same_v<T, TriggerArguments>)
    TriggerArgument(T value) {
        if constexpr (std::is_null_pointer_v<T>)
            return;
        else if constexpr (std::is_convertible_v<T, engine::AnyRef>)
            Box(engine::AnyRef(value));
        else if constexpr (std::is_convertible_v<T, std::string_view>)
            Box(std::string(std::move(value)));
        else
            Box(std::move(value));
    }

    bool IsEmpty() const { return !m_type; }

    /// Null when it holds something else.
    template <class T>
    const T* Find() const {
        if (m_type != &s_typeMark<T>) return nullptr;
        if constexpr (isSmall<T>)
            return std::launder(reinterpret_cast<const T*>(m_small));
        else
            return static_cast<const T*>(m_large.get());
    }

    /// The zero of T when it holds something else.
    template <class T>
    T Get() const {
        if constexpr (std::is_base_of_v<engine::AnyRef, T>) {
            const engine::AnyRef* reference = Find<engine::AnyRef>();
            engine::Object* object = reference ? reference->GetObject() : nullptr;
            return object ? object->As<std::remove_pointer_t<decltype(T().Get())>>() : nullptr;
        } else {
            const T* value = Find<T>();
            return value ? *value : T{};
        }
    }

private:
    static constexpr std::size_t SmallSize = 16;
    template <class T>
    static constexpr bool isSmall = std::is_trivially_copyable_v<T> && sizeof(T) <= SmallSize;
    /// Its address stands for the type.
    template <class T>
    static inline char s_typeMark = 0;

    template <class T>
    void Box(T value) {
        m_type = &s_typeMark<T>;
        if constexpr (isSmall<T>)
            std::memcpy(m_small, &value, sizeof(T));
        else
            m_large = std::make_shared<const T>(std::move(value));
    }

    const char* m_type = nullptr;
    alignas(8) std::byte m_small[SmallSize] = {};
    std::shared_ptr<const void> m_large;
};

class TriggerArguments {
public:
    static constexpr int SlotCount = 5;

    TriggerArguments() = default;
    template <class... Values>
        requires(sizeof...(Values) <= SlotCount && (std::is_convertible_v<Values, TriggerArgument> && ...))
    TriggerArguments(Values... values) : m_slots{{TriggerArgument(std::move(values))...}} {}

    /// Slot 0 is the first argument.
    TriggerArgument& operator[](std::size_t slot) { return m_slots.at(slot); }
    const TriggerArgument& operator[](std::size_t slot) const { return m_slots.at(slot); }

    /// The zero of T for a slot that doesn't exist, is empty or holds another type.
    template <class T>
    T Get(int slot) const {
        return slot >= 0 && slot < SlotCount ? m_slots[static_cast<std::size_t>(slot)].Get<T>() : T{};
    }

    /// How many slots aren't empty.
    int Count() const {
        int count = 0;
        for (const TriggerArgument& argument : m_slots)
            count += !argument.IsEmpty();
        return count;
    }

private:
    std::array<TriggerArgument, SlotCount> m_slots;
};

} // namespace game
