// The fields of the nine kinds of wealth.
#include "logs/ZTLogBuilder.h"
#include "net/packets/ServerPacket.h"
#include "records/server/SeasonPassRecords.h"
#include "records/server/WealthRecords.h"
#include "state/season/SeasonPassTF.h"
#include "state/wealth/WealthTF.h"

namespace game {

namespace {

// Ties a kind of wealth to its name in the log and to the method that reads its held balance. One
// row is thus enough for AddMyWealth and AddWealthChange to handle that kind.
struct LoggedWealth {
    WealthType type;
    std::string_view name; ///< follows "My", "Get" and "Use" in its keys
    // A pointer to a method and no stored number, so the balance is read anew at each call.
    std::int64_t (ZTLogBuilder::*before)() const;

    // The prefix is taken by value and so can be extended in place: "My" and "Coin" give "MyCoin".
    std::string Key(std::string prefix) const { return prefix.append(name); }
};

// The names in the log differ from those of the types in places, such as "Coin" for Gold, so keys
// can't be made from the types. The rows are searched by type, and their order doesn't matter.
constexpr LoggedWealth LoggedWealths[] = {
    {WealthType::Gold, "Coin", &ZTLogBuilder::beforeCoin},
    {WealthType::Cash, "Cash", &ZTLogBuilder::beforeCash},
    {WealthType::CashPay, "CashPay", &ZTLogBuilder::beforeCashPay},
    {WealthType::FriendPoint, "SocialPoint", &ZTLogBuilder::beforeSocialPoint},
    {WealthType::SeasonPassPoint, "SeasonPoint", &ZTLogBuilder::beforeSeasonPoint},
    {WealthType::SeasonPassChangePoint, "LuckyPoint", &ZTLogBuilder::beforeLuckyPoint},
    {WealthType::PvPCoin, "PVPCoin", &ZTLogBuilder::beforePVPCoin},
    {WealthType::Energy, "Energy", &ZTLogBuilder::beforeEnergy},
    {WealthType::PvPBattery, "PVPEnergy", &ZTLogBuilder::beforePVPEnergy},
};

// The type must have a row in LoggedWealths, as the result of the search is used without a check.
// A new kind of wealth needs its row before it is passed to the methods below.
const LoggedWealth& LoggedAs(WealthType type) {
    return *std::ranges::find(LoggedWealths, type, &LoggedWealth::type);
}

// Takes the wanted balance out of an answer's record. No record gives Unchanged, which
// AddWealthChange replaces by the held balance, so callers needn't test for null.
template <class Info, class Balance>
std::int64_t BalanceIn(const std::shared_ptr<Info>& info, Balance Info::* balance) {
    // The record is dereferenced first because shared_ptr has no ->* operator.
    return info ? (*info).*balance : Unchanged;
}

} // namespace

ZTLogBuilder& ZTLogBuilder::AddMyWealth(WealthType type) {
    const LoggedWealth& wealth = LoggedAs(type);
    return AddToMap(wealth.Key("My"), (this->*wealth.before)());
}

// The common way of the methods for getting and using wealth. newValue is the balance after the
// change, not the change itself; the amount is worked out from it unless the caller gives one.
ZTLogBuilder& ZTLogBuilder::AddWealthChange(WealthType type, GetUse getUse, std::int64_t newValue, Amount amount,
                                            AddMy addMy) {
    const LoggedWealth& wealth = LoggedAs(type);
    // The held balance is taken for the one before the change, so the call has to come before the
    // state is updated. Afterwards the difference would be 0.
    const std::int64_t before = (this->*wealth.before)();
    // Unchanged is a mark of its own, so that a new balance of 0 still counts as a real one.
    const std::int64_t after = newValue == Unchanged ? before : newValue;
    if (addMy == AddMy::Yes) AddToMap(wealth.Key("My"), after);
    // With 500 held and a new balance of 620, the gain is 120 and the result 620. A given amount
    // goes before this, even if it doesn't match the difference.
    if (getUse == GetUse::Get) return AddGetGoods(wealth.Key("Get"), amount.value_or(Rise(before, after)), after, type);
    // The arguments of Rise are swapped, so a fall comes out positive: from 500 to 380 gives 120
    // used.
    return AddUseGoods(wealth.Key("Use"), amount.value_or(Rise(after, before)), after, type);
}

ZTLogBuilder& ZTLogBuilder::AddGetGoods(Key key, std::int64_t get, std::int64_t resultCount,
                                        WealthType goodsMaterialId) {
    // The field never goes below 0, while the entry for the gain receives the number as it is. The
    // type is spelt out for std::max, which needs both arguments to be of one type.
    return AddToMap(key, std::max<std::int64_t>(get, 0))
        .AddGoodsGetUseInfo(GetUse::Get, goodsMaterialId, get, resultCount);
}

ZTLogBuilder& ZTLogBuilder::AddUseGoods(Key key, std::int64_t use, std::int64_t resultCount,
                                        WealthType goodsMaterialId) {
    // Same rule as for a gain: a use of -5 is written as 0 in the field and passed on as -5.
    return AddToMap(key, std::max<std::int64_t>(use, 0))
        .AddGoodsGetUseInfo(GetUse::Use, goodsMaterialId, use, resultCount);
}

// Writes the gain of all nine kinds, also of those that the rewards don't contain. The other
// arguments only supply the balances after the rewards.
ZTLogBuilder& ZTLogBuilder::AddGoodsRewards(const GoodsRewards& goodsRewards, std::int64_t gold,
                                            Record<EnergyInfo> eInfo, Record<CashInfo> cInfo, std::int64_t fsPnt,
                                            std::int64_t pvpCoin, Record<SeasonPassInfo> spInfo,
                                            Record<BatteryInfo> pbInfo) {
    // A missing kind counts as 0. An amount is therefore given for each kind, and a balance that
    // changed for another reason isn't logged as a gain.
    const auto gain = [&](WealthType type) { return goodsRewards.contains(type) ? goodsRewards.at(type) : 0; };
    // Cash and paid cash share one record, and so do the season's points and the lucky points;
    // each call picks its own balance from it.
    return AddGetGold(gold, gain(WealthType::Gold))
        .AddGetEnergy(eInfo, gain(WealthType::Energy))
        .AddGetCash(cInfo, gain(WealthType::Cash))
        .AddGetCashPay(cInfo, gain(WealthType::CashPay))
        .AddGetFriendshipPoint(fsPnt, gain(WealthType::FriendPoint))
        .AddGetPVPCoin(pvpCoin, gain(WealthType::PvPCoin))
        .AddGetSeasonPoint(spInfo, gain(WealthType::SeasonPassPoint))
        .AddGetLuckyPoint(spInfo, gain(WealthType::SeasonPassChangePoint))
        .AddGetPVPEnergy(pbInfo, gain(WealthType::PvPBattery));
}

// Gold

std::int64_t ZTLogBuilder::beforeCoin() const {
    // The balance as it is held at the moment of the call, so its result changes once the state
    // takes over an answer.
    return wealthTF()->gold();
}

ZTLogBuilder& ZTLogBuilder::AddMyGold() {
    return AddMyWealth(WealthType::Gold);
}

// newValue is the gold after the gain. Without an amount, the gain is the difference to the held
// gold.
ZTLogBuilder& ZTLogBuilder::AddGetGold(std::int64_t newValue, Amount get, AddMy addMy) {
    return AddWealthChange(WealthType::Gold, GetUse::Get, newValue, get, addMy);
}

ZTLogBuilder& ZTLogBuilder::AddUseGold(std::int64_t newValue, Amount use, AddMy addMy) {
    return AddWealthChange(WealthType::Gold, GetUse::Use, newValue, use, addMy);
}

// Cash

std::int64_t ZTLogBuilder::beforeCash() const {
    return wealthTF()->cash();
}

ZTLogBuilder& ZTLogBuilder::AddMyCash() {
    return AddMyWealth(WealthType::Cash);
}

// If there is no record, the held cash counts as the result. The gain is then the given amount, or
// 0 without one.
ZTLogBuilder& ZTLogBuilder::AddGetCash(Record<CashInfo> newInfo, Amount get, AddMy addMy) {
    return AddWealthChange(WealthType::Cash, GetUse::Get, BalanceIn(newInfo, &CashInfo::cash), get, addMy);
}

ZTLogBuilder& ZTLogBuilder::AddUseCash(Record<CashInfo> newInfo, Amount use, AddMy addMy) {
    return AddWealthChange(WealthType::Cash, GetUse::Use, BalanceIn(newInfo, &CashInfo::cash), use, addMy);
}

// Paid cash

std::int64_t ZTLogBuilder::beforeCashPay() const {
    return wealthTF()->cashPay();
}

ZTLogBuilder& ZTLogBuilder::AddMyCashPay() {
    return AddMyWealth(WealthType::CashPay);
}

// Reads cashPay from the same kind of record as AddGetCash, but logs it as a wealth of its own. A
// change of both needs both calls.
ZTLogBuilder& ZTLogBuilder::AddGetCashPay(Record<CashInfo> newInfo, Amount get, AddMy addMy) {
    return AddWealthChange(WealthType::CashPay, GetUse::Get, BalanceIn(newInfo, &CashInfo::cashPay), get, addMy);
}

ZTLogBuilder& ZTLogBuilder::AddUseCashPay(Record<CashInfo> newInfo, Amount use, AddMy addMy) {
    return AddWealthChange(WealthType::CashPay, GetUse::Use, BalanceIn(newInfo, &CashInfo::cashPay), use, addMy);
}

// Friendship points

std::int64_t ZTLogBuilder::beforeSocialPoint() const {
    return wealthTF()->friendshipPoint();
}

ZTLogBuilder& ZTLogBuilder::AddMyFriendshipPoint() {
    return AddMyWealth(WealthType::FriendPoint);
}

ZTLogBuilder& ZTLogBuilder::AddGetFriendshipPoint(std::int64_t newValue, Amount get, AddMy addMy) {
    return AddWealthChange(WealthType::FriendPoint, GetUse::Get, newValue, get, addMy);
}

// Passing Unchanged together with an amount logs that amount next to the held balance.
ZTLogBuilder& ZTLogBuilder::AddUseFriendshipPoint(std::int64_t newValue, Amount use, AddMy addMy) {
    return AddWealthChange(WealthType::FriendPoint, GetUse::Use, newValue, use, addMy);
}

// The season's points

std::int64_t ZTLogBuilder::beforeSeasonPoint() const {
    // The season's points are held by the season pass and not with the other wealth, so the order
    // of calls matters against updates of seasonPassTF here.
    return seasonPassTF()->userSeasonPoint();
}

ZTLogBuilder& ZTLogBuilder::AddMySeasonPoint() {
    return AddMyWealth(WealthType::SeasonPassPoint);
}

ZTLogBuilder& ZTLogBuilder::AddGetSeasonPoint(Record<SeasonPassInfo> newInfo, Amount get, AddMy addMy) {
    return AddWealthChange(WealthType::SeasonPassPoint, GetUse::Get, BalanceIn(newInfo, &SeasonPassInfo::spPnt), get,
                           addMy);
}

// The points for lucky boxes

std::int64_t ZTLogBuilder::beforeLuckyPoint() const {
    // Also held by the season pass, where these points are called exchange points; in the log they
    // are lucky points.
    return seasonPassTF()->userExchangePoint();
}

ZTLogBuilder& ZTLogBuilder::AddMyLuckyPoint() {
    return AddMyWealth(WealthType::SeasonPassChangePoint);
}

// The balance comes from exchgPnt, whereas the season's points of the same record are in spPnt.
ZTLogBuilder& ZTLogBuilder::AddGetLuckyPoint(Record<SeasonPassInfo> newInfo, Amount get, AddMy addMy) {
    return AddWealthChange(WealthType::SeasonPassChangePoint, GetUse::Get,
                           BalanceIn(newInfo, &SeasonPassInfo::exchgPnt), get, addMy);
}

ZTLogBuilder& ZTLogBuilder::AddUseLuckyPoint(Record<SeasonPassInfo> newInfo, Amount use, AddMy addMy) {
    return AddWealthChange(WealthType::SeasonPassChangePoint, GetUse::Use,
                           BalanceIn(newInfo, &SeasonPassInfo::exchgPnt), use, addMy);
}

// PvP coins

std::int64_t ZTLogBuilder::beforePVPCoin() const {
    return wealthTF()->pvpCoin();
}

ZTLogBuilder& ZTLogBuilder::AddMyPVPCoin() {
    return AddMyWealth(WealthType::PvPCoin);
}

ZTLogBuilder& ZTLogBuilder::AddGetPVPCoin(std::int64_t newValue, Amount get, AddMy addMy) {
    return AddWealthChange(WealthType::PvPCoin, GetUse::Get, newValue, get, addMy);
}

// With 90 coins held and a new balance of 60, this logs 30 as used; a newValue of 0 means that all
// the coins are spent.
ZTLogBuilder& ZTLogBuilder::AddUsePVPCoin(std::int64_t newValue, Amount use, AddMy addMy) {
    return AddWealthChange(WealthType::PvPCoin, GetUse::Use, newValue, use, addMy);
}

// Energy

std::int64_t ZTLogBuilder::beforeEnergy() const {
    return wealthTF()->energy();
}

std::int64_t ZTLogBuilder::beforeMaxEnergy() const {
    return wealthTF()->energyMax();
}

// The limit isn't part of AddGetEnergy or AddUseEnergy, so a line that needs it has to add it by
// this call. Without a record the held limit is written.
ZTLogBuilder& ZTLogBuilder::AddMaxEnergy(Record<EnergyInfo> newInfo) {
    return AddToMap("MaxEnergy", newInfo ? newInfo->energyMaxCount : beforeMaxEnergy());
}

ZTLogBuilder& ZTLogBuilder::AddMyEnergy() {
    return AddMyWealth(WealthType::Energy);
}

// Offers no choice about the "My" key: the energy after the change is written along with the gain.
ZTLogBuilder& ZTLogBuilder::AddGetEnergy(Record<EnergyInfo> newInfo, Amount get) {
    return AddWealthChange(WealthType::Energy, GetUse::Get, BalanceIn(newInfo, &EnergyInfo::energy), get, AddMy::Yes);
}

ZTLogBuilder& ZTLogBuilder::AddUseEnergy(Record<EnergyInfo> newInfo, Amount use) {
    return AddWealthChange(WealthType::Energy, GetUse::Use, BalanceIn(newInfo, &EnergyInfo::energy), use, AddMy::Yes);
}

// The PvP battery

std::int64_t ZTLogBuilder::beforePVPEnergy() const {
    return wealthTF()->pvpBattery();
}

// Reads the held limit of the battery; the charge itself comes from beforePVPEnergy.
std::int64_t ZTLogBuilder::beforeMaxPVPEnergy() const {
    return wealthTF()->pvpMaxBattery();
}

ZTLogBuilder& ZTLogBuilder::AddMyPVPEnergy() {
    return AddMyWealth(WealthType::PvPBattery);
}

// Writes the new charge under "MyPVPEnergy" as well, so a separate call of AddMyPVPEnergy isn't
// needed for it.
ZTLogBuilder& ZTLogBuilder::AddGetPVPEnergy(Record<BatteryInfo> newInfo, Amount get) {
    return AddWealthChange(WealthType::PvPBattery, GetUse::Get, BalanceIn(newInfo, &BatteryInfo::pvpBattery), get,
                           AddMy::Yes);
}

// With a charge of 5 held and 4 in the record, UsePVPEnergy is 1 and MyPVPEnergy is 4. Without a
// record and an amount, the use is 0 and the held charge is written.
ZTLogBuilder& ZTLogBuilder::AddUsePVPEnergy(Record<BatteryInfo> newInfo, Amount use) {
    return AddWealthChange(WealthType::PvPBattery, GetUse::Use, BalanceIn(newInfo, &BatteryInfo::pvpBattery), use,
                           AddMy::Yes);
}

} // namespace game
