/// A player with the game logs on, and a way to say which logs have come.
#pragma once

#include "core/config/Config.h"
#include "core/config/MainFrameSettings.h"
#include "core/text/StringExtension.h"
#include "logs/ZTLogManager.h"
#include "sdk/desktop/GameLogStandIn.h"
#include "tests/state/HoldersFixture.h"

namespace game {

class LogsFixture : public HoldersFixture {
protected:
    // The order matters: the SDK must be on and the manager running before the login, or
    // m_loginLogs would stay empty.
    LogsFixture() {
        UseSdk(true);
        m_logs.Initialization();
        LogIn();
    }
    // The manager is a single instance that outlives the test, so it is closed for the next
    // fixture to start again.
    ~LogsFixture() override { m_logs.Finalization(); }

    static void UseSdk(bool isOn) { Config::Instance().buildConfig()->SetUseZanthorS(isOn); }

    /// Puts the account back as it began, and forgets the logs.
    void LogIn() {
        // The tests count on details here: 30001 lies in two stacks, medal 1 wears item 11, slot 2
        // of the deck is empty and the third skill has run out.
        Deliver("Login", R"({
            'now': 1700006400, 'midnight': 1700060400, 'initWeek': 1700406000, 'initMonth': 1701356400, 'day': 3, 'fq': 2,
            'accountInfo': {'userNo': 7, 'nick': 'QXNo', 'level': 3, 'exp': 100, 'gold': 1000, 'cash': 30, 'cashPay': 5,
                'fsPnt': 40, 'pvpCoin': 50, 'energy': 10, 'energyMaxCount': 10, 'pvpBattery': 5, 'pvpMaxBattery': 5,
                'maxMedalCnt': 9, 'maxInvenCnt': 20, 'lastStageID': 1010101, 'lastMainQuestID': 1502, 'userType': 2,
                'avatarInfo': '1.71011.72011.73011.74011.75011.0.0', 'frameID': 110001,
                'lobbyData': '{\'wall\': 90101, \'floor\': 90201}'},
            'medals': [
                {'medalNo': 1, 'fennikID': 1001, 'rank': 2, 'lv': 3, 'exp': 5, 'skills': '100101.0.100123', 'eSlot': 11},
                {'medalNo': 2, 'fennikID': 1003, 'rank': 3, 'lv': 1}],
            'items': [
                {'isn': 11, 'itemID': 20013, 'encLv': 2, 'equipYN': 1}, {'isn': 12, 'itemID': 20011},
                {'isn': 13, 'itemID': 30001, 'qty': 10}, {'isn': 14, 'itemID': 30001, 'qty': 2},
                {'isn': 15, 'itemID': 90102, 'qty': 1}, {'isn': 16, 'itemID': 90202, 'qty': 1}],
            'userDeckInfo': [{'deckID': 1, 'slot_1_medal_no': 1, 'slot_3_medal_no': 2}],
            'userPeriodSkillList': [{'id': 1, 'stageType': 997, 'expireTime': 1800000000},
                {'id': 2, 'stageType': 998, 'expireTime': 1800000000}, {'id': 3, 'stageType': 999, 'expireTime': 5}],
            'quest': {'qInfo': [{'qID': 1503, 'qst': 1}, {'qID': 2501, 'qst': 1}]},
            'events': {'events': [{'eNo': 1, 'eType': 6}]},
            'sp': {'spNo': 1, 'spGrp': 1}, 'spInfo': {'nowSpNo': 1, 'spNo': 1, 'lastGrd': 101, 'spPnt': 20, 'exchgPnt': 60}})");
        // Kept apart for the test of the login itself, so other tests begin with an empty queue.
        m_loginLogs = std::exchange(Desktop::GameLogs(), {});
    }

    /// With ' for the quotes.
    void Deliver(const std::string& command, std::string json) {
        // An escaped \' inside a value becomes \", which is how lobbyData carries JSON within
        // JSON.
        std::ranges::replace(json, '\'', '"');
        m_server.Deliver(command, json);
    }

    /// "2/3 ItemId:7 UseCoin:'100' -Skip | 500/1": exactly these logs have come, with these values in this order and
    /// without the keys that follow a "-". They are forgotten then.
    static void ExpectLogs(std::string_view expected) {
        // Taken out at once, so a failed ASSERT below leaves nothing for the next check.
        std::deque<Desktop::GameLog> logs = std::exchange(Desktop::GameLogs(), {});
        std::string came;
        for (const Desktop::GameLog& log : logs)
            came += engine::Format("\n{0}/{1} {2}", log.logId, log.detailId, *log.data);
        SCOPED_TRACE(came);
        std::string body;
        for (std::string word; const std::string_view piece : StringExtension::Split(expected, ' ')) {
            word = piece;
            std::erase(word, '\n');
            std::ranges::replace(word, '\'', '"');
            if (word.empty() || word == "|") continue;
            if (word[0] == '-') {
                // Looks just at what is left after the last matched pair, so a missing key is best
                // named where it would have stood.
                EXPECT_EQ(body.find('"' + word.substr(1) + "\":"), body.npos) << word;
            } else if (const std::size_t colon = word.find(':'); colon != word.npos) {
                // UseCoin:'100' is searched as "UseCoin":"100", with the comma, so Level:3 can't
                // match Level:30. Quotes count: a number and a text differ.
                const std::size_t found = body.find('"' + word.insert(colon, "\"") + ',');
                ASSERT_NE(found, body.npos) << piece;
                // Cutting off what was matched makes the next key come later in the log.
                body.erase(0, found + word.size());
            } else {
                ASSERT_FALSE(logs.empty()) << word;
                ASSERT_EQ(engine::Format("{0}/{1}", logs.front().logId, logs.front().detailId), word);
                body = *logs.front().data;
                // The closing brace becomes a comma, so the last pair ends like the others.
                body.back() = ',';
                logs.pop_front();
            }
        }
        EXPECT_TRUE(logs.empty());
    }

    ZTLogManager& m_logs = ZTLogManager::Instance();
    std::deque<Desktop::GameLog> m_loginLogs;
};

} // namespace game
