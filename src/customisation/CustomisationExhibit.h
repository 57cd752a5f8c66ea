// As AddGarageExhibit, with the sample player at work on the car: two changes stand on the bill.
#pragma once
#include "garage/GarageExhibit.h"

bool AddCustomisationExhibit(std::string name, ShowInGarage show);
