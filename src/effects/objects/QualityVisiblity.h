/// Hides parts of an object while the player wants less to be shown.
#pragma once

#include "core/ComponentEx.h"

namespace game {

class QualityVisiblity : public ComponentEx {
    ENGINE_CLASS(QualityVisiblity, ComponentEx)

public:
    static void RefreshAll(bool hideLowQuality);

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void Refresh(bool hideLowQuality);

    static inline std::vector<engine::Ref<QualityVisiblity>> listQualityVisiblity;

    std::vector<engine::Ref<engine::GameObject>> hideLowObjects;
    bool addList = false;
    bool lastHideLowQuality = false;
};

} // namespace game
