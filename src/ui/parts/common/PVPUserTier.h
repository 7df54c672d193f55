/// What shows a tier of PvP: its icon, its name, and what it gives. A tier without a row, as 0, is none.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class LoadSpriteInSpriteAtlasImage;
class LocalizeText;
class OpenToolTipController;
struct THTier;

/// Stands beside a LoadSpriteInSpriteAtlasImage.
class PVPUserTierIcon : public engine::Component {
    ENGINE_CLASS(PVPUserTierIcon, engine::Component)

public:
    // For no tier it is emptied, and answers false.
    bool Set(std::int32_t tier);
    bool Set(const THTier* tier);
    void SetActive(bool active) { Owner().SetActive(active); }

private:
    engine::Ref<LoadSpriteInSpriteAtlasImage> _tierIcon; // that of its own object unless set
};

/// Stands beside a LocalizeText.
class PVPUserTierName : public engine::Component {
    ENGINE_CLASS(PVPUserTierName, engine::Component)

public:
    // For no tier it is hidden, and answers false.
    bool Set(std::int32_t tier);
    bool Set(const THTier* tier);
    void SetActive(bool active) { Owner().SetActive(active); }

private:
    engine::Ref<LocalizeText> tierName;
};

/// Fills the tooltip with the abilities that the tier gives. Of several lines the first is the title.
void DescribeTierAbilities(const THTier& tier, OpenToolTipController& toolTip);

} // namespace game
