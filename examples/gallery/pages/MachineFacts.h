#pragma once

#include <QString>
#include <QVector>

// What the page about the machine says.
struct Fact
{
    QString name;
    QString value; // may have links and line breaks
};

struct FactSection
{
    QString title;
    // Always the same facts; some values may be others the next time.
    QVector<Fact> (*facts)();
};

const QVector<FactSection>& factSections();

// Has the application object find out what it doesn't know yet.
void askForFacts();
