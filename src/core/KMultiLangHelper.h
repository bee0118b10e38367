#pragma once

#include "platform/Export.h"

#include <QJsonObject>
#include <QString>

// For builds that speak several interface languages.
namespace corvane::KMultiLangHelper {

// The text for the interface language: a member "title" may have a member "title_i18n" beside it, an object
// that maps languages to texts.
CORVANE_EXPORT QString getI18nValueByLang(const QJsonObject& object, const QString& key);

// Whether layouts have to make room for longer texts.
CORVANE_EXPORT bool isNeedAdjustLayout();

} // namespace corvane::KMultiLangHelper
