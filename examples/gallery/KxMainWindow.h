#pragma once

#include <QWidget>

// A window of the gallery with a text that the AI assistant can be asked about. The assistant's add-on finds
// it among the program's widgets.
class KxMainWindow : public QWidget
{
public:
    using QWidget::QWidget;

    virtual QString documentId() const = 0;
    virtual QString documentText() const = 0;
    // The assistant's dock panel, which is a part of the window, hears of the text.
    virtual void hearFromAssistant(const QJsonObject& message, const QString& businessName) = 0;
};
