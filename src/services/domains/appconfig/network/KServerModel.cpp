#include "services/domains/appconfig/network/KServerModel.h"

#include "moc_KServerModel.cpp"
