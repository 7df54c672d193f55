/*
 * Switches objects and sprites to match an index or a flag. The list form of `ToggleSwitch::Show`
 * turns its list into an index for the other form. The two pair classes keep their flag before
 * they apply it, so their toggle and update methods can work from it.
 */
#include "ui/framework/widgets/Switches.h"

#include "core/scene/SceneObjects.h"

namespace game {

CLASS_TABLE(ToggleSwitch, FIELD(toggleList), OVERLOAD(Show, void, int))
CLASS_TABLE(PairSpriteIcon, FIELD(switchOn), FIELD(switchOff), FIELD(m_isOn), FORMER_NAME("isOn"), METHOD(UpdateSprite),
            METHOD(SetSprite), METHOD(ToggleSprite))
CLASS_TABLE(PairTransformIcon, FIELD(onObjects), FIELD(offObjects), FIELD(m_isOn), FORMER_NAME("isOn"),
            METHOD(UpdateTarget), METHOD(SetSwitch), METHOD(Toggle))

void ToggleSwitch::Show(int index) {
    // The size is cast to a signed number so that a negative index gets past this check. It then
    // matches no place below, and all objects are hidden.
    if (index >= static_cast<int>(toggleList.size())) return;
    for (int place = 0; place < static_cast<int>(toggleList.size()); ++place)
        SundriesFunc::SetActive(toggleList[static_cast<size_t>(place)], place == index);
}

void ToggleSwitch::Show(std::span<const std::shared_ptr<BaseItemData>> list) {
    // A list of two items and a null gives 2. A list without a null gives its size, which shows
    // the object after the last place, if there is one.
    Show(static_cast<int>(std::ranges::find(list, nullptr) - list.begin()));
}

void PairSpriteIcon::SetSprite(bool isOn) {
    // Kept even without an image, so `UpdateSprite` can apply it later.
    m_isOn = isOn;
    if (const auto image = GetComponent<engine::Image>()) image->SetSprite(isOn ? switchOn : switchOff);
}

void ShowEitherObjects(bool first, const std::vector<engine::Ref<engine::GameObject>>& shown,
                       const std::vector<engine::Ref<engine::GameObject>>& hidden) {
    for (const engine::Ref<engine::GameObject>& object : shown)
        SundriesFunc::SetActive(object, first);
    for (const engine::Ref<engine::GameObject>& object : hidden)
        SundriesFunc::SetActive(object, !first);
}

void PairTransformIcon::SetSwitch(bool isOn) {
    m_isOn = isOn;
    ShowEitherObjects(isOn, onObjects, offObjects);
}

} // namespace game
