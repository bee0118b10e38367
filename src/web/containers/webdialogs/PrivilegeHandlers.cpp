#include "services/account/privileges/PrivilegeHandlers.h"

#include "core/UsageEvents.h"
#include "platform/PathInside.h"
#include "platform/krt/dirs.h"
#include "platform/krt/i18n.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "web/containers/webdialogs/PrivilegeDialogs.h"

#include <QCoreApplication>
#include <QFile>
#include <QJsonDocument>
#include <QPixmap>

// Reads the folder "privileges" of the resources, because there is no server for offers and tasks.

namespace {

using namespace KPrivilegeResource;

constexpr int EmptyResponse = -3;
constexpr int IconSize = 24;

const QJsonObject& resources()
{
    static const QJsonObject contents = [] {
        QFile file(krt::dirs::resources("privileges/privileges.json"));
        return file.open(QFile::ReadOnly) ? QJsonDocument::fromJson(file.readAll()).object() : QJsonObject();
    }();
    return contents;
}

QJsonObject configuration(const QString& adCode)
{
    return resources()["configurations"].toObject()[adCode].toObject();
}

void report(const QString& event, const QString& adCode, const QMap<QString, QString>& values,
            const QMap<QString, QString>& more)
{
    corvane::UsageValues usage{{"adcode", adCode}};
    for (const auto& map : {values, more}) {
        for (auto value = map.cbegin(); value != map.cend(); ++value)
            usage.insert(value.key(), *value);
    }
    corvane::postUsageEvent(event, usage);
}

class OrrinHandler : public IKOrrinHandler, public IKOrrinService
{
public:
    virtual ~OrrinHandler() = default;

    bool requestConfig(const OrRinRequestInfo& request) override
    {
        if (!request.receiver || !request.callback)
            return false;
        const auto answer = [callback = request.callback, found = configuration(request.adCode)] {
            if (found.isEmpty())
                callback(OrRinStatus::DataInvalidate, {});
            else
                callback(OrRinStatus::Success, {found});
        };
        return QMetaObject::invokeMethod(request.receiver, answer, Qt::QueuedConnection);
    }
    // Shows the configured offer. extraData can contain an object ("callBackObject") and the name of its
    // method ("callBackFunc") that gets the result.
    void requestInsufficientConfig(const QString& adCode, const QString&, const QVariantMap& extraData, bool,
                                   int, const QVariantMap&, bool) override
    {
        enum Outcome { Closed, Taken, NothingToShow };

        const auto tell = [receiver = QPointer<QObject>(extraData["callBackObject"].value<QObject*>()),
                           method = extraData["callBackFunc"].toString().toLatin1()](Outcome outcome) {
            if (receiver && !method.isEmpty())
                QMetaObject::invokeMethod(receiver, method.constData(), Q_ARG(int, outcome));
        };
        const auto show = [tell, found = configuration(adCode)] {
            if (found.isEmpty())
                tell(NothingToShow);
            else
                showInfoDialog(found, [tell](bool isTaken) { tell(isTaken ? Taken : Closed); });
        };
        QMetaObject::invokeMethod(qApp, show, Qt::QueuedConnection);
    }
    void createInfoDialog(const QJsonObject& information) override
    {
        if (!information.isEmpty())
            showInfoDialog(information);
    }
    void afterClickInfo(const QJsonObject& information) override { followInfo(information); }
    void collectShow(const QString& adCode, const QMap<QString, QString>& values, ProbabiltyLevel level,
                     const QString& polycode) override
    {
        report("orrin_show", adCode, values, {{"level", QString::number(level)}, {"polycode", polycode}});
    }
    void collectClicked(const QString& adCode, const QString& buttonName,
                        const QMap<QString, QString>& values, const QString& polycode) override
    {
        report("orrin_click", adCode, values, {{"btnname", buttonName}, {"polycode", polycode}});
    }
    IKOrrinService* service() override { return this; }
    QWidget* customClientWidget(const QString&) override { return nullptr; }

    void get(const QStringList& adCodes, const QString&, const Filters&, Answer answer) override
    {
        QMap<QString, QJsonObject> found;
        for (const QString& adCode : adCodes) {
            const QJsonObject one = configuration(adCode);
            if (!one.isEmpty())
                found.insert(adCode, one);
        }
        const auto call = [=] { answer(found.isEmpty() ? EmptyResponse : 0, {}, found); };
        QMetaObject::invokeMethod(qApp, call, Qt::QueuedConnection);
    }
    void showCollect(const QString& adCode, const QMap<QString, QString>& values) override
    {
        report("orrin_show", adCode, values, {});
    }
    void clickCollect(const QString& adCode, const QString& buttonName,
                      const QMap<QString, QString>& values) override
    {
        report("orrin_click", adCode, values, {{"btnname", buttonName}});
    }
};

class CommonHandler : public IKCommonHandler
{
public:
    virtual ~CommonHandler() = default;

    // The texts can be translated.
    QString text(const QString& key) override
    {
        return krt::l10n::getString("privilege_" + key, {}, resources()["texts"].toObject()[key].toString());
    }
    QIcon icon(const QString& key, const QObject* context) override
    {
        const QIcon icon = KDrawHelper::loadIcon("privilege_" + key, context);
        return icon.pixmap(IconSize).isNull() ? QIcon() : icon;
    }
    QPixmap pixmap(const QString& key) override { return icon(key, nullptr).pixmap(IconSize); }
    void fillVipModeConfig(const QString&, _VipModeConfig&) override {}
    QString resourcePath(const QString& key, ResourceType) override
    {
        return platform::leadsInside(key) ? krt::dirs::resources("privileges/" + key) : QString();
    }
    bool reportTaskCenterInfo(const QString&, const QString&, const QByteArray&) override { return false; }
};

class HandlerGetter : public IKHandlerGetter
{
public:
    virtual ~HandlerGetter() = default;

    IKOrrinHandler* orrinHandler() override { return &m_orrin; }
    IKCommonHandler* commonHandler() override { return &m_common; }

private:
    OrrinHandler m_orrin;
    CommonHandler m_common;
};

} // namespace

namespace krt {

KPrivilegeResource::IKHandlerGetter* privResHandlerGetter()
{
    static HandlerGetter getter;
    return resources().isEmpty() ? nullptr : &getter;
}

} // namespace krt
