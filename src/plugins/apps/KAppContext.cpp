#include "plugins/apps/KAppContext.h"

#include "platform/CommandLine.h"

#include <QRegularExpression>

namespace {

constexpr int ShortestSwitchWithValue = 4;

QString quoted(QString argument)
{
    static const QRegularExpression quotes(R"-((\\*)")-");
    argument.replace(quotes, R"-(\1\1\")-");
    if (!argument.isEmpty() && !argument.contains(' ') && !argument.contains('\t'))
        return argument;
    // Backslashes at the end would escape the closing quote, so they are placed after it.
    int end = argument.size();
    while (end > 0 && argument[end - 1] == '\\')
        --end;
    return '"' + argument.left(end) + '"' + argument.mid(end);
}

} // namespace

KAppContext::KAppContext(QObject* parent)
    : QObject(parent)
{}

KAppContext::KAppContext(const KAppContext& other)
    : QObject(nullptr)
{
    *this = other;
}

KAppContext& KAppContext::operator=(const KAppContext& other)
{
    host = other.host;
    args = other.args;
    extArgs = other.extArgs;
    src = other.src;
    cmdLine = other.cmdLine;
    appId = other.appId;
    entrance = other.entrance;
    return *this;
}

QVariantMap KAppContext::stringToSwitchMap(const QString& line)
{
    QVariantMap switches;
    for (const QString& argument : platform::splitCommandLine(line)) {
        if (argument.size() < 2 || (argument[0] != '/' && argument[0] != '-'))
            continue;
        int separator = -1;
        if (argument.size() >= ShortestSwitchWithValue) {
            separator = argument.indexOf('=');
            if (separator < 0)
                separator = argument.indexOf(':');
        }
        const QString key = argument.mid(1, separator < 0 ? -1 : separator - 1);
        // "/=v" has no key.
        if (!key.isEmpty() && key[0] != '=')
            switches[key] = separator < 0 ? QString() : argument.mid(separator + 1);
    }
    return switches;
}

QStringList KAppContext::switchMapToStringList(const QVariantMap& switches)
{
    QStringList list;
    for (auto entry = switches.begin(); entry != switches.end(); ++entry) {
        const QString value = entry.value().toString();
        list << '/' + entry.key() + (value.isEmpty() ? QString() : '=' + value);
    }
    return list;
}

QString KAppContext::switchMapToString(const QVariantMap& switches)
{
    QString line;
    for (const QString& argument : switchMapToStringList(switches))
        line += ' ' + quoted(argument);
    return line;
}

#include "moc_KAppContext.cpp"
