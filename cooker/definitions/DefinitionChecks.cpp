// What the game's rules rely on in its definitions, beyond what each document's type says.
#include <fmt/ranges.h>

#include <array>
#include <set>

#include "cooker/Checks.h"
#include "cooker/definitions/EachValue.h"
#include "engine/assets/Assets.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/CarDealerDefinition.h"
#include "gamedata/cars/CarDefinition.h"
#include "gamedata/items/DecalDefinition.h"
#include "gamedata/items/PaintFinishDefinition.h"
#include "gamedata/progression/NotificationCategoryDefinition.h"
#include "gamedata/texts/NewsFeed.h"
#include "model/BlackmarketPurchase.h"
#include "model/PhraseMatchList.h"
#include "model/metagame/LiveryData.h"
#include "model/metagame/MailDefinition.h"
#include "model/metagame/MetagameData.h"

namespace cook {
namespace {

// Runs its checks one after another from the constructor and writes to the findings it was given,
// so making the object is the whole inspection. The checks keep going after a problem, and one run
// shows as many as it can.
class Inspection {
public:
    explicit Inspection(Findings& findings) : _findings(findings) {
        CheckValues();
        CheckTextIcons<CurrencyDefinition>();
        CheckTextIcons<TierDefinition>();
        CheckCars();
        CheckCircles();
        CheckDecals();
        CheckFinishes();
        CheckSets();
        CheckLetters();
        CheckLimits();
    }

private:
    void Fail(const GameDatabaseElement& element, const std::string& problem) {
        _findings.Add(GameDatabase::ContentKey, element.DisplayName() + ": " + problem);
    }

    // Walks through every element's values by its type table instead of naming fields, so fields
    // of new definitions are checked once their types are registered.
    void CheckValues() {
        for (auto* element : GameDatabase::GetAllElements()) {
            // Asks for the element's real type, not the base that the list holds. That type must
            // be in the registry, as the result is used at once.
            const auto& type = *TypeRegistry::Find(typeid(*element));
            // Sets are known by a direct base whose name begins with "EnumLike<", so renaming that
            // template would silently end the check for empty entries.
            const bool isSet =
                std::ranges::any_of(type.bases, [](const auto& base) { return base().name.starts_with("EnumLike<"); });
            EachValue(type, type.fromObject(element), "",
                      [&](const TypeTable& part, const void* value, const auto& path) {
                          // Only in sets is an empty reference a mistake in itself. Elsewhere it
                          // may mean that there is none.
                          if (isSet && part.kind == TypeKind::Reference && !part.reference.get(value))
                              Fail(*element, path + " is empty");
                          // The value has no type of its own here, so the cast holds only because
                          // the type was compared just before.
                          if (*part.info == typeid(PhraseMatchList))
                              CheckPhrases(*element, *static_cast<const PhraseMatchList*>(value), path);
                      });
            EachMissingAsset(type, type.fromObject(element), [&](const auto& path, const auto& key) {
                Fail(*element, path + ": there is no asset \"" + key + "\"");
            });
        }
    }

    // Compiling is the test: what it throws becomes a finding with the path of the phrases, and
    // the inspection goes on to the next value.
    void CheckPhrases(const GameDatabaseElement& element, const PhraseMatchList& phrases, const std::string& path) {
        try {
            phrases.Compile();
        } catch (const std::exception& error) {
            Fail(element, path + ": " + error.what());
        }
    }

    // Texts show them as icons.
    template<class T>
    void CheckTextIcons() {
        for (const auto& definition : GameDatabase::GetAllElements<T>())
            if (!Assets::Exists("ui/icons/" + definition->TextIcon))
                Fail(*definition, "there is no icon \"" + definition->TextIcon + "\"");
    }

    // Looks at what each car needs to be offered: a dealer, one default colour, sensible early
    // access dates and items the black market can sell. News items are checked for their dates at
    // the end.
    void CheckCars() {
        std::set<const CarDefinition*> sold;
        for (const auto& dealer : GameDatabase::GetAllElements<CarDealerDefinition>())
            for (const auto& car : dealer->SoldCars) sold.insert(car.Get());
        for (const auto& car : GameDatabase::GetAllElements<CarDefinition>()) {
            if (!sold.contains(car.Get())) Fail(*car, "it is sold nowhere");
            // Exactly one must be the default, so both 0 and 2 are reported, with their number.
            const auto colours = std::ranges::count_if(car->StockColorOptions, &StockColorOption::IsDefault);
            if (colours != 1) Fail(*car, fmt::format("{} of its colours are the default", colours));
            const auto& early = car->EarlyAccess;
            // Dates matter only if there is such a period. Both must then be set, and a start
            // equal to the end fails too.
            if (early.HasEarlyAccessPeriod &&
                !(early.EarlyAccessStartDate.IsSet() && early.EarlyAccessEndDate.IsSet() &&
                  early.EarlyAccessStartDate < early.EarlyAccessEndDate))
                Fail(*car, "its early access has no start before its end");
            // This skips the rest for a car without item groups, so checks that apply to every car
            // belong above it.
            if (!car->ItemCompatibility) continue;
            for (const auto* entry : car->ItemCompatibility->GetAllCompatibilities())
                if (entry->AcquireMethod == ItemAcquireMethod::Blackmarket &&
                    !BlackmarketPurchase::CanBeTried(*entry->Item()))
                    Fail(*car, "the black market cannot sell " + entry->Item()->DisplayName());
        }
        for (const auto& feed : GameDatabase::GetAllElements<NewsFeed>())
            for (const auto& item : feed->NewsItems)
                if (!item.IsDated()) Fail(*feed, "\"" + item.Title + "\" has no date");
    }

