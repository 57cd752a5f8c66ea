#include "cooker/cars/DetailLevels.h"

#include <boost/json.hpp>

#include "cooker/cars/TemplateText.h"

namespace cook {

void AddLevels(TemplateObject& root, const std::vector<std::string>& renderers, const std::string& far) {
    constexpr float FineReach = 45;  // of the far one
    boost::json::array levels;
    const auto add = [&](float reach, const boost::json::array& names) {
        levels.push_back(boost::json::object{{"Reach", reach}, {"Renderers", names}});
    };
    for (const float reach : Reaches) add(reach, boost::json::array(renderers.begin(), renderers.end()));
    if (!far.empty())
        for (const float reach : {FineReach, 0.0f}) add(reach, {far});
    root.With("LodGroup", {{"Levels", levels}});
}

}  // namespace cook
