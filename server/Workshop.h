#pragma once
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <vector>

namespace bingo {

// Room for a few who work at once; a `std::unique_lock<Workshop>` is a place in it. Whoever came last is let
// in first: so a crowd keeps nobody waiting who comes after it, and those who have given up come last.
class Workshop {
  public:
    explicit Workshop(int places) : _free(places) {}

    bool try_lock_for(std::chrono::seconds patience) {
        std::unique_lock guard(_mutex);
        if (_free > 0) {
            --_free;
            return true;
        }
        Visitor visitor;
        _waiting.push_back(&visitor);
        if (!visitor.Called.wait_for(guard, patience, [&] { return visitor.IsIn; }))
            std::erase(_waiting, &visitor);
        return visitor.IsIn;
    }
    bool try_lock() { return try_lock_for(std::chrono::seconds(0)); }
    void unlock() {
        const std::scoped_lock guard(_mutex);
        if (_waiting.empty()) {
            ++_free;
            return;
        }
        Visitor& last = *_waiting.back();
        _waiting.pop_back();
        last.IsIn = true;
        last.Called.notify_one();
    }

  private:
    struct Visitor {
        std::condition_variable Called;
        bool IsIn = false;
    };

    std::mutex _mutex;
    std::vector<Visitor*> _waiting;
    int _free;
};

}  // namespace bingo
