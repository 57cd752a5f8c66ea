// A fixed set of definitions that code knows by name: GameDatabase::First<CurrencyTypes>().Cash. Which definition fills
// each place is authored. Going through the set yields the members in the order in which they are declared.
#pragma once
#include "gamedata/GameDatabaseElement.h"

template<class T>
class EnumLike : public GameDatabaseElement {
public:
    const std::vector<Ref<T>>& All() const { return _all; }
    auto begin() const { return _all.begin(); }
    auto end() const { return _all.end(); }

    // Gathers the members: the places that hold a T. An empty one counts too.
    void AfterRead() {
        _all.clear();
        const auto* set = TypeRegistry::Find(typeid(*this));
        void* members = set->fromObject(this);
        for (const auto& field : set->fields) {
            const auto& type = field.type();
            if (type.kind != TypeKind::Reference) continue;
            const auto* target = TypeRegistry::Find(*type.reference.target);
            if (target && target->IsA(TableOf<T>()))
                _all.emplace_back(dynamic_cast<T*>(type.reference.get(field.in(members))));
        }
    }

    FIELDS_OF_DERIVED(EnumLike, GameDatabaseElement)

private:
    std::vector<Ref<T>> _all;
};
