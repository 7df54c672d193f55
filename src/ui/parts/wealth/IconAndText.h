/// A sign with a number beside it, for popups and buttons: a price, or what the player has.
#pragma once

#include "engine/math/Color.h"
#include "engine/objects/GameObject.h"
#include "records/items/WealthType.h"

namespace game {

class LoadSpriteInSpriteAtlasImage;
class LocalizeText;

class IconAndText : public engine::Component {
    ENGINE_CLASS(IconAndText, engine::Component)

public:
    void SetText(std::string shown);
    void SetTextColor(const engine::Color& color);
    void SetIcon(bool active, const std::string& assetPath);

private:
    engine::Ref<engine::GameObject> iconRoot;
    engine::Ref<LoadSpriteInSpriteAtlasImage> icon;
    engine::Ref<LocalizeText> text;
};

class IconAndPrice : public IconAndText {
    ENGINE_CLASS(IconAndPrice, IconAndText)

public:
    /// Whether a price that the player can't pay stands out.
    enum class ApplyColor { No, Yes };

    /// `displayPrice` is shown in place of the number, unless it is empty, and `freeKey` in place of nothing to pay.
    void SetPrice(WealthType priceType, std::int64_t price, const std::string& displayPrice, ApplyColor applyColor);
    using IconAndText::SetIcon;
    void SetIcon(WealthType priceType);
    using IconAndText::SetTextColor;
    void SetTextColor(WealthType priceType, std::int64_t price, ApplyColor applyColor);
    void SetOriginalColor() { SetTextColor(originalColor); }
    void SetLackColor() { SetTextColor(lackColor); }

private:
    engine::Color originalColor = engine::Color::White();
    engine::Color lackColor{1.0f, 0.0f, 0.0f, 1.0f};
    std::string freeKey;
};

/// What the player had when it was last told to look.
class MyWealth : public IconAndText {
    ENGINE_CLASS(MyWealth, IconAndText)

public:
    void SetWealth(WealthType type);
    std::int64_t amount() const { return m_amount; }

private:
    std::int64_t m_amount = 0;
};

/// Beside a text: a cost, in red while the player has less.
class CostText : public engine::Component {
    ENGINE_CLASS(CostText, engine::Component)

public:
    void SetCost(WealthType type, std::int64_t amount);

protected:
    void OnCreate() override { SetCost(wealthType, cost); }

private:
    WealthType wealthType = WealthType::None;
    std::int64_t cost = 0;
    std::string formatKey; // the format itself, with {0} for the cost
};

} // namespace game
