#pragma once

#include <QTimer>

// A timer that runs while somebody needs it: each need adds a reference, and the last release stops it.
class KReferencedTimer : public QTimer
{
    Q_OBJECT

public:
    using QTimer::QTimer;

    int getReference() const { return m_references; }

public Q_SLOTS:
    void addReference();
    void releaseReference();

private:
    int m_references = 0;
};
