#pragma once

class QWidget;

// Creates the part of the page that starts another process. They call each other, and the process sends
// messages to all of its clients.
QWidget* createNeighbourPart();
