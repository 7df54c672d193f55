#include "core/prefs/GameOption.h"

#include "core/sound/SoundMng.h"
#include "effects/objects/QualityVisiblity.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "engine/base/Saturate.h"
#include "engine/draw/device/Quality.h"
#include "engine/draw/device/Screen.h"
#include "engine/objects/Engine.h"
#include "engine/platform/Settings.h"
#include "engine/platform/SystemFacts.h"
#include "logs/ZTLogManager.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/kits/PushManager.h"
#include "tables/GTableMng.h"
#include "tables/rows/PartsAndConfigRows.h"
#include "ui/framework/notices/PushInfoToast.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace game {

namespace {

constexpr const char* PlayerKey = "GameOption_PID";
constexpr float DefaultVolume = 0.5f;
/// A finer screen than this gains nothing from all its pixels, in pixels per inch.
constexpr float FinestDensity = 320.0f;

std::string KeyOf(GameOption::Type type) {
    return engine::Format("GameOption_{0}", engine::EnumText(type));
}

template <class Value, class Enumeration>
Value At(const std::array<Value, 3>& table, Enumeration index) {
    const auto place = static_cast<size_t>(index);
    return place < table.size() ? table[place] : table.front();
}

const char* TextOf(bool value) {
    return value ? GameOption::ON : GameOption::OFF;
}

bool HasEnoughProcessors() {
    return engine::SystemFacts::Current().processorCount > 2;
}

const THGameConfig& BattleConstant(std::string_view key) {
    const THGameConfig* row = GTableMng::Instance().Key2Item<THGameConfig>(key);
    if (!row) throw engine::Error("the game's configuration table has no row " + std::string(key));
    return *row;
}

/// As the game log counts: 1 low, 2 middle, 3 high.
template <class Enumeration>
int LogLevelOf(Enumeration value) {
    return value == Enumeration::Low ? 1 : value == Enumeration::Mid ? 2 : 3;
}

int SamplesFor(AntiAliasEnum antiAlias) {
    return antiAlias == AntiAliasEnum::High ? 4 : antiAlias == AntiAliasEnum::Low ? 2 : 1;
}

} // namespace

ENUM_TABLE(QualityLevelEnum, MEMBER(High), MEMBER(Mid), MEMBER(Low))
ENUM_TABLE(GameOptionType, MEMBER(Sound_BGM), MEMBER(Sound_Effect), MEMBER(Resolution), MEMBER(KeepScreenOn),
           MEMBER(GraphicQuality), MEMBER(GraphicFrame), MEMBER(Push_All), MEMBER(Push_Notice), MEMBER(Push_Game),
           MEMBER(AntiAlias), MEMBER(GraphicImageProcess), MEMBER(TagVibrate))

// Stored values

std::string GameOption::GetValue(Type type) const {
    const std::string key = KeyOf(type);
    return engine::Settings::Has(key) ? engine::Settings::GetText(key) : GetDefaultValue(type);
}

void GameOption::SetValue(Type type, std::string_view value, ChangedBy changedBy) {
    engine::Settings::SetText(KeyOf(type), value);
    Apply(type, value, changedBy);
}

std::string GameOption::GetDefaultValue(Type type) const {
    const DeviceLevel device = GetDeviceLevel();
    switch (type) {
    case Type::Sound_BGM:
    case Type::Sound_Effect:
        return engine::ToText(DefaultVolume);
    case Type::Resolution:
        return engine::ToText(static_cast<int>(GetDeviceResoutionLevel()));
    case Type::GraphicQuality:
    case Type::GraphicFrame:
        return device == DeviceLevel::Low ? "2" : "1";
    case Type::GraphicImageProcess:
        return engine::ToText(static_cast<int>(device));
    case Type::AntiAlias:
        return OFF; // no number, and so off
    case Type::KeepScreenOn:
    case Type::Push_All:
    case Type::Push_Notice:
    case Type::Push_Game:
    case Type::TagVibrate:
        return ON;
    }
    return {};
}

void GameOption::LoadSetting() {
    for (int type = 0; type < TypeCount; ++type)
        SetValue(static_cast<Type>(type), GetValue(static_cast<Type>(type)), ChangedBy::Client);
}

void GameOption::ClearSavedValues() {
    for (int type = 0; type < TypeCount; ++type)
        engine::Settings::Delete(KeyOf(static_cast<Type>(type)));
}

