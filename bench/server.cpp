// What a purchase costs the game server: against a request that does nothing, and with a thousand players against ten.
#include <time.h>

#include <filesystem>

#include "bench/Measure.h"
#include "bench/ServerConnection.h"
#include "localserver/LocalServer.h"
#include "localserver/storage/ContentPacks.h"

namespace {

// The processor's seconds that went to the server: everything but this thread.
double ServerTime() {
    // Must be called on the thread that plays the clients. If the process has used 3.0 s and this
    // thread 1.2 s, 1.8 s are left for the server.
    const auto of = [](clockid_t clock) {
        timespec time{};
        clock_gettime(clock, &time);
        return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
    };
    return of(CLOCK_PROCESS_CPUTIME_ID) - of(CLOCK_THREAD_CPUTIME_ID);
}

}  // namespace

int main() {
    const auto data = (std::filesystem::temp_directory_path() / fmt::format("bench-server-{}", getpid())).string();
    Measures measures;
    {
        // The block ends the connections and the server before their data folder is removed below.
        const std::string packs = "build/packs";
        const ContentPacks content(packs);
        const GameDatabase::OfThisThread definitions(content.Definitions());
        const LocalServer server(
            {.dataFolder = data, .packFolder = packs, .mostOfMachine = 2000, .allowsDeveloperCalls = true});
        const Ref purchase = GameDatabase::Lookup<SingleCurrencyRegularPurchase>("store_token_s");

        const auto credits = GameDatabase::First<CurrencyTypes>().Credits->CreateBundle(1'000'000'000);
        std::vector<std::unique_ptr<ServerConnection>> players;
        for (int i = 0; i < 1000; ++i) players.push_back(std::make_unique<ServerConnection>(server.Uri(), i));
        for (const auto& player : players) player->Ask(Operations::DebugGiveCurrency({credits}));
        // Both requests are made once in advance, so the measured time holds only sending,
        // answering and receiving.
        const auto buy = players[0]->RequestFor(Operations::PurchaseCurrency(purchase));
        const auto nothing = players[0]->RequestFor(Operations::GetRealtimeInfo());
        const auto repeat = [&](const std::string& request) {
            return [&] {
                for (int i = 0; i < 200; ++i) players[0]->Send(request), players[0]->Receive();
            };
        };
        measures.Compare("a purchase against an empty request", 4, repeat(buy), repeat(nothing));

        // All of them buy at once, again and again.
        std::vector<std::string> requests;
        // The request at an index belongs to the player at the same index and goes out over that
        // player's connection.
        for (const auto& player : players)
            requests.push_back(player->RequestFor(Operations::PurchaseCurrency(purchase)));
        // Both counts make 1,000 purchases, so their times compare directly: with 10, the first
        // ten players buy 100 times each; with 1000, everybody buys once. The count must divide
        // the number of players: 300 would make four waves and 1,200 purchases.
        const auto timeOfPurchase = [&](std::size_t count) {
            const double start = ServerTime();
            for (std::size_t i = 0; i < requests.size(); i += count) {
                // All requests of a wave go out before the first answer is read, so that the
                // server has them waiting together.
                for (std::size_t player = 0; player < count; ++player) players[player]->Send(requests[player]);
                for (std::size_t player = 0; player < count; ++player) players[player]->Receive();
            }
            return ServerTime() - start;
        };
        double amongTen = 1e9, amongThousand = 1e9;
        // The two sizes alternate, and the least of 15 rounds leaves out those that something else
        // disturbed.
        for (int round = 0; round < 15; ++round) {
            amongTen = std::min(amongTen, timeOfPurchase(10));
            amongThousand = std::min(amongThousand, timeOfPurchase(1000));
        }
        measures.Report("a purchase among 1000 players against one among 10", 1.5, amongThousand / amongTen);
        // Each measurement holds one purchase per player: 0.25 s for 1,000 of them gives 4,000 a
        // second of processor time.
        fmt::print("  the server can answer {:.0f} in a second\n", double(players.size()) / amongThousand);
    }
    std::filesystem::remove_all(data);
    return measures.Result();
}
