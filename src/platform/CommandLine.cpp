#include "platform/CommandLine.h"

namespace platform {

QStringList splitCommandLine(const QString& line)
{
    QStringList arguments;
    QString argument;
    bool isOpen = false; // also for an empty argument in quotes
    bool isQuoted = false;
    for (int at = 0; at < line.size(); ++at) {
        int backslashes = 0;
        while (at < line.size() && line[at] == '\\') {
            ++backslashes;
            ++at;
        }
        const QChar next = at < line.size() ? line[at] : QChar();
        // Only backslashes before a quote are doubled.
        argument += QString(next == '"' ? backslashes / 2 : backslashes, '\\');
        isOpen = isOpen || backslashes > 0;
        if (at == line.size())
            break;
        if (next == '"') {
            isOpen = true;
            if (backslashes % 2 == 1)
                argument += next;
            else
                isQuoted = !isQuoted;
        } else if ((next == ' ' || next == '\t') && !isQuoted) {
            if (isOpen)
                arguments << argument;
            argument.clear();
            isOpen = false;
        } else {
            argument += next;
            isOpen = true;
        }
    }
    if (isOpen)
        arguments << argument;
    return arguments;
}

} // namespace platform
