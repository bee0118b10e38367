#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QStringList>

#include <memory>

namespace krt {

// Loads the translations of the program, the library and Qt, and installs them in the application. Owned by
// the application object.
class CORVANE_EXPORT KAppTranslators : public QObject
{
    Q_OBJECT
public:
    explicit KAppTranslators(QObject* parent = nullptr);
    ~KAppTranslators() override;

    // Installs the translations of all languages, such as "de_DE". The first one is preferred. If `languages`
    // is empty, uses the interface's language. If `replace` is true, removes earlier translations first.
    // Returns false if a language has no translation. English needs none.
    bool setup(const QStringList& languages, bool replace = false);

private:
    struct Private;
    std::unique_ptr<Private> d;
};

} // namespace krt
