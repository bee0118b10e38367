#pragma once

#include "servers/Servers.h"

// The suite's servers in small, as this program runs them: trusted by this program.
servers::Servers& localServers();
// On another port when a program has the usual one. False when they can't start; their error() says why.
bool startLocalServers();
