#include "cooker/city/CityTextures.h"

#include <thread>

namespace cook {

std::vector<Canvas> PaintCityLayers(WallStyle style) {
    std::vector<Canvas> layers(std::size_t(CityLayer::Count), Canvas(1, 1));
    std::vector<std::jthread> painters;
    for (std::size_t i = 0; i < layers.size(); ++i)
        painters.emplace_back([&, i] {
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
    painters.clear();
    return layers;
}

}  // namespace cook
