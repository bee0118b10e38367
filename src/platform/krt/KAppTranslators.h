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

    // Installs all translations of the languages ("de_DE"), the first one with the last word; an empty list
    // means the interface's language. With replace, those installed before are removed first. False when a
    // language has no translation; English needs none.
    bool setup(const QStringList& languages, bool replace = false);

private:
    struct Private;
    std::unique_ptr<Private> d;
};

} // namespace krt
