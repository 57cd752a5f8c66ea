// What maps draw of a race or challenge. Places are x and z of the world.
#pragma once
#include "engine/data/Fields.h"
#include "engine/data/Spline.h"

class ActivityUiData {
public:
    struct StartLineData {
        Vec2 Position{0};
        float Rotation = 0;
        FIELDS(StartLineData, Position, Rotation)
    };
    struct RacePathData {
        bool HasRacePath = false;
        bool IsClosed = false;
        bool IsDirectionless = false;
        std::vector<Vec2> Positions;
        float PathLength = 0;

        // A point every 5 metres or so. A closed way doesn't repeat its first one.
        static RacePathData Generate(const Spline& spline, bool reverse = false, bool directionless = false);
        FIELDS(RacePathData, HasRacePath, IsClosed, IsDirectionless, Positions, PathLength)
    };
    struct MarkerData {
        bool HasMarkers = false;
        std::vector<Vec2> MarkerPositions;
        FIELDS(MarkerData, HasMarkers, MarkerPositions)
    };

    Vec3 PortalLocation{0};
    StartLineData StartLine;
    RacePathData RacePath;
    MarkerData Markers;
    FIELDS(ActivityUiData, PortalLocation, StartLine, RacePath, Markers)
};
