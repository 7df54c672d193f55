/*
 * Keeps unlocked achievements and the best score of each leaderboard in the device's state, and
 * turns them into rows of a sheet when the game asks to see them. Reports go through
 * DeviceState::Change and the sheets through DeviceState::Read, so the two sides share nothing but
 * GameServiceState. Names aren't stored: they are looked up each time a sheet is built, with the
 * id itself as the last resort.
 */
#include "sdk/desktop/channels/GameServiceStandIn.h"

#include "engine/base/NumberFormat.h"
#include "sdk/desktop/DeviceState.h"
#include "sdk/desktop/StandIns.h"
#include "sdk/desktop/views/Sheet.h"
#include "sdk/desktop/views/SheetTexts.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/QuestRows.h"

namespace game::Desktop {

CLASS_TABLE_NAMED("Desktop.BestScore", BestScore, FIELD(leaderboard), FIELD(score))
CLASS_TABLE_NAMED("Desktop.GameServiceState", GameServiceState, FIELD(achievements), FIELD(scores))

namespace {

/// A real service has a name for each id. Here it is that of the game's text, or else "stages_cleared" reads "Stages
/// cleared".
std::string NameOfServiceId(std::string id, std::string_view textID) {
    if (StringMng::Has(textID)) return StringMng::Get(textID);
    // The id came by value, so it can be rewritten here without touching the stored one.
    std::ranges::replace(id, '_', ' ');
    // An empty id has no first letter to raise. The cast to unsigned char is needed because
    // std::toupper is undefined for negative values, which a plain char may hold.
    if (!id.empty()) id[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(id[0])));
    return id;
}

std::string NameOfAchievement(const std::string& id) {
    // The achievement's id is matched against the quest rows' boardAOS. Without such a row the
    // title's text id is left empty.
    const auto* quest =
        GTableMng::Instance().FindItem<THQuestList>([&](const THQuestList& row) { return row.boardAOS == id; });
    return NameOfServiceId(id, quest ? quest->title : std::string_view());
}

void UnlockAchievement(const std::string& id) {
    DeviceState::Change<GameServiceState>([&](GameServiceState& state) {
        // Reporting the same achievement again changes nothing, so the sheet lists each id once,
        // in the order of unlocking.
        if (!std::ranges::count(state.achievements, id)) state.achievements.push_back(id);
    });
}

void KeepBestScore(const std::string& leaderboard, std::int64_t score) {
    DeviceState::Change<GameServiceState>([&](GameServiceState& state) {
        const auto kept = std::ranges::find(state.scores, leaderboard, &BestScore::leaderboard);
        // The first score of a leaderboard is kept whatever its value. After that only a higher
        // one counts: with 500 kept, 300 leaves 500 and 700 replaces it.
        if (kept == state.scores.end())
            state.scores.push_back({leaderboard, score});
        else
            kept->score = std::max(kept->score, score);
    });
}

void ShowAchievementSheet() {
    SheetContent page{.title = SheetTexts::Achievements, .text = SheetTexts::NoAchievements};
    for (const std::string& id : DeviceState::Read<GameServiceState>().achievements)
        page.rows.push_back({NameOfAchievement(id), SheetTexts::Unlocked});
    Sheet::ShowPage(std::move(page));
}

void ShowScoreSheet() {
    SheetContent page{.title = SheetTexts::Leaderboards, .text = SheetTexts::NoScores};
    // The leaderboard's text id is its own id behind a prefix, so "A" is looked up as
    // "LEADERBOARD_A".
    for (const BestScore& best : DeviceState::Read<GameServiceState>().scores)
        page.rows.push_back(
            {NameOfServiceId(best.leaderboard, "LEADERBOARD_" + best.leaderboard), engine::ToText(best.score, "#,0")});
    Sheet::ShowPage(std::move(page));
}

} // namespace

void AddGameService(NativeRegistry& natives) {
    natives.Class(NativeNames::Plugin("PluginGooglePlus"))
        .Static("SetCallbackObject", [](const NativeText&) {}) // it sends no messages
        .Static("setViewForPopups", [] {})                     // and has no popups
        .Static("showAchievements", &ShowAchievementSheet)
        .Static("showLeaderboards", &ShowScoreSheet)
        .Static("reportAchivement", &UnlockAchievement)
        .Static("reportScore", &KeepBestScore);
}

} // namespace game::Desktop
