// Writes a district or a room into the pack: its pictures, materials and meshes, and the template that holds them all.
#pragma once
#include <boost/json.hpp>

#include "cooker/Generator.h"
#include "cooker/city/CityModel.h"
#include "cooker/city/MapPicture.h"
#include "engine/render/Sightlines.h"

namespace cook {

class PlaceWriter {
public:
    explicit PlaceWriter(Job& job) : PlaceWriter(job, job.Key()) {}
    PlaceWriter(Job& job, std::string key) : _job(job), _key(std::move(key)) {}

    // Each key is the place's own and a word: "world/brinehook/sky".
    std::string KeyOf(const std::string& word) const { return _key + "/" + word; }

    void AddArray(const std::string& word, const std::vector<Canvas>& layers);
    void AddLightMap(const std::vector<Vec3>& light, int size);
    void AddSky(const LightPlan& light);
    void AddPicture(const std::string& word, const Canvas& asSeen);
    void AddMask(const std::string& word, const MapMask& mask);
    void AddProbe(const std::string& word, Vec3 place, const std::vector<Canvas>& sides);
    void AddSurroundings(const std::vector<Canvas>& sides);  // what cars mirror in the whole place
    void AddMaterial(const std::string& word, const std::string& shader, boost::json::object values = {},
                     boost::json::array keywords = {});
    // Clad in the arrays "fronts" and "roads", its own or those of another place. Polished floors are smooth: 1.
    void AddModel(const CityModel& model, const std::string& arraysOf = {}, float smoothness = 0);
    // What the close-ups of the models that follow show.
    void AddCloseShapes();

    void AddSights(const SightMap& map);
    void AddEcho(const std::string& snapshot, Vec3 centre, Vec3 size);

    // A child of the template with one component, or more.
    boost::json::object& AddObject(std::string name, boost::json::array components);
    // The template itself, with its atmosphere.
    void Finish(const LightPlan& light, float lightMapMetres, float fogDensity);

private:
    void AddCube(const std::string& word, const std::vector<Canvas>& sides);

    Job& _job;
    std::string _key;
    boost::json::array _children;
    bool _hasCloseShapes = false;
    boost::json::object _atmosphere;
};

std::string HexOf(const Colour& colour);
boost::json::array ToJsonList(Vec3 vector);

}  // namespace cook
