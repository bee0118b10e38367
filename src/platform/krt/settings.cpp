/*
 * Ties settings classes to fixed paths, so that callers choose only a scope or a root, and reads
 * single registry values as strings. queryString() opens the path anew on each call and can
 * replace environment variables in the text.
 */
#include "platform/krt/settings.h"

#include <QRegularExpression>

namespace krt {

KCommonSettings::KCommonSettings(Scope scope)
    : Settings(scope, "Halvane", "Divive/6.0/Common")
{}

KPluginsSettings::KPluginsSettings(Scope scope)
    : Settings(scope, "Halvane", "Divive/6.0/Plugins")
{}

KVEKCloudSettings::KVEKCloudSettings(Scope scope)
    : Settings(scope, "Halvane", "VEKCloud")
{}

// Each key other than 0 selects the machine's settings.
KHKSoftwareSettings::KHKSoftwareSettings(int key, const QString& subPath)
    : Settings((key == 0 ? "HKEY_CURRENT_USER/Software/" : "HKEY_LOCAL_MACHINE/Software/") + subPath)
{}

namespace settings {

QString queryString(QSettings::Scope scope, const QString& path, const QString& name,
                    const QString& defaultValue, bool expand)
{
    const QString root = scope == QSettings::UserScope ? "HKEY_CURRENT_USER/" : "HKEY_LOCAL_MACHINE/";
    QString text = platform::Settings(root + path).value(name, defaultValue).toString();
    if (!expand)
        return text;
    static const QRegularExpression variable("%([^%]+)%");
    int position = 0;
    for (auto match = variable.match(text); match.hasMatch(); match = variable.match(text, position)) {
        const QByteArray variableName = match.captured(1).toLocal8Bit();
        const bool isSet = qEnvironmentVariableIsSet(variableName);
        // An unset variable keeps its "%NAME%" text, while one that is set but empty disappears.
        const QString content = isSet ? qEnvironmentVariable(variableName) : match.captured();
        text.replace(match.capturedStart(), match.capturedLength(), content);
        // Continue behind the inserted text. Otherwise, an unset variable, or one whose content is
        // its own "%NAME%", would match forever.
        position = match.capturedStart() + content.size();
    }
    return text;
}

} // namespace settings

} // namespace krt
