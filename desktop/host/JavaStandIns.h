#pragma once

#include <cstdint>

namespace host {

// The app's Java classes, as far as a desk can play their part: what the device says about itself,
// whether it has a network, and a social login that always knows the same person, another one for
// each seed.
void provideJavaStandIns(uint32_t seed);

// What the player answers from now on when a service asks for an account: play services and social
// logins alike.
void setAccountAnswer(bool accepts);

}  // namespace host
