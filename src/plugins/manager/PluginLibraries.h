#pragma once

// Lets lower layers, and whoever loads a library by name, find the plug-ins. Loads nothing.
void registerPluginFinder();
