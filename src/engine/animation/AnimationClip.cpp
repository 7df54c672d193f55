/*
 * Reads clips from their text and settles what the text leaves open: the order of keys and events,
 * the length, and the assets behind the paths in m_assets. Before a clip is read, ClipReferences
 * walks the parsed document and lists the paths that will be asked for; Read later follows those
 * paths and puts the assets into the keys. Both ask AssetClassOf for the class that a row wants,
 * so they agree on it. A clip made in code from bones comes from Make, which calls OnLoaded
 * itself.
 */
#include "engine/animation/AnimationClip.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Log.h"
#include "engine/base/StableSort.h"
#include "engine/content/text/TextDocument.h"
#include "engine/content/text/TextForm.h"
#include "engine/content/text/TextReferences.h"

namespace engine {

ENUM_TABLE(WrapMode, MEMBER(Once), MEMBER(Loop), MEMBER(PingPong), MEMBER(ClampForever))
CLASS_TABLE(ClipCurve, FIELD(path), FIELD(component), FIELD(field), FIELD(keys))
CLASS_TABLE(ClipAssetKey, FIELD(time), FIELD(asset))
CLASS_TABLE(ClipAssets, FIELD(path), FIELD(component), FIELD(field), FIELD(keys))
CLASS_TABLE(ClipEvent, FIELD(time), FIELD(method), FIELD(argument), FIELD(asset))
CLASS_TABLE(AnimationClip, FIELD(m_length), FIELD(m_frameRate), FIELD(m_wrap), FIELD(m_bones), FIELD(m_curves),
            FIELD(m_assets), FIELD(m_events))

namespace {

/// The class of the assets that a field takes; null if it takes none.
const ClassTable* AssetClassOf(std::string_view componentName, std::string_view fieldName) {
    const ClassTable* component = Classes::Find(componentName);
    const Member* field = component ? component->FindField(fieldName) : nullptr;
    // An unknown component, an unknown field and a field of another kind all end in null, so
    // callers need one check.
    return field && field->type->kind == ValueKind::AssetReference ? &field->type->table() : nullptr;
}

/// Finds what a clip shows before it is read: the fields' own references, and those that its rows of assets name.
class ClipReferences {
public:
    explicit ClipReferences(const TextDocument& document) : m_document(document) {}

    std::vector<AssetPath> List() const {
        std::vector<AssetPath> paths = AssetsReferredBy(m_document);
        // The document begins with the class name; the block that follows it holds the fields.
        const Node* name = m_document.First();
        ForEachIn(Value(name ? m_document.Next(*name) : nullptr, "m_assets"), [&](const Node& row) {
            const ClassTable* assetClass = AssetClassOf(Text(row, "component"), Text(row, "field"));
            // Passed over in silence, since Read logs such a row.
            if (!assetClass) return;
            ForEachIn(Value(&row, "keys"), [&](const Node& key) {
                if (std::string path = Text(key, "asset"); !path.empty())
                    paths.push_back({std::move(path), assetClass});
            });
        });
        return paths;
    }

private:
    using Node = TextDocument::Node;

    template <class Visitor>
    void ForEachIn(const Node* brackets, Visitor&& visit) const {
        for (const Node* node = brackets ? m_document.First(*brackets) : nullptr; node; node = m_document.Next(*node))
            visit(*node);
    }
    /// What stands behind `name =` in a block; null for none.
    const Node* Value(const Node* block, std::string_view name) const {
        for (const Node* node = block ? m_document.First(*block) : nullptr; node; node = m_document.Next(*node)) {
            // A node counts as a name only if an equals sign follows it, so a value that reads
            // like the name isn't taken for it. Nested blocks are not entered, and the first match
            // wins.
            const Node* equals = m_document.Next(*node);
            if (equals && equals->kind == TextDocument::Kind::Equals && m_document.Source(*node) == name)
                return m_document.Next(*equals);
        }
        return nullptr;
    }
    std::string Text(const Node& block, std::string_view name) const {
        const Node* value = Value(&block, name);
        return value ? m_document.TextOf(*value) : "";
    }

    const TextDocument& m_document;
};

} // namespace

Ref<AnimationClip> AnimationClip::Make(const Ref<BoneTracks>& bones, WrapMode wrap) {
    const Ref<AnimationClip> clip = new AnimationClip;
    clip->SetName(bones->Name());
    clip->m_bones = bones;
    clip->m_wrap = wrap;
    // m_length is still zero here, so this gives the clip the length of its bones.
    clip->OnLoaded();
    return clip;
}

void AnimationClip::OnLoaded() {
    const auto byTime = [](const auto& left, const auto& right) { return left.time < right.time; };
    // Stable, so that events of the same moment stay in the order in which they are written.
    StableSort(m_events, byTime);
    for (ClipAssets& assets : m_assets)
        StableSort(assets.keys, byTime);
    if (m_length > 0.0f) return;

    // After the sorting, the latest time is at the back. The first example in the header has its
    // last event at 0.2 and its last curve key at 0.3, so its length becomes 0.3.
    float end = m_events.empty() ? 0.0f : m_events.back().time;
    if (m_bones) end = std::max(end, m_bones->Length());
    for (const ClipCurve& curve : m_curves)
        if (!curve.keys.Keys().empty()) end = std::max(end, curve.keys.Keys().back().time);
    for (const ClipAssets& assets : m_assets)
        if (!assets.keys.empty()) end = std::max(end, assets.keys.back().time);
    m_length = end;
}

/// The field that an asset goes to tells its class, so these paths are followed here and not by the fields' reader.
Ref<Object> AnimationClip::Read(const AssetSource& source) {
    const Ref<DataAsset> asset = TextForm::ReadDataAsset(source);
    if (!asset) return nullptr;
    auto* clip = asset->As<AnimationClip>();
    if (!clip) {
        Log::Error("\"" + source.path + "\" holds no AnimationClip");
        // The asset exists by now but nobody will receive it, so it is ended here.
        DestroyNow(asset);
        return nullptr;
    }
    for (ClipAssets& assets : clip->m_assets) {
        const ClassTable* assetClass = AssetClassOf(assets.component, assets.field);
        if (!assetClass) {
            Log::Error("\"" + source.path + "\" shows assets in " + assets.component + "." + assets.field +
                       ", which takes none");
            // The clip still loads; only this row stays without its assets.
            continue;
        }
        for (ClipAssetKey& key : assets.keys) {
            if (!key.asset.empty() && source.find) key.loaded = source.find(key.asset, *assetClass);
            if (!key.asset.empty() && !key.loaded && source.reportsAbsent)
                Log::Warning("\"" + source.path + "\" does without \"" + key.asset + "\"");
        }
    }
    return asset;
}

void RegisterAnimationAssets() {
    AssetLoaders::Register(".anim", AnimationClip::Class(), &AnimationClip::Read);
    AssetLoaders::Preparation preparation = TextForm::Preparation();
    // Only the listing of references is exchanged. The cast relies on the text form preparing a
    // TextDocument.
    preparation.references = [](const void* prepared) {
        return ClipReferences(*static_cast<const TextDocument*>(prepared)).List();
    };
    AssetLoaders::RegisterPreparation(".anim", std::move(preparation));
}

} // namespace engine
