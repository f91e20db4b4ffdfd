/*
 * Builds hero models from a body and its gear, and gives them back to the pool. CreateSkin loads
 * the body, OnSkinLoaded hides it, LoadAllGear gathers the pieces through AttachGear, and
 * AttachPiece hangs each one on its bone before the model is shown and handed to the callback.
 * Loading may take a while, so each build carries the number that its LoadedSkinSet had at the
 * start; once the set has another number, the build's late results are dropped. The set also
 * records the pieces of each gear, so that they can be released one gear at a time.
 */
#include "gameui/heroes/character_skin_generator.h"

#include <algorithm>
#include <array>

#include "app/assets/load_async_group.h"
#include "app/config/config_extensions.h"
#include "app/config/game_config_handle.h"
#include "app/features/game_features.h"
#include "app/pools/sceno_object_pooling.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/rules/cards.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/render/colour_text.h"
#include "engine/render/stage/mesh_drawable.h"
#include "gameui/heroes/animation_adder.h"
#include "gameui/heroes/close_up.h"
#include "gameui/heroes/gear_weapon_attacher.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "scenekit/pools/pooled_sceno_object.h"

namespace grindle {
namespace {

using CreateRequest = CharacterSkinGenerator::CreateRequest;

// Falls back to the normal asset when there is no HD one, so the result is null only if the normal
// asset is missing too.
const ScenoAsset* InDetail(SkinDetailLevel level, const ScenoAsset* normal, const ScenoAsset* hd) {
    return level == SkinDetailLevel::HD && hd ? hd : normal;
}

// The close-up body comes from a CloseUp on the normal one; without that, or without a body named
// in it, the normal body serves for HD as well.
const SceneObject* InDetail(SkinDetailLevel level, const SceneObject* body) {
    const auto* closeUp = body && level == SkinDetailLevel::HD ? body->Get<CloseUp>() : nullptr;
    return closeUp && closeUp->body ? closeUp->body : body;
}

// The first gear that brings a body of its own.
const GearTemplate* FindHeroGear(const std::vector<const GearTemplate*>& gears) {
    const auto found = std::ranges::find_if(
        gears, [](const GearTemplate* gear) { return gear && gear->skinPrototype(); });
    return found == gears.end() ? nullptr : *found;
}

// The card changes the looks of the gear in the first weapon slot alone; for other slots the
// answer is null.
const CharacterCardTemplate* CardFor(const CreateRequest& request, const GearTemplate& gear) {
    return gear.slot == GearSlot::Weapon1 ? request.charCard : nullptr;
}

Colour ColourOf(const CreateRequest& request, const GearTemplate& gear) {
    const CharacterCardTemplate* card = CardFor(request, gear);
    return card && !card->weaponTintColor.empty() ? GetColorFromHexString(card->weaponTintColor)
                                                  : ConfigExtensions::GetColor(gear);
}

// Tells whether there was a renderer of this kind, so that Tint can try plain meshes when a model
// has no skinned ones.
template <class Renderer>
bool TintAll(const SceneObject& model, Colour colour) {
    std::vector<Renderer*> renderers;
    model.FindAll(renderers);
    for (Renderer* renderer : renderers) renderer->OwnMaterial().colour = colour;
    return !renderers.empty();
}

// Tints a model; what hangs on a hero that is still hidden keeps the colours that it was made with.
void Tint(const SceneObject& model, Colour colour) {
    if (model.Active() && !TintAll<SkinnedMeshRenderer>(model, colour)) {
        TintAll<MeshRenderer>(model, colour);
    }
}

SkinnedMeshRenderer* SkinOf(const SceneObject& gear) {
    return gear.FindFirst<SkinnedMeshRenderer>(SceneObject::Search::All);
}

}  // namespace

// Leaving out the hero is what makes CreateSkin take its path for gear alone.
CreateRequest CreateRequest::Create(const CharacterCardTemplate& card, bool weaponOnly) {
    return {.heroTemplate = weaponOnly ? nullptr : card.entity(),
            .gears = GetGears(card),
            .charCard = &card};
}

void CharacterSkinGenerator::Inject(Container& scope) {
    scope.Get(engine_, assets_, goPool_, gameConfig_);
    features_ = &scope.Get<GameFeatures>();
}

void CharacterSkinGenerator::CreateSkin(const CreateRequest& request, LoadedSkinSet& target,
                                        Callback onMade) {
    // The old model goes first, since this also resets the number that is set next. If build 4 is
    // still loading when build 5 starts, the set says 5, IsWanted fails for build 4, and its
    // callback gets null.
    ReturnSkinToPool(target);
    target.RequestUid = ++lastRequestIndex_;
    const auto build =
        std::make_shared<Build>(Build{request, &target, target.RequestUid, std::move(onMade)});
    if (!request.heroTemplate) {
        // The pieces need a model to hang on, and AttachPiece gives up without one, so an empty
        // object stands in for the body.
        target.MainSkin = &engine_->Create("Gear");
        return LoadAllGear(build);
    }
    const GearTemplate* heroGear = FindHeroGear(request.gears);
    const SkinDetailLevel detail =
        features_->Instance.GFX_UseAllHDCharacters ? SkinDetailLevel::HD : request.detailLevel;
    // A body that comes with the gear takes the place of the hero's own.
    const ScenoAsset* skin =
        heroGear ? InDetail(detail, heroGear->skinPrototype(), heroGear->skinPrototypeHD())
                 : request.heroTemplate->prototype();
    const auto onLoaded = [self = Weak<CharacterSkinGenerator>(this), build, heroGear,
                           detail](const LoadedAsset& asset) {
        if (self) self->OnSkinLoaded(build, heroGear, InDetail(detail, asset.prototype));
    };
    const auto& settings = OrDefault(gameConfig_->Data().GameplaySettings);
    // Both ways end in the same function, so with an immediate load the body is handled before
    // CreateSkin returns.
    if (request.LoadImmediately || !settings.canAsyncLoadCharacters) {
        onLoaded(assets_->Load(skin));
    } else {
        assets_->LoadAsyncWithCaching(skin, onLoaded);
    }
}

// The body stays hidden until it has all of its gear.
void CharacterSkinGenerator::OnSkinLoaded(const BuildPtr& build, const GearTemplate* heroGear,
                                          const SceneObject* skin) {
    // An unwanted build takes no instance, as nobody would release it.
    SceneObject* body =
        build->IsWanted() ? GetInstance(build->request.poolingLevel, skin, nullptr) : nullptr;
    if (!body) return build->onMade(nullptr);
    build->target->MainSkin = body;
    // The body may have worn the colours of a team before.
    auto* clothes = body->Get<SkinnedMeshRenderer>();
    if (clothes) clothes->material = skin->Get<SkinnedMeshRenderer>()->material;
    if (heroGear) Tint(*body, ConfigExtensions::GetColor(*heroGear));
    build->target->HasOwnColour = heroGear && !heroGear->skinTintColor.empty();
    // Hidden only after the tint, because Tint passes over inactive models.
    body->SetActive(false);
    LoadAllGear(build);
}

// Whoever asked gets an answer in any case: the scene of the model may have ended meanwhile.
void CharacterSkinGenerator::LoadAllGear(const BuildPtr& build) {
    LoadAsyncGroup pieces(*assets_);
    pieces.UseCaching = true;
    pieces.LoadImmediately = build->request.LoadImmediately;
    for (const GearTemplate* gear : build->request.gears) {
        if (gear) AttachGear(build, *gear, pieces);
    }
    // Asks again whether the build is wanted, since the set may have been returned or refilled
    // while the gear was loading.
    pieces.StartLoad([build] {
        SceneObject* model = build->IsWanted() ? build->target->MainSkin.Get() : nullptr;
        if (model) model->SetActive(true);
        build->onMade(model);
    });
}

void CharacterSkinGenerator::AttachGear(const BuildPtr& build, const GearTemplate& gear,
                                        LoadAsyncGroup& pieces) {
    // Pieces that this gear already has in the set go back first, so that attaching it again does
    // not double them.
    Release(build->target->GearToSkinsMap[&gear]);
    const SkinDetailLevel level = build->request.detailLevel;
    const ScenoAsset* right =
        InDetail(level, gear.rightWeaponPrototype(), gear.rightWeaponPrototypeHD());
    const ScenoAsset* left =
        InDetail(level, gear.leftWeaponPrototype(), gear.leftWeaponPrototypeHD());
    // The card replaces each hand on its own: with just a right weapon on the card, the left one
    // still comes from the gear.
    if (const CharacterCardTemplate* card = CardFor(build->request, gear)) {
        const auto* ownRight =
            InDetail(level, card->rightWeaponPrototype(), card->rightWeaponPrototypeHD());
        const auto* ownLeft =
            InDetail(level, card->leftWeaponPrototype(), card->leftWeaponPrototypeHD());
        if (ownRight) right = ownRight;
        if (ownLeft) left = ownLeft;
    }
    const ScenoAsset* backpack =
        build->request.heroTemplate  // gear alone has no back to hang it on
            ? InDetail(level, gear.backpackPrototype(), gear.backpackPrototypeHD())
            : nullptr;
    for (const auto& [asset, bone] :
         {std::pair(right, SKIN_SLOT_RIGHT_WEAPON), std::pair(left, SKIN_SLOT_LEFT_WEAPON),
          std::pair(backpack, SKIN_SLOT_BACKPACK)}) {
        if (!asset) continue;
        // The build is shared with the callback and stays alive, but the gear is captured by
        // reference and must outlive the load.
        pieces.Add(asset, [self = Weak<CharacterSkinGenerator>(this), build, &gear,
                           bone](const LoadedAsset& piece) {
            if (self) self->AttachPiece(*build, gear, bone, piece.prototype);
        });
    }
}

void CharacterSkinGenerator::AttachPiece(const Build& build, const GearTemplate& gear,
                                         const char* bone, const SceneObject* prototype) {
    SceneObject* model = build.IsWanted() ? build.target->MainSkin.Get() : nullptr;
    if (!model || !prototype) return;
    // A piece with a GearWeaponAttacher, or one whose bone is not found, hangs on the model
    // itself.
    SceneObject* parent =
        prototype->Get<GearWeaponAttacher>() ? nullptr : model->FindInChildren(bone);
    SceneObject* piece =
        GetInstance(build.request.poolingLevel, prototype, parent ? parent : model);
    if (!piece) return;
    piece->transform.SetLocal({});
    Tint(*piece, ColourOf(build.request, gear));
    SkinnedMeshRenderer* skin = SkinOf(*piece);
    // Skinned gear has to wear the bones of the model to move with them; Release undoes this with
    // TakeOff.
    if (skin && build.request.attachToSkinnedMeshParent) skin->Wear(*model);
    build.target->GearToSkinsMap[&gear].push_back(piece);
}

SceneObject* CharacterSkinGenerator::GetInstance(PoolingLevel level, const SceneObject* prototype,
                                                 SceneObject* parent) {
    if (level == PoolingLevel::DONT_POOL) return assets_->InstantiateInjected(prototype, parent);
    // The pool may have nothing to give. The callers then go without: a missing body ends the
    // build with null, a missing piece is skipped.
    PooledScenoObject* instance = goPool_->TryGet(prototype, parent);
    if (!instance) return nullptr;
    // The instance may have been in a light room before.
    SetLayerAndChildLayers(&instance->Object(), SceneObject::kDefaultLayer);
    return &instance->Object();
}

// --- Back to the pool

void CharacterSkinGenerator::ReturnSkinToPool(LoadedSkinSet& set) {
    // CreateSkin counts from 1, so 0 matches none of its builds and those still loading for this
    // set become unwanted.
    set.RequestUid = 0;
    // The gear goes before the body that it hangs on, so that the body does not take pieces along
    // into the pool.
    for (auto& [gear, skins] : set.GearToSkinsMap) Release(skins);
    set.GearToSkinsMap.clear();
    // The set forgets the body before it is released, and a body that is already gone counts as
    // null.
    Release(std::exchange(set.MainSkin, nullptr).Get());
}

void CharacterSkinGenerator::ReturnGearToPool(LoadedSkinSet& set, const GearTemplate* gear) {
    const auto found = set.GearToSkinsMap.find(gear);
    if (found != set.GearToSkinsMap.end()) Release(found->second);
}

void CharacterSkinGenerator::LoadAndAttachGear(LoadedSkinSet& set, const GearTemplate& gear) {
    // Uses the set's present number, so a later CreateSkin or ReturnSkinToPool drops these pieces.
    // With neither a hero nor a card in the request, backpacks are left out and the gear's own
    // weapons are used. The missing callback is never called, because the load does not go through
    // LoadAllGear.
    const auto build = std::make_shared<Build>(
        Build{{.attachToSkinnedMeshParent = false}, &set, set.RequestUid, nullptr});
    LoadAsyncGroup pieces(*assets_);
    pieces.UseCaching = true;
    AttachGear(build, gear, pieces);
    pieces.StartLoad(nullptr);
}

void CharacterSkinGenerator::Release(LoadedSkinSet::Skins& skins) {
    for (; !skins.empty(); skins.pop_back()) {
        // The references are weak: a piece that was destroyed meanwhile gives null and is just
        // dropped from the list.
        SceneObject* piece = skins.back().Get();
        SkinnedMeshRenderer* skin = piece ? SkinOf(*piece) : nullptr;
        if (skin) skin->TakeOff();
        Release(piece);
    }
}

void CharacterSkinGenerator::Release(SceneObject* object) {
    if (!object) return;
    auto* pooled = object->Get<PooledScenoObject>();
    // Objects without this component did not come from the pool, such as those made with
    // DONT_POOL, and are destroyed.
    if (!pooled) return object->Destroy();
    if (goPool_->Running()) pooled->Release();  // or else the whole scene ends
}

void CharacterSkinGenerator::PrepareWeaponComponents(const SceneObject& model,
                                                     bool doWeaponThumbnail) {
    std::vector<GearWeaponAttacher*> attachers;
    model.FindAll(attachers, SceneObject::Search::All);
    for (GearWeaponAttacher* attacher : attachers) {
        // Switched off as well, since here the weapon is shown alone and not worn by a hero.
        attacher->SetEnabled(false);
        attacher->ShowJustWeapon();
    }
    if (!doWeaponThumbnail) return;
    std::vector<AnimationAdder*> adders;
    model.FindAll(adders, SceneObject::Search::All);
    for (AnimationAdder* adder : adders) adder->SetupPose();
}

}  // namespace grindle
