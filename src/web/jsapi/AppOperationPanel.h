#pragma once

#include <QMap>
#include <QPointer>
#include <QVariantMap>
#include <QWidget>

#include <functional>

// What the add-on for operation panels, "kprivilegeresource", gets and answers. A panel offers the user
// something in front of a window.
struct AppOperationPanelParam
{
    enum TipTime { UsualTime = 0, PaymentTime = 1 };

    // What is bought from the panel is told apart by these.
    struct Payment
    {
        QString position;
        QString component;
        QString configuration;
        QString source;
    };

    QString channelCode; // which offer
    int tipTime = UsualTime;
    QString src;
    QString appid;
    QString funcName;
    Payment payment;
    QVariantMap filter;
    QPointer<QWidget> parent;
    QPointer<QObject> receiver; // without it, nobody is called back
    std::function<void(const QString& channelCode, int result)> callback;
    bool modal = false;
    QVariantMap extra; // "textReplaceMap": texts to put in place of others; "extraCollectInfo": for reports
};

class IAppOperationPanelMgr
{
public:
    // The callback follows when the panel has ended: 1 when the user has taken the offer.
    virtual void show(AppOperationPanelParam& panel) = 0;

protected:
    ~IAppOperationPanelMgr() = default;
};
