#pragma once

#include "platform/Export.h"

#include <QObject>

#include <functional>
#include <memory>

class NuvoScrollBar;
class QAbstractScrollArea;
class QScrollBar;
class QWidget;

// Lays scroll bars over the content of a scroll area, in place of those that take room beside it. They show
// while there is something to scroll. The area owns it.
class CORVANE_EXPORT NuvoFloatingScrollBarSupport : public QObject
{
    Q_OBJECT

public:
    using ScrollBarGenerator = std::function<QScrollBar*(QWidget* host)>;

    // Takes the place of the bars that the area shows by its policies.
    explicit NuvoFloatingScrollBarSupport(QAbstractScrollArea* area);
    ~NuvoFloatingScrollBarSupport() override;

    bool isFloatingVScrollBarEnabled() const;
    void setFloatingVScrollBarEnabled(bool enabled);
    bool isFloatingHScrollBarEnabled() const;
    void setFloatingHScrollBarEnabled(bool enabled);

    // Null where none has been needed yet.
    QScrollBar* floatingVScrollBar() const;
    QScrollBar* floatingHScrollBar() const;
    // Makes the bars from now on, and new ones for those in use. Only a NuvoScrollBar is placed.
    void setScrollBarGenerator(const ScrollBarGenerator& generator);

    // Holds the bars instead of the area, as long as it lives.
    QWidget* attachWidget() const;
    void setAttachWidget(QWidget* widget);
    void updateScrollBarsGeometry();

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    struct Side;

    QAbstractScrollArea* scrollableParent() const;
    QWidget* host() const;
    QScrollBar* qtScrollBar(const Side& side) const;
    void setEnabled(Side& side, bool enabled);
    void ensureScrollBar(Side& side);
    void followRealScrollBar(Side& side);
    void syncRange(Side& side);
    void updateScrollBars();
    void updateScrollBar(Side& side);
    void updateScrollBarGeometry(NuvoScrollBar* bar);
    void updateOriginScrollBarPolicy(Side& side);

    class Private;
    const std::unique_ptr<Private> d;
};
