#pragma once
#include <atomic>
#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

#include "platform/drawing/Canvas.h"
#include "platform/drawing/Sheets.h"
#include "platform/system/Resources.h"

namespace bingo {

// Threads that render sprites from their SVG files, since a large one takes as long as several frames.
class Studio {
  public:
    // The source of a sprite.
    using Svg = std::shared_ptr<const TextAsset>;

    // A picture that was ordered, and may not be rendered yet.
    class Drawing {
      public:
        Drawing(Svg svg, int width, int height, Shade shade);
        void Make();  // renders it, unless another thread does
        bool IsDone() const { return _pixels.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
        Piece Take();  // renders it, or waits for the thread that does; call it only once

      private:
        std::atomic<bool> _isBegun = false;
        std::packaged_task<Piece()> _work;
        std::future<Piece> _pixels = _work.get_future();
    };

    explicit Studio(int threads);  // with 0, Order renders at once
    ~Studio();
    bool HasThreads() const { return !_threads.empty(); }
    std::shared_ptr<Drawing> Order(const Svg& svg, int width, int height, Shade shade);

  private:
    void Work();

    std::mutex _mutex;
    std::condition_variable _changed;
    std::deque<std::shared_ptr<Drawing>> _orders;
    bool _isClosing = false;
    std::vector<std::jthread> _threads;
};

}  // namespace bingo
