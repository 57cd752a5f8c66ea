#include "flows/AccessProcess.h"
#include "flows/tests/FlowFixture.h"

namespace {

class Access : public FlowFixture {
protected:
    Task<Owned<SessionClients>> SignIn(Device& device) {
        background = &Make<EnvironmentSetupBackgroundScreen>("ui/app/StartupBackground");
        return AccessProcess::Run(background, device.client);
    }
    std::string Player() const { return phone.client->Account().Username(); }
    Ref<EnvironmentSetupBackgroundScreen> background;
};

TEST_F(Access, GuestsComeBackWithoutBeingAsked) {
    const auto signIn = SignIn(phone);
    Press("PLAY AS GUEST");
    EXPECT_FALSE(background->Owner().ActiveSelf());
    Press("OK");
    Type("Al");
    See("At least 3 characters");
    Type("Mio_7 ");
    See("That one is free");
    Press("Register");
    Wait(signIn);
    EXPECT_EQ(Player(), "Mio_7");
    EXPECT_TRUE(background->Owner().ActiveSelf());

    phone.Begin(server->server->Uri());
    Wait(SignIn(phone));
    EXPECT_EQ(Player(), "Mio_7");
}

}  // namespace
