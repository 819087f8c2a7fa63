#pragma once

#include <map>
#include <string>

// The services' own effects, by their short names: fill().setEffect(shader::filters().at("rounded_rect")).
namespace pomi_services::shader {

// Defined at the first call.
const std::map<std::string, std::string>& filters();
const std::map<std::string, std::string>& composites();

}  // namespace pomi_services::shader
