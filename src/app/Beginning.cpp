#include "app/Beginning.h"

#include "engine/assets/Template.h"
#include "engine/render/Camera.h"
#include "world/CourseBook.h"

namespace {

// Where players arrive in a district, or where one of its courses starts.
Pose StartOf(const BeginningOptions& options) {
    const std::string key = "world/" + options.place + "/courses";
    if (!Assets::Exists(key)) return {{0, 1, 0}, NoRotation};
    auto& book = Assets::LoadNow<CourseBook>(key);
    const auto* course = book.Find(options.course);
    const Pose start = (course ? course->Start : book.Courses.Spawn).ToPose();
    Assets::Release(&book);
    return start;
}

}  // namespace

void BeginGame(const BeginningOptions& options) {
    auto& place = Assets::LoadNow<Template>("world/" + options.place);
    Instantiate(place.Root());
    const Pose start = StartOf(options);
    auto& eye = SceneObject::Create("Camera");
    eye.SetPose(start * Pose{{0, 2, -5}, FromEuler({4, 0, 0})});
    eye.AddComponent<Camera>();
}
