/// The collection book's screen, which shows one of its two sections at a time.
#pragma once

#include "ui/components/misc/ObjectSelectors.h"
#include "ui/framework/making/ViewControllerWithData.h"

namespace game {

class GeneralCollectionUI;
class LegendaryCollectionUI;

struct DictionaryUIData : IViewControllerData {
    DictionaryUIData() = default;
    explicit DictionaryUIData(std::shared_ptr<Collection> entry) : directCollection(std::move(entry)), m_has(true) {}

    std::string viewName() const override { return "DictionaryUI"; }
    bool has() const override { return m_has; }

    std::shared_ptr<Collection> directCollection; ///< The entry to open at; null for none.

private:
    bool m_has = false;
};

class DictionaryUI : public ViewControllerInWithData<DictionaryUIData> {
    ENGINE_CLASS(DictionaryUI, ViewControllerInWithData<DictionaryUIData>)

public:
    /// At that character's entry, with its details; 0 for none.
    static engine::Routine OpenMine(std::int32_t directMedalID);
    /// The id is a character's for the general section and a page's for the legendary one; 0 keeps the page.
    void SelectView(CollectionType type, std::int32_t selectedDataID);

    // What it shows when it next appears. Triggers set these too.

    void SetDirectMedalID(std::int32_t medalID);
    void SetCollectionTypeAsInt(std::int32_t type) { curCollectionType = static_cast<CollectionType>(type); }
    void SetCollectionTypeAsString(std::string type);
    bool hasDirect() const { return directCollection != nullptr; }
    void ResetDirectInfo();

    // For the template.

    void OnClickGeneralPageBtn() { SelectTab(CollectionType::General); }
    void OnClickLegendaryPageBtn() { SelectTab(CollectionType::Legendary); }

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;
    void OnDestroy() override;

private:
    void SelectTab(CollectionType type);
    void TellOfLegend(std::int32_t pageID);
    void ShowDirectDetail();

    engine::Ref<TopTitleBarPrefabParts> topTitleBarParts;
    CollectionTypeObjSelector collectionTypeObjSelector;
    engine::Ref<GeneralCollectionUI> generalUI;
    engine::Ref<LegendaryCollectionUI> legendaryUI;

    std::shared_ptr<Collection> directCollection;
    CollectionType curCollectionType = CollectionType::General;
};

} // namespace game
