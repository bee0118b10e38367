#pragma once

#include "ui/controls/NuvoIconWidget.h"

class NuvoProgressRing;

// An icon that a turning ring replaces while something loads.
class CORVANE_EXPORT NuvoLoadingIconGroup : public NuvoIconWidget
{
    Q_OBJECT
    Q_PROPERTY(bool loading READ isLoading WRITE setLoading)

public:
    explicit NuvoLoadingIconGroup(QWidget* parent = nullptr);
    ~NuvoLoadingIconGroup() override;

    bool isLoading() const;
    void setLoading(bool loading);

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void ensureLoadingWidget();

    NuvoProgressRing* m_loadingWidget = nullptr;
    bool m_isLoading = false;
};
