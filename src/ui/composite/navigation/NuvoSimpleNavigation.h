#pragma once

#include "ui/composite/navigation/NuvoButtonGroup.h"

// The base of navigations whose items are rows with the navigation's full width.
class CORVANE_EXPORT NuvoSimpleNavigation : public NuvoButtonGroup
{
    Q_OBJECT

public:
    explicit NuvoSimpleNavigation(QWidget* parent = nullptr);
    ~NuvoSimpleNavigation() override;
};

// A navigation with low rows, for panes.
class CORVANE_EXPORT NuvoContainerNavigation : public NuvoSimpleNavigation
{
    Q_OBJECT

public:
    explicit NuvoContainerNavigation(QWidget* parent = nullptr);
    ~NuvoContainerNavigation() override;

protected:
    NuvoButtonGroupItem* createButton() override;
};

// A navigation with higher rows, for a whole window.
class CORVANE_EXPORT NuvoGlobalNavigation : public NuvoSimpleNavigation
{
    Q_OBJECT

public:
    explicit NuvoGlobalNavigation(QWidget* parent = nullptr);
    ~NuvoGlobalNavigation() override;

protected:
    NuvoButtonGroupItem* createButton() override;
};
