#pragma once

#include "platform/Export.h"

#include <QString>
#include <QStringList>

namespace krt {

// The languages of the interface. They are named like "de_DE". The resources of a language are in a folder
// with its name.
namespace i18n {

// Returns the language that the user has chosen, else the system's, else "en_US". If installedOnly is true,
// returns only a language whose resources are installed.
CORVANE_EXPORT QString uiLanguage(bool installedOnly = false);
// Returns uiLanguage() in a format: 1 for "de_DE", 2 for "de-DE".
CORVANE_EXPORT QString language(int format = 1, bool installedOnly = true);
// Returns the product's interface languages, beginning with the current one. For `format`, see language().
CORVANE_EXPORT QStringList languages(int format = 1, bool installedOnly = true);
// Returns the languages that the user reads, beginning with the preferred one. If installedOnly is true,
// returns only languages of the interface.
CORVANE_EXPORT QStringList userLanguages(bool installedOnly = false);
// Returns the language that is used if nothing is known about the user.
CORVANE_EXPORT QString defautLanguage();
// Returns whether the interface's language isn't Chinese, the language for which its layouts were designed.
CORVANE_EXPORT bool internationalUi(bool installedOnly = true);
// Returns the files with this name for a language, beginning with the most specific one. If `folder` is
// empty, searches the resources.
CORVANE_EXPORT QStringList getFilePaths(const QString& folder, const QString& fileName,
                                        const QString& language);
// Returns whether there are resources for any language. The resources needn't be prepared, because they are
// found by their paths.
CORVANE_EXPORT bool initMuiResource();
// Returns the interface language's number in file formats and reports, for example 0x409 for "en_US".
CORVANE_EXPORT int displayLCID(bool installedOnly = false);
// Returns the number of any language, see displayLCID(). If the language has none, returns 0x409.
CORVANE_EXPORT int languageIdentifier(const QString& language);

} // namespace i18n

// Values that depend on the interface's language, from the file "l10n.ini" among the language's resources. If
// the file doesn't contain a value, the default is returned.
namespace l10n {

CORVANE_EXPORT QString getString(const QString& key, const QString& language = QString(),
                                 const QString& defaultValue = QString());
CORVANE_EXPORT int getInt(const QString& key, const QString& language = QString(),
                          const QString& defaultValue = QString());
CORVANE_EXPORT bool getBool(const QString& key, const QString& language = QString(),
                            const QString& defaultValue = QString());

} // namespace l10n

namespace locale {
// Returns the separator in "de_DE".
CORVANE_EXPORT QChar nameSeparator();
} // namespace locale

namespace lang {
// Returns the separator in "de-DE".
CORVANE_EXPORT QChar nameSeparator();
} // namespace lang

// Translates a text with the application's translators. `number` selects the plural form; -1 stands for none.
CORVANE_EXPORT QString kCachedTr(const char* context, const char* text, const char* comment = nullptr,
                                 int number = -1);

// Properties of the interface's language.
class CORVANE_EXPORT KMultiLang
{
public:
    // Returns whether texts in the interface's language are so much longer than the originals that layouts
    // must adapt.
    static bool isNeedAdjustLayout();
};

} // namespace krt
