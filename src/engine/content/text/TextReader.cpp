/*
 * Turns a parsed text document into living objects or a data asset, or into nothing and a log line
 * for each fault. ReadFile gets the document and runs a TextReader on it. For objects the reader
 * goes in two passes: ReadObject, ReadBody and ReadChange build the tree and queue each
 * component's block, then ReadObjects fills the queued fields, which may refer to any object made
 * by then. Faults of components and fields gather in a shared list while reading goes on. A
 * reading with faults gives nothing, and the reader destroys what it has made.
 */
#include "engine/base/Log.h"
#include "engine/base/NumberParse.h"
#include "engine/content/AssetLinks.h"
#include "engine/content/text/FieldReader.h"
#include "engine/content/text/NeededParts.h"
#include "engine/content/text/TextFault.h"
#include "engine/content/text/TextForm.h"
#include "engine/content/text/TextReferences.h"
#include "engine/objects/Instantiate.h"
#include "engine/objects/Layers.h"

namespace engine {

namespace {

using Kind = TextDocument::Kind;
using Node = TextDocument::Node;

/// Raised when a file has been read to its end, and faults were noted on the way.
struct Damaged {};

/// Fills objects from one file. It notes wrong components and fields and reads on; other faults are raised.
class TextReader {
public:
    TextReader(const AssetSource& source, const TextDocument& document, std::vector<TextFault>& faults)
        : m_source(source), m_document(document), m_faults(faults) {}

    // Both reading methods empty these members when they succeed, so this finds something only
    // after an exception. Destroying the roots is enough, since all other objects hang below them.
    ~TextReader() {
        // What hasn't been taken belongs to a damaged file.
        for (GameObject* root : m_scope.roots)
            DestroyNow(root);
        if (m_asset) DestroyNow(m_asset);
    }

    // The first loop makes the objects and components of the whole file, the second fills fields.
    // So `@Title` also finds an object that is written further down.
    std::vector<Ref<GameObject>> ReadObjects() {
        for (const Node* node = m_document.First(); node;) {
            const std::string_view word = m_document.Source(*node);
            if (node->kind != Kind::Word || (word != "object" && word != "copy"))
                Fail(*node, "here stands object NAME { } or copy \"PATH\" { }");
            node = ReadObject(*node, nullptr);
        }
        for (const Filling& filling : m_fillings) {
            // A path with a leading "/" starts at the root above the object that refers. A scene
            // has several roots, so this is set anew for each component.
            m_scope.root = &filling.component->Owner();
            while (m_scope.root->Parent())
                m_scope.root = m_scope.root->Parent().Get();
            m_fields.ReadFields(*filling.block, filling.component->GetClass(), filling.component);
        }
        // Left out after other faults, since a field whose value couldn't be read may be unbound
        // for that reason alone and would be reported twice.
        if (m_faults.empty()) CheckNeededParts();
        if (!m_faults.empty()) throw Damaged();
        // Noted only here, behind the last throw, so that nothing is noted that the destructor
        // then destroys.
        for (GameObject* root : m_scope.roots)
            AssetLinks::NoteMade(*root);
        // Emptying the scope hands the objects to the caller; roots left in it would be destroyed
        // with the reader.
        const std::vector<GameObject*> roots = std::exchange(m_scope.roots, {});
        return {roots.begin(), roots.end()};
    }

    Ref<DataAsset> ReadDataAsset() {
        const Node* name = m_document.First();
        const Node* block = name ? m_document.Next(*name) : nullptr;
        if (!name || !block || block->kind != Kind::Block) Fail(name, "a data asset is one block: Class { }");
        if (const Node* more = m_document.Next(*block)) Fail(*more, "a data asset ends with its first block");
        const std::string className = m_document.TextOf(*name);
        const ClassTable* table = Classes::Find(className);
        if (!table || !table->Is(DataAsset::Class()) || !table->make)
            Fail(*name, "there is no data asset " + className + " with a class table" +
                            NearestClass(className, DataAsset::Class()));
        // Kept in the member rather than a local, so that the destructor destroys it if a field
        // raises a fault.
        m_asset = static_cast<DataAsset*>(table->make());
        m_fields.ReadFields(*block, *table, m_asset);
        if (!m_faults.empty()) throw Damaged();
        AssetLinks::NoteMade(*m_asset);
        return std::exchange(m_asset, nullptr);
    }

private:
    // A component's block, put off until all objects exist. A component may stand in the queue
    // more than once, as when two `change` blocks lead to the same object; they are filled in the
    // file's order, so the later value stays.
    struct Filling {
        Component* component;
        const Node* block;
    };

