#include "web/jsapi/ShellPages.h"

#include "platform/krt/dirs.h"
#include "platform/krt/ksafe.h"
#include "platform/krt/product.h"

#include <QCoreApplication>
#include <QVariantMap>

namespace corvane {

bool openShellPage(const QString& page, const QString& query)
{
    const QString program = krt::dirs::compactLaunchExePath();
    const QString shell =
        krt::product::isQuillShelllessMode() ? '/' + QCoreApplication::applicationName() : "/quillane";
    return !program.isEmpty() &&
           krt::ksafe::KProcess::StartDetach(program, {shell, "plugin://" + page + '?' + query});
}

QString joinCommandParams(const QVariantMap& values)
{
    QString text;
    for (auto value = values.begin(); value != values.end(); ++value) {
        if (!value.key().isEmpty() && value->userType() == QMetaType::QString && !value->toString().isEmpty())
            text += ';' + value.key() + '=' + value->toString();
    }
    return text;
}

} // namespace corvane
