/// Cells written in the test, around the parts under test, for a player with a few medals and items.
#pragma once

#include "engine/canvas/Image.h"
#include "engine/draw/assets/Sprite.h"
#include "engine/objects/Instantiate.h"
#include "state/inventory/InvenTF.h"
#include "tables/localize/LocalizeText.h"
#include "tests/state/HoldersFixture.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

class PartsFixture : public HoldersFixture {
protected:
    using ObjectRef = engine::Ref<engine::GameObject>;

    /// Medal 1 is named, locked and the representative one, and wears the items 11 and 12. Medal 3 is at its top level.
    PartsFixture() {
        m_server.Deliver("Login", R"({
            "now": 1700006400, "quest": {"qInfo": []},
            "accountInfo": {"userNo": 7, "level": 1, "maxMedalCnt": 9, "maxInvenCnt": 9, "titleMedalNo": 1},
            "medals": [
                {"medalNo": 1, "fennikID": 1001, "rank": 2, "lv": 3, "exp": 45, "skills": "100101.100115.100123",
                 "eSlot": 11, "sSlot": 12, "lockYN": 1, "fennikNick": "QXNo"},
                {"medalNo": 2, "fennikID": 1003, "rank": 4, "lv": 1},
                {"medalNo": 3, "fennikID": 1012, "rank": 6, "lv": 40}],
            "items": [
                {"isn": 11, "itemID": 20013, "encLv": 2, "opt": "4011.4021", "equipYN": 1},
                {"isn": 12, "itemID": 10001, "qty": 1, "equipYN": 1},
                {"isn": 13, "itemID": 20021},
                {"isn": 14, "itemID": 30001, "qty": 999}]})");
    }

    /// An object "Part" with those components, below "Cell" with the broadcaster. The pieces that they refer to are
    /// made for them: texts @T to @W, images @F to @H, and plain objects @A to @D, which begin hidden.
    ObjectRef Make(const std::string& components, const std::string& broadcaster = "") {
        std::string pieces;
        const auto add = [&](std::string_view names, const std::string& body) {
            for (const char name : names)
                for (const char* end : {" ", ",", "]", "\n"})
                    if (components.find(std::string("@") + name + end) != std::string::npos) {
                        pieces += std::string("object ") + name + " { " + body + " } ";
                        break;
                    }
        };
        add("ABCD", "active false");
        add("FGH", "Image { m_fillAmount = 0 }");
        add("TUVW", "Label {} LocalizeMeshText {}");
        return Load("object Cell { " + (broadcaster.empty() ? "" : broadcaster + " {} ") + "object Part { " +
                    components + " } " + pieces + "}");
    }

    ObjectRef Load(const std::string& text) {
        return engine::Instantiate(engine::Resources::Load<engine::GameObject>(Keep(text)));
    }

    /// Gives the template's path.
    std::string Keep(const std::string& text) {
        const std::string name = "Template" + std::to_string(++m_templateCount);
        m_folder.Write("tables/" + name + ".prefab", text);
        Serve();
        return name;
    }

    void AddTable(const std::string& name, const std::string& rows, const std::string& searched = "") {
        m_folder.Write("tables/Own/" + name + ".csv", rows);
        Serve();
        ASSERT_TRUE(GTableMng::Instance().LoadAndAddTable(
            {.path = "Own/" + name, .name = name, .inverseSearchField = searched, .isBuiltIn = true}));
    }

    /// What is shown below the object: "A", "T=text", "F=0.5" for a fill and "F=Home" for a sprite. The part's own
    /// object counts only with a text or a sprite, or as "hidden".
    static std::string Seen(const ObjectRef& root) {
        std::string seen;
        for (const ObjectRef& object : root->Children()) {
            const bool isPart = object->Name() == "Part";
            std::string word = isPart ? "" : object->Name();
            if (const auto text = object->GetComponent<LocalizeText>()) word += "=" + text->text();
            if (const auto image = object->GetComponent<engine::Image>(); image && image->IsEnabled())
                word += "=" +
                        (image->GetSprite() ? image->GetSprite()->Name() : engine::ToText(image->FillAmount(), "0.##"));
            if (!object->IsActiveSelf()) word = isPart ? "hidden" : "";
            for (const std::string& next : {word, object->IsActiveSelf() ? Seen(object) : ""})
                if (!next.empty()) seen += (seen.empty() ? "" : " ") + next;
        }
        return seen;
    }

    static void Give(const ObjectRef& cell, const ComponentItemDataRef& record) {
        cell->GetComponent<SetToAllComponentItemDataComponents>()->Set(record);
    }

    template <class Part>
    static engine::Ref<Part> PartOf(const ObjectRef& cell) {
        return cell->GetComponentInChildren<Part>(engine::Search::WithInactive);
    }

    /// An empty record for a number that nothing has.
    template <class Record = MyMedalData>
    static std::shared_ptr<Record> Medal(std::int64_t serial) {
        const auto record = std::make_shared<Record>();
        record->Set(QZMedal::Search({7, serial}));
        return record;
    }
    static std::shared_ptr<MyItemData> Item(std::int64_t serial) {
        const auto record = std::make_shared<MyItemData>();
        record->Set(QZItem::Search({7, serial}));
        return record;
    }

private:
    void Serve() {
        engine::Resources::SetFolders(
            {m_folder.Path() + "/tables", m_folder.Path() + "/joined", "sample/content/Resources"});
    }

    int m_templateCount = 0;
};

} // namespace game
