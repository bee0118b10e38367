#pragma once

#include "apps/centre/KAppLoader.h"

#include <QSharedPointer>

class QLibrary;

// Loads an app and its library, which is named by the app's property "entryDll" and must be in the app's
// folder. The library stays loaded until the process ends.
class CORVANE_EXPORT KAppDllLoader : public KAppLoader
{
    Q_OBJECT

public:
    using KAppLoader::KAppLoader;

    bool isFinished() const override { return !m_library.isNull(); }

protected:
    QLibrary* library() const { return m_library.data(); }
    bool loadEntryLib();

protected Q_SLOTS:
    void onAppLoadSuccess() override;

private:
    QSharedPointer<QLibrary> m_library;
};
