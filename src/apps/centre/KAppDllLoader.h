#pragma once

#include "apps/centre/KAppLoader.h"

#include <QSharedPointer>

class QLibrary;

// Also loads the library that the app's property "entryDll" names, from the app's own folder. It stays loaded
// as long as the process lives.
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
