#pragma once

// Lets our own tools hear when they are asked for. Only a desk's host calls it, before the game
// starts: on a phone nothing opens them.
void registerTools();
