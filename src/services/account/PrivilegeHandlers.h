#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QIcon>
#include <QJsonObject>
#include <QList>
#include <QMap>
#include <QPair>
#include <QPointer>
#include <QVariantMap>

#include <functional>

class QWidget;

// What stands behind KPrivilegeResource: records, and the interfaces of the handlers that answer.

// How a request for a configuration ended.
enum class OrRinStatus : quint32 {
    Success = 0,
    DataInvalidate = 253,
    NetworkError = 254,
    Timeout = 255,
};

// Asks what a place of the interface is to show. Of the conditions, the handler takes those that it knows.
struct OrRinRequestInfo
{
    QString adCode;
    QString from;
    QPointer<QObject> receiver; // without it, nobody is called back
    std::function<void(OrRinStatus status, const QList<QJsonObject>& configurations)> callback;
    bool noCache = false;
    bool needRetry = true;
    int timeOut = 0;
    QVariantMap filter;
    QVariantMap expandParams;
};

// How a mode is announced to whom it is offered.
struct _VipModeConfig
{
    bool isShown = false;
    bool isEnabled = true;
    QString title;
    QString text;
    QString buttonText;
    QColor textColor;
    QColor backgroundColor;
    QIcon icon;
    QIcon buttonIcon;
};

// How many users are asked to report: pages give a number of their own.
enum ProbabiltyLevel : int { EveryUser = 0 };

// Configurations and reports by ad code, for pages.
class IKOrrinService
{
public:
    using Filters = QPair<QMap<QString, QString>, QMap<QString, QString>>; // conditions, further values
    using Answer =
        std::function<void(int result, const QString& message, const QMap<QString, QJsonObject>& byAdCode)>;

    // The answer comes later. 0 is a success, -3 that there is nothing.
    virtual void get(const QStringList& adCodes, const QString& from, const Filters& filters,
                     Answer answer) = 0;
    virtual void showCollect(const QString& adCode, const QMap<QString, QString>& values) = 0;
    virtual void clickCollect(const QString& adCode, const QString& buttonName,
                              const QMap<QString, QString>& values) = 0;

protected:
    ~IKOrrinService() = default;
};

namespace KPrivilegeResource {

enum ResourceType : int { Picture = 0 };

class IKOrrinHandler
{
public:
    virtual bool requestConfig(const OrRinRequestInfo& request) = 0;
    virtual void requestInsufficientConfig(const QString& adCode, const QString& from,
                                           const QVariantMap& extraData, bool noCache, int timeOut,
                                           const QVariantMap& filter, bool needRetry) = 0;
    virtual void createInfoDialog(const QJsonObject& information) = 0;
    virtual void afterClickInfo(const QJsonObject& information) = 0;
    virtual void collectShow(const QString& adCode, const QMap<QString, QString>& values,
                             ProbabiltyLevel level, const QString& polycode) = 0;
    virtual void collectClicked(const QString& adCode, const QString& buttonName,
                                const QMap<QString, QString>& values, const QString& polycode) = 0;
    virtual IKOrrinService* service() = 0;
    virtual QWidget* customClientWidget(const QString& name) = 0;

protected:
    ~IKOrrinHandler() = default;
};

class IKCommonHandler
{
public:
    virtual QString text(const QString& key) = 0;
    virtual QIcon icon(const QString& key, const QObject* context) = 0;
    virtual QPixmap pixmap(const QString& key) = 0;
    virtual void fillVipModeConfig(const QString& key, _VipModeConfig& config) = 0;
    virtual QString resourcePath(const QString& key, ResourceType type) = 0;
    virtual bool reportTaskCenterInfo(const QString& token, const QString& platform,
                                      const QByteArray& data) = 0;

protected:
    ~IKCommonHandler() = default;
};

class IKHandlerGetter
{
public:
    virtual IKOrrinHandler* orrinHandler() = 0;
    virtual IKCommonHandler* commonHandler() = 0;

protected:
    ~IKHandlerGetter() = default;
};

} // namespace KPrivilegeResource

namespace krt {

// The handlers that answer from the suite's resources; null when the product has none.
KPrivilegeResource::IKHandlerGetter* privResHandlerGetter();

} // namespace krt
