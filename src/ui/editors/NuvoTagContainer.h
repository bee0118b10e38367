#pragma once

#include <QLineEdit>
#include <QPointer>

class NuvoTagWidget;
class QHBoxLayout;
class QScrollArea;

// What a tag selector has in the place of a text: its chips, side by side. Those beyond the edge come into
// view with the wheel and with the focus.
class NuvoTagContainer : public QLineEdit
{
    Q_OBJECT

public:
    explicit NuvoTagContainer(QWidget* parent);

    bool contains(const QString& text) const;
    QStringList texts() const;
    void add(NuvoTagWidget* tag);

protected:
    void paintEvent(QPaintEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QScrollArea* const m_area;
    QHBoxLayout* m_tagLayout;
    QList<QPointer<NuvoTagWidget>> m_tags; // a closed one is null
};
