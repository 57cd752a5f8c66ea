/*
 * Reads a car's document and fills in its measurements from a table of sizes, found by the name in
 * Size; a name that is not there throws.
 */
#include "cooker/cars/CarDocument.h"

#include "cooker/Generator.h"

namespace cook {
namespace {

constexpr const char* SizesPath = "definitions/cars/sizes.json";

struct SizeEntry {
    CarSize Metres;
    FIELDS(SizeEntry, Metres)
};
struct SizesDocument {
    std::map<std::string, SizeEntry> CarSizeDefinition;
    FIELDS(SizesDocument, CarSizeDefinition)
};

}  // namespace

CarDocument ReadCar(Job& job) {
    auto car = job.Document<CarDocument>();
    const auto sizes = job.Document<SizesDocument>(SizesPath).CarSizeDefinition;
    const auto own = sizes.find(car.Size);
    if (own == sizes.end()) throw std::runtime_error("Size: \"" + car.Size + "\" does not stand in " + SizesPath);
    // Replaces the inherited part alone; what the car's own fields were read as stays.
    static_cast<CarSize&>(car) = own->second.Metres;
    return car;
}

}  // namespace cook
