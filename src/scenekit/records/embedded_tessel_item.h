#pragma once

#include <exception>
#include <functional>
#include <string>

#include "engine/objects/fields.h"
#include "protostore/records/tessel_item.h"

namespace grindle {

// A component that carries a whole record, as JSON text in its prototype or scene.
class AbstractScenoEmbeddedTesselItem : public Component {
  public:
    std::string JsonBlob;

    // Makes a replacement for a record whose text cannot be read; without it there is a warning.
    static inline std::function<AnyBox(const RecordType& type, const std::exception& error)>
        JsonDeserializeFailedHandle;

    virtual const RecordType& ItemBaseType() const = 0;

    // The record, read from the text when it is first asked for. Null without a text, or with one
    // that is no such record.
    ProtoItem* Item();
    // A record of another type counts as none. The text stays as it is.
    void SetItem(AnyBox item);

    // Reads the record anew; throws when the text is none such.
    void LoadFromJsonBlob();
    void SaveToJsonBlob(AnyBox item);

    static constexpr auto Fields() {
        return FieldsOf<&AbstractScenoEmbeddedTesselItem::JsonBlob>();
    }

  private:
    AnyBox item_;
};

template <class T>
class ScenoEmbeddedTesselItem : public AbstractScenoEmbeddedTesselItem {
  public:
    const RecordType& ItemBaseType() const override { return T::kType; }
    T* TypedItem() { return static_cast<T*>(Item()); }
};

}  // namespace grindle
