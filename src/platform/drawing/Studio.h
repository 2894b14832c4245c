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

// Draws sprites from their SVG files on threads of its own, since a large one takes as long as several
// frames.
class Studio {
  public:
    // What a sprite is drawn from.
    using Svg = std::shared_ptr<const TextAsset>;

    // A picture that was ordered.
    class Drawing {
      public:
        Drawing(Svg svg, int width, int height, Shade shade);
        void Make();  // unless another thread does
        bool IsDone() const { return _pixels.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
        Piece Take();  // helps out or waits; once only

      private:
        std::atomic<bool> _isBegun = false;
        std::packaged_task<Piece()> _work;
        std::future<Piece> _pixels = _work.get_future();
    };

    explicit Studio(int threads);  // with none, a drawing is done when it is ordered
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
