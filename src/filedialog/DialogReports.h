#pragma once

#include "core/UsageEvents.h"

// Reports how the file dialog is used. Sampled events are sent for a few uses in a thousand only.
CORVANE_EXPORT void fileDialogSendEvent(const QString& name, const corvane::UsageValues& values,
                                        bool isSampled = false);
// Reports an event that is sent for every use.
CORVANE_EXPORT void fileDialogSendEventAlways(const QString& name, const corvane::UsageValues& values);
// Returns the name that reports use for a place of the navigation list.
CORVANE_EXPORT QString fileDialogLocationTypeName(int navigationId);
