#pragma once

#include "platform/Export.h"

#include <QList>
#include <QMultiHash>
#include <QObject>
#include <QPair>
#include <QString>

namespace pugi {
class xml_node;
}

// Collects the folders in which a skin's named icons are searched, from the theme files of the skin and its
// bases. Owned by the skin.
class CORVANE_EXPORT KIconSearchPathParser : public QObject
{
    Q_OBJECT

public:
    // A folder and the type of the icons in it: "png" or "svg".
    using IconDir = QPair<QString, QString>;

    explicit KIconSearchPathParser(QObject* parent = nullptr);
    ~KIconSearchPathParser() override;

    // Reads firstIcon and the "icon" elements that follow it.
    void setupXml(const pugi::xml_node& firstIcon);
    void reset();
    void setSkinPath(const QString& folder);

    QList<IconDir> iconSearchDirs() const;
    QMultiHash<QString, IconDir> relativeDirs() const;

private:
    void readPath(const QString& customPath, const QString& path, const QString& type);
    void addDir(const QString& folder, const QString& type);

    QList<IconDir> m_iconSearchDirs;
    QMultiHash<QString, IconDir> m_relativeDirs;
    QString m_skinPath;
};
