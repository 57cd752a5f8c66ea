// What each system on the page of the frame (FramePage.h) runs.
#pragma once
#include <functional>
#include <string_view>
#include <vector>

class FrameLoop {
public:
    // From now on until App::Reset. Throws where the page does not name the system.
    static void Add(std::string_view system, std::function<void()> run);
    // Named on the page, but nothing runs there: in the whole game none.
    static std::vector<std::string_view> EmptySystems();

private:
    friend class App;
    struct System {
        std::string_view name;
        std::function<void()> run;
    };
    struct Phase {
        std::string_view name;
        std::vector<System> systems;
        void Run() const;
    };
    static std::vector<Phase>& Phases();
    static System& Find(std::vector<Phase>& phases, std::string_view system);
    static std::vector<Phase> EngineAlone();
    static void Reset();
};
