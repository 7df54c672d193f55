/// The values that signal records hold, on their way between a file of any form and a record's fields.
#pragma once

#include "battle/actions/signals/ISignalStructure.h"
#include "engine/classes/EnumTable.h"

#include <map>
#include <variant>

namespace game {

enum class SignalValueType : int32_t {
    None,
    Vector2,
    Vector3,
    Vector4,
    AnimationCurve,
    Color,
    Bool,
    Float,
    Int, ///< also enumerations
    String,
    Asset,
    AssetObject, ///< a text asset or the name of a script
};
ENGINE_ENUM(SignalValueType)

/// An asset as a file names it: "Effect/Spark.prefab".
struct SignalAssetName {
    std::string path;
    const engine::ClassTable* assetClass = nullptr;
    bool isPreloaded = true; ///< whether a load over frames has loaded it in advance
};

/// In the order of SignalValueType.
using SignalValue = std::variant<std::monostate, engine::Vector2, engine::Vector3, engine::Vector4, engine::Curve,
                                 engine::Color, bool, float, int32_t, std::string, SignalAssetName>;

/// A field of a record, or one entry of a list in it.
struct SignalField {
    static SignalField Of(ISignalStructure& record, const engine::Member& member);

    bool IsList() const { return type->kind == engine::ValueKind::List; }
    size_t Count() const { return type->list->size(address); }
    /// Each raises an Error for a field that is no list.
    void Resize(size_t count) const;
    SignalField At(size_t index) const;
    /// The entries of a list, or the field itself.
    std::vector<SignalField> Entries() const;

    /// Its own type, or that of its entries.
    const engine::ValueType& EntryType() const { return IsList() ? *type->element : *type; }
    SignalValueType valueType() const;

    const char* name;
    const engine::ValueType* type;
    void* address;
};

class SignalValues {
public:
    enum class Assets {
        Immediate,
        Preloaded,
        NamesOnly, ///< for tools: nothing is loaded, and `Fetch` gives the names again
    };

    explicit SignalValues(Assets assets) : m_assets(assets) {}
    Assets assets() const { return m_assets; }

    /// No value, and an asset that isn't there, leave the field as it is. A value of another type raises an Error,
    /// and so does a float that is no number.
    void Store(const SignalField& field, SignalValue value);
    /// What a file would say. A script's name comes as its path.
    SignalValue Fetch(const SignalField& field) const;

    /// "Assets/Script/Arrow.cs" gives the text "Arrow", any other path its text asset.
    static SignalValue ScriptOrTextAsset(std::string_view path);
    /// Four numbers are one key. What isn't whole keys gives the curve that stays at 1.
    static engine::Curve MakeCurve(std::span<const float> numbers);
    static std::vector<float> NumbersOf(const engine::Curve& curve);

    /// "GameObject", "Texture" and so on: the words that files have for the classes of assets. Null for another word.
    static const engine::ClassTable* AssetClassOf(std::string_view word);
    static std::string_view WordFor(const engine::ClassTable& assetClass);
    /// Raises an Error for a name that leads upwards.
    static std::string AssetPathOf(std::string_view name);

    static constexpr std::string_view ScriptFolder = "Assets/Script/";

private:
    void StoreAsset(const SignalField& field, const SignalAssetName& name);
    ISignalStructure::TextRef Find(const SignalAssetName& name);

    Assets m_assets;
    std::map<std::pair<std::string, const engine::ClassTable*>, engine::AssetRef<engine::Object>> m_loaded;
    std::map<const void*, std::string> m_names; // by field
};

} // namespace game
