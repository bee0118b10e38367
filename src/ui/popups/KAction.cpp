#include "ui/popups/KAction.h"

#include "moc_KAction.cpp"
