#pragma once

#include "platform/Export.h"

#include <QString>
#include <QStringList>

namespace krt {

// Languages are named "de_DE"; a language's resources stand in a folder of that name.
namespace i18n {

// The language of the interface: the user's choice, else the system's, else "en_US". With installedOnly it is
// one whose resources are installed.
CORVANE_EXPORT QString uiLanguage(bool installedOnly = false);
// The same in a format: 1 is "de_DE", 2 is "de-DE".
CORVANE_EXPORT QString language(int format = 1, bool installedOnly = true);
// The product's interface languages, the current one first.
CORVANE_EXPORT QStringList languages(int format = 1, bool installedOnly = true);
// The languages that the user reads, the favourite first. With installedOnly only those that the interface
// has.
CORVANE_EXPORT QStringList userLanguages(bool installedOnly = false);
// The language of whom nothing is known.
CORVANE_EXPORT QString defautLanguage();
// Whether the interface speaks another language than Chinese, for which its layouts were drawn.
CORVANE_EXPORT bool internationalUi(bool installedOnly = true);
// The files of that name for a language, the most specific first. An empty folder means the resources.
CORVANE_EXPORT QStringList getFilePaths(const QString& folder, const QString& fileName,
                                        const QString& language);
// Prepares localised resources. They are found by their paths here, so this only tells whether there are any.
CORVANE_EXPORT bool initMuiResource();
// The language identifier that file formats and reports use: 0x409 for "en_US".
CORVANE_EXPORT int displayLCID(bool installedOnly = false);
// The same for any language; 0x409 for one that has none.
CORVANE_EXPORT int languageIdentifier(const QString& language);

} // namespace i18n

// Values that depend on the language, from the file "l10n.ini" of its resources, else the defaults given.
namespace l10n {

CORVANE_EXPORT QString getString(const QString& key, const QString& language = QString(),
                                 const QString& defaultValue = QString());
CORVANE_EXPORT int getInt(const QString& key, const QString& language = QString(),
                          const QString& defaultValue = QString());
CORVANE_EXPORT bool getBool(const QString& key, const QString& language = QString(),
                            const QString& defaultValue = QString());

} // namespace l10n

namespace locale {
// Between the parts of "de_DE".
CORVANE_EXPORT QChar nameSeparator();
} // namespace locale

namespace lang {
// Between the parts of "de-DE".
CORVANE_EXPORT QChar nameSeparator();
} // namespace lang

// A translation by the application's translators; a number of -1 is none.
CORVANE_EXPORT QString kCachedTr(const char* context, const char* text, const char* comment = nullptr,
                                 int number = -1);

class CORVANE_EXPORT KMultiLang
{
public:
    // Whether texts of the interface language need more room than the original's, so that layouts have to
    // adapt.
    static bool isNeedAdjustLayout();
};

} // namespace krt
