/*
 * Adds a look for chosen and unchosen tabs to the plain switching of contents. The base class
 * calls `SetContent` for every index at each choice, so the old tab gets its normal look back in
 * the same pass that marks the new one.
 */
#include "ui/framework/views/SubTabViewsWithOptions.h"

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/MeshEffect.h"
#include "engine/canvas/widgets/Button.h"

namespace game {

CLASS_TABLE(SubTabViewsWithOptions, FIELD(normalSprite), FIELD(normalSpriteColor), FIELD(normalTextColor),
            FIELD(normalLineColor), FIELD(normalShadowColor), FIELD(normalLocalScale), FIELD(selectedSprite),
            FIELD(selectedSpriteColor), FIELD(selectedTextColor), FIELD(selectedLineColor), FIELD(SelectShadowColor),
            FIELD(selectedLocalScale), FIELD(deltaY))

void SetTabLook(engine::GameObject& tab, const engine::Ref<engine::Sprite>& sprite, const engine::Color& color) {
    if (const auto image = tab.GetComponent<engine::Image>(); image && sprite) image->SetSprite(sprite);
    if (const auto button = tab.GetComponent<engine::Button>()) {
        engine::ControlColors colors = button->Colors();
        // The other colours of the button, such as the one for a press, stay as the template has
        // them.
        colors.normal = colors.highlighted = colors.disabled = color;
        button->SetColors(colors);
    }
}

void SubTabViewsWithOptions::SetContent(int index, bool selected) {
    // The base leaves early when this index has no content; the tab is restyled all the same.
    SubTabViews::SetContent(index, selected);
    const engine::Ref<engine::GameObject> tab = ChildAt(tabs, index);
    if (!tab) return;
    tab->SetLocalScale(selected ? selectedLocalScale : normalLocalScale);
    SetTabLook(*tab, selected ? selectedSprite : normalSprite, selected ? selectedSpriteColor : normalSpriteColor);
    for (const auto& label : tab->GetComponentsInChildren<engine::Label>()) {
        label->SetColor(selected ? selectedTextColor : normalTextColor);
        label->SetOutline(label->OutlineWidth(), selected ? selectedLineColor : normalLineColor);
        // Only the height changes. With a `deltaY` of -4 the text lies at -4, and at 0 while its
        // tab is chosen.
        label->Place().SetAnchoredPosition({label->Place().AnchoredPosition().x, selected ? 0.0f : deltaY});
    }
    for (const auto& shadow : tab->GetComponentsInChildren<engine::ShadowEffect>())
        shadow->SetEffectColor(selected ? SelectShadowColor : normalShadowColor);
}

} // namespace game
