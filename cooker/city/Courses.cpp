#include "cooker/city/Courses.h"

#include <fmt/format.h>

#include <stdexcept>

#include "cooker/Named.h"
#include "cooker/city/Route.h"
#include "driving/RacePath.h"

namespace cook {
namespace {

constexpr float SpawnDistance = 30, BarrierDistance = 35;

CoursePose PoseOn(const GroundShape& shape, Vec3 position, Vec3 direction) {
    position.y = shape.Height(OnGround(position));
    return {position, glm::degrees(std::atan2(direction.x, direction.z))};
}

CoursePose PoseAlong(const GroundShape& shape, const Spline& way, float distance) {
    const auto [position, tangent, up] = way.Evaluate(distance / way.Length());
    return PoseOn(shape, position, tangent);
}

Course MakeCourse(const GroundShape& shape, const ActivityPlan& plan) {
    Course course;
    course.Id = plan.Id;
    if (!plan.Yard.empty()) {
        for (const auto& yard : shape.Yards())
            if (yard.plan->Id == plan.Yard) {
                const Vec2 middle = yard.plan->Centre;
                course.Start = PoseOn(shape, {middle.x, 0, middle.y}, Forward);
                return course;
            }
        throw std::runtime_error(fmt::format("there is no yard \"{}\"", plan.Yard));
    }
    const Spline way = FollowRoute(shape.Roads(), plan.Route);
    const float from = plan.To > 0 ? plan.From : StartDistance;
    course.Start = PoseAlong(shape, way, way.IsClosed() ? 0 : from);
    for (const auto& marker : plan.Markers) {
        const Vec3 position = Named(shape.Roads().Plan().Points, marker, "point");
        course.Markers.push_back(PoseOn(shape, position, Forward));
    }
    if (!course.Markers.empty()) return course;
    const float to = plan.To > 0 ? plan.To : way.Length() - StartDistance;
    const Spline path = way.IsClosed() ? way : way.Part(from / way.Length(), to / way.Length());
    course.Path = path.Knots();
    for (auto& knot : course.Path) knot.Position.y = shape.Height(OnGround(knot.Position));
    course.IsLoop = path.IsClosed();
    course.Length = path.Length();
    course.Checkpoints = RacePath::SpreadCheckpoints(path.Length(), plan.Checkpoints);
    return course;
}

// From wall to wall, or people drive around on the pavement.
CourseBarrier CloseRoad(const GroundShape& shape, const std::string& road) {
    constexpr float step = 0.25f, reach = 20;
    CoursePose place = PoseAlong(shape, FollowRoute(shape.Roads(), road), BarrierDistance);
    const Vec3 right = place.ToPose().rotation * Right;
    const auto toWall = [&](Vec3 aside) {
        float distance = 0;
        while (distance < reach && shape.Wall(OnGround(place.Position + distance * aside)) < 0) distance += step;
        return distance;
    };
    const float toRight = toWall(right), toLeft = toWall(-right);
    place.Position += (toRight - toLeft) / 2 * right;
    place.Heading += place.Heading > 0 ? -180.0f : 180.0f;
    return {place, std::ceil(toRight + toLeft)};
}

}  // namespace

DistrictCourses MakeCourses(const DistrictPlan& plan) {
    const RoadMap roads(plan);
    return MakeCourses(GroundShape(roads));
}

DistrictCourses MakeCourses(const GroundShape& shape) {
    const auto& plan = shape.Roads().Plan();
    DistrictCourses courses;
    const auto make = [&](const std::vector<ActivityPlan>& activities, std::vector<Course>& made) {
        for (const auto& activity : activities) {
            try {
                made.push_back(MakeCourse(shape, activity));
            } catch (const std::exception& error) {
                throw std::runtime_error(fmt::format("{}: {}", activity.Id, error.what()));
            }
        }
    };
    for (const auto& road : shape.Roads().Roads()) {
        Course whole;
        whole.Id = road.plan->Id;
        whole.Start = PoseAlong(shape, road.line, 0);
        whole.Path = road.line.Knots();
        whole.IsLoop = road.line.IsClosed();
        whole.Length = road.line.Length();
        whole.CheckpointWidth = road.plan->Width;
        courses.Roads.push_back(std::move(whole));
    }
    make(plan.Races, courses.Races);
    make(plan.Challenges, courses.Challenges);
    make(plan.Lessons, courses.Lessons);
    constexpr float WallToWall = 36;  // who learns to drive leaves the road now and then
    for (auto& lesson : courses.Lessons) lesson.CheckpointWidth = WallToWall;
    courses.Spawn = PoseAlong(shape, FollowRoute(shape.Roads(), plan.Spawn), SpawnDistance);
    for (const auto& [id, roads] : plan.Barriers)
        for (const auto& road : roads) courses.Barriers[id].push_back(CloseRoad(shape, road));
    return courses;
}

}  // namespace cook
