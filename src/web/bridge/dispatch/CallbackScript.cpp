#include "web/bridge/dispatch/CallbackScript.h"

#include "runtime/KxLoggerLite.h"

#include <QRegularExpression>

QString callbackScript(const QString& function, const QString& argument)
{
    static const QRegularExpression names(
        QRegularExpression::anchoredPattern(R"([\p{L}_$][\p{L}\p{N}_$]*(\.[\p{L}_$][\p{L}\p{N}_$]*)*)"));
    if (!names.match(function).hasMatch()) {
        KxLoggerLite::writeWarning(L"kwebview", L"a page's callback is no function's name");
        return QString();
    }
    return function + '(' + argument + ')';
}
