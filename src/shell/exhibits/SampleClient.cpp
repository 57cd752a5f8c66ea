#include "shell/exhibits/SampleClient.h"

#include "engine/services/Folders.h"
#include "foundation/InstancingStage.h"
#include "shell/HeaderBar.h"
#include "shell/exhibits/SampleServer.h"
#include "ui/CommonTemplates.h"

Ref<GameServerClient> SampleClient() {
    static auto& client = *new Owned<GameServerClient>();
    if (client) return client.get();
    client = MakeOwned<GameServerClient>(std::make_shared<SampleServer>(), LocalJsonStorage(Folders::TemporaryCache()),
                                         CancelToken());
    client->StartSession().Forget();
    HeaderBar::SetInstance(&InstancingStage::InstantiateUi(CommonTemplates::Ui().HeaderBar.Get()));
    HeaderBar::Instance()->BindGameServerClient(*client);
    return client.get();
}
