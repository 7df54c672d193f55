/// Rewrites a test account on the test server, past the game's own requests. For development builds.
///
///     co_await GMTool::Post(request.GetJsonString(), [&](bool isDone) { ... });
#pragma once

#include "engine/objects/Routine.h"
#include "tables/TableEnum.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {
struct HttpResponse;
}

namespace game {

class QZMedal;
namespace LogSimulator {
struct SimulationUnit;
}

class GMTool {
public:
    static constexpr const char* RequestPath = "/api/bot/setdata";

    struct AccountInfo {
        ENGINE_RECORD(AccountInfo)
        std::int32_t exp = 0;
        std::int32_t level = 0;
        std::int32_t cash = 0;
        std::int32_t cashPay = 0;
        std::int32_t gold = 0;
        std::int32_t energy = 0;
        std::int32_t energyMaxCount = 0;
        std::string energyChargeTime; ///< Local time, as "01/31/2024 14:05:09".
        std::int32_t pvpBattery = 0;
        std::int32_t pvpMaxBattery = 0;
        std::string pvpBatteryChargeTime;
        std::int32_t friendshipPoint = 0;
        std::int32_t pvpCoin = 0;
    };

    /// Medals to be made.
    struct Medal {
        ENGINE_RECORD(Medal)
        std::string charID;
        std::string skills; ///< Three keys of THCharSkill and a 0, joined by ".".
        std::int32_t lv = 0;
        std::int32_t rank = 0;
        std::int32_t expPer = 0;
        std::int32_t cnt = 1;
    };

    /// What becomes of a medal that is there.
    struct MedalUpdate {
        ENGINE_RECORD(MedalUpdate)
        std::string medalNo;
        std::int32_t lv = 0;
        std::int32_t rank = 0;
        std::int32_t expPer = 0;
        std::int32_t skillPnt = 0;
        std::string skills;
        std::int32_t lockYN = 0;
    };

    struct Item {
        ENGINE_RECORD(Item)
        std::string itemID;
        std::int32_t itemQty = 1;
        std::string opt = {}; ///< The abilities of its options, joined by ".".
    };

    struct Request {
        ENGINE_RECORD(Request)
        std::string userNo;
    };

    struct RequestAccountSetting : Request {
        ENGINE_DERIVED_RECORD(RequestAccountSetting, Request)
        /// Completes the main quests without their rewards.
        void SetAllMainQuestClear();
        std::string GetJsonString() const;

        std::shared_ptr<AccountInfo> accountInfo;
        std::int32_t medalDeleteAll = 0;
        std::vector<Medal> medalAdd;
        std::int32_t itemDeleteAll = 0;
        std::int32_t qID = 0;
        std::int32_t rewardYN = 0;
    };

    struct RequestMedalUpgrade : Request {
        ENGINE_DERIVED_RECORD(RequestMedalUpgrade, Request)
        std::string GetJsonString() const;

        std::shared_ptr<MedalUpdate> medalUpdate;
    };

    struct RequestAddEquip : Request {
        ENGINE_DERIVED_RECORD(RequestAddEquip, Request)
        std::string GetJsonString() const;

        std::int32_t itemDeleteAll = 0;
        std::vector<Item> itemAdd;
    };

    struct Response {
        ENGINE_RECORD(Response)
        std::int32_t code = -1; ///< 0 is success; an answer without a code is none.
        std::string message;
    };

    /// On the build's test server, whichever server the client plays on.
    static std::string requestURL();
    /// Calls `result` once, and tries no second time.
    static engine::Routine Post(std::string postData, std::function<void(bool)> result);

    /// Level 50, with full energy and no money.
    static std::shared_ptr<AccountInfo> CreateAccountInfo();
    /// Empty slots, and characters with fewer than three skills, are passed over.
    static std::vector<Medal> CreateMedalArray(const std::vector<LogSimulator::SimulationUnit>& unitList);
    static std::shared_ptr<MedalUpdate> CreateMedalUpdateInfo(const QZMedal& medal, TableEnum::RANK targetRank);

private:
    static bool IsSuccess(const engine::HttpResponse* response);
};

} // namespace game
