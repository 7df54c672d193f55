/// The small badges on buttons, tabs and cells: "new", a count, "full". Each kind says what it counts, and shows while
/// that isn't zero. All count again when NewMarkEventManager says so.
#pragma once

#include "core/CustomEventManager.h"
#include "records/NewState.h"
#include "ui/framework/widgets/PrefabParts.h"

#include <functional>

namespace game {

class LocalizeText;

/// The picture of a badge. It begins hidden.
class NewMark : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(NewMark, BindFiendsByViewTableEditor)

public:
    /// Whether that changed anything.
    bool SetActive(bool active);
    void SetNewCount(std::int32_t count) { SetText(std::to_string(count)); }
    void SetText(std::string text);

protected:
    void OnCreate() override;

private:
    engine::Ref<engine::GameObject> newMark;
    engine::Ref<LocalizeText> newText;

    bool m_setActiveOnce = false; // a cell gets its record before it is first active
};

class AbstractNewMarkPrefabParts : public PrefabPartsWithType<NewMark>, public IEventListener {
    ENGINE_CLASS(AbstractNewMarkPrefabParts, PrefabPartsWithType<NewMark>)

public:
    virtual std::int32_t GetNewCount() = 0;
    void Refresh() { SetActive(GetNewCount()); }
    virtual void OnRefresh(const CustomEvent& event) { Refresh(); }
    /// False without a picture.
    virtual bool SetActive(std::int32_t newCount);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDestroy() override;

private:
    bool blockRefreshWhenEnabled = false;
};

/// A badge whose things age as the player looks at them.
class AbstractNewMarkAndCountPrefabParts : public AbstractNewMarkPrefabParts {
    ENGINE_CLASS(AbstractNewMarkAndCountPrefabParts, AbstractNewMarkPrefabParts)

public:
    bool SetActive(std::int32_t newCount) override;

    /// One step older: new things are seen, and seen ones old.
    virtual void SetOldButShowNew() = 0;
    virtual void SetOldIfOldButShowNew() = 0;
    virtual void SetOld() = 0;

private:
    bool showNewAsCountText = false;
};

/// What the badges for all types of things share.
class AbstractNewMarkByStatePrefabParts : public AbstractNewMarkAndCountPrefabParts {
    ENGINE_CLASS(AbstractNewMarkByStatePrefabParts, AbstractNewMarkAndCountPrefabParts)

public:
    /// The states that count as new here.
    const std::vector<NewState>& newStates() const { return m_ShowNewStates; }

    void SetOldButShowNew() override;
    void SetOldIfOldButShowNew() override;
    void SetOld() override;

protected:
    using Ageing = NewState (*)(NewState);

    virtual void AgeItems(Ageing ageing) = 0;
    /// A thing's state has changed: for badges that store it.
    virtual void SetUpdated() {}

private:
    void Age(Ageing ageing);

    std::vector<NewState> m_ShowNewStates;
};

/// Counts things of a list. `T` points to an INewState: a Ref or a shared pointer.
template <class T>
class AbstractNewMarkAndCountPrefabPartsWithType : public AbstractNewMarkByStatePrefabParts {
public:
    std::int32_t GetNewCount() override {
        return static_cast<std::int32_t>(std::ranges::count_if(items(), [this](const T& item) { return IsNew(item); }));
    }

protected:
    virtual std::vector<T> items() = 0;
    virtual bool IsNew(const T& item) {
        return item && GetOrSet(item) && std::ranges::count(newStates(), item->newState()) > 0;
    }
    /// Whether the thing concerns this badge.
    virtual bool GetOrSet(const T& item) { return true; }

private:
    void AgeItems(Ageing ageing) final {
        for (const T& item : items()) {
            if (!item || !GetOrSet(item)) continue;
            const NewState aged = ageing(item->newState());
            if (aged == item->newState()) continue;
            item->SetNewState(aged);
            SetUpdated();
        }
    }
};

/// A mark that is on or off, as it is told.
class NewMarkPrefabParts : public AbstractNewMarkPrefabParts {
    ENGINE_CLASS(NewMarkPrefabParts, AbstractNewMarkPrefabParts)

public:
    static constexpr std::int32_t NEW = 1;
    static constexpr std::int32_t OLD = 0;

    std::int32_t GetNewCount() override { return m_IsNew ? NEW : OLD; }
    void SetNew(bool isNew);

private:
    bool m_IsNew = false;
};

/// A number that it is told, or asks for.
class NewMarkCountPrefabParts : public AbstractNewMarkAndCountPrefabParts {
    ENGINE_CLASS(NewMarkCountPrefabParts, AbstractNewMarkAndCountPrefabParts)

public:
    std::int32_t GetNewCount() override { return m_countListener ? m_countListener() : count; }
    void SetCount(std::int32_t newCount);
    /// Its answer takes the place of the number, from the next count on.
    void SetCountListener(std::function<std::int32_t()> listener) { m_countListener = std::move(listener); }

    void SetOldButShowNew() override {}
    void SetOldIfOldButShowNew() override {}
    void SetOld() override {}

private:
    std::int32_t count = 0;

    std::function<std::int32_t()> m_countListener;
};

} // namespace game
