#pragma once

#include <QMap>
#include <QStringList>

class QUrl;

// What the user has chosen in the dialogs of a page. Pages of other sites read and write nothing else; a site
// that comes later in the same view has none of it.
class ChosenPaths
{
public:
    enum Use {
        Reading,       // files to open
        Writing,       // a name to save under
        WritingInside, // a folder to save in
    };

    void add(const QUrl& page, Use use, const QStringList& paths);
    bool mayRead(const QUrl& page, const QString& path) const;
    bool mayWrite(const QUrl& page, const QString& path) const;

private:
    QStringList chosen(const QUrl& page, Use use) const;

    QMap<std::pair<QString, Use>, QStringList> m_paths;
};
