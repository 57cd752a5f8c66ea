#include "engine/render/RenderFeature.h"

std::vector<std::shared_ptr<RenderFeature>>& RenderFeature::All() {
    static auto& features = *new std::vector<std::shared_ptr<RenderFeature>>;
    return features;
}
void RenderFeature::Add(std::shared_ptr<RenderFeature> feature) { All().push_back(std::move(feature)); }
void RenderFeature::Remove(const RenderFeature* feature) {
    std::erase_if(All(), [&](const auto& known) { return known.get() == feature; });
}
