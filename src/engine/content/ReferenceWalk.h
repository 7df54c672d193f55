/// Visits every reference that an object's fields hold.
#pragma once

#include "engine/objects/GameObject.h"

#include <functional>

namespace engine {

/// Gets each reference, plain or holding its asset as told, and may change it; true if it did.
using ReferenceVisitor = std::function<bool(ValueKind kind, AnyRef& reference)>;

/// The fields of one object.
void VisitReferences(Object& object, const ReferenceVisitor& visit);

/// The same for a game object with its components and all below it, or for any other object alone.
void VisitReferencesOfTree(Object& root, const ReferenceVisitor& visit);

/// Writes a reference to where one of that kind is kept.
void SetReference(ValueKind kind, AnyRef& place, const AnyRef& value);

} // namespace engine
