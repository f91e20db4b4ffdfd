#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "gameui/heroes/loaded_skin_set.h"

namespace grindle {

class Container;
class Engine;
class GameAssetLoader;
class GameConfigHandle;
class LoadAsyncGroup;
class ScenoObjectPooling;
struct CharacterCardTemplate;
struct EntityTemplate;
struct GameFeatures;
struct ScenoAsset;

enum class SkinDetailLevel { NORMAL, HD };
enum class PoolingLevel { POOL, DONT_POOL };

// Makes the models of heroes: a body with the gear that it wears. Weapons and backpacks hang on
// bones of these names, or where a GearWeaponAttacher on them says.
class CharacterSkinGenerator : public Live {
  public:
    static constexpr const char* SKIN_SLOT_RIGHT_WEAPON = "bn_weapon_r";
    static constexpr const char* SKIN_SLOT_LEFT_WEAPON = "bn_weapon_l";
    static constexpr const char* SKIN_SLOT_BACKPACK = "Spine_jnt";

    // What a model is made of.
    struct CreateRequest {
        const EntityTemplate* heroTemplate = nullptr;  // none: gear alone
        std::vector<const GearTemplate*> gears;
        const CharacterCardTemplate* charCard = nullptr;  // may change the looks of the weapon
        SkinDetailLevel detailLevel = SkinDetailLevel::NORMAL;
        PoolingLevel poolingLevel = PoolingLevel::POOL;
        bool attachToSkinnedMeshParent = true;  // skinned gear moves with the bones of the hero
        bool LoadImmediately = false;

        static CreateRequest Create(const CharacterCardTemplate& card, bool weaponOnly = false);
    };
    // Gets the model; null when there is none, or when another was asked for meanwhile.
    using Callback = std::function<void(SceneObject* model)>;

    void Inject(Container& scope);

    // Makes a model in place of what the set had. The callback comes in any case: when everything
    // is there, which may be at once, or when nothing will be.
    void CreateSkin(const CreateRequest& request, LoadedSkinSet& target, Callback onMade);
    void ReturnSkinToPool(LoadedSkinSet& set);

    // For a hero who changes his gear.
    void ReturnGearToPool(LoadedSkinSet& set, const GearTemplate* gear);
    void LoadAndAttachGear(LoadedSkinSet& set, const GearTemplate& gear);

    // Prepares pictures of a weapon alone: shows it as it lies there, and for icons in its pose.
    static void PrepareWeaponComponents(const SceneObject& model, bool doWeaponThumbnail);

  private:
    // A model on its way.
    struct Build {
        CreateRequest request;
        Weak<LoadedSkinSet> target;
        int id;
        Callback onMade;

        bool IsWanted() const { return target && target->RequestUid == id; }
    };
    using BuildPtr = std::shared_ptr<const Build>;

    void OnSkinLoaded(const BuildPtr& build, const GearTemplate* heroGear, const SceneObject* skin);
    void LoadAllGear(const BuildPtr& build);
    void AttachGear(const BuildPtr& build, const GearTemplate& gear, LoadAsyncGroup& pieces);
    void AttachPiece(const Build& build, const GearTemplate& gear, const char* bone,
                     const SceneObject* prototype);
    SceneObject* GetInstance(PoolingLevel level, const SceneObject* prototype, SceneObject* parent);
    void Release(LoadedSkinSet::Skins& skins);
    void Release(SceneObject* object);

    Engine* engine_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    ScenoObjectPooling* goPool_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    const GameFeatures* features_ = nullptr;
    int lastRequestIndex_ = 0;
};

}  // namespace grindle
