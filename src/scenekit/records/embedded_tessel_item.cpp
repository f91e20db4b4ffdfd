#include "scenekit/records/embedded_tessel_item.h"

#include "foundation/logging/logger.h"
#include "protostore/json/tessel_json.h"

namespace grindle {

ProtoItem* AbstractScenoEmbeddedTesselItem::Item() {
    if (item_ || JsonBlob.empty()) return item_.Item();
    try {
        LoadFromJsonBlob();
    } catch (const std::exception& error) {
        if (JsonDeserializeFailedHandle) {
            SetItem(JsonDeserializeFailedHandle(ItemBaseType(), error));
        } else {
            Logger::Warn("Failed to deserialize " + JsonBlob + " --Error:" + error.what());
        }
    }
    return item_.Item();
}

void AbstractScenoEmbeddedTesselItem::SetItem(AnyBox item) {
    const bool fits = item && item.Item()->Type().IsA(ItemBaseType());
    item_ = fits ? std::move(item) : AnyBox();
}

void AbstractScenoEmbeddedTesselItem::LoadFromJsonBlob() {
    item_ = JsonBlob.empty() ? AnyBox() : TesselJson::Deserialize(JsonBlob, ItemBaseType());
}

void AbstractScenoEmbeddedTesselItem::SaveToJsonBlob(AnyBox item) {
    JsonBlob = item ? TesselJson::Serialize(item.Item()) : "";
    SetItem(std::move(item));
}

}  // namespace grindle
