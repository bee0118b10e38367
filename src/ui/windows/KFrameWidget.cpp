#include "ui/windows/KFrameWidget.h"

#include "moc_KFrameWidget.cpp"
