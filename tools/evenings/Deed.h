// Something that players do and their server decides:
//
//   const Deed TakeCar("takes another car", [](GameServerClient& client) -> Deed::Call {
//       const auto car = AnyOf(client.GameData().Cars(), ...);
//       if (!car) return {};                                     nothing of that kind to do now
//       return [&client, car] { return client.SetCarAsActive(car); };
//   });
#pragma once
#include "backend/GameServerClient.h"
#include "engine/math/Random.h"
#include "gamedata/GameDatabase.h"

struct Deed {
    using Call = std::function<Task<>()>;
    using Find = std::function<Call(GameServerClient& client)>;
    Deed(const std::string& name, Find find) { All().emplace(name, std::move(find)); }
    // One that shows in a purse at most: whoever presses again because no answer came pays nothing more.
    struct PaidOnce {};
    Deed(const std::string& name, PaidOnce, Find find) : Deed(name, std::move(find)) { AllPaidOnce().insert(name); }
    static std::set<std::string>& AllPaidOnce() {
        static auto& all = *new std::set<std::string>;
        return all;
    }
    static std::map<std::string, Find>& All() {
        static auto& all = *new std::map<std::string, Find>;
        return all;
    }
    static inline std::function<std::string(const std::string& email)> CodeFor;  // that came by e-mail
};

// One that the wish fits, or none. The dice are the evening's.
template<class Range, class Wish>
auto AnyOf(const Range& range, Wish fits) {
    using T = std::remove_cvref_t<decltype(**std::begin(range))>;
    std::vector<Ref<T>> fitting;
    for (const auto& one : range)
        if (fits(*one)) fitting.emplace_back(&*one);
    return fitting.empty() ? Ref<T>() : fitting[std::size_t(Random::Below(int(fitting.size())))];
}
template<class T, class Wish>
Ref<T> AnyDefinition(Wish fits) {
    return AnyOf(GameDatabase::GetAllElements<T>(), fits);
}
template<class T>
Task<> Drop(Task<T> call) {
    co_await call;
}
