#pragma once

#include "ui/icons/KIconEngine.h"

#include <QObject>

#include <memory>
#include <unordered_map>

struct KIconObj;

// Stores the icons that were requested by path, and their recoloured copies. Owned by KFullPathIconMgr.
class CORVANE_EXPORT KFullPathIconLoader : public QObject
{
    Q_OBJECT

public:
    explicit KFullPathIconLoader(QObject* parent = nullptr);
    ~KFullPathIconLoader() override;

    // Returns the icon. See KFullPathIconEngine for `paths`.
    QIcon getIcon(const QString& paths);
    // Returns a copy, or a null icon if this loader didn't create the icon.
    QIcon cloneIcon(const QIcon& icon);
    void adjustIconColor(qint64 cacheKey, const KIconEngine::StyleColorMap& colors);
    // Has all icons load their files again when they are next used.
    void reset();

private:
    KIconObj* keep(KIconEngine* engine);

    std::unordered_map<qint64, std::unique_ptr<KIconObj>> m_recordsByKey;
    QHash<QString, KIconObj*> m_recordsByPath;
};
