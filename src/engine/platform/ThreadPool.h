/// Runs long work beside the main thread: checksums, unpacking, reading many files.
#pragma once

#include <functional>

namespace engine::ThreadPool {

enum class Outcome { Done, Failed };

using Job = std::function<void()>;
using Finished = std::function<void(Outcome)>;

/// Queues a job; jobs start in the order of their calls. `finished` is called on the main thread, also when the job let
/// an error out, which is logged; of those that end between two frames, the one that was queued first hears first. What
/// both of them hold is released on the main thread too.
void Run(Job job, Finished finished = nullptr);

/// Whether a job waits or runs.
bool IsBusy();

/// On, each frame begins when all jobs are done: what happens in which frame then doesn't depend on the machine.
inline bool frameWaitsForJobs = false;

/// Waits for the jobs that run now, drops those that haven't started and tells of none, for the end of the program.
void Stop();

} // namespace engine::ThreadPool
