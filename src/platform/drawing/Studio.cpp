#include "platform/drawing/Studio.h"

namespace bingo {
namespace {

// Recolours a pixel with premultiplied colours.
std::uint32_t Shaded(std::uint32_t pixel, Shade shade) {
    const std::uint32_t alpha = pixel >> 24;
    if (shade == Shade::Silhouette)
        return alpha * 0x01010101;  // white, to be tinted
    const float grey =
        0.2126f * float(pixel >> 16 & 255) + 0.7152f * float(pixel >> 8 & 255) + 0.0722f * float(pixel & 255);
    return alpha << 24 | std::uint32_t(grey + 0.5f) * 0x010101;
}

Piece Make(const Studio::Svg& svg, int width, int height, Shade shade) {
    Pixels pixels = DrawSvg(svg->Bytes, width, height).value_or(Pixels(1, 1));
    if (shade != Shade::Colour)
        for (std::uint32_t& pixel : pixels.Data)
            pixel = Shaded(pixel, shade);
    return Piece::Alone(pixels);  // on this thread, since touching new memory is slow too
}

}  // namespace

Studio::Drawing::Drawing(Svg svg, int width, int height, Shade shade)
    : _work([=] { return bingo::Make(svg, width, height, shade); }) {}

void Studio::Drawing::Make() {
    if (!_isBegun.exchange(true))
        _work();
}

Piece Studio::Drawing::Take() {
    Make();
    return _pixels.get();
}

Studio::Studio(int threads) {
    for (int i = 0; i < threads; ++i)
        _threads.emplace_back([this] { Work(); });
}

Studio::~Studio() {
    {
        const std::lock_guard lock(_mutex);
        _isClosing = true;
    }
    _changed.notify_all();
}

std::shared_ptr<Studio::Drawing> Studio::Order(const Svg& svg, int width, int height, Shade shade) {
    const auto drawing = std::make_shared<Drawing>(svg, width, height, shade);
    if (_threads.empty()) {
        drawing->Make();
        return drawing;
    }
    {
        const std::lock_guard lock(_mutex);
        _orders.push_back(drawing);
    }
    _changed.notify_one();
    return drawing;
}

void Studio::Work() {
    for (;;) {
        std::unique_lock lock(_mutex);
        _changed.wait(lock, [this] { return _isClosing || !_orders.empty(); });
        if (_isClosing)
            return;
        // Begin with the latest order, since it is most likely for what is on the screen now.
        const std::shared_ptr<Drawing> next = std::move(_orders.back());
        _orders.pop_back();
        lock.unlock();
        if (next.use_count() > 1)  // otherwise nobody needs it any more
            next->Make();
    }
}

}  // namespace bingo
