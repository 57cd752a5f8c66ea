// Where an activity of a district takes place: the way to drive, its start, what to pass or collect.
#pragma once
#include <string>
#include <vector>

#include "engine/data/Spline.h"

// On the ground, facing a way.
struct CoursePose {
    Vec3 Position{0};
    float Heading = 0;  // degrees, clockwise from north
    FIELDS(CoursePose, Position, Heading)

    Pose ToPose() const { return {Position, FromEuler({0, Heading, 0})}; }
};

struct Course {
    std::string Id;
    // The start line, the portal and the end of a journey to it.
    CoursePose Start;
    float PortalRange = 12;
    // From the start line to the finish, or from gate to gate of a drift zone. None where one drives freely.
    std::vector<SplineKnot> Path;
    bool IsLoop = false;
    float Length = 0;                // metres
    std::vector<float> Checkpoints;  // shares of the path's length, in driving order
    float CheckpointWidth = 16;
    std::vector<CoursePose> Markers;  // to collect in any order
    FIELDS(Course, Id, Start, PortalRange, Path, IsLoop, Length, Checkpoints, CheckpointWidth, Markers)

    Spline ToSpline() const { return Spline(Path, IsLoop); }
};

// A closed road: a barrier stands across it, from wall to wall.
struct CourseBarrier {
    CoursePose Place;  // facing those who come
    float Width = 14;
    FIELDS(CourseBarrier, Place, Width)
};

struct DistrictCourses {
    CoursePose Spawn;
    std::vector<Course> Roads;  // each from end to end
    std::vector<Course> Races, Challenges, Lessons;
    std::map<std::string, std::vector<CourseBarrier>> Barriers;  // sets that are shown together
    FIELDS(DistrictCourses, Spawn, Roads, Races, Challenges, Lessons, Barriers)
};
