#pragma once

#include "apps/store/KLumioResApply.h"

// What the log and the reliability monitor are told of a resource that was put to use.

// The pattern of the code has %4 for it.
QString resApplyMessage(const char* codePattern, const QVariantMap& common, const QVariantMap& parameters,
                        const QVariantMap& result, lumio::FunctionError code);
// Only failures, and not those that are none of the add-on's.
void reportResApply(const QString& component, const QString& function, const QString& message,
                    lumio::FunctionError code);
