/*
 * Keeps a list of packs in the order they were added, and registers each with the skin's resource
 * loader. For every pack, the same name in the skin's folder is tried first and then the pack's
 * own folder. What was really registered is noted with the entry, and only that is unregistered
 * when the pack is removed.
 */
#include "ui/skin/KSkinPluginResouce.h"

#include "ui/theme/IKResourceLoader.h"
#include "ui/theme/NuvoSkin.h"

#include <algorithm>

KSkinPluginResouce::KSkinPluginResouce(NuvoSkin* skin)
    : QObject(skin)
    , m_skin(skin)
{}

void KSkinPluginResouce::addPluginResource(const QString& name, const QString& folder)
{
    // Adding a pack again replaces its entry and moves it to the end.
    removePluginResource(name, folder);
    m_entries.push_back({{name, folder}, {}});
    registerEntry(m_entries.back());
}

void KSkinPluginResouce::registerEntry(Entry& entry) const
{
    // After a change of the skin the notes describe registrations that are gone.
    entry.registered.clear();
    if (!m_skin)
        return;
    IKResourceLoader& loader = *m_skin->getResourceLoader();
    const QString& name = entry.pack.first;
    for (const Pack& pack : {Pack(name, m_skinFolder), entry.pack}) {
        // Packs that the skin has registered itself aren't unregistered by this object.
        if (!pack.second.isEmpty() && !loader.isHasResource(name, pack.second) &&
            loader.addResource(name, pack.second))
            entry.registered.push_back(pack);
    }
}

void KSkinPluginResouce::removePluginResource(const QString& name, const QString& folder)
{
    const auto entry = std::find_if(m_entries.begin(), m_entries.end(), [&](const Entry& candidate) {
        return candidate.pack == Pack(name, folder);
    });
    if (entry == m_entries.end())
        return;
    for (const Pack& pack : entry->registered) {
        if (m_skin)
            m_skin->getResourceLoader()->removeResource(pack.first, pack.second);
    }
    m_entries.erase(entry);
}

void KSkinPluginResouce::followSkin(const QString& skinFolder)
{
    // Set before the loop, because registerEntry() reads it.
    m_skinFolder = skinFolder;
    for (Entry& entry : m_entries)
        registerEntry(entry);
}
