#pragma once
#include <string>
#include <typeinfo>

// The name of a class as its source spells it, without its namespaces: "PanelController".
std::string TypeName(const std::type_info& type);
