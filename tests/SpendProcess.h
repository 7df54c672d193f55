/// Tests share a process, one after the other, until one of them has spent it.
#pragma once

/// For a test that leaves behind what the next one would meet: a started client, another locale. The next test has a
/// fresh process. A fixture's constructor is a good place.
void SpendProcess();

/// Makes ready what the tests behind a spent process would each make again. It can't start a thread.
///
///     inline const PrepareProcesses joined([] { Join(); });
struct PrepareProcesses {
    explicit PrepareProcesses(void (*prepare)());
};
