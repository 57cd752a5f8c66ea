// A static that belongs to one run of the game: when the run ends it is as at the program's start, and after
// App::Reset, too.
//
//   static inline PerRun<std::vector<Handler>> Handlers;
//   Handlers->push_back(handler);
#pragma once
#include <utility>

class RunValue {
public:
    static void RenewAll();

protected:
    RunValue();
    ~RunValue() = default;
    virtual void Renew() = 0;
};

template<class T>
class PerRun final : RunValue {
public:
    T& operator*() { return _value; }
    T* operator->() { return &_value; }

private:
    void Renew() override { std::exchange(_value, T{}); }  // whoever goes with the old value finds the new one
    T _value{};
};
