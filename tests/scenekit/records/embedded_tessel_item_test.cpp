/*
 * Checks a component that holds a record both as an object and as JSON text. TypedItem reads the
 * text when the record is asked for, and gives null without a message when there is no text.
 * Saving goes the other way and keeps the given object, so pointers to it stay good.
 */
#include "scenekit/records/embedded_tessel_item.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "protostore/assets/assets.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

using AssetHolder = ScenoEmbeddedTesselItem<ScenoAsset>;

TEST(EmbeddedTesselItemTest, ReadsItsTextWhenItIsAskedFor) {
    Engine engine;
    AssetHolder& holder = engine.Create("holder").Add<AssetHolder>();
    CapturedLog log;
    EXPECT_EQ(holder.TypedItem(), nullptr);
    EXPECT_EQ(log.Take(), "");

    holder.JsonBlob = R"({"id": "hero", "name": "Hero"})";
    ASSERT_TRUE(holder.TypedItem());
    EXPECT_EQ(holder.TypedItem()->name, "Hero");
    const AssetHolder& copy = *engine.Instantiate(holder.Object()).Get<AssetHolder>();
    EXPECT_EQ(copy.JsonBlob, holder.JsonBlob);

    // The item set here is of another type than the holder's, so TypedItem turns to the text.
    // Broken text makes it log and return null, while LoadFromJsonBlob throws.
    holder.SetItem(Box(ScenoAssetBundle()));
    holder.JsonBlob = "{";
    EXPECT_EQ(holder.TypedItem(), nullptr);
    EXPECT_TRUE(log.Take().starts_with("Failed to deserialize { --Error:"));
    EXPECT_THROW(holder.LoadFromJsonBlob(), Error);
}

TEST(EmbeddedTesselItemTest, KeepsTheVeryRecordThatItSaves) {
    Engine engine;
    AssetHolder& holder = engine.Create("holder").Add<AssetHolder>();
    Box<ScenoAsset> asset = ScenoAsset();
    asset->id = "hero";
    ScenoAsset* record = asset.Get();
    holder.SaveToJsonBlob(std::move(asset));
    EXPECT_EQ(holder.TypedItem(), record);
    EXPECT_EQ(holder.JsonBlob, R"({"id":"hero"})");
    holder.SaveToJsonBlob({});
    EXPECT_EQ(holder.TypedItem(), nullptr);
    EXPECT_EQ(holder.JsonBlob, "");
}

}  // namespace
}  // namespace grindle
