/*
 * Checks how definitions are found, loaded and unloaded, and how definition documents are read.
 * Lookups are static and work on one current database, so loading again needs an unload first, and
 * a lookup without a database throws. The later tests cover the templates that turn one entry into
 * several definitions, and the error messages, which have to lead an author to the mistake.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/frame/App.h"
#include "engine/tests/PumpUntil.h"
#include "gamedata/currency/Currency.h"
#include "gamedata/progression/TrackableDefinition.h"
#include "gamedata/tests/TestDatabase.h"

namespace {
using testing::ElementsAre;
using testing::HasSubstr;

TEST(GameDatabase, FindsDefinitionsByIdAndType) {
    const TestDatabase database(R"({
        "TrackableDefinition": { "b": {}, "a": { "TrackedByClient": true } },
        "CurrencyDefinition": { "cash": {} },
        "CurrencyTypes": { "currencies": { "Cash": "cash" } }
    })");
    EXPECT_TRUE(GameDatabase::Lookup<TrackableDefinition>("a")->TrackedByClient);
    // Ids are case-sensitive: A finds nothing and gives null, whereas a known id asked for as the
    // wrong type throws.
    EXPECT_EQ(GameDatabase::Lookup("A"), nullptr);
    EXPECT_THROW(GameDatabase::Lookup<CurrencyDefinition>("a"), std::bad_cast);
    EXPECT_EQ(GameDatabase::First<TrackableDefinition>().GetId(), "a");
    // Both calls must return the very same list, not equal copies.
    EXPECT_EQ(&GameDatabase::GetAllElementsNonAlloc<TrackableDefinition>(),
              &GameDatabase::GetAllElementsNonAlloc<TrackableDefinition>());
    // Asked twice, so that anything the first failure leaves behind would show in the second
    // answer.
    for (int i = 0; i < 2; ++i) EXPECT_THROW(GameDatabase::First<TrackableTypes>(), std::runtime_error);

    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    const Ref<CurrencyDefinition> none;
    // All keeps a slot for each currency, also where the definition sets none, so whoever walks it
    // must expect null entries.
    EXPECT_THAT(currencies.All(), ElementsAre(none, none, currencies.Cash, none));

    // While the game plays, removing a definition or changing its id is refused. The Reset below
    // ends that state for the tests that follow.
    App::SetPlaying(true);
    EXPECT_THROW(GameDatabase::RemoveItemFromDatabase(*GameDatabase::Lookup("a")), std::logic_error);
    EXPECT_THROW(GameDatabase::Lookup("a")->SetCustomId("c"), std::logic_error);
    App::Reset();
}

TEST(GameDatabase, IsLoadedAnewInEveryRun) {
    // Pumps until the task has ended, whatever the outcome. The failure is marked as observed
    // because several callers expect one and read it from the returned task.
    const auto load = [](CancelToken token = {}) {
        const auto task = GameDatabase::LoadDatabaseFromContentPacks(token);
        PumpUntil([&] { return task.IsDone(); });
        task.MarkObserved();
        return task;
    };
    const LogLines log;
    // A load that failed leaves nothing behind that looks like a database.
    EXPECT_THAT(MessageOf(load().Failure()), HasSubstr("Failed to load Game Database"));
    EXPECT_FALSE(GameDatabase::IsDatabaseLoadedFromContentPacks());
    CancelSource cancelled;
    cancelled.request_stop();
    EXPECT_TRUE(load(cancelled.get_token()).WasCancelled());

    // The database is built anew each time, since unloading destroys it with its elements, as the
    // emptied Ref below shows.
    const auto add = [] {
        std::vector<GameDatabaseElement*> elements{Object::New<TrackableDefinition>()};
        Assets::Add(GameDatabase::ContentKey, Object::New<GameDatabase>(std::move(elements)));
    };
    add();
    EXPECT_FALSE(load().HasFailed());
    const Ref<GameDatabaseElement> element = GameDatabase::GetAllElements().front();
    EXPECT_THAT(MessageOf(load().Failure()), HasSubstr("Game database is already loaded"));
    Assets::Remove(GameDatabase::ContentKey);
    GameDatabase::UnloadDatabaseFromContentPacks();
    EXPECT_FALSE(element);
    EXPECT_FALSE(GameDatabase::IsDatabaseLoaded());
    EXPECT_THROW(GameDatabase::Lookup("a"), std::logic_error);
    EXPECT_THROW(GameDatabase::UnloadDatabaseFromContentPacks(), std::logic_error);
    add();
    EXPECT_FALSE(load().HasFailed());
    Assets::Remove(GameDatabase::ContentKey);
    GameDatabase::UnloadDatabaseFromContentPacks();
    App::Reset();
}

TEST(Definitions, WriteWhatIsAlikeOnce) {
    const auto document =
        DefinitionDocument::Read("test", R"({
        "for each tier": { "low": { "price": 1, "pays": { "cash": 5 } }, "high": { "price": 3, "pays": { "cash": 9 } } },
        "Upgrade": {
            "{tier}_turbo": { "Cost": "500 * {price}", "Icon": "icons/{tier}", "Pays": "{pays}", "When": "{release - 2}" },
            "single": { "Cost": 7 }
        }
    })",
                                 std::chrono::sys_days(std::chrono::year(2026) / 3 / 2) + std::chrono::hours(9));
    // Each entry of the tier table yields one definition: high_turbo costs 500 * 3 = 1500. A value
    // that is nothing but {pays} becomes the whole object, not text. The release is at nine in the
    // morning, yet two days before it comes out as midnight. An entry without placeholders stays
    // as written.
    EXPECT_EQ(document.Json, ParseJson(R"({ "Upgrade": {
        "low_turbo": { "Cost": 500.0, "Icon": "icons/low", "Pays": { "cash": 5 }, "When": "2026-02-28T00:00:00Z" },
        "high_turbo": { "Cost": 1500.0, "Icon": "icons/high", "Pays": { "cash": 9 }, "When": "2026-02-28T00:00:00Z" },
        "single": { "Cost": 7 }
    } })"));
}

TEST(Definitions, MistakesNameTheirPlace) {
    const struct {
        const char* text;
        const char* message;
    } cases[] = {
        {R"({ "Camera": { "a": {} } })", "test: there are no definitions of the type \"Camera\""},
        {R"({ "Trackables": {} })", "test: there are no definitions of the type \"Trackables\""},
        {R"({ "TrackableDefinition": { "a": { "Tracked": true } } })",
         "test: TrackableDefinition \"a\": a TrackableDefinition has no field \"Tracked\""},
        {R"({ "CurrencyTypes": { "all": { "Cash": "cash" } } })", "test: CurrencyTypes \"all\": Cash: "},
        {R"({ "TrackableDefinition": { "a": {} }, "CurrencyTypes": { "all": { "Cash": "a" } } })",
         "test: CurrencyTypes \"all\": Cash: \"a\" is of another type"},
        {R"({ "TrackableDefinition": { "a": {} }, "CurrencyDefinition": { "a": {} } })",
         "test: CurrencyDefinition \"a\": another definition has the id"},
        {R"({ "TrackableDefinition": { "a": "{b}" } })", "TrackableDefinition \"a\": there is no value \"b\""},
        {R"({ "CurrencyDefinition": { "a": { "NameSingular": "T.x" } } })",
         "test: CurrencyDefinition \"a\": NameSingular: there is no text \"T.x\""},
    };
    const LogLines log;
    for (const auto& [text, message] : cases) {
        try {
            // The constructor has to throw; reaching the next line means that the mistake went
            // unnoticed.
            const TestDatabase database(text);
            ADD_FAILURE() << text;
        } catch (const AssetError& error) {
            EXPECT_THAT(error.what(), HasSubstr(message));
        }
        // An object whose constructor throws is never destroyed, so a text group it had already
        // added has to be removed by hand before the next case.
        Assets::Remove("texts/T");
    }
    // Empty or misshapen input must surface as an AssetError, not as some other exception.
    for (const char* packed : {"", "1", R"({"a": 1})", R"({"a": {"CurrencyDefinition": 1}})"})
        EXPECT_THROW(GameDatabaseReader::Unpack(packed), AssetError) << packed;
    EXPECT_THROW(TextGroup::Read("texts/T", "{"), AssetError);
}

}  // namespace
