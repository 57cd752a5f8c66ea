#include "engine/core/Waits.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Scene.h"
#include "start/tests/GameFixture.h"

namespace {

class Runs : public GameFixture {
protected:
    // Half an hour away from the game begins it anew.
    void StayAwayForLong() {
        App::SetFocused(false);
        QvrTime::SyncUtcNowWithTimeServer(QvrTime::UtcNow() + std::chrono::minutes(31));
        App::SetFocused(true);
    }
    struct Things {
        std::size_t objects, assets, waits;
        int textures;
        friend bool operator==(const Things&, const Things&) = default;
        friend void PrintTo(const Things& things, std::ostream* out) {
            *out << things.objects << " components, " << things.assets << " assets, " << things.waits << " waits, "
                 << things.textures << " textures";
        }
    };
    static Things All() {
        const auto objects = Scenes::FindAll<Component>(true).size();
        return {objects, Assets::HeldKeys().size(), FramePoint::Update.WaitCount(), Graphics::InUse().textures};
    }
};
TEST_F(Runs, ANewOneLeavesNothingOfTheLastOne) {
    Play();
    player.WaitFor("street", &IsOnStreet);
    const auto settled = [&] {
        player.WaitFor("street", &IsOnStreet);
        player.Live(300);
        return All();
    };
    settled();
    StayAwayForLong();
    const auto first = settled();
    for (int run = 0; run < 20; ++run) {
        StayAwayForLong();
        EXPECT_EQ(settled(), first) << "after run " << run;
    }
}

}  // namespace
