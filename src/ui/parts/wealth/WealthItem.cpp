/*
 * Shows currencies and keeps them up to date. A WealthItemWith polls while it is enabled: its
 * kind's Read turns WealthTF into a Reading, which Set hands to the WealthItem beside it. That
 * item remembers the last values, skips what hasn't changed, and writes text, gauge and countdown.
 * Clicks lead to a shop or a screen, for two kinds by way of a message box. The prefab parts apply
 * their switches at creation, and WealthGroup picks the currencies to show.
 */
#include "ui/parts/wealth/WealthItem.h"

#include "core/CommonConst.h"
#include "core/scene/SceneObjects.h"
#include "core/sound/SoundMng.h"
#include "core/text/TextFunctions.h"
#include "core/util/GameConfig.h"
#include "engine/canvas/Image.h"
#include "engine/objects/Clock.h"
#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/manager/ViewInFront.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

CLASS_TABLE(WealthItem, FIELD(valueGauge), FIELD(valueText), FIELD(timeRoot), FIELD(format), FIELD(background),
            FIELD(increaseSoundClip), FIELD(onClickCallback), METHOD(OnClickButton))
CLASS_TABLE(WealthItemWith, FIELD(updateTermSeconds), METHOD(OnClickButton))
CLASS_TABLE(WealthItemWithStamina)
CLASS_TABLE(WealthItemWithPVPBattery)
CLASS_TABLE(WealthItemWithGold)
CLASS_TABLE(WealthItemWithCash)
CLASS_TABLE(WealthItemWithFriendshipPoint)
CLASS_TABLE(WealthItemWithPVPCoin)
CLASS_TABLE(WealthItemPrefabParts, FIELD(backgroundActive), FIELD(buttonActive))
CLASS_TABLE(WealthObject, FIELD(wealthType), FIELD(targetObject))
CLASS_TABLE(WealthGroup, FIELD(wealthObjs))
CLASS_TABLE(WealthGroupPrefabParts, FIELD(showWealthList))

namespace {

/// The arena's shop covers that screen, and the way to the arena must lead back there.
bool IsAtPVPMatching() {
    // The screen is looked up by its class name; if that finds nothing, the answer is no.
    const engine::ClassTable* screen = engine::Classes::Find("PVPMatchingUI_Async");
    return screen && UI::FindViewInFront(*screen);
}

/// Several gains at once are heard as one, also when the server's answers bring them one after the other.
bool BeginsGain() {
    constexpr double Together = 2.0; // seconds
    static double last = -Together;
    const double now = engine::Clock::UnscaledNow();
    // All items share `last`, and each call moves it, also one that answers no. Gains at 10, 11.5
    // and 13 seconds thus make one sound, and the next needs more than 2 quiet seconds. Unscaled
    // time keeps the span the same when the game's time is slowed or paused.
    return std::abs(now - std::exchange(last, now)) > Together;
}

} // namespace

// Showing

void WealthItem::OnCreate() {
    if (timeRoot) m_timeText = SundriesFunc::GetComponentInChildren<LocalizeText>(*timeRoot, "Text");
    // Value and maximum are both still 0 here, which counts as not charging, so this hides the
    // countdown.
    UpdateTime(0);
}

void WealthItem::UpdateValue(std::int64_t cur, std::int64_t max, std::int64_t displayMax, Animate animate,
                             Forcibly forcibly) {
    if (cur == m_curValue && max == m_maxValue && forcibly == Forcibly::No) return;
    // BeginsGain comes last because it moves the shared time: a silent rise or an item without a
    // clip must not swallow another item's sound.
    if (cur > m_curValue && animate == Animate::Yes && increaseSoundClip && BeginsGain())
        SoundMng::Instance().PlaySound(increaseSoundClip);
    // A forced call with the same value leaves m_prevValue alone: after 5 and then 8, a repeated 8
    // still has 5 as the previous one.
    if (cur != m_curValue) m_prevValue = std::exchange(m_curValue, cur);
    m_maxValue = max;
    Redraw(displayMax);
}

void WealthItem::Redraw(std::int64_t displayMax) {
    std::string text = SundriesFunc::GetDisplayNumberText(m_curValue, displayMax);
    float fill = m_curValue != 0 ? 1.0f : 0.0f;
    if (m_maxValue != 0) {
        text = SundriesFunc::SafeStringFormat(format, text, SundriesFunc::GetDisplayNumberText(m_maxValue, displayMax));
        // Converted before dividing, as whole numbers would give 0 for 30 of 120 instead of 0.25.
        // Without a maximum the gauge is full for an amount other than 0 and empty for 0.
        fill = static_cast<float>(m_curValue) / static_cast<float>(m_maxValue);
    }
    if (valueText) valueText->SetText(std::move(text));
    if (valueGauge) valueGauge->SetFillAmount(fill);
}

void WealthItem::UpdateTime(std::int64_t nextChargeTime) {
    const bool isCharging = m_curValue < m_maxValue;
    SundriesFunc::SetActive(timeRoot, isCharging);
    if (!isCharging || !m_timeText) return;
    const std::int64_t now = ServerNow();
    // A recharge time that has passed counts as now, so the text stops at "0:00" rather than going
    // negative. 125 seconds read "2:05", and an hour reads "60:00".
    const std::int64_t seconds = std::max(nextChargeTime, now) - now;
    m_timeText->SetText(engine::Format("{0}:{1:00}", seconds / 60, seconds % 60));
}

