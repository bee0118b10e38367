#include "EventObject.h"

#include "moc_EventObject.cpp"
