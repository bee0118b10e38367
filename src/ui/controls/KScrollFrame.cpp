#include "ui/controls/KScrollFrame.h"

#include "moc_KScrollFrame.cpp"
