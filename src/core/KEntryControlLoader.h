#pragma once

#include <QObject>

// Gives the runtime library the add-on that hides what an organisation's policy forbids. The application
// object creates and owns it while the product's switch is on.
class KEntryControlLoader : public QObject
{
    Q_OBJECT

public:
    explicit KEntryControlLoader(QObject* parent = nullptr);
};
