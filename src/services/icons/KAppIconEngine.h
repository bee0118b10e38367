#pragma once

#include "ui/icons/KIconEngine.h"

#include <QMap>
#include <QObject>
#include <QSet>

class KAppIconConfig;

// Paints the icon of an application: the pictures that its addresses give, until then the icon of its name
// that ships with the suite, and where there is neither, one that fits the kind of its name. Owned by its
// QIcon; the app icon loader makes it.
class KAppIconEngine : public QObject, public KIconEngine
{
    Q_OBJECT

public:
    // Each address with the look that its picture is for.
    using Urls = QMap<QString, int>;

    // Only an online icon has a stand-in.
    KAppIconEngine(const QString& iconName, const Urls& urls, bool isOnline);
    ~KAppIconEngine() override;

    QIconEngine* clone() const override;
    // The same icon, not loaded yet, to be painted in other colours.
    KAppIconEngine* copyForBinding() const;
    // Sets the skin's colours, which icons that ship with the suite take at the next load.
    void setShippedIconColors(const StyleColorMap& colors) { m_shippedIconColors = colors; }

Q_SIGNALS:
    // The first picture from the net is there.
    void onlineLoadFinished(const QString& iconName);
    // Comes for each address, with an empty path while there is no file.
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
