#include "flows/access/VideoScreen.h"

#include "foundation/InstancingStage.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(VideoScreen);

VideoScreen& VideoScreen::Instantiate(const GameServerDetails& gameServerDetails) {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().VideoScreen.Get(), [&](VideoScreen& copy) {
        auto& text = *copy._gameServerDetailsText;
        text.SetText(Label::Literal(gameServerDetails.ToString()));
        text.Owner().SetActive(gameServerDetails.EnvironmentType != EnvironmentType::Production);
    });
}
