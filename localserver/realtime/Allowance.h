// How much somebody may do: so many things at once, and so many a second in the long run.
#pragma once
#include <algorithm>

#include "foundation/DateTime.h"

class Allowance {
public:
    Allowance(double atOnce, double perSecond) : _atOnce(atOnce), _perSecond(perSecond), _left(atOnce) {}

    bool Take(DateTime now, double cost = 1) {
        if (now > _last) _left = std::min(_atOnce, _left + TotalSeconds(now - _last) * _perSecond);
        _last = now;
        if (_left < cost) return false;
        _left -= cost;
        return true;
    }

private:
    double _atOnce, _perSecond, _left;
    DateTime _last = NoDate;
};
