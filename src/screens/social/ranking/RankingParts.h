/// What the rows of all rankings share: the place, how it has changed, and a bar. "UI/Ranking/Place" and
/// "UI/Ranking/Change" are templates of the first two.
#pragma once

#include "ui/parts/Pieces.h"

namespace engine {
class CanvasRect;
}

namespace game {

class NewMarkPrefabParts;

/// Its first children are the medals of the best places; the others show any other place.
class TopRankingText : public engine::Component {
    ENGINE_CLASS(TopRankingText, engine::Component)

public:
    void Set(std::int32_t rank);

private:
    std::int32_t medalListCount = 3;
    engine::Ref<LocalizeText> normalRankText;
    std::int32_t RANK_TRUNCATE = 999; // places behind it read "999+"
};

class RankingChangesText : public engine::Component {
    ENGINE_CLASS(RankingChangesText, engine::Component)

public:
    /// Without an earlier place, which is 0, the entry is marked as new.
    void Set(std::int32_t curRank, std::int32_t previousRank);

private:
    Parts::SpriteRef upSprite;
    Parts::SpriteRef downSprite;
    engine::Ref<engine::Image> arrowImage;
    engine::Ref<LocalizeText> changeText;
    engine::Ref<NewMarkPrefabParts> newMarkPrefab;
};

/// Narrows a rectangle that is stretched over the full one, so that a sliced picture keeps its ends.
class RectProgressBar : public engine::Component {
    ENGINE_CLASS(RectProgressBar, engine::Component)

public:
    /// From 0 to 1. What is no number counts as 0.
    void Set(float value);

private:
    engine::Ref<engine::CanvasRect> fullGauge;
    engine::Ref<engine::CanvasRect> gauge;
    float setGaugeFactor = 1.0f;
    float minOffset = 0.0f; // the part of the full width that shows at 0
};

} // namespace game
