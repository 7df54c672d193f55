/// The parts of a cutscene's name tag: the unit's name over a gradient in its tribe's colour, and its rank.
#pragma once

#include "core/ComponentEx.h"
#include "engine/math/Color.h"
#include "tables/TableEnum.h"

namespace game {

class MBActionBase;
class MUEffect;
class PellowRTTCreater;

/// Owns the maker of the text. A copy of the tag shares that maker.
class PellowRTT : public ComponentEx {
    ENGINE_CLASS(PellowRTT, ComponentEx)

public:
    struct TribeData {
        ENGINE_RECORD(TribeData)

        TableEnum::TRIBE tribeType{};
        engine::Color bottonColor;

        TableEnum::TRIBE type() const { return tribeType; }
        const engine::Color& color() const { return bottonColor; }
    };

    /// A maker that is created from now on is held by that player, and ends with those actions.
    void AddMaintenanceAction(const engine::Ref<MBActionBase>& player, int index, std::string actions);
    void RefreshPellow(std::string textID, engine::Color top, engine::Color bottom);
    /// A tribe without a colour keeps the present one.
    void RefreshPellow(std::string textID, TableEnum::TRIBE type);

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    void CreateCreater();

    std::vector<TribeData> tribeData;
    engine::Color topColor = engine::Color::White();
    engine::Color bottomColor{1.0f, 0.0f, 0.0f, 1.0f};
    std::string stringID;
    engine::AssetRef<engine::GameObject> pellowCreaterLoaded;
    engine::Ref<PellowRTTCreater> createrBase;

    engine::Ref<MBActionBase> actionBase;
    int maintenanceIndex = 0;
    std::string maintenanceAction;
};

class PellowRankEffect : public engine::Component {
    ENGINE_CLASS(PellowRankEffect, engine::Component)

public:
    /// From 1. A rank without an effect shows none.
    void SetRank(int rank);

private:
    engine::Ref<MUEffect> muEffectRoot;
    std::vector<engine::AssetRef<engine::GameObject>> rankObject;
};

} // namespace game
