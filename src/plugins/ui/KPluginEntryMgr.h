#pragma once

#include "platform/Export.h"

#include <QJsonDocument>
#include <QObject>
#include <QPointer>

#include <vector>

class KCustomUi_CustomUIBase;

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
    void onCatalogueChanged();
    void forgetTarget(const QObject* target);
    bool getEntryList(QJsonDocument& entry) const;
    void loadCustomUi(const QJsonDocument& entry);

    QJsonDocument m_entry; // the part of the catalogue from which m_made was created
    std::vector<QPointer<KCustomUi_CustomUIBase>> m_made;
    std::vector<QPointer<QObject>> m_targets; // other windows that have the user interface
};
