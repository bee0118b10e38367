#pragma once

#include "ui/icons/KIconEngine.h"

#include <QMap>
#include <QObject>
#include <QSet>

class KAppIconConfig;

// Paints the icon of an app from its downloaded images. Until they are available, paints the icon with the
// same name that ships with the suite or, if there is none, a general icon for its kind. Created by the app
// icon loader and owned by its QIcon.
class KAppIconEngine : public QObject, public KIconEngine
{
    Q_OBJECT

public:
    // The images' addresses, with the icon state that each is for.
    using Urls = QMap<QString, int>;

    // If isOnline is false, the icon has no substitute while its images are missing.
    KAppIconEngine(const QString& iconName, const Urls& urls, bool isOnline);
    ~KAppIconEngine() override;

    QIconEngine* clone() const override;
    // Returns a copy that isn't loaded yet, to be painted in other colours.
    KAppIconEngine* copyForBinding() const;
    // Sets the skin's colours. They apply to icons that ship with the suite from the next load.
    void setShippedIconColors(const StyleColorMap& colors) { m_shippedIconColors = colors; }

Q_SIGNALS:
    // Emitted when the first downloaded image is available.
    void onlineLoadFinished(const QString& iconName);
    // Emitted for each address. localPath is empty while there is no file.
    void sigOnlineIconLoadFinished(const QString& iconName, const QString& localPath);

protected:
    void loadIcon() override;

private Q_SLOTS:
    void onDataFilePathReady();

private:
    IconFiles findFiles();
    void startModels();

    const Urls m_urls;
    const bool m_isOnline;
    StyleColorMap m_shippedIconColors;
    QString m_localPath;
    bool m_hasModels = false;
    QHash<KAppIconConfig*, QString> m_modelUrls;
    QSet<KAppIconConfig*> m_pendingModels;
    IconFiles m_onlineFiles;
    bool m_showsOnlineFiles = false;
};
