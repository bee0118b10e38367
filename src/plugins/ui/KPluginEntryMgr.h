#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>

#include <vector>

class KCustomUi_CustomUIBase;
class QJsonDocument;

// Creates the user interface that the catalogue of the suite's components describes, once plug-ins and apps
// are available. Owned by KPluginUiMgr.
class CORVANE_EXPORT KPluginEntryMgr : public QObject
{
    Q_OBJECT

public:
    explicit KPluginEntryMgr(QObject* parent);
    ~KPluginEntryMgr() override;

    void load();
    void copyCustomUi(QObject* target);
    void removeCustomUi(QObject* target);

public Q_SLOTS:
    void onAppMgrLoadFinished();
    void onPluginMgrLoadFinished();

private:
    void doLoad();
    void forgetTarget(const QObject* target);
    bool getEntryList(QJsonDocument& entry) const;
    void loadCustomUi(const QJsonDocument& entry);

    std::vector<QPointer<KCustomUi_CustomUIBase>> m_made;
    std::vector<QPointer<QObject>> m_targets; // other windows that have the user interface
};
