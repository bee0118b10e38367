#pragma once

#include "platform/Export.h"

#include <QObject>

#include <functional>
#include <memory>

class NuvoScrollBar;
class QAbstractScrollArea;
class QScrollBar;
class QWidget;

// Puts scroll bars over the content of a scroll area, instead of beside the content. They are visible while
// there is something to scroll. Owned by the area.
class CORVANE_EXPORT NuvoFloatingScrollBarSupport : public QObject
{
    Q_OBJECT

public:
    using ScrollBarGenerator = std::function<QScrollBar*(QWidget* host)>;

    // Replaces the area's scroll bars, unless the area's policies turn them off.
    explicit NuvoFloatingScrollBarSupport(QAbstractScrollArea* area);
    ~NuvoFloatingScrollBarSupport() override;

    bool isFloatingVScrollBarEnabled() const;
    void setFloatingVScrollBarEnabled(bool enabled);
    bool isFloatingHScrollBarEnabled() const;
    void setFloatingHScrollBarEnabled(bool enabled);

    // Returns the vertical bar, or null if none has been needed yet.
    QScrollBar* floatingVScrollBar() const;
    QScrollBar* floatingHScrollBar() const;
    // Sets a function that creates the scroll bars, and replaces those in use. Only a NuvoScrollBar is placed
    // automatically.
    void setScrollBarGenerator(const ScrollBarGenerator& generator);

    // Returns the widget that contains the bars instead of the area, or null.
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
