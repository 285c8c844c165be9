#pragma once

// Names the ways to log in (play services, Facebook, guest) to the AuthController; called at
// launch.
void registerAccounts();
