/*
 * Writes down a player's data as sorted text, so that two states can be compared as strings and
 * their differences read by people. The game's own model and the server's JSON take the same path:
 * the answer is loaded into a fresh GameData first and then written like any other. Lines are
 * gathered in a set, which makes the order of cars, contracts or missions irrelevant. What is
 * empty or zero is mostly left out, so that missing and empty read alike.
 */
#include "tools/evenings/Books.h"

#include <fmt/ranges.h>

#include <sstream>

#include "backend/wire/Responses.h"
#include "gamedata/json/JsonSerialisation.h"

// The set sorts the ids and drops repeated ones, so two lists with the same members give the same
// text. An empty list gives an empty text.
static std::string NamesOf(const auto& definitions) {
    std::set<std::string> names;
    for (const auto& definition : definitions) names.insert(definition->GetId());
    return fmt::format("{}", fmt::join(names, " "));
}

static void Write(std::set<std::string>& lines, const Contract& contract) {
    const auto write = [&](const std::string& line) {
        // Each line carries car, source and the first four characters of the contract's id.
        // Without them equal lines of two contracts would fall together in the set, and the loss
        // of one would not show.
        lines.insert(fmt::format("{} contract {} {}: {}", contract.Car->CarDefinition->GetId(), contract.SourceId,
                                 contract.Id.ToString().substr(0, 4), line));
    };
    // As bare numbers: enough to see a change, and both sides are written by the same code.
    write(fmt::format("state {}, reason {}", int(contract.State()), int(contract.FailureReason())));
    for (const auto& race : contract.Races())
        write(fmt::format("{}, {} attempts, {}, entry \"{}\"", race->RaceDefinition->GetId(), race->Attempts(),
                          race->Completed() ? "won" : "open", race->EntryCode()));
    for (const auto& challenge : contract.Challenges())
        write(fmt::format("{}, {} attempts, {}", challenge->ChallengeDefinition->GetId(), challenge->Attempts(),
                          challenge->Completed() ? "done" : "open"));
}

static void Write(std::set<std::string>& lines, const Car& car) {
    // The car's id stands before each line for the same reason as with contracts: two cars may
    // have the same level or parts.
    const auto write = [&](const std::string& line) { lines.insert(car.CarDefinition->GetId() + " " + line); };
    write(fmt::format("level {}, {} XP", car.LevelInfo().LevelIndex(), car.LevelInfo().CumulativeXp()));
    write("items: " + NamesOf(car.EarnedDefinitions()));
    write("packs: " + NamesOf(car.PurchasedItemPacks()));
    write("build: " + JsonSerialisation::Serialise(car.Build()));
    // A district that is shut and has no keys yet gets no line, so a state that was merely created
    // reads like one that does not exist.
    for (const auto& district : car.DistrictAccessStates())
        if (district->Unlocked() || !district->EarnedKeyIds().empty())
            write(fmt::format("in {}: {} keys{}", district->DistrictDefinition->GetId(),
                              district->EarnedKeyIds().size(), district->Unlocked() ? ", open" : ""));
    for (const auto& contract : car.ContractsInfo().Contracts()) Write(lines, *contract);
}

std::string Books::Of(const GameData& data) {
    std::set<std::string> lines;
    // A currency with an amount of 0 equals one that is not in the purse at all.
    for (const auto& part : data.Wallet().CurrencyBundle())
        if (part.Amount) lines.insert(fmt::format("{} {}", part.CurrencyDefinition->GetId(), part.Amount));
    if (data.ActiveCar()) lines.insert("drives " + data.ActiveCar()->CarDefinition->GetId());
    lines.insert("lessons: " + NamesOf(data.Tutorial().CompletedSteps()));
    for (const auto& car : data.Cars()) Write(lines, *car);
    for (const auto& mission : data.DailyMissions().Missions())
        lines.insert(fmt::format("{}: {} of {}{}", mission->MissionDefinition->GetId(), mission->Current(),
                                 mission->Target(), mission->Collected() ? ", paid" : ""));
    // Milestones without level and progress are left out, as empty purses are.
    for (const auto& milestone : data.Milestones())
        if (milestone->LevelIndex() || milestone->CumulativeProgress())
            lines.insert(fmt::format("{}: level {}, {}", milestone->MilestoneDefinition->GetId(),
                                     milestone->LevelIndex(), milestone->CumulativeProgress()));
    return fmt::format("{}\n", fmt::join(lines, "\n"));
}

std::string Books::Of(const std::string& answer) {
    // The model has to be filled before it is written, and lives only as long as this call; the
    // text keeps nothing of it.
    const auto model = MakeOwned<GameData>();
    model->SetData(JsonSerialisation::Deserialize<GetGameDataResponse>(answer).GameData);
    return Of(*model);
}

std::string Books::Difference(const std::string& first, const std::string& second) {
    const auto linesOf = [](const std::string& text) {
        std::set<std::string> lines;
        std::istringstream stream(text);
        for (std::string line; std::getline(stream, line);) lines.insert(line);
        return lines;
    };
    // Compares whole lines, so a changed amount shows twice: from 20 to 15, "- cur_credit 20"
    // comes among the lost lines and "+ cur_credit 15" among the new ones after them. Equal books
    // give an empty text, which callers take for agreement.
    const auto before = linesOf(first), after = linesOf(second);
    std::string difference;
    for (const auto& line : before)
        if (!after.contains(line)) difference += "  - " + line + "\n";
    for (const auto& line : after)
        if (!before.contains(line)) difference += "  + " + line + "\n";
    return difference;
}
