#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QHash>
#include <QList>
#include <QObject>

namespace pugi {
class xml_node;
}

// The colours in which a skin repaints its icons, keyed by icon colour name. Owned by the theme loader.
class CORVANE_EXPORT KIconColorLoader : public QObject
{
    Q_OBJECT

public:
    explicit KIconColorLoader(QObject* parent = nullptr);
    ~KIconColorLoader() override;

    void setupXml(const pugi::xml_node& iconSet);
    void reset();
    QList<QColor> iconColors(const QString& name) const;

private:
    QHash<QString, QList<QColor>> m_colors;
};
