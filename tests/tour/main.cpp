// tour: shows every screen of the game, with ordinary data, with none and with the most there can
// be, in windows of five shapes. It fails on warnings and errors, on texts that
// leave their box, on controls that cannot be reached and on what a screen leaves behind.
//
//     tour [PART OF A NAME...]        the pictures are in build/tour
//     tour --blind [...]              without pictures, in a few seconds
//     tour 720x1560 [...]             in this window only
//     tour --times [...]              what each screen costs, beside a match
//     tour --presses [...]            everything is clicked twice, and Enter and Escape are struck
//     tour --met [...]                which parts of the game anybody meets
//     tour --words [MATCHES]          whether big words cover each other in matches of all modes
//     tour --open NAME [none|most] [tall]    one of them in a window, with a working mouse
#include <cmath>
#include <filesystem>
#include <iostream>

#include "devtools/checks/screenshot_aspects.h"
#include "engine/audio/audio_device.h"
#include "engine/frame/frame_rate_cap.h"
#include "engine/render/stage/stage_painter.h"
#include "engine/window/window.h"
#include "match/level_scene.h"
#include "support/captured_log.h"
#include "tour/tour.h"
#include "tour/tour_checks.h"
#include "tour/tour_endings.h"
#include "tour/tour_met.h"
#include "tour/tour_presses.h"
#include "tour/tour_times.h"
#include "tour/tour_words.h"

namespace grindle {
namespace {

// A desktop, a tablet held upright, a phone, an old display and a phone held upright.
const glm::ivec2 kSizes[] = {ScreenshotAspect{16, 9}.Size(720),
                             ScreenshotAspect{3, 5}.Size(600),
                             {2400, 1080},
                             {1280, 1024},
                             {720, 1560}};
constexpr const char* kData[] = {"ordinary", "none", "most"};

// Draws pictures into memory.
class Painter {
  public:
    explicit Painter(const Font& font) : painter_(font) {}

    StagePainter& Get() { return painter_; }
    Image Draw(Engine& engine) {
        painter_.Draw(engine.stage, static_cast<float>(engine.time.game));
        return painter_.GetRenderer().Read();
    }

  private:
    const Window window_{{.title = "tour", .size = {2400, 1560}, .offscreen = true, .samples = 4}};
    StagePainter painter_;
};

std::string TextOf(glm::ivec2 size) {
    return std::to_string(size.x) + "x" + std::to_string(size.y);
}

void Paste(const Image& part, int scale, glm::ivec2 at, Image& whole) {
    for (int y = 0; y < part.height / scale; ++y) {
        for (int x = 0; x < part.width / scale; ++x) {
            whole.At(at.x + x, at.y + y) = part.At(x * scale, y * scale);
        }
    }
}

class Tour {
  public:
    explicit Tour(bool blind) {
        if (!blind) painter_ = std::make_unique<Painter>(font_);
        std::filesystem::create_directories(kFolder);
    }

    void Visit(const TourRow& row, TourStage& stage, TourData data) {
        const glm::ivec2 size = stage.engine.stage.screen.size;
        const std::string look = std::string(kData[static_cast<size_t>(data)]) + "-" + TextOf(size);
        std::string name = row.name + "-" + look;
        std::replace(name.begin(), name.end(), '/', '-');
        const std::string place = row.name + " (" + look + ")";
        log_.Take();
        stage.painter = painter_ ? &painter_->Get() : nullptr;
        row.open(stage, data);
        if (row.strip > 0 && painter_ && data == TourData::Ordinary && size == kSizes[0]) {
            WriteStrip(row, stage, name);
        } else {
            stage.Run(row.seconds);
        }
        for (const std::string& fault : FindFaultsOfPicture(stage.engine)) Fail(place, fault);
        // Words may lie on each other in menus, where dialogs do.
        const bool isMatch = stage.engine.scenes.FindFirst<LevelScene>();
        for (const std::string& words : FindCoveredWords(stage.Ui().GameUi())) {
            if (isMatch) Fail(place, words + " lie on each other");
        }
        if (painter_) WritePng(painter_->Draw(stage.engine), kFolder + name + ".png");
        stage.Clear();
        if (const std::string log = log_.Take(); !log.empty()) Fail(place, "the log says " + log);
    }

    void Press(const TourRow& row, TourStage& stage, TourData data) {
        for (const std::string& fault : FindFaultsOfPresses(row, stage, data)) {
            Fail(row.name + " (" + kData[static_cast<size_t>(data)] + ")", fault);
        }
    }

    void End(const TourRow& row, TourStage& stage) {
        for (const std::string& fault : FindFaultsOfEndings(row, stage)) Fail(row.name, fault);
    }

    int faults = 0;

