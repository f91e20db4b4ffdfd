#pragma once

namespace grindle {

// For components of pooled objects that have to know when their object is taken into use and when
// it is put away. They stand on the object's own top, not below it.
class IPoolableScenoObject {
  public:
    virtual ~IPoolableScenoObject() = default;
    virtual void OnPoolAwake() {}
    virtual void OnPoolSleep() {}
};

}  // namespace grindle
