#pragma once

#include "ui/composite/navigation/NuvoButtonGroup.h"

// The base of navigations whose items are rows as wide as the navigation. By itself it has plain items.
class CORVANE_EXPORT NuvoSimpleNavigation : public NuvoButtonGroup
{
    Q_OBJECT

public:
    explicit NuvoSimpleNavigation(QWidget* parent = nullptr);
    ~NuvoSimpleNavigation() override;
};

// Rows for panes.
class CORVANE_EXPORT NuvoContainerNavigation : public NuvoSimpleNavigation
{
    Q_OBJECT

public:
    explicit NuvoContainerNavigation(QWidget* parent = nullptr);
    ~NuvoContainerNavigation() override;

protected:
    NuvoButtonGroupItem* createButton() override;
};

// Higher rows, for the navigation of a whole window.
class CORVANE_EXPORT NuvoGlobalNavigation : public NuvoSimpleNavigation
{
    Q_OBJECT

public:
    explicit NuvoGlobalNavigation(QWidget* parent = nullptr);
    ~NuvoGlobalNavigation() override;

protected:
    NuvoButtonGroupItem* createButton() override;
};
