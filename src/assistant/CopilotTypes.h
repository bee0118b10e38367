#pragma once

#include <QMetaObject>
#include <QPair>
#include <QPointer>
#include <QString>

// A receiver of the assistant's notifications: an object, and the name of one of its invokable methods.
using CopilotNotify = QPair<QPointer<QObject>, QString>;

namespace corvane {

inline bool isUsable(const CopilotNotify& target)
{
    return target.first && !target.second.isEmpty();
}

// Calls the receiver before this function returns. Returns false if the object is null or has no such method.
template<class... Arguments>
bool notify(const CopilotNotify& target, const Arguments&... arguments)
{
    return isUsable(target) && QMetaObject::invokeMethod(target.first, target.second.toLatin1().constData(),
                                                         Qt::DirectConnection, arguments...);
}

} // namespace corvane

// The types that describe the sessions of the assistant's add-on. The add-on defines all values except 0.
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

// The assistant's pages.
enum class UIPageType : int { HomePage = 0, SecondPage = 1 };

// Returns the name that pages use for `type`, or an empty string if `type` is invalid.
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
