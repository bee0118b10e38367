#pragma once

// Registers the function with which KLibraries finds the libraries of plug-ins. Loads nothing.
void registerPluginFinder();
