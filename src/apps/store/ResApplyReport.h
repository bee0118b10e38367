#pragma once

#include "apps/store/KLumioResApply.h"

// Returns the log line for an applied resource. codePattern is the text for the result, with %4 for `code`.
QString resApplyMessage(const char* codePattern, const QVariantMap& common, const QVariantMap& parameters,
                        const QVariantMap& result, lumio::FunctionError code);
// Reports the failure of an applied resource to the reliability monitor. Does nothing on success, and if the
// add-on isn't the cause.
void reportResApply(const QString& component, const QString& function, const QString& message,
                    lumio::FunctionError code);
