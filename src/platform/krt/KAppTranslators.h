#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QStringList>

#include <memory>

namespace krt {

// Loads the translations of the program, the library and Qt and installs them in the application. Owned by
// the application object.
class CORVANE_EXPORT KAppTranslators : public QObject
{
    Q_OBJECT
public:
    explicit KAppTranslators(QObject* parent = nullptr);
    ~KAppTranslators() override;

    // Installs the named translation files ("corvane" for "corvane.qm") of the interface language, the first
    // one with the last word. With replace, the ones installed before are removed first. False when none was
    // found.
    bool setup(const QStringList& names, bool replace = false);

private:
    struct Private;
    std::unique_ptr<Private> d;
};

} // namespace krt
