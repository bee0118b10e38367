/*
 * Composes the scripts that hand a result to a function of the page, and returns an empty one if
 * the function's name doesn't pass the check.
 */
#include "web/bridge/dispatch/CallbackScript.h"

#include "runtime/KxLoggerLite.h"

#include <QRegularExpression>

QString callbackScript(const QString& function, const QString& argument)
{
    // Anchored, so the whole text must match: "a.b" passes, but "a.b()" and "a..b" don't.
    static const QRegularExpression names(
        QRegularExpression::anchoredPattern(R"([\p{L}_$][\p{L}\p{N}_$]*(\.[\p{L}_$][\p{L}\p{N}_$]*)*)"));
    if (!names.match(function).hasMatch()) {
        KxLoggerLite::writeWarning("kwebview", "a page's callback isn't the name of a function");
        return QString();
    }
    return function + '(' + argument + ')';
}

QString strangersCallbackScript(const QString& function, const QString& argument)
{
    // An undotted name is looked up as a variable. The script tests it with typeof, which doesn't
    // throw if the name isn't declared, and then does nothing.
    if (function.contains('.') || callbackScript(function, argument).isEmpty())
        return QString();
    // The source text of a browser's own function contains its name. That of a function bound to an object
    // contains none.
    return QStringLiteral("(function(found){"
                          "if(found&&!/^function [^(]+\\(\\) \\{ \\[native code\\] \\}$/"
                          ".test(Function.prototype.toString.call(found)))found(%2);"
                          "})(typeof %1==='function'?%1:null)")
        .arg(function, argument);
}
