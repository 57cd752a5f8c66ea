// What the trades of a district's shops show behind their windows.
#pragma once
#include <string_view>

namespace cook {

struct ShopRoom;

// A known one.
void PaintTrade(std::string_view trade, const ShopRoom& room);
// By an exception that lists all.
void RefuseUnknownTrade(std::string_view shop, std::string_view trade);

}  // namespace cook
