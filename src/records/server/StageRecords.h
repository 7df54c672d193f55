/// Progress through stages and quests, wanted dungeons and the rankings of stages.
#pragma once

#include "engine/classes/MapType.h"
#include "records/server/ServerRecord.h"
#include "records/server/UserRecords.h"

namespace game {

class MedalData;

// What the player has opened, as the login tells it. The stages of an area come from their table.

struct OpenedArea {
    ENGINE_RECORD(OpenedArea)
    std::int32_t areaID = 0;
};

struct OpenedChapter {
    ENGINE_RECORD(OpenedChapter)
    std::int32_t chapterID = 0;
    RecordList<OpenedArea> areas;
};

struct OpenedWorld {
    ENGINE_RECORD(OpenedWorld)
    std::int32_t worldID = 0;
    RecordList<OpenedChapter> chapters;
};

/// Something that a command has unlocked.
struct OpenStage {
    ENGINE_RECORD(OpenStage)
    static constexpr std::int32_t Chapter = 1;
    static constexpr std::int32_t Area = 2;

    std::int32_t openType = 0;
    std::int32_t openVal = 0; ///< The id of the chapter or area.
};

struct StageClearInfo {
    ENGINE_RECORD(StageClearInfo)
    std::int32_t clearCount = 0;
    std::int32_t stageID = 0;
    std::int64_t ownerUserNo = 0;
};

struct QuestInfo {
    ENGINE_RECORD(QuestInfo)
    std::int32_t qID = 0;
    std::int32_t qcnt = 0;        ///< Its progress.
    std::int32_t qst = 0;         ///< 0 playing, 1 cleared, 2 reward taken.
    std::int32_t questRepeat = 0; ///< The group of a repeating quest, 0 for none.
    std::int32_t rcnt = 0;        ///< How often it was repeated.
    std::int64_t regTime = 0;
    std::int64_t nextTime = 0; ///< When it can be played again.
    std::int64_t endTime = 0;
    std::int64_t rsTime = 0; ///< When it is reset.
};

/// The quests that have changed.
struct Quest {
    ENGINE_RECORD(Quest)
    struct Cleared {
        ENGINE_RECORD(Cleared)
        std::int32_t id = 0; ///< A type of quests.
        std::int32_t cc = 0; ///< Clears this week.
    };

    std::int32_t lastrw = 0;
    RecordList<Cleared> weekcc;
    std::int64_t weekResetTime = 0; ///< 0 keeps the known one.
    RecordList<QuestInfo> qInfo;
    engine::NullableList<std::int32_t> comIDs; ///< The quests whose reward is taken.
};

/// A wanted dungeon that a player has opened.
struct WantedStageInfo {
    ENGINE_RECORD(WantedStageInfo)
    std::int64_t userNo = 0;
    Base64String nick;
    std::int32_t ownerLevel = 0;
    std::string avatarInfo;
    std::int32_t frameID = 0;
    std::int32_t cur = 0;      ///< How many have joined.
    std::int32_t wantedID = 0; ///< In THWantedGroup.
    std::int64_t TTL = 0;      ///< Until when it is open.
    Base64String introMessage;
    std::string userTag;
    engine::OrderedMap<std::string, std::int32_t> joiningUsers; ///< By user number.

    bool IsOpened() const { return ServerNow() < TTL; }
    /// Whether the player has joined it.
    bool IsJoinedStage() const;
};

struct StageRankingInfo {
    ENGINE_RECORD(StageRankingInfo)
    std::int32_t rank = 0;
    std::int32_t pRank = 0; ///< The previous place.
    std::int32_t cTime = 0; ///< The clear time.
};

struct UserInfoWithRanking {
    ENGINE_RECORD(UserInfoWithRanking)
    std::shared_ptr<UserProfile> profile;
    std::shared_ptr<StageRankingInfo> clearInfo;

    bool Has() const { return profile && clearInfo; }
};

/// How much a character is used in a ranked stage.
struct MedalUsageStatInfo : ComponentItemData {
    ENGINE_RECORD(MedalUsageStatInfo)
    std::int32_t fennikID = 0;
    std::int32_t per = 0;   ///< In percent.
    std::int32_t cRank = 0; ///< The current place.
    std::int32_t pRank = 0; ///< The previous one.

    /// The character at level 1; made once.
    const std::shared_ptr<MedalData>& GetMedalData();
    float GetRelativePer() const { return m_relativePer; }
    void SetRelativePer(float relativePer) { m_relativePer = relativePer; }
    std::string_view prefix() const override { return "MedalUsageStatInfo"; }

private:
    std::shared_ptr<MedalData> m_medalData;
    float m_relativePer = 0.0f;
};

} // namespace game
