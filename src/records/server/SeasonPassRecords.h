/// A season of the pass, and how far the player has come in it.
#pragma once

#include "records/server/ServerRecord.h"
#include "records/server/WealthRecords.h"

namespace game {

struct SeasonPassData {
    ENGINE_RECORD(SeasonPassData)
    struct Path {
        ENGINE_RECORD(Path)
        std::string path_1;
        std::string path_2;
        std::string path_3;
        std::string path_4;

        const std::string& lobbyPoster() const { return path_1; }
        const std::string& webtoon() const { return path_2; }
        const std::string& banner() const { return path_3; }
        const std::string& adUIPopup() const { return path_4; }
    };

    std::int32_t spNo = 0;
    std::int32_t spGrp = 0; ///< Its group in THPassGrade.
    Base64String title;
    std::int64_t sTime = 0;
    std::int64_t eTime = 0;
    std::shared_ptr<PostReward> rReward; ///< What one exchange of points gives.
    std::shared_ptr<Path> resPath;
};

struct SeasonPassInfo {
    ENGINE_RECORD(SeasonPassInfo)
    std::int32_t nowSpNo = 0; ///< The season that the player is in.
    std::int32_t spNo = 0;    ///< The season of this record.
    std::int32_t spPnt = 0;
    std::int32_t buyYN = 0;                 ///< The premium track is bought.
    engine::NullableList<std::int32_t> rw;  ///< The grades whose normal reward is taken.
    engine::NullableList<std::int32_t> prw; ///< The grades whose premium reward is taken.
    std::int32_t lastGrd = 0;               ///< The row of THPassGrade in progress.
    std::int32_t exchgPnt = 0;
    std::int32_t comYN = 0;   ///< The season is completed.
    std::int32_t rwComYN = 0; ///< All rewards are taken.
};

} // namespace game
