/// Works through many bundles, several at once. What fails waits, with all else that fails, behind one box that asks
/// the player whether to try again. A full disk ends in a box that leads back to the title.
///
/// A subclass says what is done with one bundle. Whoever waits for the operation keeps it; dropping it ends the work.
#pragma once

#include "assets/catalogue/PatchInfo.h"
#include "core/config/WaitRetryAsyncOperation.h"
#include "engine/base/OrderedMap.h"

#include <memory>
#include <string>
#include <unordered_set>
#include <vector>

namespace game {

class WaitRetryMultiAsyncOperation : public engine::AsyncOperation {
public:
    using Item = std::shared_ptr<PatchInfo>;

    WaitRetryMultiAsyncOperation(std::vector<Item> items, WhenFailed whenFailed);
    ~WaitRetryMultiAsyncOperation() override;
    WaitRetryMultiAsyncOperation(const WaitRetryMultiAsyncOperation&) = delete;
    WaitRetryMultiAsyncOperation& operator=(const WaitRetryMultiAsyncOperation&) = delete;

    void DoSomethingAndWait();
    /// Ends all work at once. Whoever waits goes on waiting: who stops it takes the game back to the title.
    void StopSomethingAndWait();

    bool keepWaiting() override { return m_wait; }
    /// How many are finished in the current pass.
    int done() const { return m_done; }
    bool IsSuccess(const Item& item) const { return m_succeeded.contains(item.get()); }

protected:
    /// Once for each attempt. Tells the outcome with SetSuccess.
    virtual engine::Routine DoSomething(Item item) = 0;
    bool SetSuccess(const Item& item, bool isSuccess);

    virtual bool IsSkip(PatchInfo& item) { return false; }
    /// While that many run, one more is started; 0 starts all at once.
    virtual int GetMaxMultiCount() const { return 0; }

    /// Puts a bundle off to a second pass, which begins when nothing is to be postponed any more.
    void AddArrearsWork(const Item& item) { m_arrearsWorkItems.push_back(item); }
    virtual bool postponement() const { return false; }

    virtual void OnCompleteDoSomethingAndWaitLoop() {}
    virtual void OnStartArrearsWorkAndWaitLoop() {}
    virtual void OnCompleteArrearsWorkAndWaitLoop() {}
    /// Once at the end.
    virtual void Done() {}

private:
    engine::Routine RunAll();
    enum class Pass { Main, Arrears };
    engine::Routine RunPass(Pass pass, std::vector<Item> items);
    engine::Routine RunItem(Item item);
    engine::Routine Attempt(Item item);
    engine::Routine OpenAndWaitAskRetry();
    engine::Routine OpenAndWaitFullDiskWarning();
    engine::Routine WaitForBox();
    void StopItems();

    std::vector<Item> m_items;
    std::vector<Item> m_arrearsWorkItems;
    std::unordered_set<const PatchInfo*> m_succeeded;
    engine::OrderedMap<const PatchInfo*, engine::RoutineHandle> m_running;
    WhenFailed m_whenFailed;
    int m_done = 0;
    bool m_wait = true;
    bool m_waitRetry = false; ///< a box is open: nothing is attempted
    engine::RoutineHandle m_main;
    engine::RoutineHandle m_askRetry; ///< shared by all that failed
};

} // namespace game
