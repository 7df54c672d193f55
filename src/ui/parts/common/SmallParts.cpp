/*
 * Small parts that each show one value: a level, a progress, a grade, a quantity, a rank, a
 * portrait or a model that turns under the finger. Level, Grade, Quantity and RankString remember
 * what they last wrote and answer false when asked for the same again. Most find their text on
 * their own object or below it. DraggableModel notes the touch and the angle when a drag begins,
 * and works out every later angle from those two.
 */
#include "ui/parts/common/SmallParts.h"

#include "assets/atlases/LoadAsyncImage.h"
#include "tables/localize/StringMng.h"

namespace game::Parts {

CLASS_TABLE(Level, FIELD(showOnlyNumber))
CLASS_TABLE(Progress, FIELD(progress), FIELD(progressText), FIELD(possibleToShowOverMax))
CLASS_TABLE(Grade)
CLASS_TABLE(Quantity, FIELD(format))
CLASS_TABLE(RankString)
CLASS_TABLE(BigPortrait)
CLASS_TABLE(DraggableModel, FIELD(model), FIELD(turnRate))

bool Level::Set(std::int32_t minLevel, std::int32_t maxLevel) {
    const TextRef text = GetComponent<LocalizeText>();
    // Without a text nothing is remembered, so the same level can still be written later.
    if (!text || m_shown == std::pair(minLevel, maxLevel)) return false;
    m_shown = {minLevel, maxLevel};
    // 5 and 5 give "5", 5 and 8 give "5~8".
    const std::string value =
        minLevel == maxLevel ? std::to_string(minLevel) : engine::Format("{0}~{1}", minLevel, maxLevel);
    return showOnlyNumber ? SetText(text, value) : SetTextKey(text, "LEVEL_MARK", {value});
}

bool Level::SetRevisedLevel(std::int32_t originalLevel, std::int32_t revisedLevel) {
    if (originalLevel == revisedLevel) return Set(originalLevel);
    m_shown.reset(); // the plain level of the next record must be written again
    const StringMng& texts = StringMng::Instance();
    const std::string value =
        showOnlyNumber ? std::to_string(revisedLevel) : texts.GetFormattedString("LEVEL_MARK", revisedLevel);
    // The revised level, with or without its mark, is set into a second format that marks it as
    // scaled.
    return SetText(GetComponent<LocalizeText>(), texts.GetFormattedString("RENTAL_LEVEL_SCALING", value));
}

void Level::Clear() {
    // Forgotten as well, or setting the same level after a clear would be skipped and leave the
    // text empty.
    m_shown.reset();
    SetText(GetComponent<LocalizeText>(), {});
}

void Progress::Set(std::int32_t current, std::int32_t max) {
    SetProgress(current, max);
    SetProgressText(current, max);
}

bool Progress::SetProgress(std::int32_t current, std::int32_t max) {
    // 50 of 200 fills 0.25, and 250 of 200 stops at 1. A maximum of 0 or less gives an empty bar
    // instead of a division by zero.
    return SetFill(progress, max > 0 ? static_cast<float>(std::min(current, max)) / static_cast<float>(max) : 0.0f);
}

bool Progress::SetProgressText(std::int32_t current, std::int32_t max) {
    if (!progressText) return false;
    // Affects the text alone: with the flag it may read "250/200" while the bar stays full.
    if (!possibleToShowOverMax) current = std::min(current, max);
    // A text whose ID is known to the string table serves as the format for both numbers;
    // otherwise they are joined by a slash.
    if (!StringMng::Has(progressText->TextId())) return SetText(progressText, engine::Format("{0}/{1}", current, max));
    progressText->SetTextByFormat({current, max});
    return true;
}

bool Grade::Set(std::int32_t grade) {
    if (grade == m_lastGrade) return false;
    m_lastGrade = grade;
    // Grade 0 hides the whole object and leaves the old text in it, which is rewritten before a
    // later grade can be seen.
    Show(this, grade != 0);
    if (grade != 0)
        SetText(Owner().GetComponentInChildren<LocalizeText>(engine::Search::WithInactive),
                "+" + std::to_string(grade));
    return true;
}

bool Quantity::Set(std::string_view text) {
    if (m_lastText == text) return false;
    const bool isPlain = format.empty() || text.empty();
    // With the format "x{0}" the text "3" becomes "x3". The text is remembered only after it was
    // written, so a failed call can be repeated.
    if (!SetText(GetComponent<LocalizeText>(), isPlain ? std::string(text) : engine::Format(format, text)))
        return false;
    m_lastText = text;
    return true;
}

bool RankString::Set(std::int32_t rank) {
    if (rank == m_lastRank) return false;
    // Rank 3 looks up "StringFennikRank_3".
    const std::string key = rank == 0 ? "" : engine::Format("StringFennikRank_{0}", rank);
    if (!SetTextKey(GetComponent<LocalizeText>(), key)) return false;
    m_lastRank = rank;
    return true;
}

bool BigPortrait::SetPortraitPath(std::string_view path) {
    const auto loader = GetComponent<LoadMaterialAsyncImage>();
    return loader && loader->LoadAndSetPortrait(SundriesFunc::GetAssetPath(path, ".mat"));
}

void DraggableModel::OnBeginDrag(const engine::PointerEvent& event) {
    draggingModel = true;
    m_firstTouchX = event.position.x;
    if (model) m_firstTouchDegree = model->LocalEulerAngles().y;
}

void DraggableModel::OnDrag(const engine::PointerEvent& event) {
    if (!model) return;
    engine::Vector3 angles = model->LocalEulerAngles();
    // Measured from the start of the drag, not from the last event, so rounding doesn't add up. At
    // a turnRate of 0.5, a drag from x 400 to 300 that began at 20 degrees gives 20 + 100 * 0.5 =
    // 70.
    angles.y = m_firstTouchDegree + (m_firstTouchX - event.position.x) * turnRate;
    model->SetLocalEulerAngles(angles);
}

} // namespace game::Parts