  private:
    // Writes a strip of what moves: four pictures a second, side by side.
    void WriteStrip(const TourRow& row, TourStage& stage, const std::string& name) {
        constexpr int kScale = 4;
        constexpr int kColumns = 6;
        const glm::ivec2 size = stage.engine.stage.screen.size / kScale;
        const int count = static_cast<int>(std::lround(row.strip * 4)) + 1;
        Image strip(size.x * kColumns, size.y * ((count + kColumns - 1) / kColumns));
        for (int i = 0; i < count; ++i) {
            stage.Run(i > 0 ? 0.25 : 1 / 60.0);
            Paste(painter_->Draw(stage.engine), kScale,
                  {i % kColumns * size.x, i / kColumns * size.y}, strip);
        }
        WritePng(strip, kFolder + name + "-strip.png");
    }
    void Fail(const std::string& name, const std::string& fault) {
        ++faults;
        std::cout << name << ": " << fault << "\n";
    }

    inline static const std::string kFolder = "build/tour/";

    CapturedLog log_{LogLevel::Warn};
    const Font font_{PackedResources().Read("fonts/Lato-Black").value()};
    std::unique_ptr<Painter> painter_;
};

[[noreturn]] void TellWhatThereIs(const std::string& name) {
    std::string known;
    for (const TourRow& row : TourArea::Rows()) known += "\n  " + row.name;
    throw Error("There is no screen " + name + ". There are" + known);
}

const TourRow& Find(const std::string& name) {
    for (const TourRow& row : TourArea::Rows()) {
        if (row.name == name) return row;
    }
    TellWhatThereIs(name);
}

// Shows one screen until the window is closed. When the screen has ended it is opened anew.
void Open(const TourRow& row, TourData data, glm::ivec2 size) {
    Window window({.title = row.name, .size = size, .samples = 4});
    TourStage stage(size);
    Engine& engine = stage.engine;
    StagePainter painter(stage.program.font);
    const AudioDevice speakers(engine.audio);
    FrameRateCap cap;
    row.open(stage, data);
    while (!engine.application.QuitAsked()) {
        window.Poll(engine.input.incoming);
        engine.stage.screen = window.GetScreen();
        engine.RunFrame(1 / 60.0);
        painter.Draw(engine.stage, static_cast<float>(engine.time.game));
        window.Present();
        cap.Wait(60);
        const GameRootUI& root = stage.Ui().GameUi();
        bool isEmpty = true;
        for (const SceneObject* layer : {&root.BottomLayer(), &root.HudLayer(), &root.DialogLayer(),
                                         &root.TransitionLayer()}) {
            isEmpty = isEmpty && layer->Children().empty();
        }
        if (!isEmpty) continue;
        stage.Run(0.5);
        row.open(stage, data);
    }
}

int Run(std::vector<std::string> words) {
    const auto take = [&](const char* word) { return std::erase(words, word) > 0; };
    if (take("--open")) {
        const TourData data = take("none")   ? TourData::None
                              : take("most") ? TourData::Most
                                             : TourData::Ordinary;
        const glm::ivec2 size = take("tall") ? kSizes[1] : kSizes[0];
        Open(Find(words.empty() ? "" : words[0]), data, size);
        return 0;
    }
    const bool areTimed = take("--times");
    const bool isAboutParts = take("--met");
    const bool arePressed = take("--presses");
    const bool isBlind = take("--blind") || arePressed;
    if (take("--words")) {
        return PrintCoveredWords(words.empty() ? 24 : std::stoi(words[0]), kSizes) > 0 ? 1 : 0;
    }
    std::vector<glm::ivec2> sizes;
    std::ranges::copy_if(kSizes, std::back_inserter(sizes),
                         [&](glm::ivec2 size) { return take(TextOf(size).c_str()); });
    if (sizes.empty()) sizes.assign(std::begin(kSizes), std::end(kSizes));
    std::vector<TourRow> rows = TourArea::Rows();
    std::erase_if(rows, [&](const TourRow& row) {
        return !words.empty() && std::ranges::none_of(words, [&](const std::string& word) {
            return row.name.find(word) != std::string::npos;
        });
    });
    if (rows.empty()) TellWhatThereIs(words.empty() ? "" : words[0]);
    if (areTimed) return PrintTimes(rows) > 0 ? 1 : 0;
    if (isAboutParts) return PrintMet(rows), 0;
    Tour tour(isBlind);
    int screens = 0;
    for (const glm::ivec2 size : sizes) {
        TourStage stage(size);
        for (const TourRow& row : rows) {
            for (const TourData data : {TourData::Ordinary, TourData::None, TourData::Most}) {
                arePressed ? tour.Press(row, stage, data) : tour.Visit(row, stage, data);
                ++screens;
            }
            if (size == kSizes[0] && !arePressed) tour.End(row, stage);
        }
    }
    std::cout << screens << " screens, " << tour.faults << " faults\n";
    return tour.faults > 0 ? 1 : 0;
}

}  // namespace
}  // namespace grindle

int main(int count, char** words) {
    try {
        return grindle::Run({words + 1, words + count});
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 2;
    }
}
