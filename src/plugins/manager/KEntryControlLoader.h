#pragma once

#include <QObject>

// Provides the runtime library with the add-on that hides functions according to an organisation's policy,
// and updates the add-on for the next start. Created and owned by the application object if the product
// enables it.
class KEntryControlLoader : public QObject
{
    Q_OBJECT

public:
    explicit KEntryControlLoader(QObject* parent = nullptr);
};
