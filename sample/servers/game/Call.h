/// One request while its handler works on it. The handler changes copies, which are saved if it doesn't refuse; what it
/// has changed of the caller's wealth, medals, items and quests goes into the reply by itself.
#pragma once

#include "records/items/WealthType.h"
#include "records/server/WealthRecords.h"
#include "sample/servers/game/World.h"

#include <initializer_list>

namespace standin {

/// The codes that this server refuses with, beside those of single features. Each has a text in the client.
namespace Code {
inline constexpr const char* BadRequest = "E0000000";
inline constexpr const char* UnknownCommand = "E0000001";
inline constexpr const char* NotOwned = "E0000002";
inline constexpr const char* InUse = "E0000003"; ///< it is locked, or in use
inline constexpr const char* LostSession = "E0050000";
inline constexpr const char* NoSuchAccount = "E0050002";
inline constexpr const char* Blocked = "E0050024";
inline constexpr const char* Maintenance = "E0050025";
inline constexpr const char* StageClosed = "E0060001";
inline constexpr const char* MedalsFull = "E0080003";
inline constexpr const char* ItemsFull = "E0080004";
} // namespace Code

/// Raised to end a handler with an error code.
struct Refusal {
    std::string code;
};

inline void Require(bool condition, const char* code = Code::BadRequest) {
    if (!condition) throw Refusal{code};
}

class Call : public Transaction {
public:
    using ItemType = game::TableEnum::ItemType;
    using Goal = game::TableEnum::goalCompleteType;
    /// What a goal's condition may ask of a deed: `{goalValueType::StageID, 101}`.
    using Fact = std::pair<game::TableEnum::goalValueType, std::int32_t>;

    Call(World& world, std::int64_t now) : Transaction(world.store), world(world), tables(world.tables), now(now) {}

    World& world;
    const Tables& tables;
    const std::int64_t now;

    /// Makes that player the caller, with energy and battery charged up to now.
    void ActAs(UserNo user);
    UserNo userNo() const { return m_userNo; }
    /// The caller's record of a feature. Refuses a request without a session.
    template <class Record>
    Record& Own() {
        Require(m_userNo != Everybody, Code::LostSession);
        return Of<Record>(m_userNo);
    }
    Account& account() { return Own<Account>(); }

    /// These refuse what the table hasn't, and what the caller doesn't own.
    template <game::TableRow Row>
    const Row& RowOf(typename Row::Key key) const {
        const Row* row = tables.Find<Row>(key);
        Require(row != nullptr);
        return *row;
    }
    game::MedalInfo& Medal(std::int64_t medalNo);
    game::ItemInfo& Item(std::int64_t isn);

    /// Refuses with the code of what is lacking. Free cash goes before paid cash.
    void Pay(game::WealthType type, std::int64_t amount);
    /// Wealth, or items by their id.
    void Pay(ItemType type, std::int32_t id, std::int32_t quantity);

    /// Wealth, medals, items, or what a package holds; the reply tells of it as a reward. Refuses when there is no
    /// room. References to the account's medals and items don't outlive it.
    void Grant(ItemType type, std::int32_t id, std::int32_t quantity);
    /// Like `Grant`, for a mail, a notice or a quest, whose number the rewards then carry.
    void GrantFor(std::int64_t refNo, ItemType type, std::int32_t id, std::int32_t quantity);
    /// The player's experience, with the levels that it brings.
    void GrantExperience(std::int64_t amount);

    /// Moves on the running quests whose goal is such a deed.
    void Count(Goal goal, std::int32_t amount = 1, std::initializer_list<Fact> facts = {});

    /// Makes an account, whose owner is then the caller.
    void MakeAccount(UserNo user, const Kit& kit, const std::string& playerID, std::int32_t slot);
    void DeleteAccount(UserNo user);
    UserNo NextUserNo();
    /// Null for an empty slot.
    const Account* FindAccount(const std::string& playerID, std::int32_t slot);

    /// Fills the members that all replies share, where the handler hasn't.
    void WriteChanges(engine::JsonValue& reply);

    /// A medal at its first level, without a number and an owner.
    game::MedalInfo FreshMedal(std::int32_t characterID);

private:
    void GrantWealth(game::WealthType type, std::int64_t amount);
    void GrantMedal(std::int32_t characterID);
    void GrantItems(std::int32_t itemID, std::int32_t quantity);
    void PayItems(std::int32_t itemID, std::int32_t quantity);

    UserNo m_userNo = Everybody;
    std::vector<game::RewardInfo> m_rewards;
};

} // namespace standin
