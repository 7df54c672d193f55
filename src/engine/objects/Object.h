/// The base of everything that can be referred to and destroyed: game objects, components and assets.
#pragma once

#include "engine/classes/ClassTable.h"
#include "engine/objects/Ref.h"

#include <string>

namespace engine {

namespace detail {
class MethodOwner;
}

class Object {
public:
    Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    static const ClassTable& Class();
    virtual const ClassTable& GetClass() const = 0;

    /// Own name; a component goes by the name of its object.
    virtual const std::string& Name() const = 0;

    /// A number that no other object has, now or earlier.
    int32_t InstanceId() const { return static_cast<int32_t>(m_serial); }

    /// A cast that asks the class table; null for another class.
    template <class T>
    T* As() {
        return GetClass().Is(T::Class()) ? static_cast<T*>(this) : nullptr;
    }

protected:
    /// Objects are freed by the engine when no call of theirs can be on the stack.
    virtual ~Object();

private:
    friend class AnyRef;
    friend class ObjectCopier;
    friend class ObjectStore;
    friend class detail::MethodOwner;

    uint32_t m_slot = 0;
    uint32_t m_serial = 0;
    mutable uint32_t m_routineFrames = 0; // routines that are its methods, and so read its memory
    /// The place among the sources while a template is copied; checked before use, so it needs no clean-up.
    uint32_t m_copyIndex = 0;
};

/// Destroys at the frame's end; until then the object is found and answers as before.
void Destroy(const AnyRef& object);
/// Destroys when that many seconds of game time have passed.
void DestroyAfter(const AnyRef& object, float seconds);
/// Destroys inside the call. References are absent when it returns; the memory stays until the frame is over and its
/// routines have ended, so an object may do this to itself and go on.
void DestroyNow(const AnyRef& object);

namespace detail {

/// In the order of FrameStep. A step that a class doesn't override has the type of the component base's own.
template <class... Steps>
constexpr uint32_t StepsOf();

} // namespace detail

} // namespace engine

/// In every class that derives from Object, first thing: `ENGINE_CLASS(PlaySoundOnEvent, ComponentEx)`.
#define ENGINE_CLASS(Type, BaseType)                                                                                   \
public:                                                                                                                \
    using Self = Type;                                                                                                 \
    using Base = BaseType;                                                                                             \
    static const ::engine::ClassTable& Class();                                                                        \
    const ::engine::ClassTable& GetClass() const override {                                                            \
        return Class();                                                                                                \
    }                                                                                                                  \
    static constexpr auto BaseTable() -> const ::engine::ClassTable& (*)() {                                           \
        return &BaseType::Class;                                                                                       \
    }                                                                                                                  \
    template <class T = Type>                                                                                          \
    static constexpr uint32_t FrameSteps() {                                                                           \
        if constexpr (requires { typename T::HasFrameSteps; })                                                         \
            return ::engine::detail::StepsOf<                                                                          \
                decltype(&T::OnFirstFrame), decltype(&T::OnFixedStep), decltype(&T::OnFrame),                          \
                decltype(&T::OnLateFrame), decltype(&T::OnParentChanged), decltype(&T::OnEnable),                      \
                decltype(&T::OnDisable), decltype(&T::OnCreate), decltype(&T::OnDestroy)>();                           \
        else                                                                                                           \
            return 0;                                                                                                  \
    }                                                                                                                  \
                                                                                                                       \
private:
