#pragma once

#include "ui/icons/KIconEngine.h"

#include <QObject>

#include <memory>
#include <unordered_map>

struct KIconObj;

// Keeps the icons that were asked for by their paths, and their recoloured copies. Owned by KFullPathIconMgr.
class CORVANE_EXPORT KFullPathIconLoader : public QObject
{
    Q_OBJECT

public:
    explicit KFullPathIconLoader(QObject* parent = nullptr);
    ~KFullPathIconLoader() override;

    // The paths are those of KFullPathIconEngine.
    QIcon getIcon(const QString& paths);
    // Null for an icon that this loader didn't make.
    QIcon cloneIcon(const QIcon& icon);
    void adjustIconColor(qint64 cacheKey, const KIconEngine::StyleColorMap& colors);
    // All icons that were asked for load again when they are next used.
    void reset();

private:
    KIconObj* keep(KIconEngine* engine);

    std::unordered_map<qint64, std::unique_ptr<KIconObj>> m_recordsByKey;
    QHash<QString, KIconObj*> m_recordsByPath;
};