bool GameOption::GetBoolValue(std::string_view value) {
    return engine::ParseBool(value).value_or(false);
}

int GameOption::GetIntValue(std::string_view value) {
    return engine::ParseInt32(value).value_or(0);
}

float GameOption::GetFloatValue(std::string_view value) {
    const float number = engine::ParseFloat(value).value_or(0.0f);
    return std::isfinite(number) ? number : 0.0f;
}

void GameOption::Apply(Type type, std::string_view value, ChangedBy changedBy) {
    const int number = GetIntValue(value);
    const bool isOn = GetBoolValue(value);
    switch (type) {
    case Type::Sound_BGM:
        SoundMng::Instance().SetBgmVolume(GetFloatValue(value));
        break;
    case Type::Sound_Effect:
        SoundMng::Instance().SetEffectVolume(GetFloatValue(value));
        break;
    case Type::Resolution:
        SetResolutionType(static_cast<ResolutionEnum>(number));
        break;
    case Type::KeepScreenOn:
        KeepScreenOn(isOn);
        break;
    case Type::GraphicQuality:
        SetQualityLevel(static_cast<QualityLevelEnum>(number));
        SetHideLowQualityObject(m_qualityLevel == QualityLevelEnum::Low ? HideLowQualityObjectEnum::On
                                                                        : HideLowQualityObjectEnum::Off);
        break;
    case Type::GraphicFrame:
        SetFrameRate(static_cast<FrameRateEnum>(number));
        break;
    case Type::Push_All:
        break;
    case Type::Push_Notice:
    case Type::Push_Game:
        (type == Type::Push_Notice ? m_allowNoticePush : m_allowGamePush) = isOn;
        if (changedBy == ChangedBy::Player) TellPushService(isOn);
        break;
    case Type::AntiAlias:
        SetAntiAlias(static_cast<AntiAliasEnum>(number));
        break;
    case Type::GraphicImageProcess:
        if (number < 0 || number > 2) break;
        m_imageProcess = number == 0 ? ImageProcessEnum::On : ImageProcessEnum::Off;
        m_imageEffect = number == 2 ? ImageEffectEnum::Off : ImageEffectEnum::On;
        break;
    case Type::TagVibrate:
        m_tagVibrate = isOn;
        break;
    }
}

// Push messages

void GameOption::TellPushService(bool allow) {
    PushManager::Instance().AllowNoticeAndGamePush(m_allowNoticePush, m_allowGamePush, [allow](bool isAccepted) {
        if (isAccepted)
            PushInfoToast::Show(allow, PushInfoToast::PrefabType::Bundle);
        else
            PushManager::Instance().RefreshPushState(true);
    });
}

void GameOption::SetPushOptionValues(bool allowNoticePush, bool allowGamePush) {
    SetValue(Type::Push_Notice, TextOf(allowNoticePush), ChangedBy::Client);
    SetValue(Type::Push_Game, TextOf(allowGamePush), ChangedBy::Client);
}

// The game log

std::vector<std::string> GameOption::GetCurrentValueArray() const {
    std::vector<std::string> values;
    values.reserve(TypeCount);
    for (int type = 0; type < TypeCount; ++type)
        values.push_back(GetValue(static_cast<Type>(type)));
    return values;
}

void GameOption::SendZTLog() const {
    if (m_savedValues.empty() || m_savedValues == GetCurrentValueArray()) return;
    const SoundMng& sound = SoundMng::Instance();
    ZTLogManager::Instance().GameSettings(sound.bgmVolume() > 0.0f, sound.effectVolume() > 0.0f,
                                          GetBoolValue(Type::KeepScreenOn), LogLevelOf(m_qualityLevel),
                                          LogLevelOf(m_frameRate), LogLevelOf(m_resolutionType),
                                          m_imageProcess == ImageProcessEnum::On, m_allowNoticePush, m_allowGamePush);
}

bool GameOption::IsAccountChanged() {
    const std::string player = Plugins::zanthorS().clientID();
    const bool isChanged = engine::Settings::Has(PlayerKey) && engine::Settings::GetText(PlayerKey) != player;
    engine::Settings::SetText(PlayerKey, player);
    return isChanged;
}

// Live settings

