/*
 * Builds the JSON that sets a race apart from the template of its kind. RaceTemplate makes the
 * frame, with the course's id as the name and one key made from the race's type, and FieldsOf
 * fills that key with what the type needs.
 */
#include "cooker/races/RacePlan.h"

#include "engine/data/ContentStyle.h"

namespace json = boost::json;

namespace cook {

template<class T>
static json::value ToContent(const T& value) {
    return ParseJson(ToJson(value, ContentStyle::Instance()));
}

static json::object FieldsOf(const RacePlan& plan, const Course& course) {
    // A marker hunt returns early with plain poses, so it has no Course, Laps or Duration.
    if (plan.Type == "MarkerHunt") {
        const auto markerAt = [](const CoursePose& place) {
            const Pose pose = place.ToPose();
            return json::object{{"Position", ToContent(pose.position)}, {"Rotation", ToContent(pose.rotation)}};
        };
        json::array markers;
        for (const auto& marker : course.Markers) markers.push_back(markerAt(marker));
        return {{"StartLocation", markerAt(course.Start)}, {"MarkersToCollect", std::move(markers)}};
    }
    json::object fields{{"Course", ToContent(course)}};
    if (plan.Type == "Circuit") fields["Laps"] = plan.Laps;
    if (plan.Type == "DriftAttack") fields["Duration"] = plan.Duration;
    return fields;
}

json::object RaceTemplate(const RacePlan& plan, const Course& course) {
    // A plan of type "Circuit" gives the key "CircuitGameplayProcess", which holds Course and
    // Laps.
    return {{"name", course.Id}, {plan.Type + "GameplayProcess", FieldsOf(plan, course)}};
}

}  // namespace cook
