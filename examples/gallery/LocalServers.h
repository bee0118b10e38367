#pragma once

#include "servers/Servers.h"

// The suite's servers in small, as this program runs them: on their usual port, trusted by this program.
servers::Servers& localServers();
// False when they can't start; their error() says why. Another program may run them already.
bool startLocalServers();
