#include "core/CustomEventManager.h"

#include <gtest/gtest.h>

using namespace game;
using engine::GameObject;
using engine::Ref;
using Type = CustomEvent::Type;

namespace {

std::string g_calls;

class ShopView : public ComponentEx, public IEventListener {
    ENGINE_CLASS(ShopView, ComponentEx)

public:
    std::string m_letter;

protected:
    void OnLast() { g_calls += m_letter + "last "; }
    void OnSwitch(const CustomEvent& event) {
        const std::optional<bool> isVisit = event.GetArgumentValue<bool>("isVisit");
        g_calls += m_letter + (isVisit ? *isVisit ? "visit " : "leave " : "none ");
    }
};
CLASS_TABLE(ShopView, METHOD(OnLast), CUSTOM_EVENT(RefreshShop, Last), CUSTOM_EVENT(BuyGoods, First), METHOD(OnSwitch),
            CUSTOM_EVENT(SwitchLobbyFrame, First))

class EarlyView : public ShopView {
    ENGINE_CLASS(EarlyView, ShopView)

private:
    void OnFirst() {
        g_calls += m_letter + "first ";
        engine::DestroyNow(m_victim);
        if (m_also) m_also();
    }

public:
    Ref<GameObject> m_victim;
    std::function<void()> m_also;
};
CLASS_TABLE(EarlyView, METHOD(OnFirst), CUSTOM_EVENT(RefreshShop, First))

/// A manager that is no component.
class Shop final : public IEventListener {
    ENGINE_RECORD(Shop)

public:
    const engine::ClassTable& GetClass() const override { return Class(); }
    void OnBuy() { throw engine::Error("sold out"); }
};
CLASS_TABLE(Shop, METHOD(OnBuy), CUSTOM_EVENT(BuyGoods, Second), CUSTOM_EVENT(RefreshShop, Second))

class CustomEventTest : public testing::Test {
protected:
    template <class T>
    Ref<T> MakeView(const char* letter) {
        const Ref<T> view = GameObject::Make(letter)->AddComponent<T>();
        view->m_letter = letter;
        m_bus->AddListener(*view);
        return view;
    }
    std::string Dispatch(Type type, CustomEvent::Arguments arguments = {}) {
        g_calls.clear();
        m_bus->Dispatch(type, std::move(arguments));
        return g_calls;
    }

    engine::Engine m_engine;
    Ref<CustomEventManager> m_bus = CustomEventManager::Instance();
};

} // namespace

TEST_F(CustomEventTest, HandlersRunBySequenceThenByRegistration) {
    const Ref<ShopView> a = MakeView<ShopView>("a");
    const Ref<EarlyView> b = MakeView<EarlyView>("b");
    const Ref<ShopView> c = MakeView<ShopView>("c");
    m_bus->AddListener(*a); // changes nothing
    EXPECT_EQ(Dispatch(Type::RefreshShop), "bfirst alast blast clast ");

    m_bus->RemoveListener(*b);
    b->m_victim = &c->Owner();
    EXPECT_EQ(Dispatch(Type::RefreshShop), "alast clast ");
    m_bus->AddListener(*b);
    EXPECT_EQ(Dispatch(Type::RefreshShop), "bfirst alast blast ") << "c is destroyed before its turn";
    EXPECT_EQ(Dispatch(Type::DayChanged), "");
}

TEST_F(CustomEventTest, ArgumentsGoByNameAndKind) {
    MakeView<ShopView>("a");
    EXPECT_EQ(Dispatch(Type::SwitchLobbyFrame, {{"isVisit", true}}), "avisit ");
    EXPECT_EQ(Dispatch(Type::SwitchLobbyFrame, {{"isVisit", int64_t{1}}}), "anone ");
    EXPECT_EQ(Dispatch(Type::SwitchLobbyFrame), "anone ");
}

TEST_F(CustomEventTest, AnErrorEndsTheDispatchAndReachesTheCaller) {
    Shop shop;
    MakeView<ShopView>("a");
    m_bus->AddListener(shop);
    EXPECT_THROW(Dispatch(Type::BuyGoods), engine::Error);
    EXPECT_EQ(g_calls, "alast ");
    m_bus->RemoveListener(shop);
    EXPECT_EQ(Dispatch(Type::BuyGoods), "alast ");
}

TEST_F(CustomEventTest, AListenerRemovedDuringADispatchIsNotCalled) {
    const Ref<EarlyView> early = MakeView<EarlyView>("a");
    const Ref<ShopView> late = MakeView<ShopView>("b");
    std::optional<Shop> shop(std::in_place);
    m_bus->AddListener(*shop);
    early->m_also = [&] {
        m_bus->RemoveListener(*late);
        m_bus->RemoveListener(*shop);
        shop.reset();
    };
    EXPECT_EQ(Dispatch(Type::RefreshShop), "afirst alast ");
}
