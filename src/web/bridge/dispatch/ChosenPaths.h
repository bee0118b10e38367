#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QStringList>

class QUrl;

// The paths that the user has chosen in the dialogs of a page. They are stored by site, so that another site
// in the same view doesn't get them. Pages of other sites can read and write only these paths. Owned by the
// page's KxWebViewAsynJSObject.
class CORVANE_EXPORT ChosenPaths
{
public:
    enum Use {
        Reading,       // files to open
        Writing,       // a name to save under
        WritingInside, // a folder to save in, except for its hidden files
    };

    void add(const QUrl& page, Use use, const QStringList& paths);
    bool mayRead(const QUrl& page, const QString& path) const;
    bool mayWrite(const QUrl& page, const QString& path) const;

private:
    QStringList chosen(const QUrl& page, Use use) const;

    QMap<std::pair<QString, Use>, QStringList> m_paths;
};
