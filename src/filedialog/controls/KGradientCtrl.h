#pragma once

#include "platform/Export.h"

#include <QWidget>

class KDrawButton;
class NuvoLineEditor;

// A place that the user has added and can rename. It fades out when it is removed.
class CORVANE_EXPORT KGradientCtrl : public QWidget
{
    Q_OBJECT

public:
    KGradientCtrl(int id, const QString& icon, const QString& label, QWidget* parent = nullptr);
    ~KGradientCtrl() override;

    QString label() const;
    void startEditing();
    // Call for each mouse press in the dialog, with the pressed widget. A press outside the field ends the
    // renaming; an empty name leaves the label unchanged. Returns false if nothing was being renamed.
    bool syncWithControl(const QWidget* pressed);
    void startFadeOut();

Q_SIGNALS:
    void clicked();
    void labelChanged(const QString& label);
    // Emitted when the widget is invisible and can be deleted.
    void fadedOut();

private:
    void endEditing();

    KDrawButton* const m_button;
    NuvoLineEditor* const m_editor;
};
