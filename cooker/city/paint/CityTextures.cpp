#include "cooker/city/paint/CityTextures.h"

#include "cooker/Parallel.h"

namespace cook {

std::vector<Canvas> PaintCityLayers(WallStyle style) {
    std::vector<Canvas> layers(std::size_t(CityLayer::Count), Canvas(1, 1));
    EachAtOnce(layers.size(), [&](std::size_t i) {
        const auto layer = CityLayer(i);
        switch (layer) {
            case CityLayer::Homes:
            case CityLayer::Works:
            case CityLayer::Halls:
                layers[i] = PaintFacade(layer, style);
                break;
            case CityLayer::Shops:
                layers[i] = PaintShops(style, 0);
                break;
            case CityLayer::MoreShops:
                layers[i] = PaintShops(style, 1);
                break;
            case CityLayer::WideSigns:
                layers[i] = PaintWideSigns(style);
                break;
            case CityLayer::TallSigns:
                layers[i] = PaintTallSigns(style);
                break;
            case CityLayer::Boards:
                layers[i] = PaintBoards(style);
                break;
            case CityLayer::Details:
                layers[i] = PaintDetails(style);
                break;
            default:
                layers[i] = PaintMaterial(layer, style);
                break;
        }
    });
    return layers;
}

}  // namespace cook
