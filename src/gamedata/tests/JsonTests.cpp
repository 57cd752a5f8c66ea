/*
 * Reads JSON samples and literals into the types declared below and compares the fields, then the
 * text written back from them. The fixture makes a database of three elements current before each
 * test, so that ids in a document can be turned into references, and gathers the log's messages in
 * a list. Further tests cover refused input and what is logged of it, the naming of members, and
 * the process-wide switch for ids. The last ones pack and unpack gzip, first directly and then as
 * background tasks, which need frames pumped before their result is asked for.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <iterator>

#include "engine/core/Log.h"
#include "engine/data/Gzip.h"
#include "engine/frame/App.h"
#include "engine/tests/PumpUntil.h"
#include "foundation/Percent.h"
#include "foundation/SemVer.h"
#include "foundation/Uuid.h"
#include "foundation/VersionCompareResult.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/json/JsonConfigurator.h"
#include "gamedata/json/JsonSerialisation.h"
#include "gamedata/json/QuillmoorTypesJsonContractResolver.h"
#include "gamedata/json/StringCompressionUtility.h"
#include "gamedata/tests/Element.h"

// The types of the sample documents. Their names decide how they travel, as those of the game do.
namespace samples {
class PartDefinition : public GameDatabaseElement {
public:
    FIELDS_OF_DERIVED(PartDefinition, GameDatabaseElement)
};
class CurrencyDefinition : public GameDatabaseElement {
public:
    FIELDS_OF_DERIVED(CurrencyDefinition, GameDatabaseElement)
};

// Metallic is 4 and not 1, so an enumerator's value and its place in the list differ, and code
// that took one for the other could not go unnoticed.
enum class Finish { Solid, Metallic = 4 };
ENUM_NAMES(Finish, Solid, Metallic)
enum class ContractColor { Orange, Blue, Pink };
ENUM_NAMES(ContractColor, Orange, Blue, Pink)
TRAVELS_BY_NAME(ContractColor)

struct RewardBase {
    static constexpr TypeFamily Family{"type", "Reward"};
    // Makes the rewards polymorphic, which the dynamic_cast in the tests needs.
    virtual ~RewardBase() = default;
    FIELDS(RewardBase)
};
struct CarXpReward : RewardBase {
    int Amount = 0;
    FIELDS_OF_DERIVED(CarXpReward, RewardBase, Amount)
};
struct CarItemReward : RewardBase {
    Ref<PartDefinition> ItemDefinition;
    FIELDS_OF_DERIVED(CarItemReward, RewardBase, ItemDefinition)
};
// Registered like the rewards but not derived from RewardBase, so that a reward which names it as
// its type can be refused. It also serves as the smallest document for the formatting, gzip and
// background tests.
struct Stranger {
    int Amount = 0;
    FIELDS(Stranger, Amount)
};
REGISTER_TYPE(CarXpReward);
REGISTER_TYPE(CarItemReward);
REGISTER_TYPE(Stranger);

class Purse {
public:
    std::map<std::string, int> Amounts;
    int Total() const {
        int total = 0;
        for (const auto& [name, amount] : Amounts) total += amount;
        return total;
    }
    std::vector<int> Parts() const { return _parts; }
    // Runs on a const object, hence the mutable list. With Amounts holding only Cash = 4, Total()
    // is 4 and the list becomes {4, 1} for the text.
    void BeforeWrite() const { _parts = {Total(), 1}; }
    // Drops the list that came with the document, so Parts() is empty after reading, whatever the
    // text held.
    void AfterRead() { _parts.clear(); }
    // Total is a method, so a value for it in the text has no field to go to; it is worked out
    // anew from Amounts.
    FIELDS(Purse, Amounts, _parts, Total)

private:
    mutable std::vector<int> _parts;
};

// Holds at least one member for each kind of value the samples use. The first test compares the
// written text as a whole, so a change to the fields or their order needs the same change in
// everything.json.
struct Everything {
    std::string Name;
    int ID = 0;
    std::int64_t URLValue = 0;
    std::uint8_t CarID = 0;
    float Whole = 0, Tenth = 0, Tiny = 0;
    double Precise = 0;
    bool IsOn = false;
    Finish PaintFinish = Finish::Solid;
    ContractColor Colour = ContractColor::Orange;
    ::VersionFreshness Freshness = VersionFreshness::Invalid;
    ::Uuid Uuid, NoUuid;
    SemVer Version;
    Percent Progress;
    ::Colour Tint;
    Vec3 Position{0};
    Quat Rotation{1, 0, 0, 0};
    std::vector<std::uint8_t> Bytes;
    DateTime Started = NoDate;
    std::optional<int> Limit, NoLimit;
    // In the text a reference carries its id under a longer name: PartDefinition is read from
    // "partDefinitionId", and the list EarnedDefinitions from "earnedDefinitionIds".
    Ref<PartDefinition> PartDefinition, NoDefinition, Definition, Installed;
    // The type needs its namespace here, because the member PartDefinition declared just above
    // hides the type of the same name.
    std::vector<Ref<samples::PartDefinition>> EarnedDefinitions, PartDefs;
    std::vector<std::shared_ptr<RewardBase>> Rewards;
    Purse Purse;
    FIELDS(Everything, Name, ID, URLValue, CarID, Whole, Tenth, Tiny, Precise, IsOn, PaintFinish, Colour, Freshness,
           Uuid, NoUuid, Version, Progress, Tint, Position, Rotation, Bytes, Started, Limit, NoLimit, PartDefinition,
           NoDefinition, Definition, Installed, EarnedDefinitions, PartDefs, Rewards, Purse)
};

// Every member starts with a value other than the usual empty one, so a test can tell whether
// reading kept it, added to it or replaced it.
struct WithDefaults {
    int Speed = 7;
    std::vector<int> Steps{1, 2};
    ::Colour Tint{0, 0, 0, 0};
    std::unique_ptr<Stranger> Inner = std::make_unique<Stranger>(Stranger{5});
    std::string Text = "kept";
    FIELDS(WithDefaults, Speed, Steps, Tint, Inner, Text)
};
}  // namespace samples

namespace {
using namespace samples;

// The path is relative, so the tests must run from the folder that holds src. A missing file marks
// the test as failed but still returns an empty text. Binary mode keeps the bytes of the gzip
// sample unchanged.
std::string ReadSample(const std::string& name) {
    std::ifstream file("src/gamedata/tests/samples/" + name, std::ios::binary);
    EXPECT_TRUE(file) << name;
    return {std::istreambuf_iterator<char>(file), {}};
}

class JsonTests : public testing::Test {
protected:
    JsonTests() {
        GameDatabase::SetCurrent(_database.get());
        Log::SetConsole(false);
        _sink = Log::AddSink([this](const LogEntry& entry) { lines.emplace_back(entry.message); });
    }
    ~JsonTests() override {
        // The sink holds a pointer to this fixture, so it must be gone before the fixture is.
        Log::RemoveSink(_sink);
        Log::SetConsole(true);
    }
    PartDefinition* spoiler = Element<PartDefinition>("Spoiler-1");
    PartDefinition* splitter = Element<PartDefinition>("Splitter");
    CurrencyDefinition* cash = Element<CurrencyDefinition>("Cash");
    std::vector<std::string> lines;

private:
    // Must stay below the three elements: members are initialised in the order of their
    // declaration, and this list reads their pointers.
    Owned<GameDatabase> _database = MakeOwned<GameDatabase>(std::vector<GameDatabaseElement*>{spoiler, splitter, cash});
    int _sink;
};

TEST_F(JsonTests, SampleReadsAndIsWrittenAgainAlike) {
    auto text = ReadSample("everything.json");
    // The writer ends without a line break while the file may have some. A text of "{}\n" has its
    // last other character at 1, so everything from 2 on is cut.
    text.erase(text.find_last_not_of('\n') + 1);
    const auto read = JsonSerialisation::Deserialize<Everything>(text);
    EXPECT_EQ(read.Name, "Ünique \"q\"\n");
    EXPECT_EQ(read.Tenth, 0.1f);
    EXPECT_EQ(read.PaintFinish, Finish::Metallic);
    EXPECT_EQ(read.Colour, ContractColor::Pink);
    EXPECT_EQ(read.Started, std::chrono::sys_days(std::chrono::year(2026) / 3 / 1) + std::chrono::hours(18) +
                                std::chrono::milliseconds(250));
    EXPECT_TRUE(read.PartDefinition == spoiler);
    // An entry without a definition keeps its place in the list; at(1) would throw if it had been
    // dropped.
    EXPECT_FALSE(read.EarnedDefinitions.at(1));
    // Stops the test here if the count is wrong, since the next lines index into the list.
    ASSERT_EQ(read.Rewards.size(), 2u);
    EXPECT_EQ(dynamic_cast<CarXpReward&>(*read.Rewards[0]).Amount, 250);
    EXPECT_TRUE(dynamic_cast<CarItemReward&>(*read.Rewards[1]).ItemDefinition == splitter);
    EXPECT_EQ(JsonSerialisation::Serialise(read), text);
    // The copy must write the same text too, so the derived rewards and the references have to
    // survive cloning.
    EXPECT_EQ(JsonSerialisation::Serialise(JsonSerialisation::Clone(read)), text);
}

TEST_F(JsonTests, ReadsWhatOthersMayWrite) {
    const auto read = JsonSerialisation::Deserialize<Everything>(ReadSample("lenient.json"));
    EXPECT_EQ(read.Name, "any case");
    EXPECT_EQ(read.Colour, ContractColor::Blue);
    EXPECT_EQ(read.Freshness, VersionFreshness::OutdatedMajor);
    EXPECT_EQ(read.Version, SemVer("1.2.0"));
    // A percentage above 100 is kept as it is and not cut down to 100.
    EXPECT_EQ(read.Progress.Value0To100(), 150);
    EXPECT_EQ(read.Tint, (::Colour{0.5f, 1, 1, 1}));
    EXPECT_EQ(read.Position, Vec3(0, 2, 0));
    EXPECT_EQ(read.Started, std::chrono::sys_days(std::chrono::year(2026) / 3 / 1) + std::chrono::hours(16));
    EXPECT_FALSE(read.PartDefinition);
    EXPECT_FALSE(read.Definition);
    EXPECT_EQ(dynamic_cast<CarXpReward&>(*read.Rewards.at(0)).Amount, 3);
    EXPECT_EQ(read.Purse.Amounts.at("Cash"), 4);
    EXPECT_TRUE(read.Purse.Parts().empty());
}

TEST_F(JsonTests, KeepsWhatConstructorsGave) {
    // Null leaves a member as the constructor set it, and members the type does not know, here
    // "$type" and "other", are passed over without an error.
    const auto read = JsonSerialisation::Deserialize<WithDefaults>(
        R"({"speed":null,"steps":[3],"tint":{"r":0.5},"inner":{},"text":null,"$type":"X","other":{}})");
    EXPECT_EQ(read.Speed, 7);
    // A list is added to and not replaced: {1, 2} from the constructor and [3] from the text give
    // {1, 2, 3}.
    EXPECT_EQ(read.Steps, (std::vector{1, 2, 3}));
    // A colour does not keep its earlier value: Tint started with four zeros, yet the channels
    // missing from the text come out as 1.
    EXPECT_EQ(read.Tint, (::Colour{0.5f, 1, 1, 1}));
    // The empty object is read into the Stranger that is already there. A new one would have an
    // Amount of 0.
    EXPECT_EQ(read.Inner->Amount, 5);
    EXPECT_EQ(read.Text, "kept");
}

TEST_F(JsonTests, RefusesWhatDoesNotFit) {
    struct Case {
        const char* json;
        const char* message;
        bool isLogged;
    };
    for (const auto& [json, message, isLogged] : {
             Case{"{", "Not JSON", true},
             Case{R"({"name":"x"} y)", "More text behind the JSON", true},
             Case{R"({"id":"seven"})", "id: expected a whole number", true},
             Case{R"({"earnedDefinitionIds":{}})", "earnedDefinitionIds: expected a list", false},
             Case{R"({"partDefinitionId":"Cash"})", "partDefinitionId: the definition \"Cash\" is of another", false},
             Case{R"({"colour":"Green"})", "colour: there is no ContractColor \"Green\"", false},
             Case{R"({"rewards":[{"amount":1}]})", "rewards[0]: the member \"type\"", false},
             Case{R"({"rewards":[{"type":"Stranger"}]})", "rewards[0]: there is no RewardBase of the type", false},
             Case{R"({"bytes":"%"})", "bytes: Not base64", false},
             Case{R"({"started":"2026-02-30T00:00Z"})", "is no date and time", false},
         }) {
        // Each case must see only its own lines, or the entry for one corrupt document would count
        // for the next.
        lines.clear();
        try {
            JsonSerialisation::Deserialize<Everything>(json);
            ADD_FAILURE() << json;
        } catch (const std::exception& error) {
            EXPECT_THAT(error.what(), testing::HasSubstr(message));
        }
        // The log tells of a corrupt document, but not what it holds.
        EXPECT_EQ(!lines.empty() && lines[0].starts_with("Corrupt JSON content: "), isLogged) << json;
        // The word stands in the third document, {"id":"seven"}, which is one of those that are
        // logged.
        for (const auto& line : lines) EXPECT_THAT(line, testing::Not(testing::HasSubstr("seven")));
    }
}

TEST_F(JsonTests, CamelCase) {
    // Capitals at the start are lowered up to the one that begins the next word: in URLValue the V
    // is followed by a small letter and stays. In CarID only the C is at the start. A space ends
    // the run, so both letters of "AB c" are lowered.
    for (const auto& [name, expected] : std::vector<std::pair<const char*, const char*>>{{"Name", "name"},
                                                                                         {"URLValue", "urlValue"},
                                                                                         {"ID", "id"},
                                                                                         {"CarID", "carID"},
                                                                                         {"_keyframes", "_keyframes"},
                                                                                         {"AB c", "ab c"},
                                                                                         {"", ""}})
        EXPECT_EQ(JsonConfigurator::ToCamelCase(name), expected);
}

TEST_F(JsonTests, PrettyPrintAndDefaults) {
    EXPECT_EQ(JsonSerialisation::Serialise(Stranger{3}, true), "{\n  \"amount\": 3\n}");
    // With the third argument false, members that hold their default value are left out; by
    // default they are written, as the next line shows.
    EXPECT_EQ(JsonSerialisation::Serialise(Stranger{}, false, false), "{}");
    EXPECT_EQ(JsonSerialisation::Serialise(Stranger{}), "{\"amount\":0}");
}

TEST_F(JsonTests, GuidIdsMayBeForbidden) {
    QuillmoorTypesJsonContractResolver::SetDbElementGuidIdsAllowed(false);
    EXPECT_THROW(JsonSerialisation::Serialise(Ref(spoiler)), std::runtime_error);
    // The switch is static, so it has to be set back for the tests that follow. EXPECT_THROW lets
    // the test go on to this line even when it fails.
    QuillmoorTypesJsonContractResolver::SetDbElementGuidIdsAllowed(true);
    EXPECT_EQ(JsonSerialisation::Serialise(Ref(spoiler)), "\"Spoiler-1\"");
}

TEST_F(JsonTests, Gzip) {
    const auto sample = ReadSample("stranger.json.gz");  // with a byte order mark, made by another program
    const JsonSerialisation::Bytes bytes(sample.begin(), sample.end());
    EXPECT_EQ(JsonSerialisation::DeserialiseGzip<Stranger>(bytes).Amount, 1234);

    const auto written = JsonSerialisation::SerialiseGzip(Stranger{1234});
    std::string content;
    Gunzip({reinterpret_cast<const char*>(written.data()), written.size()}, [&](auto part) { content += part; }, 100);
    // The written document begins with the three bytes of the UTF-8 byte order mark. Reading does
    // without it, as the next cases show.
    EXPECT_EQ(content, "\xEF\xBB\xBF{\"amount\":1234}");

    const auto read = [](std::string_view text) {
        return JsonSerialisation::DeserialiseGzip<Stranger>(
            {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
    };
    EXPECT_EQ(read(Gzip(R"({"amount":5})")).Amount, 5);
    EXPECT_EQ(read(StringCompressionUtility::Compress(R"({"amount":6})", TextEncoding::Utf16)).Amount, 6);
    EXPECT_THROW(read("no gzip"), GzipError);
    // A gzip stream ends with eight bytes of checksum and length, so cutting nine also takes the
    // last byte of the compressed data.
    EXPECT_THROW(read(std::string_view(sample).substr(0, sample.size() - 9)), GzipError);
    // So many equal spaces pack into very little, so the limit has to count the unpacked size.
    EXPECT_THROW(read(Gzip(std::string(JsonSerialisation::LargestDocument + 1, ' '))), GzipError);

    // The encoding named for unpacking need not be the one used for packing. The car lies beyond
    // the first 65536 characters and so takes two units in UTF-16.
    EXPECT_EQ(StringCompressionUtility::Decompress(StringCompressionUtility::Compress("Ünique 🚗", TextEncoding::Utf16),
                                                   TextEncoding::Utf8),
              "Ünique 🚗");
}

TEST_F(JsonTests, Background) {
    const auto original = Stranger{77};
    const auto text = JsonSerialisation::BackgroundSerialiseGzipBase64(&original);
    PumpUntil([&] { return text.IsDone(); });
    const auto read = JsonSerialisation::BackgroundDeserialiseGzipBase64<Stranger>(text.Result());
    // Valid base64 for three zero bytes, which do not begin like gzip. The error stays in the task
    // until Result() is called.
    const auto failed = JsonSerialisation::BackgroundDeserialiseGzipBase64<Stranger>("AAAA");
    PumpUntil([&] { return read.IsDone() && failed.IsDone(); });
    EXPECT_EQ(read.Result().Amount, 77);
    EXPECT_THROW(failed.Result(), GzipError);
}
}  // namespace
