// The templates that code takes by name exist, and are what it takes them for.
#include <algorithm>

#include "cooker/Checks.h"
#include "engine/assets/Assets.h"
#include "ui/TemplateReference.h"

namespace cook {

// An empty text means that it fits. Existence is asked first, so that only a key that exists is
// loaded. The class must be on the root itself and have exactly this name: a component further
// down, or one whose type has another name, does not count.
static std::string ProblemOf(const TemplatesByName::Named& named) {
    if (!Assets::Exists(named.Key)) return "there is no such template";
    const HeldAsset<Template> original(named.Key);
    const auto fits = [&](const Component* component) { return component->Type().name == named.Class; };
    return std::ranges::any_of(original->Root().Components(), fits) ? ""
                                                                    : fmt::format("its root has no {}", named.Class);
}

static const bool IsKnown = AddCheck([](Findings& findings) {
    if (!Assets::Exists("ui/palette")) return;  // content without an interface
    // With an empty list the loop below would find nothing and look like success.
    if (TemplatesByName::All().empty()) findings.Add("ui/palette", "no code names any template: this check is blind");
    for (const auto& named : TemplatesByName::All())
        if (const auto problem = ProblemOf(named); !problem.empty())
            findings.Add(named.Key, fmt::format("code takes it for a {}: {}", named.Class, problem));
});

}  // namespace cook
