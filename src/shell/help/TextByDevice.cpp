#include "shell/help/TextByDevice.h"

#include "engine/input/Devices.h"

REGISTER_TYPE(TextByDevice);

void TextByDevice::OnEnable() {
    const auto text = Pad && Devices::IsPresent(DeviceKind::Gamepad)     ? Pad
                      : Keys && Devices::IsPresent(DeviceKind::Keyboard) ? Keys
                                                                         : Touch;
    Text->SetLocalizedString(text.Get());
}
