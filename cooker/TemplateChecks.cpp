// The templates that code takes by name exist, and are what it takes them for.
#include <algorithm>

#include "cooker/Checks.h"
#include "cooker/definitions/EachValue.h"
#include "engine/assets/HeldAsset.h"
#include "ui/CommonTemplates.h"

namespace cook {

// Nothing where the template's root has the component, whose name is that of the reference's type.
static std::string ProblemOf(std::string_view referenceType, const std::string& key) {
    if (!Assets::Exists(key)) return "there is no such template";
    const auto start = referenceType.find('<') + 1;
    const auto wanted = referenceType.substr(start, referenceType.rfind('>') - start);
    const HeldAsset<Template> original(key);
    const auto fits = [&](const Component* component) { return component->Type().name == wanted; };
    return std::ranges::any_of(original->Root().Components(), fits) ? "" : fmt::format("its root has no {}", wanted);
}

static const bool IsKnown = AddCheck([](Findings& findings) {
    if (!Assets::Exists("ui/palette")) return;  // content without an interface
    EachValue(TableOf<UiTemplates>(), &CommonTemplates::Ui(), "",
              [&](const TypeTable& type, const void* value, const std::string& path) {
                  if (!type.name.starts_with("TemplateReference<")) return;
                  const auto& key = *static_cast<const std::string*>(value);
                  if (const auto problem = ProblemOf(type.name, key); !problem.empty())
                      findings.Add(key, "as CommonTemplates' " + path + ": " + problem);
              });
});

}  // namespace cook
