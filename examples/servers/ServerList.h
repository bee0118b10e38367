#pragma once

namespace servers {

class Servers;

// Registers every server of this folder.
void addAllServers(Servers& servers);

} // namespace servers
