// A contract before it is offered: what it is for, how long and how hard it is.
#pragma once
#include "engine/data/Fields.h"
#include "foundation/ValueType.h"

enum class ContractDifficulty { Easy, Medium, Hard };
ENUM_NAMES(ContractDifficulty, Easy, Medium, Hard)
TRAVELS_BY_NAME(ContractDifficulty)

struct ContractFeatures {
    // A bare ContractFeatures is easy, while a blueprint starts from Default, which is medium.
    ContractDifficulty Difficulty = ContractDifficulty::Easy;
    bool NoTimeLimit = false, FreeRaces = false, Sequential = false, SuddenDeath = false, FreeActivation = false;

    // Only declared here, because the type is not complete until its closing brace; the values
    // follow below the struct.
    static const ContractFeatures Default, SeriesStyle;
    // Difficulty is not counted, so a hard contract without flags has no features.
    bool AnyFeatures() const { return NoTimeLimit || FreeRaces || Sequential || SuddenDeath || FreeActivation; }
    friend bool operator==(const ContractFeatures&, const ContractFeatures&) = default;
    // Each flag has a bit of its own below the difficulty, so different features never share a
    // hash. Hard with sudden death gives 2 << 5 plus 8, which is 72. A further flag needs the
    // difficulty moved up.
    std::size_t GetHashCode() const {
        return std::size_t(Difficulty) << 5 | NoTimeLimit | FreeRaces << 1 | Sequential << 2 | SuddenDeath << 3 |
               FreeActivation << 4;
    }
    FIELDS(ContractFeatures, Difficulty, NoTimeLimit, FreeRaces, Sequential, SuddenDeath, FreeActivation)
};
inline constexpr ContractFeatures ContractFeatures::Default{.Difficulty = ContractDifficulty::Medium};
inline constexpr ContractFeatures ContractFeatures::SeriesStyle{.Difficulty = ContractDifficulty::Medium};

struct StaticContractBlueprint {
    std::string SourceId;  // "CurrencyContract_" + currency, "DistrictKey_" + key, "CarItem_" + item
    ContractFeatures Features = ContractFeatures::Default;
    std::int32_t Races = 2;
    std::int32_t Challenges = 2;
    FIELDS(StaticContractBlueprint, SourceId, Features, Races, Challenges)
};
