// What a class is called in the code, for messages: "Wallet", "std::out_of_range".
#pragma once
#include <string>
#include <typeinfo>

std::string ClassNameOf(const std::type_info& type);
