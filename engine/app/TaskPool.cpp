#include "engine/app/TaskPool.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <exception>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/app/Clock.h"
#include "engine/app/Scheduler.h"
#include "engine/base/Log.h"

namespace engine::tasks {

namespace {

// What a job's functions hold belongs to the main thread: the worker calls the task, but moves,
// copies and destroys nothing of it.
struct Job {
    Queue queue;
    std::function<void()> task;
    std::function<void(bool)> completion;
    int generation = 0;  // of its queue; `stop` begins a new one
    int64_t number = 0;
    bool inTurn = false;  // enqueued in a stepped run
    bool failed = false;
    bool done = false;
};
using JobPointer = std::shared_ptr<Job>;

// In real time the workers take jobs as they come, and hand each completion to the next update.
//
// In a stepped run everything has to go the same way each time. So a worker takes a job only when
// the main thread lets it: in the next update the main thread gives out one job after another, in
// the order of their enqueuing, waits for each, and runs its completion.
class Pool {
public:
    Pool() { Scheduler::instance(); }  // must outlive the workers
    ~Pool() { shutDown(); }

    void shutDown() {
        {
            std::lock_guard guard(lock_);
            ending_ = true;
        }
        wake_.notify_all();
        for (std::thread& worker : workers_) worker.join();
        std::deque<JobPointer> dropped[3];  // destroyed outside the lock
        std::lock_guard guard(lock_);
        workers_.clear();
        for (int i = 0; i < 2; ++i) {
            dropped[i].swap(ready_[i]);
            ++generation_[i];
        }
        dropped[2].swap(waiting_);
        turnAsked_ = ending_ = false;
        pending_ = 0;
    }

    void enqueue(Queue queue, std::function<void()> task, std::function<void(bool)> completion) {
        auto job = std::make_shared<Job>();
        job->queue = queue;
        job->task = std::move(task);
        job->completion = std::move(completion);
        job->inTurn = clock::isStepped();
        bool askForTurn = false;
        {
            std::lock_guard guard(lock_);
            if (workers_.empty())
                for (int i = 0; i < 2; ++i) workers_.emplace_back([this, i] { work(i); });
            job->generation = generation_[index(queue)];
            job->number = ++lastNumber_;
            ++pending_;
            if (job->inTurn) {
                waiting_.push_back(std::move(job));
                askForTurn = !std::exchange(turnAsked_, true);
            } else {
                ready_[index(queue)].push_back(std::move(job));
            }
        }
        if (askForTurn)
            Scheduler::instance().post([this] { takeTurn(); });
        else
            wake_.notify_all();
    }

    void stop(Queue queue) {
        std::vector<JobPointer> dropped;  // destroyed outside the lock
        std::lock_guard guard(lock_);
        ++generation_[index(queue)];
        auto drop = [&](std::deque<JobPointer>& jobs) {
            for (JobPointer& job : jobs)
                if (job->queue == queue) {
                    dropped.push_back(std::move(job));
                    --pending_;
                }
            std::erase(jobs, nullptr);
        };
        drop(ready_[index(queue)]);
        drop(waiting_);
    }

    int pending() {
        std::lock_guard guard(lock_);
        return pending_;
    }

private:
    static int index(Queue queue) { return static_cast<int>(queue); }

    void work(int queue) {
        std::unique_lock guard(lock_);
        while (true) {
            wake_.wait(guard, [&] { return ending_ || !ready_[queue].empty(); });
            if (ending_) return;
            JobPointer job = std::move(ready_[queue].front());
            ready_[queue].pop_front();
            guard.unlock();
            run(*job);
            const bool inTurn = job->inTurn;
            // The last reference goes with the posted function, on the main thread.
            if (!inTurn) Scheduler::instance().post([this, job = std::move(job)] { finish(*job); });
            guard.lock();
            if (inTurn) {
                job->done = true;
                job = nullptr;
                done_.notify_all();
            }
        }
    }

    static void run(Job& job) {
        try {
            job.task();
        } catch (const std::exception& error) {
            job.failed = true;
            log::error("A background task failed: %s", error.what());
        } catch (...) {
            job.failed = true;
            log::error("A background task failed with an unknown exception");
        }
    }

    void finish(Job& job) {
        {
            std::lock_guard guard(lock_);
            --pending_;
            if (job.generation != generation_[index(job.queue)]) return;
        }
        if (job.completion) job.completion(job.failed);
    }

    // A stepped run's turn of the jobs that were waiting when it began.
    void takeTurn() {
        std::unique_lock guard(lock_);
        turnAsked_ = false;
        const int64_t last = lastNumber_;
        while (!waiting_.empty() && waiting_.front()->number <= last) {
            const JobPointer job = std::move(waiting_.front());
            waiting_.pop_front();
            ready_[index(job->queue)].push_back(job);
            wake_.notify_all();
            done_.wait(guard, [&] { return job->done; });
            guard.unlock();
            finish(*job);
            guard.lock();
        }
    }

    std::mutex lock_;
    std::condition_variable wake_;  // jobs to do
    std::condition_variable done_;  // a stepped job
    std::deque<JobPointer> ready_[2];
    std::deque<JobPointer> waiting_;  // for their turn in a stepped run
    bool turnAsked_ = false;
    bool ending_ = false;
    int generation_[2] = {};
    int pending_ = 0;
    int64_t lastNumber_ = 0;
    std::vector<std::thread> workers_;
};

Pool& shared() {
    static Pool pool;
    return pool;
}

}  // namespace

void enqueue(Queue queue, std::function<void()> task, std::function<void(bool)> completion) {
    if (task) shared().enqueue(queue, std::move(task), std::move(completion));
}

void stop(Queue queue) {
    shared().stop(queue);
}

int pending() {
    return shared().pending();
}

void shutDown() {
    shared().shutDown();
}

}  // namespace engine::tasks
