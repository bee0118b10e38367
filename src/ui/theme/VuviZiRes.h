#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QObject>

// The toolkit's own resources and translations, loaded once a process when someone first needs them. The
// application object owns the one instance; its resources are withdrawn when the application quits.
class CORVANE_EXPORT VuviZiRes : public QObject
{
    Q_OBJECT

public:
    static void ensureRes();
    static void ensureRcc();
    static void ensureTranslator();

public Q_SLOTS:
    void term();

private:
    explicit VuviZiRes(QObject* parent);
    static VuviZiRes* getInstance();

    void loadRcc();
    void unLoadRcc();
    void installTranslator();

    static bool s_bTerm;

    // Each package with the resource root that it was registered under.
    QHash<QString, QString> m_packages;
    bool m_translatorInstalled = false;
    bool m_rccLoaded = false;
};
