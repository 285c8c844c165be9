/*
 * Checks the background task queues from the main thread. A test hands work and usually an answer
 * to enqueue(), then steps frames until pending() is zero, by which time the answers that were not
 * dropped have run. The parameterized cases run once in real time and once on a stepped clock; the
 * last one compares whole stepped runs. Tasks and answers write to locals of the test by
 * reference, so a test must wait for pending() to reach zero before it returns.
 */
#include "engine/app/TaskPool.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "support/Frames.h"

using namespace engine;
using tasks::Queue;

namespace {

// Both ways of passing time have the same rules.
class TaskPool : public testing::TestWithParam<bool> {
protected:
    void SetUp() override {
        if (GetParam()) clock::startStepped(1'700'000'000);
    }
};
INSTANTIATE_TEST_SUITE_P(, TaskPool, testing::Bool(),
                         [](const auto& info) { return info.param ? "Stepped" : "RealTime"; });

}  // namespace

TEST_P(TaskPool, AnswersInOrderOnTheMainThreadAndNeverInsideTheCall) {
    const auto main = std::this_thread::get_id();
    std::string done;
    for (char name = 'a'; name <= 'e'; ++name) {
        tasks::enqueue(
            Queue::General, [&, main] { EXPECT_NE(std::this_thread::get_id(), main); },
            [&, main, name](bool failed) {
                EXPECT_EQ(std::this_thread::get_id(), main);
                EXPECT_FALSE(failed);
                // Plain appending needs no lock, because the answers run one after the other on
                // the main thread.
                done += name;
            });
    }
    // Nothing may have been answered yet, even if a worker has already finished: answers wait for
    // a frame.
    EXPECT_EQ(done, "");
    EXPECT_TRUE(frames::until([] { return tasks::pending() == 0; }));
    EXPECT_EQ(done, "abcde");
}

// An exception ends the task, not the worker: its text goes to the log and the answer gets true.
TEST_P(TaskPool, AFailedTaskStillAnswers) {
    log::Capture log;
    bool told = false;
    tasks::enqueue(
        Queue::Io, [] { throw std::runtime_error("no such table"); },
        [&](bool failed) { told = failed; });
    frames::until([] { return tasks::pending() == 0; });
    EXPECT_TRUE(told);
    EXPECT_TRUE(log.contains("no such table"));
}

TEST_P(TaskPool, StopDropsWhatWaitsAndEveryAnswer) {
    // In real time the first task spins until the main thread releases it. The stepped run starts
    // released, so its task never waits for the main thread.
    std::atomic<bool> letGo{GetParam()};
    int answers = 0;
    auto answer = [&](bool) { ++answers; };
    tasks::enqueue(
        Queue::General,
        [&] {
            while (!letGo) std::this_thread::yield();
        },
        answer);
    tasks::enqueue(
        Queue::General, [] { ADD_FAILURE() << "a stopped queue went on"; }, answer);
    tasks::enqueue(
        Queue::Io, [] {}, answer);
    // Gives a worker time to take the first task, so that stop() meets one running and one
    // waiting.
    if (!GetParam()) std::this_thread::sleep_for(std::chrono::milliseconds(20));
    tasks::stop(Queue::General);
    letGo = true;
    frames::until([] { return tasks::pending() == 0; });
    // The one answer is that of the Io task; the running General task lost its answer, too.
    EXPECT_EQ(answers, 1);

    // Stopping is not final: the same queue takes new work and answers it.
    tasks::enqueue(
        Queue::General, [] {}, answer);
    frames::until([] { return tasks::pending() == 0; });
    EXPECT_EQ(answers, 2);
}

// Workers draw from the shared chances too: a stepped run must still go the same way each time.
TEST(SteppedTasks, TakeTurnsWithTheMainThread) {
    auto play = [] {
        clock::startStepped(1'700'000'000);
        random::seed(7);
        std::string drawn;
        auto draw = [&] { drawn += std::to_string(random::integer(0, 99)) + " "; };
        for (int i = 0; i < 20; ++i) {
            // Answers 0, 5, 10 and 15 enqueue a further task, so a run makes 20 + 20 + 20 + 4 = 64
            // draws. Their order shows in the string.
            tasks::enqueue(i % 2 ? Queue::Io : Queue::General, draw, [&, i](bool) {
                draw();
                if (i % 5 == 0) tasks::enqueue(Queue::Io, draw);
            });
            draw();
        }
        frames::until([] { return tasks::pending() == 0; });
        return drawn;
    };
    const std::string first = play();
    for (int again = 0; again < 5; ++again) EXPECT_EQ(play(), first);
}
