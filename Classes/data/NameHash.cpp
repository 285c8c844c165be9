/*
 * Stops the build if the empty text no longer hashes to 5381.
 */
#include "data/NameHash.h"
static_assert(nameHash("") == 5381);
