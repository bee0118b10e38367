#pragma once

#include "platform/Export.h"

#include <QListView>
#include <QPointer>

class NuvoComboBox;
class NuvoComboBoxPopup;
class NuvoFloatingScrollBarSupport;
class QScrollBar;

// The items in the popup of a combo box, with a scroll bar that floats over them.
class CORVANE_EXPORT NuvoComboBoxListView : public QListView
{
    Q_OBJECT

public:
    explicit NuvoComboBoxListView(NuvoComboBox* comboBox = nullptr, QWidget* parent = nullptr);
    ~NuvoComboBoxListView() override;

    void setThemeName(const QString& themeClass);
    bool useQtStyle() const;
    QMargins actualViewportMargins() const;
    void updateViewportContentsMargins();
    // Null while the view has Qt's own.
    QScrollBar* floatingVerticalScrollBar() const;
    // Follows the popup to Qt's looks and back.
    void updateFloatingScrollBar();

    bool eventFilter(QObject* watched, QEvent* event) override;

protected:
    void resizeEvent(QResizeEvent* event) override;

protected Q_SLOTS:
    void onRelatedThemeChanged();

private:
    const NuvoComboBoxPopup* parentPopup() const;
    QString themeClassName() const;
    void ensureFloatingScrollBar();

    const QPointer<NuvoComboBox> m_comboBox;
    NuvoFloatingScrollBarSupport* m_floating = nullptr;
};