    [[noreturn]] void Fail(const Node& node, std::string message) const { throw TextFault{node.start, message}; }
    // For a node that may be absent, as in an empty file; the fault then points to the start of
    // the text.
    [[noreturn]] void Fail(const Node* node, std::string message) const {
        throw TextFault{node ? node->start : 0, message};
    }

    /// A copied component without a block here was checked with its own template.
    void CheckNeededParts() {
        for (const auto& [component, block] : m_fillings)
            for (const std::string& part : UnboundParts(component->GetClass(), component))
                m_faults.push_back({block->start, std::string(component->GetClass().name) + " needs " + part});
    }

    // Objects

    /// `node` is the word "object" or "copy"; gives what follows the object.
    const Node* ReadObject(const Node& node, GameObject* parent) {
        const bool isCopy = m_document.Source(node) == "copy";
        const Node* path = isCopy ? m_document.Next(node) : nullptr;
        if (isCopy && (!path || path->kind != Kind::Text))
            Fail(path ? *path : node, "the copied template's path stands in quotes");
        const Node* name = m_document.Next(isCopy ? *path : node);
        // A copy's name may be left out. In `copy "UI/Frame" { }` the node behind the path is
        // already the block, so `name` isn't a name and is taken as `block` below.
        const bool hasName = name && (name->kind == Kind::Word || name->kind == Kind::Text);
        const Node* block = hasName ? m_document.Next(*name) : name;
        if (!isCopy && !hasName) Fail(name ? *name : node, "the object's name stands here");
        if (!block || block->kind != Kind::Block)
            Fail(block ? *block : node, "here begins the object's block with a {");

        // The form has been checked in full by now, so a fault in it leaves no object behind that
        // nobody owns.
        GameObject& object = isCopy ? Copy(*path, parent) : *new GameObject;
        if (hasName) object.SetName(m_document.TextOf(*name));
        // The object joins the roots or its parent before its body is read. A fault raised in the
        // body then still lets the destructor reach it.
        if (!parent)
            m_scope.roots.push_back(&object);
        else if (!isCopy)
            object.SetParent(parent, KeepPlace::Local);
        ReadBody(*block, object);
        return m_document.Next(*block);
    }

    GameObject& Copy(const Node& node, GameObject* parent) {
        const std::string path = m_document.TextOf(node);
        const Ref<Object> found = m_source.find ? m_source.find(path, GameObject::Class()) : nullptr;
        if (!found)
            Fail(node, "\"" + path + "\" can't be copied: it is missing or damaged, or it is a copy of this very file");
        const Ref<GameObject> copied = static_cast<GameObject*>(found.Get());
        if (parent) return *Instantiate(copied, parent);

        // A copy without a parent would stand in the scene.
        const Ref<GameObject> holder = new GameObject;
        GameObject& copy = *Instantiate(copied, holder);
        // The copy has to leave before the holder is destroyed, or it would go with it. Its local
        // place is kept, as it is the template's own.
        copy.SetParent(nullptr, KeepPlace::Local);
        DestroyNow(holder);
        return copy;
    }

