#pragma once

#include <QObject>
#include <QPair>
#include <QPointer>
#include <QString>

#include <vector>

class NuvoSkin;

// The resource packs of plug-ins and packages. A change of the skin unregisters all packs, so this class
// registers these packs again. Owned by the skin manager.
class KSkinPluginResouce : public QObject
{
public:
    explicit KSkinPluginResouce(NuvoSkin* skin);

    // Adds a pack. A pack of the same name in the skin's folder precedes it.
    void addPluginResource(const QString& name, const QString& folder);
    void removePluginResource(const QString& name, const QString& folder);
    // Registers the packs again, after the skin in skinFolder has replaced the last one.
    void followSkin(const QString& skinFolder);

private:
    using Pack = QPair<QString, QString>;
    struct Entry
    {
        Pack pack;
        std::vector<Pack> registered;
    };
    void registerEntry(Entry& entry) const;

    const QPointer<NuvoSkin> m_skin;
    QString m_skinFolder;
    std::vector<Entry> m_entries;
};
