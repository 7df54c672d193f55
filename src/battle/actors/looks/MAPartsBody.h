/// The bodies of actors: one fixed model, or the avatar's exchangeable parts on one skeleton.
///
///     body->SetParts(avatar);
///     body->BuildMesh(MAPartsBody::BlockedParts::Skip);   // only what has changed
#pragma once

#include "assets/loader/ResMng.h"
#include "core/ComponentEx.h"
#include "engine/base/OrderedMap.h"
#include "engine/math/Color.h"
#include "engine/objects/Asset.h"
#include "tables/TableEnum.h"

namespace engine {
class Material;
class Mesh;
class SkinnedRenderer;
} // namespace engine

namespace game {

struct THPartsTable;
struct UserPartsData;

class MABodyBase : public ComponentEx {
    ENGINE_CLASS(MABodyBase, ComponentEx)
};

class MASingleBody : public MABodyBase {
    ENGINE_CLASS(MASingleBody, MABodyBase)
};

class MAPartsBody : public MABodyBase {
    ENGINE_CLASS(MAPartsBody, MABodyBase)

public:
    /// A part that the template brings along.
    struct PredefineParts {
        ENGINE_RECORD(PredefineParts)

        TableEnum::Parts partsType{};
        engine::Ref<engine::SkinnedRenderer> smr;
    };

    struct PartsInfo {
        int32_t partsID = 0; ///< -1 for a predefined part.
        std::string prefabName;
        std::string builtPrefabName;
        engine::Ref<engine::SkinnedRenderer> smr;
        bool isPredefine = false; ///< The renderer is the template's.
        TableEnum::PartsVariable variation{};

        bool IsEmpty() const { return partsID < 1; }
        bool isChanged() const { return prefabName != builtPrefabName; }
    };

    /// What a build does about the kinds of part that the player's profile blocks. Skipped ones stay changed.
    enum class BlockedParts { Build, Skip };

    engine::Ref<engine::GameObject> modelRoot; ///< None is the first child.

    void SetParts(const UserPartsData& customInfo);
    /// The part goes where its row says. An id without a row takes off what is at `type`; where the template brings a
    /// part along, that one shows again.
    void SetParts(TableEnum::Parts type, int32_t partsID);
    void SetParts(TableEnum::Parts type, int32_t partsID, TableEnum::PartsVariable variation,
                  std::string_view prefabName);
    /// The watch that every avatar wears.
    void SetLumenbell();
    /// None for a part that was never set. For use at once.
    const PartsInfo* GetParts(TableEnum::Parts type) const;

    void BuildMesh(BlockedParts blocked, ResMng::Keep keep = ResMng::Keep::No);
    /// Loads one part after the other, and skips the blocked ones.
    engine::Routine BuildMeshAsync(ResMng::Keep keep = ResMng::Keep::No);

    void ApplyTintColor(const engine::Color& color);

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    /// What a renderer shows.
    struct Look {
        engine::AssetRef<engine::Mesh> mesh;
        engine::Ref<engine::GameObject> rootBone;
        std::vector<engine::Ref<engine::GameObject>> bones;
        std::vector<engine::AssetRef<engine::Material>> materials;

        static Look Of(const engine::SkinnedRenderer& renderer);
        void ShowOn(engine::SkinnedRenderer& renderer) const;
    };

    /// Sets the form of the hair that fits below the cap, if there is one.
    bool CheckHairVairation(const THPartsTable* data);
    std::vector<TableEnum::Parts> PartsToBuild(BlockedParts blocked) const;
    /// Hides what the part has shown, and gives the asset path of what it is to show; empty for nothing.
    std::string TakeOff(TableEnum::Parts type);
    void PutOn(TableEnum::Parts type, const engine::Ref<engine::GameObject>& model);

    std::vector<PredefineParts> listPreDefineParts;
    engine::OrderedMap<TableEnum::Parts, PartsInfo> dicCurrentParts;
    engine::OrderedMap<TableEnum::Parts, Look> m_predefinedLooks;
};

} // namespace game
