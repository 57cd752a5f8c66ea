// What the graphics device keeps of a texture, a mesh or a shader, from when that is first drawn. The original holds
// it, so that both go together; when the device stops, all of them go.
#pragma once
#include <memory>
#include <unordered_set>

class DeviceCopy {
public:
    using Holder = std::unique_ptr<DeviceCopy>;  // a member of the original

    explicit DeviceCopy(Holder& holder);
    DeviceCopy(const DeviceCopy&) = delete;
    virtual ~DeviceCopy();

    static const std::unordered_set<Holder*>& Holders();  // of all that there are
    static void FreeAll();

    bool isOutdated = true;  // the original has changed

private:
    Holder& _holder;
};
