#include "cooker/city/near/Bodies.h"

namespace cook {

Girth GirthAt(std::span<const Girth> body, float height) {
    if (height <= body.front().height) return body.front();
    for (std::size_t i = 1; i < body.size(); ++i)
        if (height <= body[i].height) {
            const Girth &low = body[i - 1], &high = body[i];
            const float share = (height - low.height) / (high.height - low.height);
            return {height, glm::mix(low.wide, high.wide, share), glm::mix(low.deep, high.deep, share),
                    glm::mix(low.ahead, high.ahead, share)};
        }
    return body.back();
}

}  // namespace cook
