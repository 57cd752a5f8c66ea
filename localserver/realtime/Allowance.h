// How much somebody may do: so many things at once, and so many a second in the long run.
#pragma once
#include <algorithm>
#include <string>
#include <unordered_map>

#include "foundation/DateTime.h"

class Allowance {
public:
    Allowance(double atOnce, double perSecond) : _atOnce(atOnce), _perSecond(perSecond), _left(atOnce) {}

    bool Has(DateTime now, double cost = 1) {
        if (now > _last) _left = std::min(_atOnce, _left + TotalSeconds(now - _last) * _perSecond);
        _last = now;
        return _left >= cost;
    }
    // For what has happened already: where too little is left, the rest is a debt.
    void Charge(DateTime now, double cost = 1) {
        Has(now);
        _left -= cost;
    }
    bool Take(DateTime now, double cost = 1) {
        const bool has = Has(now, cost);
        if (has) _left -= cost;
        return has;
    }

private:
    double _atOnce, _perSecond, _left;
    DateTime _last = NoDate;
};

// The same for each account, or for each machine.
class Allowances {
public:
    Allowances(double atOnce, double perSecond) : _whole(atOnce, perSecond) {}
    Allowance& Of(const std::string& who) { return _all.try_emplace(who, _whole).first->second; }

private:
    const Allowance _whole;
    std::unordered_map<std::string, Allowance> _all;
};
