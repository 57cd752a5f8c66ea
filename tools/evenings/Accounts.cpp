// Who plays, and with whom: names, e-mail, pictures for friends.
#include "gamedata/GameDatabase.h"
#include "tools/evenings/Deed.h"

namespace {

// Offers account deeds to whoever plays an evening: a new name, a language, an e-mail address,
// pictures to share. Each deed looks at the client's present state and returns the call to make,
// or an empty one when it does not apply, as with a name that costs too much. Linking and
// unlinking test the same credential from opposite sides, so only one of them is on offer at a
// time.
std::string AnyName() { return fmt::format("Mio_{}", Random::Below(1'000'000)); }
std::string AnyAddress() { return AnyName() + "@post.example"; }

const Deed TakeName("takes another name", [](GameServerClient& client) -> Deed::Call {
    if (!client.GameData().Wallet().CanAfford(GameDatabase::First<MetagameData>().ChangeUsernameCost)) return {};
    return [&client, name = AnyName()] { return client.ChangeUsername(name); };
});

const Deed Speak("chooses a language", [](GameServerClient& client) -> Deed::Call {
    return [&client] { return client.UpdateLanguage(Language::English); };
});

const Deed LinkEmail("links an e-mail address", [](GameServerClient& client) -> Deed::Call {
    if (client.Credentials().HasEmail()) return {};
    // Taking the closure by value puts the address and the client reference into the coroutine
    // itself, so they outlast the lambda while it is suspended.
    return [&client, email = AnyAddress()](this auto) -> Task<> {
        co_await client.InitiateConnectEmail(email);
        co_await client.CompleteConnectEmail(email, Deed::CodeFor(email));
    };
});
const Deed UnlinkEmail("unlinks the e-mail address", [](GameServerClient& client) -> Deed::Call {
    if (!client.Credentials().HasEmail()) return {};
    return [&client] { return client.DisconnectEmail(); };
});

Owned<Texture> Photograph() { return MakeOwned<Texture>(TextureShape{.width = 32, .height = 18}); }

const Deed ShareBuild("shows the car to friends", [](GameServerClient& client) -> Deed::Call {
    return [&client](this auto) -> Task<> {
        // Owned by the coroutine, because the call gets only a bare pointer and the picture must
        // live until it has finished.
        const auto picture = Photograph();
        co_await client.GetBuildShareUri(client.GameData().ActiveCar()->Build(), picture.get());
    };
});
const Deed SharePhoto("shows a photo to friends", [](GameServerClient& client) -> Deed::Call {
    return [&client](this auto) -> Task<> {
        const auto picture = Photograph();
        co_await client.GetPhotoShareUri(picture.get());
    };
});

}  // namespace
