#pragma once

#include <random>
#include <string>

namespace server {

// A reply as no good server sends it: values of another type, size or depth, members that are gone,
// bytes that were hit, an end that is missing. Mostly still JSON.
std::string spoiled(std::string reply, std::mt19937_64& chance);

}  // namespace server
