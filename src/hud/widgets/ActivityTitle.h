// The name of a kind of race or challenge, with its icon, what is to be done in it, and its help.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/ui/Image.h"
#include "foundation/ui/TextLocalizer.h"

class Template;

class ActivityTitle final : public Component {
public:
    // Of a RaceTypeDefinition or a ChallengeTypeDefinition.
    template<class ActivityType>
    void Setup(const ActivityType& type) {
        TextLocalizerUtility::Localize(*_title, type.Title);
        if (_instructions) TextLocalizerUtility::Localize(*_instructions, type.Instructions);
        _loadedIcon.Set(type.Icon);
        _icon->SetSprite(_loadedIcon.Get());
        _help = type.InstructionsTemplate;
    }
    Task<> ShowHelp(bool skipIntroAnim, CancelToken ct) const;  // until the player has closed it
    FIELDS(ActivityTitle, _title, _icon, _instructions)

private:
    Ref<Label> _title;
    Ref<Image> _icon;
    Ref<Label> _instructions;  // only where there is room
    HeldAsset<Sprite> _loadedIcon;
    AssetReference<Template> _help;
};
