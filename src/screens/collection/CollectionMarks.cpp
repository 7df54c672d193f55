// The badges of the collection book's two sections.

#include "state/Holder.h"
#include "state/inventory/DictionaryTF.h"
#include "ui/components/newmark/NewMark.h"

namespace game {

/// Shows while a page of the section has a new entry or a reward. Only looking at the page, or taking that, ends it.
template <CollectionType Section>
class PageNewMarkPrefabParts : public AbstractNewMarkAndCountPrefabParts {
public:
    std::int32_t GetNewCount() override {
        const engine::Ref<DictionaryTF> book = FindHolder<DictionaryTF>();
        return book && (book->HasRewardableCollection(Section) || book->HasNewCollection(Section)) ? 1 : 0;
    }
    void SetOldButShowNew() override {}
    void SetOldIfOldButShowNew() override {}
    void SetOld() override {}
};

class GeneralPageNewMarkPrefabParts : public PageNewMarkPrefabParts<CollectionType::General> {
    ENGINE_CLASS(GeneralPageNewMarkPrefabParts, PageNewMarkPrefabParts<CollectionType::General>)
};

class LegendaryPageNewMarkPrefabParts : public PageNewMarkPrefabParts<CollectionType::Legendary> {
    ENGINE_CLASS(LegendaryPageNewMarkPrefabParts, PageNewMarkPrefabParts<CollectionType::Legendary>)
};

CLASS_TABLE(GeneralPageNewMarkPrefabParts)
CLASS_TABLE(LegendaryPageNewMarkPrefabParts)

} // namespace game
