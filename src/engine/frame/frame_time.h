#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace grindle {

// The clocks of the engine. They stand still within a frame.
class FrameTime {
  public:
    double game = 0;  // seconds since the start, as the game counts them: slower, faster or not
    double real = 0;  // on the wall
    float delta = 0;  // of the game, since the last frame
    float realDelta = 0;
    int64_t frame = 0;

    void Advance(double seconds) {
        const float scale = Scale();
        realDelta = static_cast<float>(seconds);
        delta = realDelta * scale;
        real += seconds;
        game += seconds * scale;
        ++frame;
    }

    // How fast the game's clock runs, from the next frame on. Whoever wants to change that keeps a
    // request, whose value he may change. The last one made counts; without any it is 1.
    using ScaleRequest = std::shared_ptr<float>;
    [[nodiscard]] ScaleRequest RequestScale(float scale) {
        std::erase_if(requests_, [](const auto& request) { return request.expired(); });
        const auto request = std::make_shared<float>(scale);
        requests_.push_back(request);
        return request;
    }
    float Scale() const {
        for (auto request = requests_.rbegin(); request != requests_.rend(); ++request) {
            if (const auto held = request->lock()) return *held;
        }
        return 1;
    }

  private:
    std::vector<std::weak_ptr<const float>> requests_;
};

}  // namespace grindle
