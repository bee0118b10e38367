#pragma once

#include "platform/Export.h"

#include <QListWidget>

#include <memory>

// A list of texts in the suite's look. Lists that are to look different share the delegate and take a theme
// class of their own.
class CORVANE_EXPORT NuvoListWidget : public QListWidget
{
    Q_OBJECT

public:
    explicit NuvoListWidget(QWidget* parent = nullptr);
    ~NuvoListWidget() override;

    void applyThemeClass(const QString& name);

    // The delegate shows the selected item as pressed for as long.
    bool isMousePressed() const;

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    class Private;
    const std::unique_ptr<Private> d;
};
