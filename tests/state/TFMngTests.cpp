/*
 * These tests cover the registry that creates, finds and removes the state holders and passes the
 * end of a battle on to them. Holders are kept by exact class, although a derived holder also
 * counts as a component of its base class. A Ref doesn't keep its holder alive, so it turns false
 * once the holder is removed.
 */
#include "state/TFMng.h"

#include "state/UserInfoTF.h"
#include "tests/ExpectedErrors.h"
#include "tests/core/ClientFixture.h"

namespace game {
namespace {

class DerivedUserTF : public UserInfoTF {
    ENGINE_CLASS(DerivedUserTF, UserInfoTF)
};
CLASS_TABLE(DerivedUserTF)

class BrokenTF : public UserInfoTF {
    ENGINE_CLASS(BrokenTF, UserInfoTF)
    void OnBattleEnded() override { throw engine::Error("no end"); }
};
CLASS_TABLE(BrokenTF)

class CountingTF : public UserInfoTF {
    ENGINE_CLASS(CountingTF, UserInfoTF)

public:
    void OnBattleEnded() override { ++battles; }
    int battles = 0;
};
CLASS_TABLE(CountingTF)

using TFMngTest = ClientFixture;

TEST_F(TFMngTest, KeepsOneHolderOfEachExactClassUntilTheEnd) {
    TFMng& holders = TFMng::Instance();
    holders.CreateTF<DerivedUserTF>(true);
    EXPECT_FALSE(holders.GetTF<UserInfoTF>());

    holders.CreateTF<UserInfoTF>(false);
    const engine::Ref<UserInfoTF> first = holders.GetTF<UserInfoTF>();
    // A second creation is ignored together with its argument, so doUpdate keeps the false of the
    // first.
    holders.CreateTF<UserInfoTF>(true);
    EXPECT_EQ(holders.GetTF<UserInfoTF>(), first);
    EXPECT_FALSE(first->doUpdate);
    EXPECT_EQ(TFMng::rootHierarchy()->GetComponentsInChildren<UserInfoTF>().size(), 2u);

    holders.RemoveTF<UserInfoTF>();
    EXPECT_FALSE(first);
    // Removing a holder that isn't there is an error, not a silent no-op.
    EXPECT_THROW(holders.RemoveTF<UserInfoTF>(), engine::Error);

    const engine::Ref<DerivedUserTF> derived = holders.GetTF<DerivedUserTF>();
    EXPECT_TRUE(derived->doUpdate);
    holders.Finalization();
    EXPECT_FALSE(derived);
}

TEST_F(TFMngTest, AnErrorInOneHolderKeepsTheBattlesEndFromNoOther) {
    TFMng& holders = TFMng::Instance();
    // Created before the counting holder, so that an error ending the round early could cost that
    // one its call.
    holders.CreateTF<BrokenTF>(true);
    holders.CreateTF<CountingTF>(true);
    {
        const ExpectedErrors expected("BrokenTF.OnBattleEnded");
        holders.OnBattleEnded();
    }
    EXPECT_EQ(holders.GetTF<CountingTF>()->battles, 1);
    // The registry is shared by the whole process, and these holders would otherwise remain in it.
    holders.Finalization();
}

} // namespace
} // namespace game
