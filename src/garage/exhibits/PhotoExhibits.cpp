// What players do with photos, for tools/picture: "photo/share" after a drive, "photo/build" in the garage,
// "photo/view" for one that somebody else has shared.
#include "engine/glyphs/Sprite.h"
#include "engine/showcase/Showcase.h"
#include "foundation/QvrTime.h"
#include "gamedata/GameDatabase.h"
#include "garage/photo/PhotoShareScreen.h"
#include "garage/photo/ViewPhotoShareScreen.h"
#include "shell/exhibits/SampleClient.h"

// Defined above the bool below because its initialiser uses the list, and globals in one file are
// initialised from top to bottom.
static const std::vector<std::string> PhotoScreens{"share", "build", "view"};
// The bool is there for its initialiser, which registers the exhibits at program start.
static const bool ArePhotosShown =
    Showcase::Add({"photo/", PhotoScreens}, [](this auto, std::string name, Pose) -> Task<> {
        co_await GameDatabase::LoadDatabaseFromContentPacks({});
        const auto client = SampleClient();
        Texture& photo = Assets::LoadNow<Texture>("pictures/loading/hexabel");
        if (name == "view") {
            // Forty-nine hours is two days and one hour before now, so the photo's age does not
            // depend on the day the picture is taken.
            PhotoShareDto details{.ViewCount = 318, .CreatedAt = QvrTime::UtcNow() - std::chrono::hours(49)};
            details.SharedBy.Username = "Hexabel";
            ViewPhotoShareScreen::Instantiate(details, photo);
            co_return;
        }
        auto share = PhotoShareScreenBuilder::Create(client, &photo);
        if (name == "build") share.WithCarBuild(client->GameData().ActiveCar()->Build());
        share.Show({}).Forget();
    });
