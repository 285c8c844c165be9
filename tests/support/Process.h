#pragma once

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <functional>
#include <thread>

// A part of a test in a process of its own, as another start of the game has one. To be started
// before the test uses tasks: their threads don't come along.
class Process {
public:
    explicit Process(const std::function<void()>& work) : id_(fork()) {
        if (id_ != 0) return;
        const auto& result = *testing::UnitTest::GetInstance()->current_test_info()->result();
        const int before = result.total_part_count();  // what failed earlier is not ours
        work();
        bool isGood = true;
        for (int i = before; i < result.total_part_count(); ++i)
            isGood = isGood && !result.GetTestPartResult(i).failed();
        std::fflush(nullptr);
        _exit(isGood ? 0 : 1);
    }
    ~Process() { wait(); }
    Process(const Process&) = delete;
    Process& operator=(const Process&) = delete;

    void kill() { ::kill(id_, SIGKILL); }
    // Whether it came to its end, and nothing in it failed.
    bool wait() {
        int status = 0;
        if (id_ > 0 && waitpid(id_, &status, 0) == id_) isGood_ = status == 0;
        id_ = 0;
        return isGood_;
    }

private:
    pid_t id_;
    bool isGood_ = false;
};
