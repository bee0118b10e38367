#include "web/bridge/dispatch/CallbackScript.h"

#include "runtime/KxLoggerLite.h"

#include <QRegularExpression>

QString callbackScript(const QString& function, const QString& argument)
{
    static const QRegularExpression names(
        QRegularExpression::anchoredPattern(R"([\p{L}_$][\p{L}\p{N}_$]*(\.[\p{L}_$][\p{L}\p{N}_$]*)*)"));
    if (!names.match(function).hasMatch()) {
        KxLoggerLite::writeWarning("kwebview", "a page's callback is no function's name");
        return QString();
    }
    return function + '(' + argument + ')';
}

QString strangersCallbackScript(const QString& function, const QString& argument)
{
    if (function.contains('.') || callbackScript(function, argument).isEmpty())
        return QString();
    // What browsers bring along says its name there; what a page has bound to an object says none.
    return QStringLiteral("(function(found){"
                          "if(found&&!/^function [^(]+\\(\\) \\{ \\[native code\\] \\}$/"
                          ".test(Function.prototype.toString.call(found)))found(%2);"
                          "})(typeof %1==='function'?%1:null)")
        .arg(function, argument);
}
