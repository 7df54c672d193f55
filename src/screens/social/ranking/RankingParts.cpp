#include "screens/social/ranking/RankingParts.h"

#include "engine/canvas/CanvasRect.h"
#include "ui/components/newmark/NewMark.h"

namespace game {

CLASS_TABLE(TopRankingText, FIELD(medalListCount), NEEDED_FIELD(normalRankText), FIELD(RANK_TRUNCATE))
CLASS_TABLE(RankingChangesText, FIELD(upSprite), FIELD(downSprite), NEEDED_FIELD(arrowImage), NEEDED_FIELD(changeText),
            NEEDED_FIELD(newMarkPrefab))
CLASS_TABLE(RectProgressBar, FIELD(fullGauge), FIELD(gauge), FIELD(setGaugeFactor), FIELD(minOffset))

void TopRankingText::Set(std::int32_t rank) {
    const bool isTopRank = rank >= 1 && rank <= medalListCount;
    std::int32_t place = 0;
    for (const engine::Ref<engine::GameObject>& child : Owner().Children()) {
        ++place;
        child->SetActive(place == rank || (!isTopRank && place > medalListCount));
    }
    if (isTopRank) return;
    normalRankText->SetText(rank > RANK_TRUNCATE ? engine::Format("{0}+", RANK_TRUNCATE) : std::to_string(rank));
}

void RankingChangesText::Set(std::int32_t curRank, std::int32_t previousRank) {
    const std::int64_t risen = std::int64_t{previousRank} - curRank;
    Parts::Show(arrowImage, previousRank != 0 && risen != 0);
    newMarkPrefab->SetNew(previousRank == 0);
    if (previousRank == 0) return changeText->SetText("");
    Parts::SetSprite(arrowImage, risen >= 1 ? upSprite : downSprite);
    changeText->SetText(risen == 0 ? "-" : std::to_string(risen));
    changeText->SetColor(risen == 0 ? engine::Color::Black() : engine::Color::White());
}

void RectProgressBar::Set(float value) {
    if (!fullGauge || !gauge) return;
    setGaugeFactor = std::isnan(value) ? 0.0f : engine::Clamp01(value);
    const float width = fullGauge->Width();
    gauge->SetSizeDelta({-(width - width * (minOffset + (1.0f - minOffset) * setGaugeFactor)), gauge->SizeDelta().y});
}

} // namespace game
