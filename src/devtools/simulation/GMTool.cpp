/*
 * Builds requests that set up a test account and posts them as JSON. A caller fills a request,
 * partly from the Create methods, turns it into text with GetJsonString and hands that to Post,
 * which waits frame by frame and reports a single bool. The skill lists of new and of updated
 * medals share one text format, made by SkillsForGM.
 */
#include "devtools/simulation/GMTool.h"

#include "battle/actors/QZActorFormula.h"
#include "battle/skills/MASkillBase.h"
#include "core/config/Config.h"
#include "core/config/TestConfig.h"
#include "core/log/Debug.h"
#include "core/time/TimeUtility.h"
#include "devtools/simulation/Simulation.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/json/RecordJson.h"
#include "engine/platform/Http.h"
#include "state/inventory/QZMedal.h"

namespace game {

// Derived requests list only their own fields here; userNo stands in the table of Request.
CLASS_TABLE_NAMED("GMTool.AccountInfo", GMTool::AccountInfo, FIELD(exp), FIELD(level), FIELD(cash), FIELD(cashPay),
                  FIELD(gold), FIELD(energy), FIELD(energyMaxCount), FIELD(energyChargeTime), FIELD(pvpBattery),
                  FIELD(pvpMaxBattery), FIELD(pvpBatteryChargeTime), FIELD(friendshipPoint), FIELD(pvpCoin))
CLASS_TABLE_NAMED("GMTool.Medal", GMTool::Medal, FIELD(charID), FIELD(skills), FIELD(lv), FIELD(rank), FIELD(expPer),
                  FIELD(cnt))
CLASS_TABLE_NAMED("GMTool.MedalUpdate", GMTool::MedalUpdate, FIELD(medalNo), FIELD(lv), FIELD(rank), FIELD(expPer),
                  FIELD(skillPnt), FIELD(skills), FIELD(lockYN))
CLASS_TABLE_NAMED("GMTool.Item", GMTool::Item, FIELD(itemID), FIELD(itemQty), FIELD(opt))
CLASS_TABLE_NAMED("GMTool.Request", GMTool::Request, FIELD(userNo))
CLASS_TABLE_NAMED("GMTool.RequestAccountSetting", GMTool::RequestAccountSetting, FIELD(accountInfo),
                  FIELD(medalDeleteAll), FIELD(medalAdd), FIELD(itemDeleteAll), FIELD(qID), FIELD(rewardYN))
CLASS_TABLE_NAMED("GMTool.RequestMedalUpgrade", GMTool::RequestMedalUpgrade, FIELD(medalUpdate))
CLASS_TABLE_NAMED("GMTool.RequestAddEquip", GMTool::RequestAddEquip, FIELD(itemDeleteAll), FIELD(itemAdd))
CLASS_TABLE_NAMED("GMTool.Response", GMTool::Response, FIELD(code), FIELD(message))

namespace {

// SkillsForGM reads the indices 0 to 2, so a smaller number would make it read past the end.
constexpr size_t SentSkills = 3;

std::string SkillsForGM(std::vector<std::int32_t> skills) {
    skills.resize(SentSkills);
    return engine::Format("{0}.{1}.{2}.{3}", skills[0], skills[1], skills[2], 0);
}

// The pattern takes the month and the day before the year, which is argument 0.
std::string NowForGM() {
    return TimeUtility::GetLocalNow().ToText("{1:00}/{2:00}/{0:0000} {3:00}:{4:00}:{5:00}");
}

} // namespace

// Only fills in the fields; nothing reaches the server until the request is posted.
void GMTool::RequestAccountSetting::SetAllMainQuestClear() {
    qID = 1;
    rewardYN = 0;
}

std::string GMTool::RequestAccountSetting::GetJsonString() const {
    return engine::ToJsonText(*this);
}

std::string GMTool::RequestMedalUpgrade::GetJsonString() const {
    return engine::ToJsonText(*this);
}

std::string GMTool::RequestAddEquip::GetJsonString() const {
    return engine::ToJsonText(*this);
}

std::string GMTool::requestURL() {
    const std::string& server = Config::Instance().testConfig().webServerURLPref.defaultValue();
    // The search for the path's slash starts behind the double slash of the scheme: with that at
    // 6, it starts at 8. If no path follows, find gives npos and substr keeps the whole text.
    const size_t host = server.find("//");
    return server.substr(0, server.find('/', host == std::string::npos ? 0 : host + 2)) + RequestPath;
}

// Both parameters are taken by value, since the coroutine outlives the caller's expression and
// still needs them after its first wait. Outside debug builds `result` gets false and nothing is
// sent.
engine::Routine GMTool::Post(std::string postData, std::function<void(bool)> result) {
    if (!Debug::isDebugBuild()) co_return result(false);
    const auto request = engine::HttpRequest::Create(engine::HttpMethod::Post, requestURL());
    request->SetHeader("Content-Type", "application/json");
    request->SetBody(std::move(postData));
    request->Send();
    // Gives the frame back between two looks at the request, so the game goes on running
    // meanwhile.
    while (!request->IsDone())
        co_await engine::NextFrame();
    result(IsSuccess(request->Response()));
}

bool GMTool::IsSuccess(const engine::HttpResponse* response) {
    Response answer;
    // The order matters: the null test guards the body, and the code counts only once the body has
    // been read. An HTTP success with code 5 is still a failure.
    return response && response->IsSuccess() && engine::FromJsonText(response->body, answer) && answer.code == 0;
}

std::shared_ptr<GMTool::AccountInfo> GMTool::CreateAccountInfo() {
    // Designated initialisers must follow the order of the fields in AccountInfo. Those left out,
    // such as gold and exp, stay 0.
    return std::make_shared<AccountInfo>(AccountInfo{.level = 50,
                                                     .energy = 50,
                                                     .energyMaxCount = 50,
                                                     .energyChargeTime = NowForGM(),
                                                     .pvpBattery = 5,
                                                     .pvpMaxBattery = 5,
                                                     .pvpBatteryChargeTime = NowForGM()});
}

// The order of the units is kept, but because some are passed over, an index in the result needn't
// be the unit's slot.
std::vector<GMTool::Medal> GMTool::CreateMedalArray(const std::vector<LogSimulator::SimulationUnit>& unitList) {
    std::vector<Medal> medals;
    for (const LogSimulator::SimulationUnit& unit : unitList) {
        if (unit.charID == 0) continue;
        const auto skills = MASkillBase::GetSkillTableIDList(unit.charID, unit.atkLv, unit.activeLv, unit.tagLv);
        // Tested here because SkillsForGM would silently fill a short list up with 0.
        if (!skills || skills->size() < SentSkills) {
            engine::Log::Warning(unit.charSetName + " has too few skills to be sent to the test server.");
            continue;
        }
        medals.push_back({.charID = engine::ToText(unit.charID),
                          .skills = SkillsForGM(*skills),
                          .lv = unit.charLevel,
                          .rank = static_cast<std::int32_t>(unit.curRank)});
    }
    return medals;
}

std::shared_ptr<GMTool::MedalUpdate> GMTool::CreateMedalUpdateInfo(const QZMedal& medal, TableEnum::RANK targetRank) {
    // Totals are taken at the medal's current rank, though the update carries `targetRank`.
    const auto accumulatedAt = [&](std::int32_t level) {
        return QZActorFormula::GetAccumulatedEXP(medal.charListTableID(), medal.curRank(), level);
    };
    const std::int32_t before = accumulatedAt(medal.level() - 1);
    const std::int32_t span = accumulatedAt(medal.level()) - before;
    // Unlike in CreateMedalArray, a medal with fewer than three skills isn't passed over: the
    // missing ones are sent as 0. skillPnt keeps its 0.
    return std::make_shared<MedalUpdate>(
        MedalUpdate{.medalNo = engine::ToText(medal.uniqueID().osn),
                    .lv = medal.level(),
                    .rank = static_cast<std::int32_t>(targetRank),
                    .expPer = span == 0 ? 0 : std::min((medal.exp() - before) / span, 1),
                    .skills = SkillsForGM(medal.skills()),
                    .lockYN = medal.locked ? 1 : 0});
}

} // namespace game
