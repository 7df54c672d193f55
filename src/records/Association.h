/// Finds the live medal, item or actor of an id. Each such class has one registry, and each object one entry in it:
///
///     class QZMedal : public ComponentEx, public IAssociation<QZMedal> { ...
///     const engine::Ref<QZMedal> medal = Association<QZMedal>::Search(id);
#pragma once

#include "engine/objects/Ref.h"
#include "records/UniqueId.h"

#include <algorithm>
#include <unordered_map>
#include <vector>

namespace game {

template <class T>
class Association {
public:
    using Objects = std::vector<engine::Ref<T>>;

    // The entry.

    const unique::id& GetUniqueID() const { return m_uniqueID; }
    /// An id that another object holds stays that one's, and this object can't be found. The short id stays: owners
    /// clear it before, and set it again after.
    void SetUniqueID(unique::id id, T& object) {
        if (IsStored() && id == m_reserveUniqueID) return; // it stays aside
        Remove(object);
        m_uniqueID = id;
        Add(object);
    }

    /// The object's id, also while it stands aside.
    const unique::id& GetOwnID() const { return IsStored() ? m_reserveUniqueID : m_uniqueID; }
    bool IsStored() const { return m_uniqueID == unique::id::zero && m_reserveUniqueID != unique::id::zero; }
    /// Puts the object aside, so that a copy of it can take its id for a battle; or gives it its id back.
    void StoreReserve(bool store, T& object) { store ? Store(object) : Restore(object); }
    /// For an object that ends: it has no id, and none that it could get back.
    void Release(T& object) {
        if (m_reserveUniqueID != unique::id::zero) std::erase(listReserveObject, engine::Ref<T>(&object));
        m_reserveUniqueID = {};
        UnregisterShortUnique();
        SetUniqueID({}, object);
    }

    /// The name of an actor in relay packets; 0 for none.
    std::uint16_t GetShortUniqueID() const { return m_shortUniqueID; }
    void SetShortUniqueID(std::uint16_t value) {
        UnregisterShortUnique();
        RegisterShortUnique(value);
    }
    /// Refused without an id, for an id that has a short one, and for a short id that is taken.
    void RegisterShortUnique(std::uint16_t value) {
        if (value == 0 || m_uniqueID == unique::id::zero) return;
        if (s_longToShort.contains(m_uniqueID) || s_shortToLong.contains(value)) return;
        s_longToShort.emplace(m_uniqueID, value);
        s_shortToLong.emplace(value, m_uniqueID);
        m_shortUniqueID = value;
    }
    void UnregisterShortUnique() {
        const auto found = s_shortToLong.find(m_shortUniqueID);
        if (found == s_shortToLong.end()) return;
        s_longToShort.erase(found->second);
        s_shortToLong.erase(found);
        m_shortUniqueID = 0;
    }

    // The registry.

    /// In the order of registration.
    static inline Objects listObject;
    static inline Objects listReserveObject;
    /// The next serial of an object that this client numbers itself.
    static inline std::int64_t uniqueCount = 0;

    static void Add(T& object) {
        const unique::id& id = object.uniqueID();
        if (id == unique::id::zero) return;
        engine::Ref<T>& holder = s_search[id];
        if (holder) return;
        if (holder.WasSet()) std::erase(listObject, nullptr); // its last holder has ended without a word
        holder = &object;
        listObject.push_back(holder);
    }
    static void Remove(T& object) {
        const auto found = s_search.find(object.uniqueID());
        if (found == s_search.end() || found->second.Get() != &object) return;
        listObject.erase(std::ranges::find(listObject, &object, &engine::Ref<T>::Get));
        s_search.erase(found);
    }

    static engine::Ref<T> Search(const unique::id& id) {
        const auto found = s_search.find(id);
        return found == s_search.end() ? nullptr : found->second;
    }
    /// While a copy has the id for a battle: the object that stands aside for it.
    static engine::Ref<T> SearchOwner(const unique::id& id) {
        for (const engine::Ref<T>& object : listReserveObject)
            if (object && object->ownID() == id) return object;
        return Search(id);
    }
    static engine::Ref<T> SearchByShort(std::uint16_t value) {
        const auto found = s_shortToLong.find(value);
        return found == s_shortToLong.end() ? nullptr : Search(found->second);
    }

    static void RestoreAllReserve() {
        for (const engine::Ref<T>& object : std::exchange(listReserveObject, {}))
            if (object) object->SetStoreReserve(false);
    }

    /// Counts from 0 in each layer.
    static std::int64_t GetLayerUniqueCount(int layer) { return s_layerUniqueCount[layer]++; }
    static void ResetUniqueCount() {
        uniqueCount = 0;
        s_layerUniqueCount.clear();
    }
    /// Live objects keep their ids, but aren't found any more.
    static void Reset() {
        listObject.clear();
        listReserveObject.clear();
        s_search.clear();
        s_longToShort.clear();
        s_shortToLong.clear();
        ResetUniqueCount();
    }

private:
    void Store(T& object) {
        if (m_uniqueID == unique::id::zero) return;
        m_reserveUniqueID = m_uniqueID;
        SetUniqueID({}, object);
        listReserveObject.push_back(&object);
    }
    void Restore(T& object) {
        if (m_reserveUniqueID == unique::id::zero) return;
        SetUniqueID(std::exchange(m_reserveUniqueID, {}), object);
        std::erase(listReserveObject, engine::Ref<T>(&object));
    }

    unique::id m_uniqueID;
    unique::id m_reserveUniqueID;
    std::uint16_t m_shortUniqueID = 0;

    static inline std::unordered_map<int, std::int64_t> s_layerUniqueCount;
    static inline std::unordered_map<unique::id, engine::Ref<T>> s_search;
    static inline std::unordered_map<unique::id, std::uint16_t> s_longToShort;
    static inline std::unordered_map<std::uint16_t, unique::id> s_shortToLong;
};

/// The base, beside its component base, of a class T that is found by id. T calls `ReleaseID` when it ends.
template <class T>
class IAssociation {
public:
    const unique::id& uniqueID() const { return m_association.GetUniqueID(); }
    const unique::id& ownID() const { return m_association.GetOwnID(); }
    void SetUniqueID(const unique::id& id) { m_association.SetUniqueID(id, static_cast<T&>(*this)); }
    bool storeReserve() const { return m_association.IsStored(); }
    void SetStoreReserve(bool store) { m_association.StoreReserve(store, static_cast<T&>(*this)); }
    std::uint16_t shortUniqueID() const { return m_association.GetShortUniqueID(); }
    void SetShortUniqueID(std::uint16_t value) { m_association.SetShortUniqueID(value); }

protected:
    void ReleaseID() { m_association.Release(static_cast<T&>(*this)); }

private:
    Association<T> m_association;
};

} // namespace game
