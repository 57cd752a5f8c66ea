// On a button that gives up a race: it asks first, because a slip would cost the race and its pass.
#pragma once
#include "cars/CarManager.h"
#include "engine/core/Event.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/LocalizedString.h"

class GivingUp final : public Component {
public:
    Event<> OnConfirmed;
    Ref<CarManager> Car;  // brakes meanwhile; none where it stands anyway
    void Awake() override;
    void OnDisable() override { _asking = {}; }
    FIELDS(GivingUp, _question, _answer)

private:
    Task<> Ask(CancelToken ct);
    Ref<LocalizedString> _question, _answer;
    CancelOnDisposeCts _asking;
};
