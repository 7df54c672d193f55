/*
 * Fills signs that pair an icon with a number. IconAndText writes to whichever of its icon and
 * text exist, and IconAndPrice and MyWealth work through it, with WealthTF supplying icon paths
 * and balances. CostText stands apart and colours the text component beside it. Nothing here
 * watches the wealth, so amounts and colours are as fresh as the last call.
 */
#include "ui/parts/wealth/IconAndText.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "core/scene/SceneObjects.h"
#include "core/text/TextFunctions.h"
#include "state/Holder.h"
#include "state/wealth/WealthTF.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"

namespace game {

CLASS_TABLE(IconAndText, FIELD(iconRoot), FIELD(icon), FIELD(text))
CLASS_TABLE(IconAndPrice, FIELD(originalColor), FIELD(lackColor), FIELD(freeKey))
CLASS_TABLE(MyWealth)
CLASS_TABLE(CostText, FIELD(wealthType), FIELD(cost), FIELD(formatKey))

void IconAndText::SetText(std::string shown) {
    if (text) text->SetText(std::move(shown));
}

void IconAndText::SetTextColor(const engine::Color& color) {
    if (text) text->SetColor(color);
}

void IconAndText::SetIcon(bool active, const std::string& assetPath) {
    SundriesFunc::SetActive(iconRoot, active);
    if (active && icon) icon->LoadAndSetPortrait(assetPath);
}

void IconAndPrice::SetPrice(WealthType priceType, std::int64_t price, const std::string& displayPrice,
                            ApplyColor applyColor) {
    // A price of 0 counts as free only with a freeKey; without one it keeps its icon and shows
    // displayPrice or "0".
    const bool isFree = price == 0 && !freeKey.empty();
    if (isFree)
        IconAndText::SetIcon(false, {});
    else
        SetIcon(priceType);
    // The free text wins over displayPrice, which wins over the number: 1234567 reads "1,234,567".
    // The colour follows price, whatever the text says.
    SetText(isFree ? StringMng::Get(freeKey) : displayPrice.empty() ? engine::Format("{0:#,0}", price) : displayPrice);
    SetTextColor(priceType, price, applyColor);
}

void IconAndPrice::SetIcon(WealthType priceType) {
    SetIcon(true, WealthTF::GetWealthIconPath(priceType));
}

void IconAndPrice::SetTextColor(WealthType priceType, std::int64_t price, ApplyColor applyColor) {
    const bool lacks = applyColor == ApplyColor::Yes && !WealthTF::IsEnoughWealth(priceType, price);
    SetTextColor(lacks ? lackColor : originalColor);
}

void MyWealth::SetWealth(WealthType type) {
    const engine::Ref<WealthTF> wealth = FindHolder<WealthTF>();
    if (!wealth) return;
    m_amount = wealth->GetWealth(type);
    SetText(wealth->GetWealthText(type, true));
    SetIcon(true, WealthTF::GetWealthIconPath(type));
}

void CostText::SetCost(WealthType type, std::int64_t amount) {
    wealthType = type;
    cost = amount;
    const engine::Ref<LocalizeText> costText = GetComponent<LocalizeText>();
    if (!costText) return;
    costText->SetText(SundriesFunc::SafeStringFormat(formatKey, cost));
    const engine::Ref<WealthTF> wealth = FindHolder<WealthTF>();
    // Without a WealthTF the player counts as having 0, so a cost of 1 turns red and a cost of 0
    // stays white.
    const bool lacks = (wealth ? wealth->GetWealth(wealthType) : 0) < cost;
    costText->SetColor(lacks ? engine::Color(1.0f, 0.0f, 0.0f, 1.0f) : engine::Color::White());
}

} // namespace game
