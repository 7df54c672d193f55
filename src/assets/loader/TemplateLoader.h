/// Puts a pooled copy of another object template below its object.
#pragma once

#include "assets/pools/HeldCopy.h"

#include <string>
#include <vector>

namespace engine {
class ParticleSystem;
}

namespace game {

class TemplateLoader : public ComponentEx {
    ENGINE_CLASS(TemplateLoader, ComponentEx)

public:
    const std::string& templatePath() const { return m_TemplatePath; }
    bool loadAsync() const { return m_LoadAsync; }

protected:
    void OnCreate() override;
    /// In a view that no longer moves, the copy's effects show as if they had been running.
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    std::string AssetPath() const;
    engine::Routine LoadAndPlace();
    void Place(const engine::Ref<engine::GameObject>& loaded);

    std::string m_Guid; ///< For the content tools.
    std::string m_TemplatePath;
    bool m_LoadAsync = false; ///< Over frames, from the first one on.

    HeldCopy m_placed;
    std::vector<engine::Ref<engine::ParticleSystem>> listParticles;
};

} // namespace game
