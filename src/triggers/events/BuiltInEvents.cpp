// The events of the triggers that a system adds to every script. They do their work when they are asked, and never
// match.
#include "battle/actors/QZActor.h"
#include "net/packets/ShopPackets.h"
#include "screens/gacha/directing/QZGachaStage.h"
#include "triggers/engine/core/TriggerFamily.h"

namespace game {

namespace {

struct BuiltInEvent : TriggerEvent {
    virtual void Work(TriggerSystem& system) = 0;

    bool Doing() final {
        Work(triggerSystem());
        return false;
    }
};

struct TriggerEvent_OnUnitCreateSystem : BuiltInEvent {
    void Work(TriggerSystem& system) override {
        UnitIdSet& members = system.dicCreateUnitGroupInfo[GetArgument<std::int32_t>(0)];
        for (const unique::id& unit : GetArgument<std::vector<unique::id>>(1))
            members.Add(unit);
    }
};

struct TriggerEvent_OnUnitDeadSystem : BuiltInEvent {
    void Work(TriggerSystem& system) override {
        const auto unit = GetArgument<unique::id>(0);
        const auto group = GetArgument<std::int32_t>(1);
        system.AddReserveOutsideOnEvent(group, unit);
        system.MoveToHistory(group, unit);
    }
};

struct TriggerEvent_OnUnitReviveSystem : BuiltInEvent {
    void Work(TriggerSystem& system) override {
        system.ReturnFromHistory(GetArgument<std::int32_t>(1), GetArgument<unique::id>(0));
    }
};

struct TriggerEvent_OnPlayerTagSystem : BuiltInEvent {
    void Work(TriggerSystem& system) override {
        const auto outgoing = GetArgument<unique::id>(0);
        const auto incoming = GetArgument<unique::id>(1);
        const auto group = GetArgument<std::int32_t>(2);
        system.AddReserveOutsideOnEvent(group, outgoing);
        system.AddReserveOutsideOnEvent(TriggerSystemReserveVariable::DraggingTriggerUnitGroupID, incoming);
        system.dicCreateUnitGroupInfo[group].Remove(outgoing);
        system.dicCreateUnitGroupInfo[group].Add(incoming);
        if (const engine::Ref<QZActor> unit = QZActor::Search(incoming)) unit->triggerUnitGroupID = group;
    }
};

struct TriggerEvent_OnPlayerTagCancelSystem : BuiltInEvent {
    void Work(TriggerSystem& system) override {
        system.AddReserveOutsideOnEvent(TriggerSystemReserveVariable::DraggingTriggerUnitGroupID,
                                        GetArgument<unique::id>(0));
        system.UpdateEventAreaImmediately();
    }
};

struct TriggerEvent_OnGachaDirecting : BuiltInEvent {
    void Work(TriggerSystem&) override {
        const auto* response = Arguments()[0].Find<BuyGoodsResponse>();
        const engine::Ref<QZGachaStage> stage = QZGachaStage::Current();
        if (stage && response) stage->CreateGachaDirecting(response->goodsId, *response);
    }
};

struct TriggerEvent_OnDestroyGachaDirecting : BuiltInEvent {
    void Work(TriggerSystem&) override {
        if (const engine::Ref<QZGachaStage> stage = QZGachaStage::Current()) stage->DestroyGachaDirecting();
    }
};

} // namespace

void RegisterBuiltInEvents(TriggerRegistry& registry) {
    registry.Add<TriggerEvent_OnUnitCreateSystem, TriggerEvent_OnUnitDeadSystem, TriggerEvent_OnUnitReviveSystem,
                 TriggerEvent_OnPlayerTagSystem, TriggerEvent_OnPlayerTagCancelSystem, TriggerEvent_OnGachaDirecting,
                 TriggerEvent_OnDestroyGachaDirecting>();
}

} // namespace game
