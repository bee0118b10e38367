#pragma once

#include "platform/Export.h"

#include <QListWidget>

#include <memory>

// A list of texts in the toolkit's look. Lists with another look use a theme class of their own.
class CORVANE_EXPORT NuvoListWidget : public QListWidget
{
    Q_OBJECT

public:
    explicit NuvoListWidget(QWidget* parent = nullptr);
    ~NuvoListWidget() override;

    void applyThemeClass(const QString& name);

    // Returns whether the mouse is pressed on the list. The selected item looks pressed meanwhile.
    bool isMousePressed() const;

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    class Private;
    const std::unique_ptr<Private> d;
};
