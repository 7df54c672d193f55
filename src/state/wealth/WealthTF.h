/// What the player spends and gathers as amounts. Replies set them; between replies, energy and battery recharge here
/// as they do on the server.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"
#include "records/items/ShopType.h"
#include "records/items/WealthType.h"
#include "tables/TableEnum.h"

namespace game {

struct LoginResponse;
struct WealthResponseBundle;

class WealthTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(WealthTF, ListeningComponent)

public:
    using WealthType = game::WealthType;

    /// The season pass is complete, so its points are shown as exchange points.
    static inline bool changeFullRankPointIcon = false;

    std::int64_t gold() const { return m_gold; }
    std::int64_t cash() const { return m_cash; }
    std::int64_t cashPay() const { return m_cashPay; }
    /// Free and paid cash together.
    std::int64_t totalCash() const;
    std::int64_t friendshipPoint() const { return m_friendshipPoint; }
    std::int32_t MaxFriendshipPoint() const { return m_maxFriendshipPoint; }
    std::int64_t pvpCoin() const { return m_pvpCoin; }

    // A charge time is the server's time of the next step. A "prev" maximum is the one before the last reply.

    std::int64_t energy() const { return m_energy.value; }
    std::int64_t energyMax() const { return m_energy.maximum; }
    std::int64_t prevEnergyMax() const { return m_energy.previousMaximum; }
    std::int64_t energyChargeTime() const { return m_energy.chargeTime; }
    std::int32_t chargeStaminaSeconds() const { return m_energy.stepSeconds; }
    std::int32_t chargeStaminaCount() const { return m_energy.stepCount; }

    std::int64_t pvpBattery() const { return m_battery.value; }
    std::int64_t pvpMaxBattery() const { return m_battery.maximum; }
    std::int64_t prevPVPMaxBattery() const { return m_battery.previousMaximum; }
    std::int64_t pvpBatteryChargeTime() const { return m_battery.chargeTime; }
    std::int32_t chargePvpBatterySeconds() const { return m_battery.stepSeconds; }
    std::int32_t chargePvpBatteryCount() const { return m_battery.stepCount; }

    /// None for an item that is no wealth.
    static WealthType GetWealthType(std::int32_t itemID);
    /// Either kind of cash gives the total. The season's points aren't held here.
    std::int64_t GetWealth(WealthType type) const;

    // Spending. Without the holder nothing suffices.

    static bool IsEnoughWealth(WealthType type, std::int64_t use);
    /// Like `IsEnoughWealth`; with `showPopup` the player is told of a lack, and offered the way to more.
    static bool CheckWealthToUse(WealthType type, std::int64_t cost, bool showPopup);
    static bool IsPossibleToUseGold(std::int64_t use) { return IsEnoughWealth(WealthType::Gold, use); }
    static bool IsPossibleToUseEnergy(std::int64_t use) { return IsEnoughWealth(WealthType::Energy, use); }
    static bool IsPossibleToUseTotalCash(std::int64_t use) { return IsEnoughWealth(WealthType::Cash, use); }
    static bool IsPossibleToUsePvPBattery(std::int64_t use) { return IsEnoughWealth(WealthType::PvPBattery, use); }
    static bool IsPossibleToUsePvPCoin(std::int64_t use) { return IsEnoughWealth(WealthType::PvPCoin, use); }
    static bool IsPossibleToUseFriendshipPoint(std::int64_t use) {
        return IsEnoughWealth(WealthType::FriendPoint, use);
    }
    /// Paid cash alone.
    static bool IsPossibleToUseCashPay(std::int64_t use);

    // Room for more of one kind, or of all. The client sets no limit to any kind, so these never show a popup.

    static bool IsPossibleToGetWealth(WealthType type) { return type != WealthType::None; }
    static bool CheckWealthToGet(WealthType type, std::int64_t get, bool showPopup) {
        return IsPossibleToGetWealth(type);
    }
    static bool CheckWealthToGet(bool showPopup) { return true; }

    // Whether it is below its maximum.

    static bool IsPossibleToGetEnergy();
    static bool IsPossibleToGetPvPBattery();

    // Amounts as players read them: any, or the player's own.

    static std::string GetGoldText(std::int64_t value);
    static std::string GetStaminaText(std::int64_t value);
    static std::string GetTotalCashText(std::int64_t value);
    static std::string GetCashText(std::int64_t value);
    static std::string GetCashPayText(std::int64_t value);
    static std::string GetPVPBatteryText(std::int64_t value);
    static std::string GetPVPCoinText(std::int64_t value);
    static std::string GetFriendshipPointText(std::int64_t value);
    std::string GetGoldText() const { return GetGoldText(gold()); }
    std::string GetStaminaText() const { return GetStaminaText(energy()); }
    std::string GetTotalCashText() const { return GetTotalCashText(totalCash()); }
    std::string GetCashText() const { return GetCashText(cash()); }
    std::string GetCashPayText() const { return GetCashPayText(cashPay()); }
    std::string GetPVPBatteryText() const { return GetPVPBatteryText(pvpBattery()); }
    std::string GetPVPCoinText() const { return GetPVPCoinText(pvpCoin()); }
    std::string GetFriendshipPointText() const { return GetFriendshipPointText(friendshipPoint()); }
    /// Empty for a kind that isn't held here.
    std::string GetWealthText(WealthType type, bool useTotalCash) const;
    /// Empty for a kind without a row in the table of items.
    static std::string GetWealthIconPath(WealthType type);

    static void ShowWealthLackPopup(WealthType type);
    /// Only energy and battery have such a popup.
    static void ShowWealthOverPopup(WealthType type);

    // The ways to more.

    static void MoveToShop(ShopType shopType, TableEnum::GoodsCategory category);
    static void MoveToGoldShop();
    static void MoveToChargeShop();
    static void MoveToCashShop();
    static void MoveToWorldMap();
    static void MoveToPVP();
    static void OpenCommunityUI();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFocus(bool gained) override;
    void OnQuit() override;

private:
    /// An amount that comes back with time.
    struct Charge {
        std::int64_t value = 0;
        std::int64_t maximum = 0;
        std::int64_t previousMaximum = 0;
        std::int64_t chargeTime = 0;
        std::int32_t stepSeconds = 0;
        std::int32_t stepCount = 0;
        engine::RoutineHandle recharging;

        void Set(std::int32_t newValue, std::int32_t newMaximum, std::int64_t newChargeTime);
        void CatchUp(std::int64_t now);
    };

    engine::Routine Recharge(Charge& charge);

    void OnRecvWealthInfo(const LoginResponse& response);
    void OnRecvWealthResponseBundle(const WealthResponseBundle& response);

    std::int64_t m_gold = 0;
    std::int64_t m_cash = 0;
    std::int64_t m_cashPay = 0;
    std::int64_t m_friendshipPoint = 0;
    std::int64_t m_pvpCoin = 0;
    std::int32_t m_maxFriendshipPoint = 0;
    Charge m_energy;
    Charge m_battery;
};

} // namespace game
