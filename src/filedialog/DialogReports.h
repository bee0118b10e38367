#pragma once

#include "core/UsageEvents.h"

// How the file dialog is used, for the data collection.

// Sampled events reach it from a few uses in a thousand only.
CORVANE_EXPORT void fileDialogSendEvent(const QString& name, const corvane::UsageValues& values,
                                        bool isSampled = false);
// These reach it from every use, whatever part of the others the settings leave out.
CORVANE_EXPORT void fileDialogSendEventAlways(const QString& name, const corvane::UsageValues& values);
// What reports call a place of the navigation list.
CORVANE_EXPORT QString fileDialogLocationTypeName(int navigationId);
