#pragma once

#include "platform/Export.h"

#include <QJsonObject>
#include <QString>

// Functions for builds with several interface languages.
namespace corvane::KMultiLangHelper {

// Returns the text of `key` for the interface language. In addition to "title", `object` can have
// "title_i18n", an object that maps languages to texts.
CORVANE_EXPORT QString getI18nValueByLang(const QJsonObject& object, const QString& key);

// Returns whether layouts need space for longer texts.
CORVANE_EXPORT bool isNeedAdjustLayout();

} // namespace corvane::KMultiLangHelper
