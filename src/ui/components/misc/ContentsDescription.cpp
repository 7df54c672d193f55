/*
 * Lays out speech bubbles around the tip of their tail and decides which one is shown. A
 * ContentsDescriptionPrefabParts passes its settings to its bubble, whose Refresh routine waits
 * for data and then sets text, size and position in separate frames. The editor calls run the same
 * steps at once and switch the root off and on between them to get a new layout.
 * ContentsDescriptionOpener hides its bubbles and refreshes one of them if the user's level lies
 * within two configured limits.
 */
#include "ui/components/misc/ContentsDescription.h"

#include "core/scene/SceneObjects.h"
#include "core/util/GameConfig.h"
#include "engine/base/Random.h"
#include "engine/canvas/LayoutElement.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"

namespace game {

using engine::Ref;
using engine::Vector3;

ENUM_TABLE(ContentsDescription::Anchor, MEMBER(Top), MEMBER(Bottom), MEMBER(Left), MEMBER(Right))
CLASS_TABLE(ContentsDescription, FIELD(tailAnchor), FIELD(tailOffset), FIELD(padding), NEEDED_FIELD(root), FIELD(pos),
            NEEDED_FIELD(tail), NEEDED_FIELD(body), NEEDED_FIELD(localize), FIELD(description),
            NEEDED_FIELD(sizeFitter), FIELD(verticalOverflow), FIELD(horizontalOverflow), FIELD(clampWidth),
            FIELD(clampHeight), FIELD(defaultPos), FIELD(initializeData), METHOD(SetActive), METHOD(OnClick),
            METHOD(OnRefresh), METHOD(Clear))
CLASS_TABLE(ContentsDescriptionPrefabParts, FIELD(tailAnchor), FIELD(tailOffset), FIELD(pos), FIELD(description),
            FIELD(verticalOverflow), FIELD(horizontalOverflow), FIELD(clampWidth), FIELD(clampHeight),
            METHOD(OnRefresh), METHOD(Show), METHOD(Clear))
CLASS_TABLE(ContentsDescriptionOpener, FIELD(descriptions), METHOD(Show), METHOD(Hide))

// The bubble

void ContentsDescription::OnCreate() {
    SetActive(false);
    Owner().SetLocalPosition(defaultPos);
}

void ContentsDescription::SetActive(bool active) {
    SundriesFunc::SetActive(root, active);
}

void ContentsDescription::SetData(std::string text, const Place& place, const Size& size) {
    description = std::move(text);
    Store(place);
    Store(size);
    // Ends the wait in Refresh, so it is set after the values are stored.
    initializeData = true;
}

void ContentsDescription::Store(const Place& place) {
    tailAnchor = place.anchor;
    tailOffset = place.offset;
    pos = place.pos;
}

void ContentsDescription::Store(const Size& size) {
    verticalOverflow = size.verticalOverflow;
    horizontalOverflow = size.horizontalOverflow;
    clampWidth = size.clampWidth;
    clampHeight = size.clampHeight;
}

void ContentsDescription::OnRefresh() {
    // Two routines at once would both write the same text, size and position, so the earlier one
    // ends first.
    m_refreshing.Stop();
    if (Owner().IsActive()) m_refreshing = StartRoutine(Refresh(StoredPlace(), StoredSize()));
}

void ContentsDescription::Clear() {
    m_refreshing.Stop();
    // The stored values stay, but a later refresh waits until SetData has been called again.
    initializeData = false;
}

engine::Routine ContentsDescription::Refresh(Place place, Size size) {
    SetActive(true);
    // Hiding the bubble doesn't stop the routine: while it waits here, it goes on only once the
    // root is active again.
    while (!initializeData || !localize->Owner().IsActiveSelf() || !root->IsActiveSelf())
        co_await engine::EndOfFrame();
    // Each step reads the size that the layout has made of the one before.
    SetDescription(description);
    co_await engine::NextFrame();
    SetSizeFitter(size);
    co_await engine::NextFrame();
    SetPostion(place);
}

void ContentsDescription::SetDescription(std::string text) {
    description = std::move(text);
    if (StringMng::Has(description))
        localize->SetTextByTableID(description);
    else
        localize->SetText(description);
    LayOutAgain();
}

void ContentsDescription::SetSizeFitter(const Size& size) {
    using enum engine::FitMode;
    Store(size);
    sizeFitter->SetFit(engine::Axis::Horizontal, horizontalOverflow ? Preferred : Off);
    sizeFitter->SetFit(engine::Axis::Vertical, verticalOverflow ? Preferred : Off);
    // The fitter sets both directions, so there is no clamped size to write.
    if (horizontalOverflow && verticalOverflow) return;
    // A fitted direction keeps its present size. With a clampWidth of 300, only vertical overflow
    // and a body 80 high, this sets 300 by 80.
    body->SetSize({horizontalOverflow ? body->Width() : clampWidth, verticalOverflow ? body->Height() : clampHeight});
}

void ContentsDescription::SetPostion(const Place& place) {
    Store(place);
    // Needs the final size of the body, as the tip lies on its edge; a size change after this
    // leaves the tail out of place.
    const Vector3 tip = GetTailPostion(tailAnchor);
    // The root moves back by as much as the tail moves out, so the tip falls on the owner's
    // origin, which then goes to pos. A tip at (30, 50) puts the root at (-30, -50).
    root->SetLocalPosition({-tip.x, -tip.y, 0.0f});
    tail->Owner().SetLocalPosition(tip);
    Owner().SetLocalPosition(pos);
}

Vector3 ContentsDescription::GetTailPostion(Anchor anchor) {
    // The offset runs over the side less its padding, centred on the middle. For a side of 200 and
    // a padding of 40, offsets 0, 0.5 and 1 give -80, 0 and 80, which keeps 20 clear at each end.
    const auto along = [this](float side) { return (side - padding) * tailOffset - (side - padding) / 2.0f; };
    const auto turned = [this](const Vector3& degrees, const Vector3& position) {
        tail->Owner().SetLocalEulerAngles(degrees);
        return position;
    };
    const float width = body->Width();
    const float height = body->Height();
    // One of the two angles is 180 and the other 0; an offset of exactly 0.5 counts as the second
    // half. Opposite sides are half a turn apart about z, which reverses the tail along its side,
    // so Bottom and Right take the other angle than Top and Left.
    const float inFirstHalf = tailOffset < 0.5f ? 180.0f : 0.0f;
    const float inSecondHalf = 180.0f - inFirstHalf;
    switch (anchor) {
    case Anchor::Top:
        return turned({0.0f, inFirstHalf, 180.0f}, {along(width), height / 2.0f, 0.0f});
    case Anchor::Bottom:
        return turned({0.0f, inSecondHalf, 0.0f}, {along(width), -height / 2.0f, 0.0f});
    case Anchor::Left:
        return turned({inFirstHalf, 0.0f, 270.0f}, {-width / 2.0f, along(height), 0.0f});
    case Anchor::Right:
        return turned({inSecondHalf, 0.0f, 90.0f}, {width / 2.0f, along(height), 0.0f});
    }
    // Reached only by a value outside the enum: the tail goes to the body's middle and isn't
    // turned.
    return {};
}

void ContentsDescription::SetOverflow(const Size& size) {
    SetSizeFitter(size);
    LayOutAgain();
    SetDescription(description);
    // Comes last because the tail's place is worked out from the size that the new text and
    // fitting have given the body.
    OnEditorPostion(StoredPlace());
}

void ContentsDescription::OnEditorRefresh(std::string text, const Place& place, const Size& size) {
    SetData(std::move(text), place, size);
    SetDescription(description);
    SetSizeFitter(size);
    LayOutAgain();
    OnEditorPostion(place);
}

void ContentsDescription::OnEditorPostion(const Place& place) {
    SetPostion(place);
    LayOutAgain();
}

void ContentsDescription::LayOutAgain() {
    // The root ends up active even if it was hidden before, so each caller also shows the bubble.
    SetActive(false);
    SetActive(true);
}

// The bubble's holder

bool ContentsDescriptionPrefabParts::OnCreateParts() {
    // This only stores the settings in the new bubble; it stays hidden until a refresh or Show.
    PartsComponent()->SetData(description, OwnPlace(), OwnSize());
    return true;
}

void ContentsDescriptionPrefabParts::OnRefresh() {
    // The bubble works with the values it has stored. Settings changed here after its creation
    // reach it through the other calls, not through this one.
    if (const auto bubble = PartsComponent()) bubble->OnRefresh();
}

void ContentsDescriptionPrefabParts::Show(bool shows) {
    if (const auto bubble = PartsComponent()) bubble->SetActive(shows);
}

void ContentsDescriptionPrefabParts::SetOverflow() {
    if (const auto bubble = PartsComponent()) bubble->SetOverflow(OwnSize());
}

void ContentsDescriptionPrefabParts::SetDescription() {
    if (const auto bubble = PartsComponent()) bubble->SetDescription(description);
}

void ContentsDescriptionPrefabParts::SetAnchor(ContentsDescription::Anchor anchor) {
    tailAnchor = anchor;
    SetPostion();
}

void ContentsDescriptionPrefabParts::SetPostion() {
    if (const auto bubble = PartsComponent()) bubble->OnEditorPostion(OwnPlace());
}

void ContentsDescriptionPrefabParts::OnEditorRefresh() {
    if (const auto bubble = PartsComponent()) bubble->OnEditorRefresh(description, OwnPlace(), OwnSize());
}

void ContentsDescriptionPrefabParts::Clear() {
    if (const auto bubble = PartsComponent()) bubble->Clear();
}

// The opener

void ContentsDescriptionOpener::Call() {
    // From now on OnEnable may show a bubble. Before this call the level limits haven't been read,
    // so it must not.
    m_isFirst = false;
    m_minimumLV = SundriesFunc::GetGameConfigInt("RIBBON_MENU_OPEN");
    m_maximumLV = SundriesFunc::GetGameConfigInt("RIBBON_MENU_CLOSE");
    Show();
}

void ContentsDescriptionOpener::OnEnable() {
    if (!m_isFirst) Show();
}

void ContentsDescriptionOpener::Show() {
    if (descriptions.empty()) return;
    // Clears away the bubble of an earlier draw, and comes before the level check so that a user
    // who has left the range sees none.
    Hide();
    const Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
    // Both limits are included: with 5 and 10, levels 5 to 10 see a bubble, while 4 and 11 don't.
    if (!user || user->level() < m_minimumLV || user->level() > m_maximumLV) return;
    // If the drawn entry is null, no bubble is shown this time; there is no second draw.
    if (const auto& holder = descriptions[static_cast<std::size_t>(Index())]) holder->OnRefresh();
}

void ContentsDescriptionOpener::Hide() {
    for (const Ref<ContentsDescriptionPrefabParts>& holder : descriptions)
        if (holder) holder->Show(false);
}

std::int32_t ContentsDescriptionOpener::Index() const {
    // An empty list gives 0 too, which is no valid index, so Show returns early in that case.
    if (descriptions.size() <= 1) return 0;
    return engine::Random::Shared().Range(0, static_cast<std::int32_t>(descriptions.size()));
}

} // namespace game
