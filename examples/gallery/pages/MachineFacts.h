#pragma once

#include <QString>
#include <QVector>

// A line of the page about the computer.
struct Fact
{
    QString name;
    QString value; // can contain links and line breaks
};

struct FactSection
{
    QString title;
    // Returns the facts. Their number and order never change, but some values can.
    QVector<Fact> (*facts)();
};

const QVector<FactSection>& factSections();

// Makes the application object determine the values that it doesn't know yet.
void askForFacts();
