#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "config/gameplay/layout.h"

namespace grindle {

// The file that a scene is written in, in a clone of the project. There alone can it be changed.
class LevelSceneSource {
  public:
    // The file of a scene; none where the program was not built from sources that are still there.
    static std::optional<LevelSceneSource> Find(const std::string& scene);
    LevelSceneSource(std::filesystem::path file, std::string scene)
        : file_(std::move(file)), scene_(std::move(scene)) {}

    const std::filesystem::path& File() const { return file_; }
    // Reads the scene as it stands in the file now.
    WorldLayoutTemplate Read() const;
    // Writes only what differs between the two, so what others have changed in the file meanwhile
    // stays. Throws an Error with the reason when the game's data would not be complete then, and
    // the file is as it was.
    void Save(const WorldLayoutTemplate& before, const WorldLayoutTemplate& now) const;

    // The whole text of the file with these changes.
    std::string TextWith(const WorldLayoutTemplate& before, const WorldLayoutTemplate& now) const;

  private:
    const std::filesystem::path file_;
    const std::string scene_;
};

}  // namespace grindle