    // Applies settings at once, goes down into children and changes, and queues the blocks of
    // components for ReadObjects. Apart from `object`, `copy` and `change`, everything here is a
    // pair of a word and its value, and the loop goes on behind the value.
    void ReadBody(const Node& block, GameObject& object) {
        std::vector<const ClassTable*> met; // which component a block means depends on those of its class before it
        for (const Node* node = m_document.First(block); node;) {
            if (node->kind != Kind::Word && node->kind != Kind::Text) Fail(*node, "a word is missing before this");
            const std::string word = m_document.TextOf(*node);
            const Node* value = m_document.Next(*node);
            if (word == "object" || word == "copy") {
                node = ReadObject(*node, &object);
                continue;
            }
            if (word == "change") {
                node = ReadChange(*node, object);
                continue;
            }
            if (!value) Fail(*node, "something is missing behind " + word);
            if (!ReadSetting(word, *value, object)) {
                // A component always has a block, so a word with another value can only be a
                // misspelt setting: `positon (1, 2, 3)` is answered with "position comes near".
                if (value->kind != Kind::Block)
                    Fail(*node, word + " is no setting of an object" +
                                    NearestOf(word, {"layer", "active", "hideFlags", "position", "rotation", "scale"}));
                // A component that can't be had costs only its own block, which is skipped, and
                // the reading goes on with the next word.
                try {
                    m_fillings.push_back({&TakeComponent(*node, word, object, met), value});
                } catch (const TextFault& fault) {
                    // With 100 faults noted, the next one is thrown on; ReadFile adds it to the
                    // list as the last.
                    if (m_faults.size() >= MostNotedFaults) throw;
                    m_faults.push_back(fault);
                }
            }
            node = m_document.Next(*value);
        }
    }

    const Node* ReadChange(const Node& node, GameObject& object) {
        const Node* path = m_document.Next(node);
        const Node* block = path ? m_document.Next(*path) : nullptr;
        if (!block || block->kind != Kind::Block || (path->kind != Kind::Word && path->kind != Kind::Text))
            Fail(path ? *path : node, "here stands change \"PATH\" { }");
        // The path starts among the object's children, or with a leading "/" at the object itself.
        // It finds what the copy brought along and children written above this block, but none
        // written below, as they aren't made yet.
        PathScope scope{{}, &object};
        for (const Ref<GameObject>& child : object.Children())
            scope.roots.push_back(child.Get());
        GameObject* inner = FindObject(scope, m_document.TextOf(*path));
        if (!inner) Fail(*path, "\"" + object.Name() + "\" has no inner object " + m_document.TextOf(*path));
        // The body starts a count of its own, so the first block of a class here means the inner
        // object's first component of that class.
        ReadBody(*block, *inner);
        return m_document.Next(*block);
    }

    Component& TakeComponent(const Node& node, const std::string& className, GameObject& object,
                             std::vector<const ClassTable*>& met) {
        const ClassTable* table = Classes::Find(className);
        if (!table || !table->Is(Component::Class()))
            Fail(node, "there is no component " + className + " with a class table" +
                           NearestClass(className, Component::Class()));
        // Counts the earlier blocks of this class. For the second Image block that is 1: the first
        // Image lowers it to 0, and the second is taken. A third block starts with 2, finds no
        // Image left and adds one. Only the very same class counts, not those derived from it.
        auto before = std::ranges::count(met, table);
        met.push_back(table);
        for (Component* component : object.Components())
            if (&component->GetClass() == table && before-- == 0) return *component;
        if (!table->make) Fail(node, className + " is only the base of others");
        return *object.AddComponent(*table);
    }

    // False for a word that is no setting, with the object untouched. Settings refer to no other
    // object, so they needn't wait as fields do.
    bool ReadSetting(std::string_view word, const Node& value, GameObject& object) {
        if (word == "layer")
            object.SetLayer(ReadLayer(value));
        else if (word == "active")
            object.SetActive(m_fields.Read<bool>(value));
        else if (word == "hideFlags")
            object.SetHideFlags(m_fields.Read<int32_t>(value));
        else if (word == "position")
            object.SetLocalPosition(m_fields.Read<Vector3>(value));
        else if (word == "rotation")
            object.SetLocalRotation(m_fields.Read<Quaternion>(value));
        else if (word == "scale")
            object.SetLocalScale(m_fields.Read<Vector3>(value));
        else
            return false;
        return true;
    }

