#pragma once

// Names the maker of every table; called once at launch.
void registerTables();
