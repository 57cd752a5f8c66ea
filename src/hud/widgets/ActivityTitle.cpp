#include "hud/widgets/ActivityTitle.h"

#include "engine/assets/Template.h"
#include "shell/InstructionalPanelsScreen.h"

REGISTER_TYPE(ActivityTitle);

Task<> ActivityTitle::ShowHelp(bool skipIntroAnim, CancelToken ct) const {
    const HeldAsset<Template> help(_help.Key);
    co_await InstructionalPanelsScreen::Show(help->Root().GetComponent<InstructionalPanelsScreen>(), skipIntroAnim, ct);
}
