#pragma once

#include <QObject>
#include <QPair>
#include <QPointer>
#include <QString>

#include <vector>

class NuvoSkin;

// The resource packs that plug-ins and packages add to those of the skin. Every switch of the skin withdraws
// all packs, so they are registered anew then. Owned by the skin manager.
class KSkinPluginResouce : public QObject
{
public:
    explicit KSkinPluginResouce(NuvoSkin* skin);

    // A pack of the same name in the skin's folder is added before it, and so wins.
    void addPluginResource(const QString& name, const QString& folder);
    void removePluginResource(const QString& name, const QString& folder);
    void registerAnew();

private:
    using Pack = QPair<QString, QString>;
    struct Entry
    {
        Pack pack;
        std::vector<Pack> registered;
    };
    void registerEntry(Entry& entry) const;

    const QPointer<NuvoSkin> m_skin;
    std::vector<Entry> m_entries;
};
