#pragma once

class QWidget;

// A process beside this one: it answers, asks back and tells everybody something.
QWidget* createNeighbourPart();
