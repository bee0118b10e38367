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

// The records and handler interfaces that KPrivilegeResource uses.

// The result of a request for a configuration.
enum class OrRinStatus : quint32 {
    Success = 0,
    DataInvalidate = 253,
    NetworkError = 254,
    Timeout = 255,
};

// A request for the configuration of a place in the user interface. The handler ignores conditions that it
// doesn't know.
struct OrRinRequestInfo
{
    QString adCode;
    QString from;
    QPointer<QObject> receiver; // the callback isn't called if receiver is null or has been deleted
    std::function<void(OrRinStatus status, const QList<QJsonObject>& configurations)> callback;
    bool noCache = false;
    bool needRetry = true;
    int timeOut = 0;
    QVariantMap filter;
    QVariantMap expandParams;
};

// The look of a membership mode for the users that it is offered to.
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

// The share of users that send reports. Pages pass their own number.
enum ProbabiltyLevel : int { EveryUser = 0 };

// Provides configurations for pages and sends their reports. Both are identified by ad codes.
class IKOrrinService
{
public:
    using Filters = QPair<QMap<QString, QString>, QMap<QString, QString>>; // conditions, further values
    using Answer =
        std::function<void(int result, const QString& message, const QMap<QString, QJsonObject>& byAdCode)>;

    // Requests configurations. `answer` is called later, with result 0 on success or -3 if there is no
    // configuration.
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

// Provides the configurations for places in the user interface, and shows and reports them.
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

// Provides texts, icons and resources for the functions that an account may use.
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

// Gives access to the two handlers.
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

// Returns the handlers that use the suite's resources, or null if the product has none.
KPrivilegeResource::IKHandlerGetter* privResHandlerGetter();

} // namespace krt
