#pragma once

#include <QMap>
#include <QPointer>
#include <QVariantMap>
#include <QWidget>

#include <functional>

// The contents of an operation panel, which offers something to the user in front of a window. The add-on
// "kprivilegeresource" shows it.
struct AppOperationPanelParam
{
    enum TipTime { UsualTime = 0, PaymentTime = 1 };

    // The origin of a purchase that the user makes in the panel.
    struct Payment
    {
        QString position;
        QString component;
        QString configuration;
        QString source;
    };

    QString channelCode; // the offer to show
    int tipTime = UsualTime;
    QString src;
    QString appid;
    QString funcName;
    Payment payment;
    QVariantMap filter;
    QPointer<QWidget> parent;
    QPointer<QObject> receiver; // the owner of callback, which isn't called after receiver is deleted
    std::function<void(const QString& channelCode, int result)> callback;
    bool modal = false;
    QVariantMap extra; // "textReplaceMap": texts to replace; "extraCollectInfo": data for reports
};

// Shows operation panels. Implemented by the add-on "kprivilegeresource".
class IAppOperationPanelMgr
{
public:
    // Shows the panel. Its callback is called when the panel is closed, with 1 if the user has accepted the
    // offer.
    virtual void show(AppOperationPanelParam& panel) = 0;

protected:
    ~IAppOperationPanelMgr() = default;
};

// The add-on's function.
extern "C" Q_DECL_EXPORT IAppOperationPanelMgr* GetAppOperationPanelMgr();
