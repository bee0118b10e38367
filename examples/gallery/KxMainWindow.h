#pragma once

#include <QWidget>

// A window of the gallery with a text for the AI assistant. The assistant's add-on finds it among the
// program's widgets by the name of this class.
class KxMainWindow : public QWidget
{
public:
    using QWidget::QWidget;

    virtual QString documentId() const = 0;
    virtual QString documentText() const = 0;
    // Called when the assistant's dock panel, which is a part of the window, has a message about the text.
    virtual void hearFromAssistant(const QJsonObject& message, const QString& businessName) = 0;
};
