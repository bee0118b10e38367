#pragma once

#include <QtGlobal>

namespace servers {

class Servers;

// Writes the addresses of the test servers into the user's product file, or removes them. Programs read them
// at their next start. The rest of the file is left unchanged. Returns false if the file can't be written.
bool useInSuite(const Servers& servers, bool isUsed);
bool isUsedInSuite();
// Returns the port of the test servers whose addresses are in the user's product file. If there are none,
// returns the usual port.
quint16 portInSuite();

} // namespace servers
