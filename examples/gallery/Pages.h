#pragma once

#include <QString>

#include <vector>

class QWidget;

// One page of the gallery: a widget family, or a service that a person can see.
struct Page
{
    QString name; // the picture's file name
    QString title;
    QWidget* (*create)();
};

const std::vector<Page>& allPages();

// Each is written in pages/, in the file of its name.
QWidget* createButtonsPage();
QWidget* createChoicesPage();
QWidget* createDialogsPage();
QWidget* createDrawingPage();
QWidget* createFileTypesPage();
QWidget* createIconsPage();
QWidget* createMachinePage();
QWidget* createShadowsPage();
QWidget* createStandardPage();
QWidget* createStatesPage();
QWidget* createWelcomePage();
QWidget* createThemePage();
