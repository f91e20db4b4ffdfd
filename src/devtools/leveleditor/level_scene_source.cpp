/*
 * Reads the layout of one scene from its JSON source and writes edits back into that text. Find
 * climbs from the running program to the folder that holds the content, and Read gives the layout
 * as it stands in the file. Save turns the layouts before and after into a patch of the file's
 * current text and has the content packer check the result in a temporary mirror of the content.
 * The real file is replaced only once the packer has accepted it.
 */
#include "devtools/leveleditor/level_scene_source.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>

#include "config/gameplay/levels.h"
#include "config/root/game_config.h"
#include "devtools/leveleditor/json_patch.h"
#include "foundation/files/write_file_safely.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

fs::path ProgramFolder() {
    return fs::canonical("/proc/self/exe").parent_path();
}

std::string ReadText(const fs::path& file) {
    const auto bytes = ReadWholeFile(file);
    if (!bytes) throw FileError("The scene's file cannot be read: " + file.string());
    return {bytes->begin(), bytes->end()};
}

void WriteText(const fs::path& file, const std::string& text) {
    WriteFileSafely(file, std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
}

// A folder that is gone in the end, whatever happens.
struct TemporaryFolder {
    const fs::path path;
    // The error_code form reports file system errors instead of throwing them, which matters in a
    // destructor that may run during another exception. Links are removed without following them,
    // so the sources they point to stay.
    ~TemporaryFolder() {
        std::error_code ignored;
        fs::remove_all(path, ignored);
    }
};

// The result points into the given config, which has to outlive it.
LevelSceneTemplate& FindScene(GameConfig& part, const std::string& id) {
    for (auto& scene : part.levelScenes) {
        if (scene->id == id) return *scene;
    }
    throw Error("The file has no scene " + id + ".");
}

// What the packer says against the sources with that text in one of their files; empty when it
// takes them. The sources themselves stay as they are.
std::string FindFaults(const fs::path& file, const std::string& text) {
    const fs::path packer = ProgramFolder().parent_path() / "tools" / "contentpack";
    if (!fs::exists(packer)) return "The content packer is missing: build it first.";
    const TemporaryFolder folder{fs::temp_directory_path() /
                                 ("grindle-check-" + std::to_string(getpid()))};
    const fs::path& target = folder.path;
    // The scene lies in content/game/scenes, so three steps up from the file is the content
    // folder.
    const fs::path content = fs::canonical(file.parent_path().parent_path().parent_path());
    const fs::path copy = target / "content";
    fs::create_directories(copy);
    for (const auto& entry : fs::recursive_directory_iterator(content)) {
        const fs::path place = copy / entry.path().lexically_relative(content);
        // The walk gives a folder before its entries, so the folder is there when links are put
        // into it. Folders are made anew and files are only linked, which spares copying the
        // content.
        entry.is_directory() ? void(fs::create_directory(place))
                             : fs::create_symlink(entry.path(), place);
    }
    const fs::path changed = copy / "game" / "scenes" / file.filename();
    // The link has to go first, so that the new text becomes a file of its own and is not written
    // through to the source.
    fs::remove(changed);
    WriteText(changed, text);
    const fs::path said = target / "said.txt";

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addopen(&actions, STDERR_FILENO, said.c_str(),
                                     O_WRONLY | O_CREAT | O_TRUNC, 0600);
    std::string words[] = {packer.string(), copy.string(), target.string()};
    char* arguments[] = {words[0].data(), words[1].data(), words[2].data(), nullptr};
    pid_t process = 0;
    // Stays -1 when the packer cannot be started, so only a run that ended with exit code 0 counts
    // as accepted.
    int status = -1;
    if (posix_spawn(&process, words[0].c_str(), &actions, nullptr, arguments, environ) == 0) {
        waitpid(process, &status, 0);
    }
    posix_spawn_file_actions_destroy(&actions);
    const auto answer = ReadWholeFile(said);
    if (status == 0) return {};
    return answer && !answer->empty() ? std::string(answer->begin(), answer->end())
                                      : "The content packer could not be run.";
}

}  // namespace

std::optional<LevelSceneSource> LevelSceneSource::Find(const std::string& scene) {
    // The nearest folder with the scene wins: from /p/build/bin the search tries that folder, then
    // /p/build, then /p. The root has no relative path, so the climb ends there.
    for (fs::path folder = ProgramFolder(); folder.has_relative_path();
         folder = folder.parent_path()) {
        const fs::path file = folder / "content" / "game" / "scenes" / (scene + ".json");
        if (fs::exists(file)) return std::optional<LevelSceneSource>(std::in_place, file, scene);
    }
    return std::nullopt;
}

WorldLayoutTemplate LevelSceneSource::Read() const {
    auto part = TesselJson::Deserialize<GameConfig>(ReadText(file_));
    return FindScene(*part, scene_).layout.Make();
}

std::string LevelSceneSource::TextWith(const WorldLayoutTemplate& before,
                                       const WorldLayoutTemplate& now) const {
    const std::string text = ReadText(file_);
    auto part = TesselJson::Deserialize<GameConfig>(text);
    const auto with = [&](const WorldLayoutTemplate& layout) {
        FindScene(*part, scene_).layout = layout;
        return TesselJson::Serialize(part.Get());
    };
    // Both texts come from the same parsed file and differ only in this scene's layout, so nothing
    // else gets into the patch. The two calls may run in either order, as each sets the layout
    // before it serializes.
    return PatchJson(text, with(before), with(now));
}

void LevelSceneSource::Save(const WorldLayoutTemplate& layoutBefore,
                            const WorldLayoutTemplate& now) const {
    const std::string before = ReadText(file_);
    const std::string after = TextWith(layoutBefore, now);
    // Without a change neither the packer runs nor the file is touched.
    if (after == before) return;
    const std::string faults = FindFaults(file_, after);
    if (!faults.empty()) throw Error(faults);
    // Read before the write and put back after it, so the file keeps its permissions even if
    // writing puts a new file in its place.
    const fs::perms readers = fs::status(file_).permissions();
    WriteText(file_, after);
    fs::permissions(file_, readers);
}

}  // namespace grindle
