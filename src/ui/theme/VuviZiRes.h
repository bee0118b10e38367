#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QObject>

// The toolkit's own resources and translations, loaded once by the first call. Owned by the application
// object. The resources are unregistered when the application quits.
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

    QHash<QString, QString> m_packages; // resource roots, keyed by package
    bool m_translatorInstalled = false;
    bool m_rccLoaded = false;
};
