#include "cooker/city/paint/CityTextures.h"

#include "cooker/Parallel.h"

namespace cook {

std::vector<Canvas> PaintCityLayers(const TownPlan& town) {
    std::vector<Canvas> layers(std::size_t(CityLayer::Count), Canvas(1, 1));
    EachAtOnce(layers.size(), [&](std::size_t i) {
        const auto layer = CityLayer(i);
        switch (layer) {
            case CityLayer::Homes:
            case CityLayer::Works:
            case CityLayer::Halls:
                layers[i] = PaintFacade(layer, town);
                break;
            case CityLayer::Shops:
                layers[i] = PaintShops(town, 0);
                break;
            case CityLayer::MoreShops:
                layers[i] = PaintShops(town, 1);
                break;
            case CityLayer::WideSigns:
                layers[i] = PaintWideSigns(town);
                break;
            case CityLayer::TallSigns:
                layers[i] = PaintTallSigns(town);
                break;
            case CityLayer::Boards:
                layers[i] = PaintBoards(town);
                break;
            case CityLayer::Details:
                layers[i] = PaintDetails(town.Walls);
                break;
            default:
                layers[i] = PaintMaterial(layer, town.Walls);
                break;
        }
    });
    return layers;
}

}  // namespace cook
