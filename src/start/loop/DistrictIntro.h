// The first look at a district: its cutscene, with its name over it, until the player has seen or skipped it.
#pragma once
#include "cameras/Cutscenes.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrHoldToSkipButton.h"

class LocationIntroScreen final : public AnimatedScreen {
public:
    static LocationIntroScreen& Instantiate(const std::string& locationName);
    Event<>& OnSkip() { return _holdToSkipButton->OnSkip; }
    FIELDS_OF_DERIVED(LocationIntroScreen, AnimatedScreen, _locationNameText, _holdToSkipButton)

private:
    Ref<Label> _locationNameText;
    Ref<QvrHoldToSkipButton> _holdToSkipButton;
};

Task<> PlayDistrictIntro(Ref<DistrictIntroCutscene> cutscene, Ref<DistrictDefinition> district,
                         std::shared_ptr<const ICarProvider> carProvider, CancelToken ct);
