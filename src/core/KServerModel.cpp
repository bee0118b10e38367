#include "core/KServerModel.h"

#include "moc_KServerModel.cpp"
