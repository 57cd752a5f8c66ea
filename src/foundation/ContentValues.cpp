// How people write the game's values in authored content: a share as 50 (of 100), a duration as 1.5 (seconds), a date
// as "2026-03-01T18:00Z", versions and ids as texts.
#include "engine/assets/Content.h"
#include "foundation/EpochDateTime.h"
#include "foundation/Percent.h"
#include "foundation/Seconds.h"
#include "foundation/SemVer.h"
#include "foundation/Uuid.h"

namespace {

// As another type that content knows.
template<class T, class Written>
bool Add(Written (*get)(const T&), T (*make)(const Written&)) {
    // Content handles the value through a void pointer. The cast back to T holds because both
    // functions are registered under T's own table. They keep copies of get and make, which are
    // plain function pointers, so the lambdas passed in below cannot capture anything.
    return ContentStyle::Add(TableOf<T>(), {[get](const void* value, JsonOutput& output) {
                                                output.Write(get(*static_cast<const T*>(value)));
                                            },
                                            [make](void* value, const JsonValue& json, JsonInput& input) {
                                                // The written form is read first and T is made from
                                                // it, so a make that throws leaves the old value in
                                                // place.
                                                Written written{};
                                                input.Read(written, json);
                                                try {
                                                    *static_cast<T*>(value) = make(written);
                                                } catch (const std::invalid_argument& error) {
                                                    // Only std::invalid_argument becomes a failure of
                                                    // the input, with its own message; other exceptions
                                                    // pass through.
                                                    input.Fail(error.what());
                                                }
                                            }});
}

// Initialising this constant does the registering, so no call is needed elsewhere. The chain stops
// at the first Add that returns false, and the types after it are then not added. Each pair has to
// agree in both directions: a written 50 becomes Percent::OfTotal(50, 100) and goes out through
// Value0To100.
const bool added =
    Add<Percent, float>([](const Percent& share) { return share.Value0To100(); },
                        [](const float& number) { return Percent::OfTotal(number, 100); }) &&
    Add<Seconds, float>([](const Seconds& time) { return float(time); },
                        [](const float& time) { return Seconds(time); }) &&
    Add<EpochDateTime, std::string>([](const EpochDateTime& date) { return ToIso8601(date); },
                                    [](const std::string& text) { return EpochDateTime(FromIso8601(text)); }) &&
    Add<SemVer, std::string>([](const SemVer& version) { return version.ToString(); },
                             [](const std::string& text) { return SemVer(text); }) &&
    Add<Uuid, std::string>([](const Uuid& id) { return id.Id(); }, [](const std::string& text) { return Uuid(text); });

}  // namespace
