#pragma once

namespace servers {

class Servers;

// Writes the addresses of these servers into the user's product file, or takes them out again: the suite's
// programs talk to them from their next start. What else stands there is kept. False when the file can't be
// written.
bool useInSuite(const Servers& servers, bool isUsed);
bool isUsedInSuite();

} // namespace servers
