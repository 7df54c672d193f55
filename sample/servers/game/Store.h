/// What the game server keeps: for each player, and for the world, at most one record of each class. A feature keeps
/// its own by giving a struct a class table, whose name it is saved under.
#pragma once

#include "engine/classes/ClassTable.h"
#include "engine/content/json/JsonValue.h"

#include <map>
#include <memory>
#include <set>

namespace standin {

using UserNo = std::int64_t;
/// The owner of what belongs to no player.
inline constexpr UserNo Everybody = 0;

/// One JSON file, which is replaced as a whole.
class Store {
public:
    /// Starts empty where there is no file, and raises an Error for a damaged one.
    explicit Store(std::string file);

private:
    friend class Transaction;

    /// All of one owner. What a transaction doesn't change, it shares with the store.
    struct Records {
        engine::JsonValue byClass;
        std::string text; ///< as it stands in the file
    };

    std::string m_file;
    std::map<UserNo, std::shared_ptr<Records>> m_owners;
};

/// Works on copies of the store's records. Without `Commit`, nothing has happened.
class Transaction {
public:
    explicit Transaction(Store& store) : m_store(store) {}

    /// A fresh record where the owner has none yet.
    template <class Record>
    Record& Of(UserNo owner) {
        return *static_cast<Record*>(Open(owner, Record::Class()));
    }
    /// The record as it was when the transaction began.
    template <class Record>
    Record Before(UserNo owner) const {
        Record record;
        ReadStored(owner, Record::Class(), &record);
        return record;
    }
    /// Stores a record that is known by its class name only; it can be read once this is committed.
    void Set(UserNo owner, const std::string& className, engine::JsonValue record);

    /// The players, in the order of their numbers.
    std::set<UserNo> Users() const;
    void Remove(UserNo user);

    /// Raises an Error, and changes nothing, if the file can't be written.
    void Commit();

private:
    void* Open(UserNo owner, const engine::ClassTable& recordClass);
    void ReadStored(UserNo owner, const engine::ClassTable& recordClass, void* record) const;

    Store& m_store;
    std::map<std::pair<UserNo, const engine::ClassTable*>, std::shared_ptr<void>> m_open;
    std::map<std::pair<UserNo, std::string>, engine::JsonValue> m_set;
    std::set<UserNo> m_removed;
};

/// Leaves out the members that are absent.
engine::JsonValue RecordToJson(const engine::ClassTable& recordClass, const void* record);
template <class Record>
engine::JsonValue RecordToJson(const Record& record) {
    return RecordToJson(Record::Class(), &record);
}

} // namespace standin
