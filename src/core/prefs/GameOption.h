/// The player's options. Each is stored as text and takes effect the moment it is set. Its control is a row of
/// UI/Settings/SettingUI.prefab, which names the option.
#pragma once

#include "core/Singleton.h"
#include "engine/classes/EnumTable.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace game {

enum class ResolutionEnum : std::int32_t { High = 0, Mid = 1, Low = 2 };
enum class QualityLevelEnum : std::int32_t { High = 0, Mid = 1, Low = 2 };
enum class FrameRateEnum : std::int32_t { High = 0, Mid = 1, Low = 2 };
enum class DeviceLevel : std::int32_t { High = 0, Mid = 1, Low = 2 };
enum class ImageProcessEnum : std::int32_t { On = 0, Off = 1 };
enum class ImageEffectEnum : std::int32_t { On = 0, Off = 1 };
enum class HideLowQualityObjectEnum : std::int32_t { Off = 0, On = 1 };
enum class AntiAliasEnum : std::int32_t { Off = 0, Low = 1, High = 2 };

class GameOption : public Singleton<GameOption> {
public:
    /// Stored under "GameOption_" and the name.
    enum class Type : std::int32_t {
        Sound_BGM,
        Sound_Effect,
        Resolution,
        KeepScreenOn,
        GraphicQuality,
        GraphicFrame,
        Push_All,
        Push_Notice,
        Push_Game,
        AntiAlias,
        GraphicImageProcess, ///< 0 processing and effects, 1 effects alone, 2 neither
        TagVibrate,
    };
    static constexpr int TypeCount = 12;

    static constexpr const char* ON = "True";
    static constexpr const char* OFF = "False";

    /// Who changed an option: the push service hears of the player's own changes only.
    enum class ChangedBy { Client, Player };

    /// The stored text, or what suits this device.
    std::string GetValue(Type type) const;
    void SetValue(Type type, std::string_view value, ChangedBy changedBy);
    std::string GetDefaultValue(Type type) const;
    /// Applies all options, and stores the defaults of those that weren't.
    void LoadSetting();
    /// Forgets them all.
    void ClearSavedValues();

    bool GetBoolValue(Type type) const { return GetBoolValue(GetValue(type)); }
    int GetIntValue(Type type) const { return GetIntValue(GetValue(type)); }
    float GetFloatValue(Type type) const { return GetFloatValue(GetValue(type)); }
    static bool GetBoolValue(std::string_view value);
    static int GetIntValue(std::string_view value);
    static float GetFloatValue(std::string_view value);

    void SetPushOptionValues(bool allowNoticePush, bool allowGamePush);

    // What the settings screen changes is told to the game log once, when it closes.

    std::vector<std::string> GetCurrentValueArray() const;
    void SaveCurrentValues() { m_savedValues = GetCurrentValueArray(); }
    void SendZTLog() const;

    /// Whether another player used this device last; from now on it is the present one.
    bool IsAccountChanged();

    // Live settings. Setting one applies it, but stores nothing.

    ResolutionEnum resolutionType() const { return m_resolutionType; }
    void SetResolutionType(ResolutionEnum type);
    QualityLevelEnum qualityLevel() const { return m_qualityLevel; }
    void SetQualityLevel(QualityLevelEnum level);
    FrameRateEnum frameRate() const { return m_frameRate; }
    void SetFrameRate(FrameRateEnum frameRate);
    ImageProcessEnum imageProcess() const { return m_imageProcess; }
    void SetImageProcess(ImageProcessEnum process) { m_imageProcess = process; }
    ImageEffectEnum imageEffect() const { return m_imageEffect; }
    void SetImageEffect(ImageEffectEnum effect) { m_imageEffect = effect; }
    HideLowQualityObjectEnum hideLowQualityObject() const { return m_hideLowQualityObject; }
    void SetHideLowQualityObject(HideLowQualityObjectEnum hide);
    AntiAliasEnum antiAlias() const { return m_antiAlias; }
    void SetAntiAlias(AntiAliasEnum antiAlias);
    bool tagVibrate() const { return m_tagVibrate; }
    void SetTagVibrate(bool vibrate) { m_tagVibrate = vibrate; }
    bool allowNoticePush() const { return m_allowNoticePush; }
    bool allowGamePush() const { return m_allowGamePush; }
    static void KeepScreenOn(bool enable);

    /// Frames a second.
    static int GetOffsetFrameRate(FrameRateEnum frameRate);
    /// The part of the screen's pixels that is drawn, along each side.
    static float GetResolutionDPIRatio(ResolutionEnum type);
    static DeviceLevel GetDeviceLevel();
    static DeviceLevel GetDeviceResoutionLevel();

    /// Raises the options for a picture; they come back when every picture that asked is taken.
    void ApplyScreenshotQualitySettings();
    void RevertScreenshotQualitySettings();

    /// Reads the battle constants. Raises an Error when the table lacks one.
    void Initialization() override;

    // Battle constants, named as in the game's configuration table.

    float RDM_DMG = 0.0f;
    float STATE_ATK_MIN = 0.0f;
    float STATE_DEF_MIN = 0.0f;
    float STATE_SPD_MIN = 0.0f;
    float STATE_CRIDAM_MIN = 0.0f;
    float STATE_CRI_MAX = 0.0f;
    float POISON_MAX_VALUE = 0.0f;
    float REFLECT_DAMAGE_MAX_VALUE = 0.0f;
    float MANABURN_FACTOR = 0.0f;
    int DMG_DEF_BASE_FACTOR = 0;

private:
    friend Singleton;
    GameOption() = default;

    void Apply(Type type, std::string_view value, ChangedBy changedBy);
    void TellPushService(bool allow);

    ResolutionEnum m_resolutionType = ResolutionEnum::High;
    QualityLevelEnum m_qualityLevel = QualityLevelEnum::High;
    FrameRateEnum m_frameRate = FrameRateEnum::High;
    ImageProcessEnum m_imageProcess = ImageProcessEnum::On;
    ImageEffectEnum m_imageEffect = ImageEffectEnum::On;
    HideLowQualityObjectEnum m_hideLowQualityObject = HideLowQualityObjectEnum::Off;
    AntiAliasEnum m_antiAlias = AntiAliasEnum::Off;
    bool m_tagVibrate = false;
    bool m_allowNoticePush = false;
    bool m_allowGamePush = false;
    std::vector<std::string> m_savedValues;

    struct Reserved {
        QualityLevelEnum qualityLevel;
        ImageProcessEnum imageProcess;
        AntiAliasEnum antiAlias;
        ResolutionEnum resolutionType;
    };
    Reserved m_reserved{};
    int m_screenshots = 0;
};

using GameOptionType = GameOption::Type;
ENGINE_ENUM(GameOptionType)
ENGINE_ENUM(QualityLevelEnum)

} // namespace game