    void CheckCircles() {
        for (const auto& tier : GameDatabase::GetAllElements<TierDefinition>()) {
            std::set<const TierDefinition*> passed;
            // Follows the earlier tiers until there is none or one comes up again. From A to B to
            // C and back to B, the second B is not inserted and at stays set, so A is reported
            // although it is not in the circle itself.
            auto at = tier;
            while (at && passed.insert(at.Get()).second) at = at->PreviousTier;
            if (at) Fail(*tier, "the tiers before it run in a circle");
        }
        for (const auto& car : GameDatabase::GetAllElements<CarDefinition>()) {
            std::set<const CarItemCompatibilityGroup*> above;
            // Goes down through the inherited groups, with above holding just those on the way to
            // the current one. It takes itself as its first parameter so that it can call itself.
            const auto isCircle = [&](this const auto& isCircle, const CarItemCompatibilityGroup* group) -> bool {
                if (!group) return false;
                if (!above.insert(group).second) return true;
                const bool found = std::ranges::any_of(group->InherittedCompatibilities(),
                                                       [&](const auto& below) { return isCircle(below.Get()); });
                // Taking the group out again lets two groups inherit the same third one. If it
                // stayed, that harmless case would be reported as a circle.
                above.erase(group);
                return found;
            };
            if (isCircle(car->ItemCompatibility.Get())) Fail(*car, "the groups of its items run in a circle");
        }
    }

    // Turns the packs into one set first, so each decal is looked up once instead of in every
    // pack.
    void CheckDecals() {
        std::set<const GameDatabaseElement*> packed;
        for (const auto& pack : GameDatabase::GetAllElements<DecalPackDefinition>())
            for (const auto& decal : pack->DecalDefinitions) packed.insert(decal.Get());
        for (const auto& decal : GameDatabase::GetAllElements<DecalDefinition>())
            if (!packed.contains(decal.Get())) Fail(*decal, "it is in no pack");
    }

    // Bodies have their price by the finish, wheels have not.
    void CheckFinishes() {
        // Works for either kind of set, and one set of that kind holding the finish is enough.
        const auto isIn = []<class Set>(const std::vector<Ref<Set>>& sets, const Ref<PaintFinishDefinition>& finish) {
            return std::ranges::any_of(sets, [&](const auto& set) { return std::ranges::count(*set, finish) > 0; });
        };
        for (const auto& finish : GameDatabase::GetAllElements<PaintFinishDefinition>())
            if (isIn(GameDatabase::GetAllElements<BodyPaintFinishTypes>(), finish) &&
                isIn(GameDatabase::GetAllElements<WheelPaintFinishTypes>(), finish))
                Fail(*finish, "it is for bodies and for wheels");
    }

    // The game shows and counts what these sets hold.
    void CheckSets() {
        CheckIsIn<CurrencyDefinition, CurrencyTypes>();
        CheckIsIn<MilestoneDefinition, MilestoneTypes>();
        CheckIsIn<NotificationCategoryDefinition, NotificationCategoryTypes>();
        // A finish may be in either of the two sets. Together with CheckFinishes this means that
        // it is for bodies or for wheels, but not both.
        CheckIsIn<PaintFinishDefinition, BodyPaintFinishTypes, WheelPaintFinishTypes>();
    }
    // Takes one definition type and any number of set types, and reports definitions found in none
    // of them.
    template<class T, class... Sets>
    void CheckIsIn() {
        std::set<const GameDatabaseElement*> known;
        const auto add = [&](const auto& sets) {
            for (const auto& set : sets)
                for (const auto& definition : *set) known.insert(definition.Get());
        };
        (add(GameDatabase::GetAllElements<Sets>()), ...);
        for (const auto& definition : GameDatabase::GetAllElements<T>())
            if (!known.contains(definition.Get()))
                Fail(*definition, fmt::format("it is not in {}", fmt::join(std::array{TypeNameOf<Sets>()...}, " or ")));
    }

    // Who reads another language would get them in English.
    void CheckLetters() {
        // Asks each mail for every language and looks at the language of the letter it gets. A
        // different one shows that another letter took its place. Each missing language is a
        // finding of its own.
        for (const auto& mail : GameDatabase::GetAllElements<MailDefinition>())
            for (const auto& [name, language] : EnumNamesOf(Language{}))
                if (mail->In(Language(language)).Language != Language(language))
                    Fail(*mail, fmt::format("it has no letter in {}", name));
    }

    // A rank range from 100 to 100 is as empty as one that runs backwards, so the end must be
    // above the start.
    void CheckLimits() {
        for (const auto& data : GameDatabase::GetAllElements<MetagameData>())
            if (data->PerformanceRankRangeEnd <= data->PerformanceRankRangeStart)
                Fail(*data, "the performance rank range is empty");
        for (const auto& data : GameDatabase::GetAllElements<LiveryData>())
            if (data->MaxLiveryComplexity <= 0) Fail(*data, "MaxLiveryComplexity must be above 0");
    }

    // Belongs to the caller, so an Inspection must not outlive the check that made it.
    Findings& _findings;
};

// The Inspection is made and gone within this one statement, as its constructor has done the work
// by then.
const bool Known = AddCheck([](Findings& findings) {
    if (GameDatabase::IsDatabaseLoaded()) Inspection{findings};
});

}  // namespace
}  // namespace cook
