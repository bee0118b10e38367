#pragma once

#include <QMetaObject>
#include <QPair>
#include <QPointer>
#include <QString>

// Whom the assistant tells of something: an object, and the name of a method of it that can be invoked.
using CopilotNotify = QPair<QPointer<QObject>, QString>;

namespace corvane {

inline bool isUsable(const CopilotNotify& target)
{
    return target.first && !target.second.isEmpty();
}

// Calls the target before it returns. False when there is nobody, or no such method.
template<class... Arguments>
bool notify(const CopilotNotify& target, const Arguments&... arguments)
{
    return isUsable(target) && QMetaObject::invokeMethod(target.first, target.second.toLatin1().constData(),
                                                         Qt::DirectConnection, arguments...);
}

} // namespace corvane

// What the assistant's add-on says of its sessions. Numbers other than 0 are its own.
namespace CopilotSession {

enum SessionType : int { UsualSession = 0 };
enum ClientType : int { UsualClient = 0 };

struct SessionScene
{
    int type = 0;
    QString symbol;
};

} // namespace CopilotSession

namespace copilotprotocol {

// The pages that the assistant shows.
enum class UIPageType : int { HomePage = 0, SecondPage = 1 };

// As pages call it; empty for any other number.
inline QString uiPageTypeName(UIPageType type)
{
    switch (type) {
    case UIPageType::HomePage:
        return QStringLiteral("home_page");
    case UIPageType::SecondPage:
        return QStringLiteral("second_page");
    }
    return {};
}

} // namespace copilotprotocol
