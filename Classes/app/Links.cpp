/*
 * Holds the one shared set of callbacks, built when get() is first called.
 */
#include "app/Links.h"

Links& Links::get() {
    static Links links;
    return links;
}
