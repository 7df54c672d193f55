/// The host of a stage's script, on the stage's root object, and the door through which the game raises its events.
#pragma once

#include "assets/loader/ResMng.h"
#include "core/ComponentEx.h"
#include "engine/content/TextAsset.h"
#include "triggers/engine/core/TriggerEvent.h"

namespace game {

class QZStageTriggerSystem;

class QZTriggerSystem : public ComponentEx {
    ENGINE_CLASS(QZTriggerSystem, ComponentEx)

public:
    /// The script of the newest host; null between scenes.
    static QZStageTriggerSystem* Instance();
    /// Tells the stage's script what happened. Without a stage nobody hears it.
    static void OnEvent(TriggerEvent::EventType eventType, const TriggerArguments& arguments = {});

    /// Off while a stage is made whose script comes from its table row.
    static inline bool loadOnCreate = true;

    QZTriggerSystem();

    bool Load(const std::string& assetPath);
    bool Load(const engine::Ref<engine::TextAsset>& textAsset);
    engine::Routine LoadAsync(engine::AssetRef<engine::TextAsset> textAsset);
    engine::Routine LoadAsync(std::string assetPath, DontDestroyManager::PoolType poolType, ResMng::Keep keep);

    const std::shared_ptr<QZStageTriggerSystem> triggerSystem;

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    /// The script of a host that is part of its scene; dropped once it was handed to the loader.
    engine::AssetRef<engine::TextAsset> triggerAsset;
};

} // namespace game
