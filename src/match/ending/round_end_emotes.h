/*
 * Declares the component that offers emote buttons after a match and lists the emotes that arrive.
 * User and bots take different ways out, but whatever is raised on the world's signal ends up in
 * the same list of lines.
 */
#pragma once

#include <deque>

#include "match/hud/emotes/emote_selection_item.h"
#include "uikit/symbols/texts_symbol.h"

namespace grindle {

class GameAssetLoader;
class GameConfigHandle;
class GameWorld;
class SendEmoteSignal;
class WorldPlayer;
struct AiTemplate;

// What players tell each other after a match. Bots join in, and do so alike on all devices.
class RoundEndEmotes : public Component {
  public:
    EmoteSelectionItem* emoteItemPrototype = nullptr;
    SceneObject* emotesContainer = nullptr;
    TextsSymbol* emoteLinePrototype = nullptr;  // with an EmoteItem
    SceneObject* emotesLinesContainer = nullptr;

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnDestroy() override;

    static constexpr auto Fields() {
        using R = RoundEndEmotes;
        return FieldsOf<&R::emoteItemPrototype, &R::emotesContainer, &R::emoteLinePrototype,
                        &R::emotesLinesContainer>();
    }

  private:
    void AddButtons();
    void OnReleased(EmoteSelectionItem& button, const PointerEvent&);
    void OnEmoteReceived(WorldPlayer& player, const EmoteTemplate& emote);
    // A null mind is allowed and replaced by a default one. The routine has no end of its own.
    Routine SendFakeEmotes(WorldPlayer* bot, const AiTemplate* mind);

    GameWorld* world_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    EmoteCooldown* cooldown_ = nullptr;
    SendEmoteSignal* sendEmote_ = nullptr;
    // Oldest at the front, so trimming takes from there. Weak, because the scene owns the lines
    // and may destroy them first.
    std::deque<Weak<SceneObject>> lines_;
};

}  // namespace grindle
