/// Shows a part of the avatar or a decoration that the player hasn't got, and what unlocks it.
#pragma once

#include "records/items/ItemData.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class LocalizeText;
class SetToAllItemComponents;

class CustomizeUnlockPopup : public ViewControllerInModal {
    ENGINE_CLASS(CustomizeUnlockPopup, ViewControllerInModal)

public:
    // The values are a quest, or a kind of wealth and its amount.

    using ViewController::Open;
    static engine::Routine Open(std::shared_ptr<ItemData> item, TableEnum::unlockType unlockType, std::int32_t value1,
                                std::int32_t value2);
    void Init(const std::shared_ptr<ItemData>& item, TableEnum::unlockType unlockType, std::int32_t value1,
              std::int32_t value2);
    void SetUnlockInfo(TableEnum::unlockType unlockType, std::int32_t value1, std::int32_t value2);

protected:
    void OnCreate() override;

private:
    enum class Icon : std::size_t { Quest, Achievement, Cash, Gold };
    void ShowIcon(Icon icon);

    std::vector<engine::Ref<engine::GameObject>> unlockIcons; // in the order of Icon
    engine::Ref<LocalizeText> unlockDesc;

    engine::Ref<SetToAllItemComponents> m_setToAllItemComponents;
};

} // namespace game
