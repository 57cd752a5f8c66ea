// Market stalls from near: fruit in boxes, prices, and cloth with a scalloped edge.
#pragma once
#include "cooker/city/CityModel.h"

namespace cook {

constexpr std::uint32_t CreamCloth = 0xF0E6DA;  // between the stripes of the other colour

// Paints: the cloth, and three kinds of goods.
void AddCloseStall(CityModel& model);

}  // namespace cook
