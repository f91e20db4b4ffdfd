/*
 * Gives the macro runner four words that scripts may use: to wait, to close dialogs, to open a tab
 * of the menu and to open a link. OnInjected registers them, and the runner then calls them with
 * the parts of the script's line as arguments. Each word is a coroutine, so a script can wait for
 * its end. Bad input does not stop a script: it is skipped, in some cases with a warning in the
 * log.
 */
#include "main/flow/game_macros.h"

#include <algorithm>
#include <charconv>

#include "app/config/game_config_handle.h"
#include "app/scopes/scopes.h"
#include "config/gameplay/entities.h"
#include "engine/services/device.h"
#include "foundation/logging/logger.h"
#include "foundation/text/character_classes.h"
#include "foundation/text/percent_encoding.h"
#include "foundation/text/qz_lang.h"
#include "gameui/root/root_ui.h"
#include "menus/main/menu_places.h"
#include "meta/profile/session_string_replacer.h"

namespace grindle {
namespace {

// The number in a text; none when it is no number.
template <class Number>
Number NumberOf(std::string_view text) {
    // The whole text has to be a number, apart from space around it: "1.5" gives 1.5, but "1.5s"
    // and an empty text give 0. Callers cannot tell such a 0 from a written one.
    Number number{};
    text = Trim(text);
    const char* end = text.data() + text.size();
    const auto read = std::from_chars(text.data(), end, number);
    return read.ec == std::errc() && read.ptr == end ? number : Number();
}

// A piece such as "name=[name]" with the value filled in and encoded.
std::string FillIn(std::string_view piece, const Replacements& replacements) {
    const size_t equals = piece.find('=');
    if (equals == piece.npos) return std::string(piece);
    // Filled in first and encoded afterwards, so "who=[name]" with the value "A&B" becomes
    // "who=A%26B" and stays one parameter. A piece without an equals sign is left as it is.
    return std::string(piece.substr(0, equals + 1)) +
           PercentEncode(QZLang::ReplaceString(piece.substr(equals + 1), replacements));
}

}  // namespace

void GameMacros::Inject(Container& session) {
    session.Get(device_, gameConfig_, runner_, ui_, scopes_, texts_);
}

void GameMacros::OnInjected() {
    using Arguments = MacrosRunner::Arguments;
    // The words hold this object's pointer, so the runner must not call them once it is gone.
    runner_->Register("wait", [this](Arguments given) { return Wait(std::move(given)); });
    runner_->Register("closeAllDialogs", [this](Arguments) { return CloseAllDialogs(); });
    runner_->Register("dialog", [this](Arguments given) { return OpenDialog(std::move(given)); });
    runner_->Register("url", [this](Arguments given) { return GoToUrl(std::move(given)); });
}

// Arguments come by value, as the coroutine goes on after the caller's list may have ended. A
// missing, unreadable or negative time does not wait.
Routine GameMacros::Wait(MacrosRunner::Arguments arguments) const {
    const double seconds = arguments.empty() ? 0 : NumberOf<double>(arguments[0]);
    if (seconds > 0) co_await Seconds{seconds};
}

Routine GameMacros::CloseAllDialogs() const {
    ui_->Dialogs().CloseAllDialogs();
    // Nothing is awaited, but this makes the function a coroutine, as the runner expects a
    // Routine.
    co_return;
}

// --- Tabs of the menu

Routine GameMacros::OpenDialog(MacrosRunner::Arguments arguments) const {
    if (arguments.empty()) {
        Logger::Warn("Open dialog macro had no param values.");
        co_return;
    }
    std::string name(Trim(arguments[0]));
    // Names in the table have to be in lower case to be found. The unsigned char matters, as
    // std::tolower is undefined for other negative values than EOF.
    std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
    const auto places = AllMenuPlaces();
    const auto found = std::ranges::find(places, name, &MenuPlaceRow::name);
    if (name.empty() || found == places.end()) {
        Logger::Warn("Open dialog macro, unknown dialog name:", arguments[0]);
        co_return;
    }
    // Looked up at each call, since the signal belongs to the scene. Without it nothing happens,
    // though an unknown name has been warned about by then.
    auto* gotoTab = scopes_->HasScene() ? scopes_->Scene()->Find<GotoTabSignal>() : nullptr;
    const std::string id(arguments.size() > 1 ? Trim(arguments[1]) : "");
    if (gotoTab) gotoTab->Dispatch(found->place, FindLaunchData(found->place, id));
}

// A thing that the game does not know opens the tab as usual.
ScreenLaunchData GameMacros::FindLaunchData(MenuPlace tab, const std::string& id) const {
    const GameConfig& config = gameConfig_->Data();
    if (tab == MenuPlace::Heroes) {
        const EntityTemplate* hero = config.GetEntityById(NumberOf<uint32_t>(id));
        // An entity that is no character is passed over, and so is null, for which the cast gives
        // null.
        if (dynamic_cast<const CharacterEntityTemplate*>(hero)) return hero;
    } else if (tab == MenuPlace::Leaderboard) {
        if (const auto* group = config.GetLeaderboardById(id)) return group;
    } else if (tab == MenuPlace::Arenas) {
        if (const auto* tournament = config.GetTournamentById(id)) return tournament;
    }
    return {};
}

// --- Addresses

Routine GameMacros::GoToUrl(MacrosRunner::Arguments arguments) const {
    Replacements replacements;
    texts_->SetStandardReplacers(replacements);
    const std::string address = AddressOf(arguments, replacements);
    if (address.empty()) co_return;
    if (!device_->OpenLink(address)) {
        Logger::Warn("A macro names an address that cannot be opened:", address);
    }
}

std::string GameMacros::AddressOf(const MacrosRunner::Arguments& arguments,
                                  const Replacements& replacements) {
    std::string joined;
    // Puts back the colons at which the line was split: "a" and "b" become "a:b:", and the resize
    // takes the last one off. With no arguments it takes off nothing, so the size cannot fall
    // below zero.
    for (const std::string& part : arguments) joined += part + ':';
    joined.resize(joined.size() - !joined.empty());
    const std::string_view text = Trim(joined);
    const size_t question = text.find('?');
    if (question == text.npos) return std::string(text);

    Replacements encoded;
    // Before the question mark only the values are encoded, as the slashes and colons of the
    // address itself must stay. A value "x?y" thus brings in no second question mark.
    for (const auto& [name, value] : replacements) encoded[name] = PercentEncode(value);
    std::string address = QZLang::ReplaceString(text.substr(0, question + 1), encoded);
    std::string_view rest = text.substr(question + 1);
    // The query is split before values are filled in, so an ampersand in a value cannot start a
    // new parameter. From "a=1&b=2" the first round takes "a=1" and the second "b=2", where no
    // further ampersand ends the loop.
    for (size_t end = 0; end != rest.npos;) {
        end = rest.find('&');
        address += FillIn(rest.substr(0, end), replacements);
        if (end == rest.npos) break;
        address += '&';
        rest.remove_prefix(end + 1);
    }
    return address;
}

}  // namespace grindle
