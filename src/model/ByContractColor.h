// What belongs to the colour of a contract, of one thing for each. Throws std::out_of_range where it has another.
#pragma once
#include <stdexcept>

#include "model/wire/ContractDto.h"

template<class T>
const T& ByContractColor(ContractColor color, const T& orange, const T& blue, const T& pink) {
    switch (color) {
        case ContractColor::Orange:
            return orange;
        case ContractColor::Blue:
            return blue;
        case ContractColor::Pink:
            return pink;
    }
    throw std::out_of_range("color");
}
