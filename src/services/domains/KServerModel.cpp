#include "services/domains/KServerModel.h"

#include "moc_KServerModel.cpp"