    int ReadLayer(const Node& node) {
        const std::string name = m_document.TextOf(node);
        // Names go first, so a layer that is named "5" wins over the number 5. Numbers must lie
        // within 0 to 31.
        if (const int layer = Layers::Find(name); layer >= 0) return layer;
        const std::optional<int32_t> layer = ParseInt32(name);
        if (!layer || *layer < 0 || *layer > 31) Fail(node, "there is no layer " + name);
        return *layer;
    }

    const AssetSource& m_source;
    const TextDocument& m_document;
    std::vector<TextFault>& m_faults;
    PathScope m_scope;
    // Built from the members above, so it has to stay declared below them.
    const FieldReader m_fields{m_source, m_document, m_scope, m_faults};
    DataAsset* m_asset = nullptr;
    std::vector<Filling> m_fillings; // fields refer to other objects, so they wait until all are made
};

/// Runs a reading to its end, and logs a line for each fault.
template <class Read>
void ReadFile(const AssetSource& source, Read&& read) {
    // The loader may bring the document that Preparation made; the cast relies on it being of that
    // type. Otherwise the text is parsed here.
    const auto prepared = source.prepared ? std::static_pointer_cast<const TextDocument>(source.prepared)
                                          : std::make_shared<const TextDocument>(std::string(source.bytes));
    AssetLinks::InBatch([&] {
        std::vector<TextFault> faults;
        try {
            // Raised before there is a reader, so a text that couldn't be parsed makes no objects
            // at all.
            if (const auto& fault = prepared->FirstFault()) throw TextFault{fault->start, fault->message};
            // Inside the `try`, so that after a throw its destructor has cleared up before a
            // handler runs. The document and the list of faults outlive it.
            TextReader reader(source, *prepared, faults);
            read(reader);
        } catch (const TextFault& fault) {
            faults.push_back(fault);
        } catch (const Damaged&) {
            // What is wrong has been noted.
        } catch (...) {
            Log::CurrentException("reading " + source.path);
        }
        for (const TextFault& fault : faults)
            Log::Error(source.path + ":" + prepared->PlaceOf(fault.start) + ": " + fault.message);
    });
}

} // namespace

Ref<GameObject> TextForm::ReadTemplate(const AssetSource& source) {
    Ref<GameObject> root;
    ReadFile(source, [&](TextReader& reader) {
        const std::vector<Ref<GameObject>> roots = reader.ReadObjects();
        if (roots.size() == 1) {
            root = roots.front();
            root->SetName(std::string(AssetNameOf(source.path)));
            return;
        }
        // ReadObjects has given these away, so the reader's destructor won't destroy them. No
        // object at all comes here too, and is reported with a count of 0.
        for (const Ref<GameObject>& each : roots)
            DestroyNow(each);
        throw TextFault{0, "a template is one object, and here are " + std::to_string(roots.size())};
    });
    return root;
}

// A scene without objects gives an empty list; only a damaged one gives none.
std::optional<std::vector<Ref<GameObject>>> TextForm::ReadScene(const AssetSource& source) {
    std::optional<std::vector<Ref<GameObject>>> roots;
    ReadFile(source, [&](TextReader& reader) { roots = reader.ReadObjects(); });
    return roots;
}

Ref<DataAsset> TextForm::ReadDataAsset(const AssetSource& source) {
    Ref<DataAsset> asset;
    ReadFile(source, [&](TextReader& reader) {
        asset = reader.ReadDataAsset();
        asset->SetName(std::string(AssetNameOf(source.path)));
    });
    return asset;
}

// The first function parses the bytes, the second lists the assets that the parsed document names.
// Both have to agree with ReadFile on the type behind the pointer.
AssetLoaders::Preparation TextForm::Preparation() {
    return {[](std::string_view bytes) { return std::make_shared<const TextDocument>(std::string(bytes)); },
            [](const void* prepared) { return AssetsReferredBy(*static_cast<const TextDocument*>(prepared)); }};
}

} // namespace engine
