#pragma once

#include <functional>

// Work beside the main thread. Two queues with one worker each: tasks of a queue run one after
// another, in order, and their completions come on the main thread in the same order, in a later
// frame. Any thread may enqueue.
//
// An exception in a task is caught at its edge and logged; the completion still runs and learns of
// it.
namespace engine::tasks {

enum class Queue { Io, General };

void enqueue(Queue queue, std::function<void()> task,
             std::function<void(bool failed)> completion = {});
// Drops what has not begun, and the completions of what has.
void stop(Queue queue);
// Tasks that wait or run, and completions not yet delivered: a stepped loop waits for them.
int pending();
// The end: waits for the task that runs, and drops the others and all completions. A later task
// begins anew.
void shutDown();

}  // namespace engine::tasks
