/*
 * Runs a filling step on a component and compares its lists before and after, so that an entry
 * added a second time is refused. ListsOf turns the lists that EachValue reaches into Subjects, a
 * type name with the objects referred to, and FillWithoutRepeats compares these path by path.
 * Entries up to the old length count as known, those behind it as added.
 */
#include "cooker/AddedEntries.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "cooker/definitions/EachValue.h"
#include "engine/scene/Component.h"

namespace cook {
namespace {

struct Subject {
    std::string_view type;
    std::vector<const Object*> things;  // that the entry refers to
    bool operator==(const Subject&) const = default;
};

// The first named record that the walk meets gives the type, and later ones inside it do not
// replace it. Null references are left out.
Subject SubjectOf(const TypeTable& type, const void* entry) {
    Subject subject;
    EachValue(type, entry, "", [&](const TypeTable& part, const void* value, const std::string&) {
        if (part.kind == TypeKind::Record && subject.type.empty()) subject.type = part.name;
        if (part.kind != TypeKind::Reference) return;
        if (const auto* thing = part.reference.get(value)) subject.things.push_back(thing);
    });
    return subject;
}

// By the path to each list.
std::map<std::string, std::vector<Subject>> ListsOf(Component& component) {
    std::map<std::string, std::vector<Subject>> lists;
    const auto& type = component.Type();
    EachValue(type, type.fromObject(&component), "",
              [&](const TypeTable& part, const void* value, const std::string& path) {
                  if (part.kind != TypeKind::List) return;
                  // A path gets into the map with its first entry, so an empty list has none.
                  part.list.each(
                      value, [&](const void* entry) { lists[path].push_back(SubjectOf(part.list.element(), entry)); });
              });
    return lists;
}

}  // namespace

void FillWithoutRepeats(Component& component, const std::function<void()>& fill) {
    const auto before = ListsOf(component);
    fill();
    if (before.empty()) return;
    const auto after = ListsOf(component);
    for (const auto& [path, known] : before) {
        const auto& all = after.at(path);
        // With two entries before and three after, index 2 alone is compared. Entries that refer
        // to nothing are let through, as two plain ones of a type would always look equal.
        for (auto i = known.size(); i < all.size(); ++i)
            if (!all[i].things.empty() && std::ranges::find(known, all[i]) != known.end())
                throw std::runtime_error(
                    fmt::format("{} has one {} for \"{}\" from its base: lists are added to, not replaced", path,
                                all[i].type.empty() ? "entry" : all[i].type, all[i].things.front()->DisplayName()));
    }
}

}  // namespace cook
