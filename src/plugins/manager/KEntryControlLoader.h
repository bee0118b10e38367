#pragma once

#include <QObject>

// Gives the runtime library the add-on that hides what an organisation's policy forbids, and keeps the add-on
// up to date for the next start. The application object creates and owns it while the product's switch is on.
class KEntryControlLoader : public QObject
{
    Q_OBJECT

public:
    explicit KEntryControlLoader(QObject* parent = nullptr);
};
