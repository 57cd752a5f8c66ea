// How people write what definitions are made of.
//
//   "Cost": { "cur_cash": 600, "cur_token": 4 }                                          an amount of money
//   "Rewards": ["wheel_dish", { "cur_cash": 5000 }, { "xp": 40 },                        items, money, experience,
//               { "car": "nibbet", "colour": 2 }, { "district": "brinehook", "key": "brinehook_Key1" }]   cars, keys
//   "EnabledNonGameplayEffects": ["Backfire", "MoreSmoke"]                               flags
//   "group_common": { "Inherits": [], "Included": ["tyre_road"], "ByContract": { "2": ["dp_harbour"] }, ... }
#include <boost/json.hpp>

#include "engine/assets/Content.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "gamedata/cars/CarDefinition.h"
#include "gamedata/contracts/Reward.h"
#include "gamedata/currency/Currency.h"
#include "gamedata/items/CarItemCompatibility.h"
#include "gamedata/items/DecalCategory.h"
#include "gamedata/items/UpgradeDefinition.h"

namespace json = boost::json;

namespace {

// Registers how a T is written and read as JSON in content. ContentStyle passes untyped pointers,
// so the two lambdas cast back to T, and the pair has to be filed under T's own type table.
template<class T>
bool AddForm(void (*write)(const T&, JsonOutput&), void (*read)(T&, const JsonValue&, ContentInput&)) {
    return ContentStyle::Add(
        TableOf<T>(), {[write](const void* value, JsonOutput& output) { write(*static_cast<const T*>(value), output); },
                       [read](void* value, const JsonValue& json, JsonInput& input) {
                           read(*static_cast<T*>(value), json, static_cast<ContentInput&>(input));
                       }});
}

// Relies on Fail to leave by an exception, since get_object needs an object. The text in what
// completes the message.
const json::object& ObjectIn(const JsonValue& json, const JsonInput& input, const char* what) {
    if (!json.is_object()) input.Fail(std::string("expected ") + what);
    return json.get_object();
}

// ------------------------------------------------------------------------------------------------------------ money

void WriteBundle(const CurrencyBundle& bundle, JsonOutput& output) {
    output.BeginObject();
    for (const auto& part : bundle) {
        output.Name(part.CurrencyDefinition->GetId());
        output.Integer(part.Amount);
    }
    output.EndObject();
}

void ReadBundle(CurrencyBundle& bundle, const JsonValue& json, ContentInput& input) {
    // Starts empty, so amounts that were there before don't mix with those written.
    bundle = {};
    for (const auto& part : ObjectIn(json, input, "amounts like { \"cur_cash\": 600 }")) {
        const JsonInput::Step step(input, part.key());
        Ref<CurrencyDefinition> currency;
        std::int32_t amount = 0;
        // The key is wrapped as a JSON text, so the id goes through the usual reading of
        // references.
        input.Read(currency, JsonValue(part.key()));
        input.Read(amount, part.value());
        bundle.Set({currency, amount});
    }
}
// The constant exists for its initialiser, which registers the form at start-up. The same goes for
// the others below.
const bool KnowsBundles = AddForm(WriteBundle, ReadBundle);

// ---------------------------------------------------------------------------------------------------------- rewards

using Reward = std::shared_ptr<RewardBase>;

// Finds the kind of reward by trying casts in turn and writes the shape that ReadReward
// recognises: a text for an item, an object for the others.
void WriteReward(const Reward& reward, JsonOutput& output) {
    if (const auto* item = dynamic_cast<const CarItemReward*>(reward.get())) {
        output.Write(item->ItemDefinition);
    } else if (const auto* money = dynamic_cast<const CurrencyReward*>(reward.get())) {
        output.Write(money->CurrencyBundle);
    } else if (const auto* experience = dynamic_cast<const CarXpReward*>(reward.get())) {
        output.BeginObject();
        output.Name("xp");
        output.Integer(experience->Amount);
        output.EndObject();
    } else if (const auto* car = dynamic_cast<const CarReward*>(reward.get())) {
        output.BeginObject();
        output.Name("car");
        output.Write(car->CarDefinition);
        output.Name("colour");
        output.Integer(car->StockColorIndex);
        output.EndObject();
    } else if (const auto* key = dynamic_cast<const DistrictKeyReward*>(reward.get())) {
        output.BeginObject();
        output.Name("district");
        output.Write(key->DistrictDefinition);
        output.Name("key");
        output.Text(key->KeyId.Id());
        output.EndObject();
    } else {
        // Reached for an empty pointer, as a cast of null gives null, and for kinds of reward not
        // listed above.
        output.Null();
    }
}

// Tells the kind by shape: a text is an item, and an object is known by its member xp, car or
// district. Any other object is taken for money, so a currency can't have one of those three ids
// here. The reward is replaced only after its parts are read, so a failure leaves the old one in
// place.
void ReadReward(Reward& reward, const JsonValue& json, ContentInput& input) {
    if (json.is_string()) {
        const auto item = std::make_shared<CarItemReward>();
        input.Read(item->ItemDefinition, json);
        reward = item;
        return;
    }
    const auto& object = ObjectIn(json, input, "an item's id or an amount");
    // A member that is missing keeps the value its constructor gave: { "car": "nibbet" } leaves
    // StockColorIndex as it was.
    const auto readMember = [&](std::string_view name, auto& value) {
        const JsonInput::Step step(input, name);
        if (const auto* member = object.if_contains(name)) input.Read(value, *member);
    };
    if (object.contains("xp")) {
        const auto experience = std::make_shared<CarXpReward>();
        readMember("xp", experience->Amount);
        reward = experience;
    } else if (object.contains("car")) {
        const auto car = std::make_shared<CarReward>();
        readMember("car", car->CarDefinition);
        readMember("colour", car->StockColorIndex);
        reward = car;
    } else if (object.contains("district")) {
        const auto key = std::make_shared<DistrictKeyReward>();
        std::string id;
        readMember("district", key->DistrictDefinition);
        readMember("key", id);
        key->KeyId = id;
        reward = key;
    } else {
        const auto money = std::make_shared<CurrencyReward>();
        // The whole object is the bundle, so it is read by the form registered for money above.
        input.Read(money->CurrencyBundle, json);
        reward = money;
    }
}
const bool KnowsRewards = AddForm(WriteReward, ReadReward);

// ------------------------------------------------------------------------------------------------------------ flags

template<class Enum>
void WriteFlags(const Enum& flags, JsonOutput& output) {
    output.BeginArray();
    // Only names of a single bit are written; a name for zero or for a combination is passed over.
    // With A = 1, B = 2 and AB = 3, the value 3 gives ["A", "B"] and 0 gives an empty list.
    for (const auto& [name, value] : EnumNamesOf(Enum{}))
        if (std::popcount(std::uint32_t(value)) == 1 && (std::uint32_t(flags) & std::uint32_t(value)))
            output.Text(name);
    output.EndArray();
}

template<class Enum>
void ReadFlags(Enum& flags, const JsonValue& json, ContentInput& input) {
    // Finds the value by exact name, combined names included. A JSON value that isn't a text
    // matches nothing and fails like an unknown name.
    const auto flagOf = [&](const JsonValue& name) {
        for (const auto& [known, value] : EnumNamesOf(Enum{}))
            if (name.is_string() && known == std::string_view(name.get_string())) return Enum(value);
        input.Fail("there is no such " + std::string(TypeNameOf<Enum>()));
    };
    // A single name may stand without a list. A list starts from zero, so flags set before are
    // dropped and [] means none.
    flags = json.is_array() ? Enum{} : flagOf(json);
    if (json.is_array())
        for (const auto& name : json.get_array()) flags = flags | flagOf(name);
}
const bool KnowsFlags = AddForm(WriteFlags<UpgradeNonGameplayEffect>, ReadFlags<UpgradeNonGameplayEffect>) &&
                        AddForm(WriteFlags<DecalCategory>, ReadFlags<DecalCategory>);

// ---------------------------------------------------------------------------------------- how cars get their items

// Levels are indexes: 0 is a car's first.
struct ItemTable {
    // Has to stay first: WriteGroup fills it by position.
    std::vector<Ref<CarItemCompatibilityGroup>> Inherits;
    std::vector<Ref<CarEarnableDefinition>> Included;
    std::map<int, std::vector<Ref<CarEarnableDefinition>>> ByContract, AsReward;
    std::map<std::string, CurrencyBundle> BlackMarket;
    FIELDS(ItemTable, Inherits, Included, ByContract, AsReward, BlackMarket)
};

CarItemCompatibility Entry(const Ref<CarEarnableDefinition>& item, ItemAcquireMethod method) {
    CarItemCompatibility entry;
    entry.AcquireMethod = method;
    entry.SetItem(item);
    return entry;
}

// Unfolds the table into one entry per item and way of getting it. { "ByContract": { "2":
// ["dp_harbour"] } } becomes an entry with the method Contract and ContractCarLevelIndex 2, the
// car's third level. An item listed under two headings gets two entries.
void ReadGroup(CarItemCompatibilityGroup& group, const JsonValue& json, ContentInput& input) {
    ItemTable table;
    input.Read(table, json);
    std::vector<CarItemCompatibility> entries;
    for (const auto& item : table.Included) entries.push_back(Entry(item, ItemAcquireMethod::IncludedWithCarPurchase));
    for (const auto& [level, items] : table.ByContract)
        for (const auto& item : items)
            entries.emplace_back(Entry(item, ItemAcquireMethod::Contract)).ContractCarLevelIndex = level;
    for (const auto& [level, items] : table.AsReward)
        for (const auto& item : items)
            entries.emplace_back(Entry(item, ItemAcquireMethod::RewardPool)).RewardPoolInclusionCarLevelIndex = level;
    for (const auto& [id, cost] : table.BlackMarket) {
        Ref<CarEarnableDefinition> item;
        // The id was only a map key until now and is turned into a reference here.
        input.Read(item, JsonValue(id));
        entries.emplace_back(Entry(item, ItemAcquireMethod::Blackmarket)).BlackmarketCost = cost;
    }
    group.Define(std::move(entries), std::move(table.Inherits));
}

// Sorts the entries back into the table that ReadGroup unfolds. Their order across methods isn't
// kept, and the maps put levels and ids in ascending order.
void WriteGroup(const CarItemCompatibilityGroup& group, JsonOutput& output) {
    ItemTable table{group.InherittedCompatibilities()};
    for (const auto& entry : group.DefineCompatibilities()) {
        // A new method needs a case here, or its entries go unwritten.
        switch (entry.AcquireMethod) {
            case ItemAcquireMethod::IncludedWithCarPurchase:
                table.Included.push_back(entry.Item());
                break;
            case ItemAcquireMethod::Contract:
                table.ByContract[entry.ContractCarLevelIndex].push_back(entry.Item());
                break;
            case ItemAcquireMethod::RewardPool:
                table.AsReward[entry.RewardPoolInclusionCarLevelIndex].push_back(entry.Item());
                break;
            case ItemAcquireMethod::Blackmarket:
                table.BlackMarket[entry.Item()->GetId()] = entry.BlackmarketCost;
                break;
        }
    }
    output.Write(table);
}
const bool KnowsGroups = AddForm(WriteGroup, ReadGroup);

}  // namespace
