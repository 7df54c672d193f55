/*
 * Shows icons for skills and buffs that hold for a time or for one stage, and explains them in
 * tooltips. A group loads the icon template, then makes one icon for each skill that has data; an
 * icon loads its picture on the shared runner and removes itself when its time is up. One-time
 * buffs build their text from an ability's row and a ratio. `Fever` joins the titles of events
 * into one description, which also decides whether its objects are shown.
 */
#include "ui/parts/common/BuffIcons.h"

#include "assets/atlases/SpriteAtlasCache.h"
#include "assets/loader/AssetLoads.h"
#include "battle/abilities/QZAbility.h"
#include "battle/skills/MASkillBase.h"
#include "core/CommonConst.h"
#include "core/scene/SceneObjects.h"
#include "core/text/StringExtension.h"
#include "core/time/TimeManager.h"
#include "core/time/TimeUtility.h"
#include "core/util/SafeGet.h"
#include "engine/base/TextCase.h"
#include "engine/draw/assets/Sprite.h"
#include "records/server/UserRecords.h"
#include "state/Holder.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/notices/ToolTip.h"
#include "ui/parts/common/SkillIcons.h"

namespace game::Parts {

CLASS_TABLE(PeriodSkillIcon, FIELD(image), METHOD(OnSelected), METHOD(OnDeselected), METHOD(CloseToolTip))
CLASS_TABLE(PeriodSkillIconGroup, METHOD(Clear))
CLASS_TABLE(PeriodSkillIconGroupPerfabParts, FIELD(stageType))
CLASS_TABLE(OneTimeStageBuffIcon, FIELD(icon), METHOD(OnSelected), METHOD(OnDeselected))
CLASS_TABLE(Fever, FIELD(objects), METHOD(OpenToolTip), METHOD(CloseToolTip))

namespace {

constexpr float FeverToolTipWidth = 600.0f;

/// "STAGE_BUFF_TITLE_" and Friend give the text of STAGE_BUFF_TITLE_FRIEND.
std::string BuffText(std::string_view prefix, TableEnum::BuffTitle title) {
    return StringMng::Get(std::string(prefix) + engine::ToUpper(engine::EnumText(title)));
}

void ExplainBuff(const ObjectRef& button, std::string_view description) {
    // Comes first, so the old explanation goes even when the button gives no target for a new one.
    ToolTip::CloseToolTip();
    if (const auto target = TooltipTarget(button))
        ToolTip::Show(target, StringMng::Get("STAGE_BUFF"), description, engine::Vector2(0.0f, 1.0f));
}

/// For the shared runner: an icon may be set while it is hidden.
engine::Routine LoadIconAsync(ImageRef image, std::string path) {
    const std::string assetPath = SundriesFunc::GetAssetPath(path, ".png");
    auto sprite = co_await LoadAssetAsyncOperation<engine::Sprite>::Start(assetPath, {.usePool = UsePool::No});
    // A picture that is shipped only within an atlas has no file of its own.
    if (!sprite) sprite = SpriteAtlasCache::Instance().FindSprite(assetPath);
    // If neither way found a sprite, the image keeps the picture it had.
    SetSprite(image, sprite);
}

} // namespace

void PeriodSkillIcon::Set(SkillViewData data, std::int64_t time, std::int32_t rewardCount) {
    // Read before the move below, which may leave the list empty.
    const std::int32_t abilityID = SafeGet(data.skillAbilityIDList, 0);
    m_viewData = std::move(data);
    Set(QZAbility::CreateAbilityOutGame(abilityID, CommonConst::ABILITY_DEFAULT_TIME), time, rewardCount);
}

void PeriodSkillIcon::Set(std::shared_ptr<QZAbility> ability, std::int64_t time, std::int32_t rewardCount) {
    m_ability = std::move(ability);
    m_time = time;
    m_rewardCount = rewardCount;
    // Counts down what is left by the server's clock: an end at 1600 with the server at 1000 gives
    // 600. `OnFrame` steps it.
    m_holdingTime.Reset(static_cast<float>(time - ServerNow()), VariationType::Decrease, false);
    SetPeriodSkillImageUI();
}

void PeriodSkillIcon::SetPeriodSkillImageUI() {
    // An icon without an ability hides its whole object.
    Show(this, m_ability != nullptr);
    // A load still under way for the ability before could otherwise finish later and put its
    // picture over the new one.
    m_imageLoad.Stop();
    if (m_ability)
        m_imageLoad = engine::AsyncStepExecutor::Start(LoadIconAsync(Own(this, image), m_ability->iconName()));
}

// Builds the text from the top: a line for each buff title, the skill's description, a gap, the
// reward count, and the time left. Parts that don't apply are left out.
std::string PeriodSkillIcon::GetDescription() const {
    std::string text;
    if (m_viewData) {
        // An ability without a row, or with the title `None`, adds no line.
        for (const std::int32_t id : m_viewData->skillAbilityIDList)
            if (const auto* row = RowOf<THFixedTermAbility>(id); row && row->buffTitle != TableEnum::BuffTitle::None)
                text += BuffText("STAGE_BUFF_TITLE_", row->buffTitle) + '\n';
        text += MASkillBase::SkillInfo::GetSkillDescription(*m_viewData);
    }
    text += "\n\n";
    // An endless skill has no line for the time, so the count then needs no line break after it.
    // With an end, the count and the time stand on two lines.
    const bool ends = !TimeManager::IsInifinity(m_time);
    if (m_rewardCount != 0)
        text += StringMng::Instance().GetFormattedString("FIXED_TERM_COUNT", m_rewardCount) + (ends ? "\n" : "");
    if (ends) text += TimeUtility::GetShortTimeString(m_time - ServerNow()) + '\n';
    return text;
}

void PeriodSkillIcon::OnSelected(ObjectRef button) {
    // An icon without an ability explains nothing. A null button is still passed on, since
    // `ExplainBuff` then closes the tooltip that is open.
    if (m_ability || !button) ExplainBuff(button, GetDescription());
}

void PeriodSkillIcon::CloseToolTip() {
    ToolTip::CloseToolTip();
}

void PeriodSkillIcon::OnFrame() {
    if (m_holdingTime.Update(1.0f)) return;
    // Closed before the object goes, so that no explanation outlasts its icon. Nothing of the icon
    // may be used after the next line.
    CloseToolTip();
    SundriesFunc::DestroyImmediate(ObjectRef(&Owner()));
}

void PeriodSkillIconGroup::Set(TableEnum::StageType type) {
    if (const auto effects = FindHolder<PeriodAccountEffectTF>()) Set(effects->GetValidSkillInfoList(type));
}

void PeriodSkillIconGroup::Set(Skills validList) {
    // New icons join those that are already there; `Clear` is what takes the old ones away. An
    // empty list starts no load.
    if (!validList.empty()) engine::AsyncStepExecutor::Start(MakeIcons(this, std::move(validList)));
}

void PeriodSkillIconGroup::Clear() {
    // Tells a `MakeIcons` that still waits for its template that its icons are no longer wanted.
    // They aren't children yet, so the loop below can't reach them.
    ++m_clearCount;
    for (const ObjectRef& child : Owner().Children())
        SundriesFunc::Destroy(child);
}

// Takes the group as a reference that can be checked after the wait, because the group may be
// destroyed while the template loads.
engine::Routine PeriodSkillIconGroup::MakeIcons(Ref<PeriodSkillIconGroup> group, Skills validList) {
    const std::uint32_t clearCount = group->m_clearCount;
    const auto loaded = co_await LoadAssetAsyncOperation<engine::GameObject>::Start(PeriodSkillIcon::TemplatePath,
                                                                                    {.usePool = UsePool::No});
    // If the count was 0 at the start and `Clear` made it 1 during the load, nothing is made.
    // Without this, cleared icons would come back.
    if (!group || group->m_clearCount != clearCount) co_return;
    for (const auto& info : validList)
        PeriodSkillIcon::Make(loaded, group->Owner(), *info);
}

void PeriodSkillIcon::Make(const ObjectRef& loaded, engine::GameObject& parent, const PeriodSkillInfo& info,
                           int poolSize) {
    const auto data = PeriodAccountEffectTF::GenerateAccountSkillData(info);
    if (!data) return; // a copy from the pool would show the skill that it had before
    const ObjectRef object = SundriesFunc::Instantiate(loaded, UsePool::Yes, poolSize);
    if (!object) return;
    object->SetParent(&parent, engine::KeepPlace::Local);
    // Place and scale are set anew, as a copy from the pool can bring those of its former use.
    object->SetLocalPosition({});
    object->SetLocalScale(engine::Vector3::One());
    if (const auto icon = object->GetComponent<PeriodSkillIcon>()) icon->Set(*data, info.expireTime, info.rewardCount);
}

bool PeriodSkillIconGroupPerfabParts::OnCreateParts() {
    PartsComponent()->Set(stageType);
    return true;
}

void OneTimeStageBuffIcon::SetData(std::int32_t abilityId, float ratio, TableEnum::BuffTitle title) {
    // Null for an unknown ability; the icon is then disabled and `Description` gives an empty
    // text.
    m_abilityData = RowOf<THAbilityList>(abilityId);
    m_paramValue = ratio;
    m_buffTitle = title;
    // Stopped even if no new load follows, so a late picture can't belong to the buff before.
    m_imageLoad.Stop();
    Enable(icon, m_abilityData != nullptr);
    if (m_abilityData)
        m_imageLoad = engine::AsyncStepExecutor::Start(LoadIconAsync(icon, std::string(m_abilityData->iconName)));
}

// Fills one text into another. With a ratio of 0.25, "+{Param1}" becomes "+25%", and that takes
// the place of "{ability_value1}" in the buff's description. The title stands on the line above.
std::string OneTimeStageBuffIcon::Description() const {
    if (!m_abilityData) return {};
    const std::string title = BuffText("STAGE_BUFF_TITLE_", m_buffTitle) + '\n';
    std::string ability(m_abilityData->ParamValue);
    // Tested before the replacement, which would remove the word. An ability without a parameter
    // gets its title alone.
    if (ability.find("Param") == std::string::npos) return title;
    StringExtension::ReplaceAll(ability, "{Param1}", engine::Format("{0}%", m_paramValue * 100.0f));
    std::string description = BuffText("STAGE_BUFF_DESC_", m_buffTitle);
    StringExtension::ReplaceAll(description, "{ability_value1}", ability);
    return title + description;
}

void OneTimeStageBuffIcon::OnSelected(ObjectRef button) {
    ExplainBuff(button, Description());
}

void OneTimeStageBuffIcon::OnDeselected() {
    ToolTip::CloseToolTip();
}

void Fever::SetSimpleFeverEvents(const std::vector<std::shared_ptr<SimpleEventInfo>>& events) {
    std::vector<std::string> lines;
    for (const auto& event : events)
        lines.push_back(event->title.Get());
    SetLines(lines);
}

void Fever::SetFeverEvents(const std::vector<std::shared_ptr<EventInfo>>& events) {
    std::vector<std::string> lines;
    // The time left is written into the text once and doesn't run on by itself; the events must be
    // set again to renew it.
    for (const auto& event : events)
        lines.push_back(engine::Format("{0} ({1})", event->title.Get(),
                                       TimeManager::Instance()->GetRemainingTimeString(event->GetEndTimeAsSeconds())));
    SetLines(lines);
}

void Fever::SetLines(const std::vector<std::string>& lines) {
    // Stored before `SetActive`, which hands it to an open tooltip. No events give an empty text,
    // hide the objects and close that tooltip.
    m_description = StringExtension::ToStringWithToken(lines, "\n");
    SetActive(!lines.empty());
}

void Fever::SetActive(bool active) {
    for (const ObjectRef& object : objects)
        Show(object, active);
    // Without a tooltip opened from here there is nothing to renew or close, and one opened by
    // others is left alone.
    if (!m_toolTip) return;
    if (active)
        m_toolTip->SetDescription(m_description);
    else
        CloseToolTip();
}

void Fever::OpenToolTip() {
    // The same condition that hides the objects: without events there is nothing to explain.
    if (m_description.empty()) return;
    m_toolTip =
        ToolTip::Show(TooltipTarget(&Owner()), StringMng::Get("STAGE_BUFF"), m_description, {}, FeverToolTipWidth);
}

void Fever::CloseToolTip() {
    // Forgotten as well as closed, so a later `SetActive` doesn't write to it.
    m_toolTip = nullptr;
    ToolTip::CloseToolTip();
}

} // namespace game::Parts
