#pragma once

#include "apps/store/KJsPluginLoader.h"

#include <QSharedPointer>
#include <QStringList>

class QLibrary;

// Loads the add-on that handles calls of the store's pages. Available only in the programs for text
// documents, spreadsheets and presentations.
class CORVANE_EXPORT KLumioJsServiceLoader : public KJsPluginLoader
{
    Q_OBJECT

public:
    static KLumioJsServiceLoader& instance();

    bool load(bool pathOnly) override;
    QString dllPath() override;
    bool isLoaded() override { return !m_library.isNull(); }
    void loadLumioJsapiService() override;

private Q_SLOTS:
    void onloadFinished();
    void onTargetPluginLoadSuccess();

private:
    bool canLoad() const;
    void update();
    void setFolder(const QString& folder);

    const QString m_pluginName;
    QString m_libraryPath;
    QSharedPointer<QLibrary> m_library;
    QStringList m_loadedApps;

    KLumioJsServiceLoader();
};
