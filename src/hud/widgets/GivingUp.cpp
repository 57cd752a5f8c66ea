#include "hud/widgets/GivingUp.h"

#include "engine/controls/Selectable.h"
#include "shell/UiHelper.h"

REGISTER_TYPE(GivingUp);

void GivingUp::Awake() {
    Owner().GetComponent<Button>()->OnClick.Add(
        this, [this] { Ask(CtsUtility::CreateLinkedCt(DestroyToken(), _asking)).Forget(); });
}

Task<> GivingUp::Ask(CancelToken ct) {
    const auto brake = Car ? Car->HoldBrake() : Scope();
    if (co_await UiHelper::RequestConfirmation({.Body = TextOf(_question), .Ok = TextOf(_answer)},
                                               UiHelper::Safe::Cancel, ct))
        OnConfirmed();
}
