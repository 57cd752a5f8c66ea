/*
 * Finds, by the name of a trade, the way its shop shows goods and the two wares it shows. Both
 * functions read one table: RefuseUnknownTrade checks a name against it and throws, PaintTrade
 * looks the name up and calls the painter in its row. PaintTrade takes the name as known, so the
 * check has to come before it.
 */
#include "cooker/city/paint/shops/Trades.h"

#include <fmt/ranges.h>

#include <ranges>
#include <span>
#include <stdexcept>

#include "cooker/city/paint/shops/ShopRoom.h"

namespace cook {
namespace {

// One row of the table. Goods holds references, so a row refers to the wares themselves and copies
// nothing; they have to live as long as the table, as the constants in wares do.
struct Trade {
    std::string_view name;
    void (*show)(const ShopRoom& room, const Goods& goods);
    Goods goods;
};

// The table is static, so the span and what is found through it stay valid after the return.
std::span<const Trade> AllTrades() {
    using namespace wares;
    // The array takes its length from its rows, so a new trade needs a row and nothing else here.
    // The search goes from the top and compares whole names, with their case: "Tea" does not find
    // "TeaRoom", and of two equal names the first would win. The order of the two goods matters:
    // behind the door the first fills the lower shelf and the second the upper one.
    static const Trade trades[] = {
        {"Antiques", ShowInWindows, {Urn, Clock}},
        {"Arcade", ShowArcade, {Cabinet, Cabinet}},
        {"Bar", ShowBar, {Bottle, Flask}},
        {"Barrels", ShowInWindows, {Barrel, BarrelEnd}},
        {"Baths", ShowBaths, {Soap, Soap}},
        {"Bells", ShowHanging, {Bell, Bell}},
        {"Books", ShowInWindows, {Book, Spines}},
        {"Bread", ShowInWindows, {Baguettes, Pretzel}},
        {"Cakes", ShowInWindows, {Cake, Cake}},
        {"Candles", ShowInWindows, {Candle, Lantern}},
        {"Cars", ShowCar, {Car, Car}},
        {"Cheese", ShowInWindows, {Cheese, Cheese}},
        {"Chocolate", ShowInWindows, {Truffles, Cake}},
        {"Clocks", ShowOnWalls, {Clock, Clock}},
        {"Cocoa", ShowInWindows, {Cocoa, Tin}},
        {"Coffee", ShowKitchen, {Cup, Cake}},
        {"Crabs", ShowKitchen, {Crab, Bottle}},
        {"Dominoes", ShowInWindows, {Domino, Domino}},
        {"Dresses", ShowOnFigures, {Dress, Hat}},
        {"Flowers", ShowInWindows, {Flowers, Flowers}},
        {"Gloves", ShowInWindows, {Glove, Hat}},
        {"Groceries", ShowInWindows, {Fruit, Groceries}},
        {"Hats", ShowInWindows, {Hat, Glove}},
        {"Honey", ShowInWindows, {Honey, Honey}},
        {"Hotel", ShowHotel, {Bell, Bell}},
        {"IceCream", ShowInWindows, {Cone, Cake}},
        {"Ink", ShowInWindows, {Ink, Book}},
        {"Kettles", ShowInWindows, {Kettle, Cup}},
        {"Knots", ShowOnWalls, {Knot, Knot}},
        {"Lanterns", ShowHanging, {Lantern, Lantern}},
        {"Maps", ShowOnWalls, {Chart, Globe}},
        {"Masks", ShowOnWalls, {Mask, Mask}},
        {"Nets", ShowHanging, {Net, Rope}},
        {"Noodles", ShowKitchen, {Noodles, Tin}},
        {"Oilskins", ShowOnFigures, {Oilskin, Lantern}},
        {"Opera", ShowOpera, {Mask, Mask}},
        {"Organs", ShowInWindows, {Organ, Violin}},
        {"Oysters", ShowInWindows, {Oyster, Bottle}},
        {"Pawnbroker", ShowInWindows, {Ring, Clock}},
        {"Pickles", ShowInWindows, {Pickles, Pickles}},
        {"Pies", ShowKitchen, {Pie, Tin}},
        {"Radios", ShowInWindows, {Radio, Record}},
        {"Records", ShowOnWalls, {Record, Sleeve}},
        {"Ropes", ShowInWindows, {Rope, Lantern}},
        {"Rum", ShowInWindows, {Flask, Barrel}},
        {"Sails", ShowInWindows, {Sail, Rope}},
        {"Salt", ShowInWindows, {Sack, Salt}},
        {"SmokedFish", ShowHanging, {Fish, Barrel}},
        {"Soap", ShowInWindows, {Soap, Soap}},
        {"Soup", ShowKitchen, {Pot, Cup}},
        {"Stamps", ShowOnWalls, {Stamp, Stamp}},
        {"Statues", ShowInWindows, {Bust, Urn}},
        {"Suits", ShowOnFigures, {Suit, Hat}},
        {"Tea", ShowInWindows, {Teapot, Tin}},
        {"TeaRoom", ShowKitchen, {Teapot, Cake}},
        {"Tyres", ShowInWindows, {Tyre, TyrePile}},
        {"Violins", ShowOnWalls, {Violin, Violin}},
        {"Wine", ShowInWindows, {Bottle, BarrelEnd}},
    };
    return trades;
}

}  // namespace

void PaintTrade(std::string_view trade, const ShopRoom& room) {
    // An unknown name would yield the end of the table, which must not be dereferenced. A span is
    // a borrowed range, so the iterator remains usable although the span itself is a temporary.
    const auto& found = *std::ranges::find(AllTrades(), trade, &Trade::name);
    found.show(room, found.goods);
}

void RefuseUnknownTrade(std::string_view shop, std::string_view trade) {
    // A lazy view over the names, used for the search and again for the message, which lists them
    // in the order of the table.
    const auto names = AllTrades() | std::views::transform(&Trade::name);
    // A known name returns without any effect.
    if (std::ranges::find(names, trade) == names.end())
        throw std::runtime_error(fmt::format("the shop {} needs a trade, and \"{}\" is none: there are {}", shop, trade,
                                             fmt::join(names, ", ")));
}

}  // namespace cook