void WealthItem::SetBackgroundActive(bool active) {
    SundriesFunc::SetActive(background, active);
}

void WealthItem::OnClickButton() {
    if (m_buttonActive) onClickCallback.Call();
}

// Watching

void WealthItemWith::OnEnable() {
    // Silent and forced, so what changed while this was disabled is shown at once but not heard as
    // a gain.
    Set(Animate::No, Forcibly::Yes);
    m_execute = StartRoutine(Poll());
}

engine::Routine WealthItemWith::Poll() {
    while (true) {
        Set(Animate::Yes, Forcibly::No);
        co_await engine::WaitRealSeconds(updateTermSeconds);
    }
}

void WealthItemWith::Set(Animate animate, Forcibly forcibly) {
    const engine::Ref<WealthTF> wealth = FindHolder<WealthTF>();
    if (!wealth) return;
    const Reading reading = Read(*wealth);
    m_wealthItem->UpdateValue(reading.value, reading.maximum, reading.displayMax, animate, forcibly);
    // After UpdateValue, since UpdateTime judges by the stored value and maximum whether to count
    // down. It runs even when the amount is unchanged, or the countdown would stand still.
    if (reading.nextChargeTime) m_wealthItem->UpdateTime(*reading.nextChargeTime);
}

// The kinds

WealthItemWith::Reading WealthItemWithStamina::Read(const WealthTF& wealth) const {
    return {wealth.energy(), wealth.energyMax(), CommonConst::STAMINA_DISPLAY_MAX(), wealth.energyChargeTime()};
}

WealthItemWith::Reading WealthItemWithPVPBattery::Read(const WealthTF& wealth) const {
    return {wealth.pvpBattery(), wealth.pvpMaxBattery(), CommonConst::PVP_BATTERY_DISPLAY_MAX(),
            wealth.pvpBatteryChargeTime()};
}

WealthItemWith::Reading WealthItemWithGold::Read(const WealthTF& wealth) const {
    // The maximum stays 0 and the recharge time empty, so gold has no "value of maximum" text and
    // no countdown. The kinds below do the same.
    return {.value = wealth.gold(), .displayMax = CommonConst::GOLD_DISPLAY_MAX()};
}

WealthItemWith::Reading WealthItemWithCash::Read(const WealthTF& wealth) const {
    return {.value = wealth.totalCash(), .displayMax = CommonConst::TOTAL_CASH_DISPLAY_MAX()};
}

WealthItemWith::Reading WealthItemWithFriendshipPoint::Read(const WealthTF& wealth) const {
    return {.value = wealth.friendshipPoint()};
}

WealthItemWith::Reading WealthItemWithPVPCoin::Read(const WealthTF& wealth) const {
    return {.value = wealth.pvpCoin(), .displayMax = CommonConst::PVP_COIN_DISPLAY_MAX()};
}

void WealthItemWithStamina::OnClickButton() {
    WealthTF::MoveToChargeShop();
}

void WealthItemWithPVPBattery::OnClickButton() {
    WealthTF::MoveToChargeShop();
}

void WealthItemWithGold::OnClickButton() {
    WealthTF::MoveToGoldShop();
}

void WealthItemWithCash::OnClickButton() {
    WealthTF::MoveToCashShop();
}

void WealthItemWithFriendshipPoint::OnClickButton() {
    MessageBox::ShowSelection(StringMng::Get("TOP_INFO_TITLE"), StringMng::Get("TOP_INFO_FRNDPOINT"), {},
                              [] { WealthTF::OpenCommunityUI(); });
}

void WealthItemWithPVPCoin::OnClickButton() {
    MessageBox::ShowSelection(StringMng::Get("TOP_INFO_TITLE"), StringMng::Get("TOP_INFO_MEDAL"), {}, [] {
        // Checked when the callback runs, not when the box opens. At the matching screen with PvP
        // open nothing happens, as the player is already there.
        if (!PvPStageTF::IsOpenPVP())
            WealthTF::MoveToWorldMap();
        else if (!IsAtPVPMatching())
            WealthTF::MoveToPVP();
    });
}

// Holders and groups

bool WealthItemPrefabParts::OnCreateParts() {
    PartsComponent()->SetBackgroundActive(backgroundActive);
    PartsComponent()->SetButtonActive(buttonActive);
    return true;
}

void WealthGroup::SetWealth(const std::vector<WealthType>& types) {
    // The list replaces the earlier choice: entries whose type is missing are hidden, and an empty
    // list hides them all. Duplicates make no difference, and a type without an entry is ignored.
    for (const WealthObject& entry : wealthObjs)
        SundriesFunc::SetActive(entry.targetObject, std::ranges::count(types, entry.wealthType) > 0);
}

void WealthGroupPrefabParts::SetWealth(const std::vector<WealthType>& types) {
    if (const engine::Ref<WealthGroup> group = PartsComponent()) group->SetWealth(types);
}

bool WealthGroupPrefabParts::OnCreateParts() {
    SetWealth(showWealthList);
    return true;
}

} // namespace game
