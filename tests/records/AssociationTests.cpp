/*
 * Checks the registry that finds components by their unique id or short id. A component enters it
 * when its id is set and leaves it when it is destroyed; in between it can be stored aside, which
 * frees its id for another. The registry's lists and counters are static and so shared by whatever
 * uses the same component type, which is why the tests destroy their objects or reset it.
 */
#include "core/ComponentEx.h"
#include "records/Association.h"
#include "tests/core/ClientFixture.h"

namespace game {
namespace {

class Numbered : public ComponentEx, public IAssociation<Numbered> {
    ENGINE_CLASS(Numbered, ComponentEx)

protected:
    // Without this a destroyed component would stay in the static registry beyond its own life.
    void OnDestroy() override { ReleaseID(); }
};
CLASS_TABLE(Numbered)

class AssociationTest : public ClientFixture {
protected:
    using Registry = Association<Numbered>;

    // Setting the id is what enters the component in the registry; adding the component alone does
    // not give it one.
    static engine::Ref<Numbered> Make(const unique::id& id) {
        const auto made = engine::GameObject::Make("Numbered")->AddComponent<Numbered>();
        made->SetUniqueID(id);
        return made;
    }
};

TEST(UniqueId, IsReadFromItsText) {
    // A third number is ignored, and a second number of 0 makes the whole id zero. A lone number,
    // a leading blank and a number too large for 64 bits are refused instead of being read in
    // part.
    const std::pair<const char*, std::optional<unique::id>> cases[] = {{"12 34", unique::id(12, 34)},
                                                                       {"12 34 56", unique::id(12, 34)},
                                                                       {"0 5", unique::id(0, 5)},
                                                                       {"12 0", unique::id::zero},
                                                                       {"12", std::nullopt},
                                                                       {" 12 34", std::nullopt},
                                                                       {"1 99999999999999999999", std::nullopt}};
    for (const auto& [text, id] : cases)
        EXPECT_EQ(unique::id::TryParse(text), id) << text;
}

TEST_F(AssociationTest, TheFirstHolderKeepsAnIdWhateverTheSecondDoes) {
    const auto first = Make({1, 5});
    const auto second = Make({1, 5});
    EXPECT_EQ(Registry::listObject, Registry::Objects{first});
    // The second was never entered, so its release must not take out the entry that the first
    // holds under the same id.
    engine::DestroyNow(&second->Owner());
    EXPECT_EQ(Registry::Search({1, 5}).Get(), first.Get());
    engine::DestroyNow(&first->Owner());
    EXPECT_TRUE(Registry::listObject.empty());
}

TEST_F(AssociationTest, WhatIsStoredAsideLendsItsIdToACopy) {
    const auto own = Make({1, 5});
    const auto lost = Make({1, 6});
    own->SetStoreReserve(true);
    lost->SetStoreReserve(true);
    EXPECT_TRUE(own->storeReserve());
    // Unlike in the test above, the same id can be taken here, because its first holder is stored
    // aside.
    const auto copy = Make({1, 5});
    EXPECT_EQ(Registry::Search({1, 5}).Get(), copy.Get());

    engine::DestroyNow(&lost->Owner());
    engine::DestroyNow(&copy->Owner());
    // Comes after copy is gone, so the id is free for own again. lost was destroyed while stored
    // aside and must not come back.
    Registry::RestoreAllReserve();
    EXPECT_EQ(Registry::listObject, Registry::Objects{own});
    EXPECT_EQ(own->uniqueID(), unique::id(1, 5));
    EXPECT_TRUE(Registry::listReserveObject.empty());
}

TEST_F(AssociationTest, AShortIdNamesOneObjectUntilItIsFree) {
    const auto first = Make({1, 5});
    const auto second = Make({1, 6});
    first->SetShortUniqueID(9);
    second->SetShortUniqueID(9);
    EXPECT_EQ(Registry::SearchByShort(9).Get(), first.Get());
    // The refused number leaves no mark on the second object: it still has 0, which stands for no
    // short id. Setting 0 on the first gives 9 free.
    EXPECT_EQ(second->shortUniqueID(), 0);
    first->SetShortUniqueID(0);
    second->SetShortUniqueID(9);
    EXPECT_EQ(Registry::SearchByShort(9).Get(), second.Get());

    // Asking for a layer's count also raises it, so layer 1 gives 0 and then 1, while layer 2
    // starts at 0 by itself. The braces guarantee that the calls run from left to right.
    EXPECT_EQ(std::vector({Registry::GetLayerUniqueCount(1), Registry::GetLayerUniqueCount(1),
                           Registry::GetLayerUniqueCount(2)}),
              std::vector<std::int64_t>({0, 1, 0}));
    Registry::Reset();
    EXPECT_FALSE(Registry::SearchByShort(9));
    EXPECT_EQ(Registry::GetLayerUniqueCount(1), 0);
}

} // namespace
} // namespace game
