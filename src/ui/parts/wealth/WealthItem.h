/// One currency on the top bar: a WealthItem shows it, and the WealthItemWith... beside it says which it is.
#pragma once

#include "engine/sound/AudioClip.h"
#include "records/items/WealthType.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace engine {
class Image;
} // namespace engine

namespace game {

class LocalizeText;
class WealthTF;

/// Whether a value that has risen is heard.
enum class Animate { No, Yes };
/// Whether a value that hasn't changed is written all the same.
enum class Forcibly { No, Yes };

/// An amount as text and gauge, with the time until the next recharge. Each of these may be left out.
class WealthItem : public engine::Component {
    ENGINE_CLASS(WealthItem, engine::Component)

public:
    /// `max` is 0 for an amount without one. Above a `displayMax` that isn't 0, the text reads "999+".
    void UpdateValue(std::int64_t cur, std::int64_t max, std::int64_t displayMax, Animate animate, Forcibly forcibly);
    /// By the server's clock. A full gauge has no countdown.
    void UpdateTime(std::int64_t nextChargeTime);

    void SetBackgroundActive(bool active);
    void SetButtonActive(bool active) { m_buttonActive = active; }
    void OnClickButton();

    std::int64_t prevValue() const { return m_prevValue; }
    std::int64_t curValue() const { return m_curValue; }
    std::int64_t maxValue() const { return m_maxValue; }

protected:
    void OnCreate() override;

private:
    void Redraw(std::int64_t displayMax);

    engine::Ref<engine::Image> valueGauge;
    engine::Ref<LocalizeText> valueText;
    engine::Ref<engine::GameObject> timeRoot; // its child "Text" gets the countdown
    std::string format;                       // {0} is the value and {1} the maximum
    engine::Ref<engine::GameObject> background;
    engine::AssetRef<engine::AudioClip> increaseSoundClip;
    engine::BoundEvent<> onClickCallback;

    engine::Ref<LocalizeText> m_timeText;
    std::int64_t m_prevValue = 0;
    std::int64_t m_curValue = 0;
    std::int64_t m_maxValue = 0;
    bool m_buttonActive = true;
};

/// Looks at the player's wealth ten times a second, so a gain shows wherever it came from.
class WealthItemWith : public engine::Component {
    ENGINE_CLASS(WealthItemWith, engine::Component)

public:
    /// Nothing while nobody is signed in.
    void Set(Animate animate, Forcibly forcibly);
    /// Leads to where there is more.
    virtual void OnClickButton() = 0;

protected:
    struct Reading {
        std::int64_t value = 0;
        std::int64_t maximum = 0;
        std::int64_t displayMax = 0;
        std::optional<std::int64_t> nextChargeTime = std::nullopt;
    };
    virtual Reading Read(const WealthTF& wealth) const = 0;

    void OnCreate() override { m_wealthItem = GetComponent<WealthItem>(); }
    void OnEnable() override;
    void OnDisable() override { m_execute.Stop(); }

private:
    engine::Routine Poll();

    float updateTermSeconds = 0.1f;

    engine::Ref<WealthItem> m_wealthItem;
    engine::RoutineHandle m_execute;
};

#define WEALTH_ITEM_WITH(Type)                                                                                         \
    class Type : public WealthItemWith {                                                                               \
        ENGINE_CLASS(Type, WealthItemWith)                                                                             \
    public:                                                                                                            \
        void OnClickButton() override;                                                                                 \
                                                                                                                       \
    protected:                                                                                                         \
        Reading Read(const WealthTF& wealth) const override;                                                           \
    };
WEALTH_ITEM_WITH(WealthItemWithStamina)
WEALTH_ITEM_WITH(WealthItemWithPVPBattery)
WEALTH_ITEM_WITH(WealthItemWithGold)
WEALTH_ITEM_WITH(WealthItemWithCash)
WEALTH_ITEM_WITH(WealthItemWithFriendshipPoint)
WEALTH_ITEM_WITH(WealthItemWithPVPCoin)
#undef WEALTH_ITEM_WITH

class WealthItemPrefabParts : public PrefabPartsWithType<WealthItem> {
    ENGINE_CLASS(WealthItemPrefabParts, PrefabPartsWithType<WealthItem>)

protected:
    bool OnCreateParts() override;

private:
    bool backgroundActive = true;
    bool buttonActive = true;
};

struct WealthObject {
    ENGINE_RECORD(WealthObject)
    WealthType wealthType = WealthType::None;
    engine::Ref<engine::GameObject> targetObject;
};

/// All currencies, of which a screen shows those that it deals in.
class WealthGroup : public engine::Component {
    ENGINE_CLASS(WealthGroup, engine::Component)

public:
    void SetWealth(const std::vector<WealthType>& types);

private:
    std::vector<WealthObject> wealthObjs;
};

class WealthGroupPrefabParts : public PrefabPartsWithType<WealthGroup> {
    ENGINE_CLASS(WealthGroupPrefabParts, PrefabPartsWithType<WealthGroup>)

public:
    void SetWealth(const std::vector<WealthType>& types);

protected:
    bool OnCreateParts() override;

private:
    std::vector<WealthType> showWealthList;
};

} // namespace game
