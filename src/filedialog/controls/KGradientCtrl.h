#pragma once

#include "platform/Export.h"

#include <QWidget>

class KDrawButton;
class NuvoLineEditor;

// A place that a person has added, with a name that can be changed there. It fades away when it is removed.
class CORVANE_EXPORT KGradientCtrl : public QWidget
{
    Q_OBJECT

public:
    KGradientCtrl(int id, const QString& icon, const QString& label, QWidget* parent = nullptr);
    ~KGradientCtrl() override;

    QString label() const;
    void startEditing();
    // For every press of the mouse in the dialog: one elsewhere ends the editing. An empty name leaves the
    // label as it was. False when nothing was being edited.
    bool syncWithControl(const QWidget* pressed);
    void startFadeOut();

Q_SIGNALS:
    void clicked();
    void labelChanged(const QString& label);
    // It can be deleted.
    void fadedOut();

private:
    void endEditing();

    KDrawButton* const m_button;
    NuvoLineEditor* const m_editor;
};