void GameOption::SetResolutionType(ResolutionEnum type) {
    m_resolutionType = type;
    const float density = engine::Screen::Density();
    const float ratio = GetResolutionDPIRatio(type) * std::min(density, FinestDensity) / density;
    const auto scaled = [ratio](int pixels) { return engine::ToInt32(static_cast<float>(pixels) * ratio); };
    engine::Screen::SetSize(scaled(engine::Screen::NativeWidth()), scaled(engine::Screen::NativeHeight()));
}

void GameOption::SetQualityLevel(QualityLevelEnum level) {
    m_qualityLevel = level;
    using Level = engine::Quality::Level;
    engine::Quality::SetLevel(At(std::array{Level::High, Level::Middle, Level::Low}, level));
}

void GameOption::SetAntiAlias(AntiAliasEnum antiAlias) {
    m_antiAlias = antiAlias;
    engine::Screen::SetSamples(SamplesFor(antiAlias));
}

void GameOption::SetFrameRate(FrameRateEnum frameRate) {
    m_frameRate = frameRate;
    engine::Engine::SetTargetFrameRate(GetOffsetFrameRate(frameRate));
}

void GameOption::SetHideLowQualityObject(HideLowQualityObjectEnum hide) {
    m_hideLowQualityObject = hide;
    QualityVisiblity::RefreshAll(hide == HideLowQualityObjectEnum::On);
}

void GameOption::KeepScreenOn(bool enable) {
    engine::Screen::SetSleep(enable ? engine::ScreenSleep::Never : engine::ScreenSleep::AfterAWhile);
}

int GameOption::GetOffsetFrameRate(FrameRateEnum frameRate) {
    return At(std::array{45, 30, 20}, frameRate);
}

float GameOption::GetResolutionDPIRatio(ResolutionEnum type) {
    return At(std::array{1.0f, 0.8f, 0.625f}, type);
}

DeviceLevel GameOption::GetDeviceLevel() {
    const int memory = engine::SystemFacts::Current().memoryInMegabytes; // below 1 when unknown
    if (!HasEnoughProcessors() || (memory >= 1 && memory <= 512)) return DeviceLevel::Low;
    return memory < 1 || memory > 2047 ? DeviceLevel::High : DeviceLevel::Mid;
}

DeviceLevel GameOption::GetDeviceResoutionLevel() {
    const int memory = engine::SystemFacts::Current().memoryInMegabytes;
    return HasEnoughProcessors() && (memory < 1 || memory > 512) ? DeviceLevel::High : DeviceLevel::Low;
}

// Pictures

void GameOption::ApplyScreenshotQualitySettings() {
    if (m_screenshots++ > 0) return;
    m_reserved = {m_qualityLevel, m_imageProcess, m_antiAlias, m_resolutionType};
    SetQualityLevel(QualityLevelEnum::High);
    if (m_resolutionType != ResolutionEnum::High) SetResolutionType(ResolutionEnum::High);
    engine::Screen::SetSamples(SamplesFor(AntiAliasEnum::High));
}

void GameOption::RevertScreenshotQualitySettings() {
    if (m_screenshots == 0) return;
    --m_screenshots;
    if (m_screenshots > 0) return; // another picture is still being taken
    SetQualityLevel(m_reserved.qualityLevel);
    m_imageProcess = m_reserved.imageProcess;
    if (m_resolutionType != m_reserved.resolutionType) SetResolutionType(m_reserved.resolutionType);
    SetAntiAlias(m_reserved.antiAlias);
}

// Battle constants

void GameOption::Initialization() {
    Singleton::Initialization();
    RDM_DMG = BattleConstant("RDM_DMG").valueFloat;
    STATE_ATK_MIN = BattleConstant("STATE_ATK_MIN").valueFloat;
    STATE_DEF_MIN = BattleConstant("STATE_DEF_MIN").valueFloat;
    STATE_SPD_MIN = BattleConstant("STATE_SPD_MIN").valueFloat;
    STATE_CRIDAM_MIN = BattleConstant("STATE_CRIDAM_MIN").valueFloat;
    STATE_CRI_MAX = BattleConstant("STATE_CRI_MAX").valueFloat;
    POISON_MAX_VALUE = BattleConstant("POISON_MAX_VALUE").valueFloat;
    REFLECT_DAMAGE_MAX_VALUE = BattleConstant("REFLECT_DAMAGE_MAX_VALUE").valueFloat;
    MANABURN_FACTOR = 1.036f;
    DMG_DEF_BASE_FACTOR = BattleConstant("DMG_DEF_BASE_FACTOR").valueInt;
}

} // namespace game
