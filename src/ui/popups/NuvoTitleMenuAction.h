#pragma once

#include "ui/popups/NuvoStaticMenuAction.h"

class NuvoContentLabel;

// A heading above menu items.
class CORVANE_EXPORT NuvoTitleMenuAction : public NuvoStaticMenuAction
{
    Q_OBJECT

public:
    NuvoTitleMenuAction(QWidget* parent, const QString& text);
    ~NuvoTitleMenuAction() override;

    QString text() const;
    void setText(const QString& text);
    // Returns the label, or null if the item has no parent.
    NuvoContentLabel* contentLabel() const;

protected:
    bool event(QEvent* event) override;

private:
    NuvoContentLabel* m_label = nullptr;
};
