#pragma once

#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"

#include <QWidget>

#include <memory>

class KStyleOptionLiteProgress;

// The base of progress bars and progress rings: a value in a range. The indicator follows the value
// immediately, quickly or slowly. While the value is at its minimum, a short shape can roam along the track.
// When progress begins, the shape finishes its present sweep first. Derived classes draw the shape.
class CORVANE_EXPORT NuvoProgressWidget : public ThemedWidget<QWidget>, public INuvoStyleOptionDrawer
{
    Q_OBJECT
    Q_INTERFACES(INuvoStyleOptionDrawer)
    Q_PROPERTY(int value READ value WRITE setValue)
    Q_PROPERTY(int minimum READ minimum WRITE setMinimum)
    Q_PROPERTY(int maximum READ maximum WRITE setMaximum)
    Q_PROPERTY(bool percentageTextVisible READ isPercentageTextVisible WRITE setPercentageTextVisible)
    Q_PROPERTY(
        PercentageTextFormat percentageTextFormat READ percentageTextFormat WRITE setPercentageTextFormat)
    Q_PROPERTY(double percentageValue READ percentageValue WRITE setPercentageValue)
    Q_PROPERTY(WaitingAnimation waitingAnimation READ waitingAnimation WRITE setWaitingAnimation)
    Q_PROPERTY(ProgressAnimation progressingAnimation READ progressingAnimation WRITE setProgressingAnimation)
    Q_PROPERTY(bool waitingTailStyle READ isWaitingTailStyle WRITE setWaitingTailStyle)
    Q_PROPERTY(bool startingPointVisible READ isStartingPointVisible WRITE setStartingPointVisible)
    Q_PROPERTY(double waitingRoamSpeed READ waitingRoamSpeed WRITE setWaitingRoamSpeed)
    Q_PROPERTY(double slowFollowSpeed READ slowFollowSpeed WRITE setSlowFollowSpeed)
    Q_PROPERTY(QString displayPercentageText READ displayPercentageText)
    Q_PROPERTY(double displayPercentageValue READ displayPercentageValue)
    Q_PROPERTY(RoamingState roamingState READ roamingState)
    Q_PROPERTY(bool waiting READ isWaiting)
    Q_PROPERTY(double displayPercentage READ displayPercentage WRITE setDisplayPercentage)
    Q_PROPERTY(double roamingProgress READ roamingProgress WRITE setRoamingProgress)

public:
    // The movement of the shape while there is no progress. WA_TickedRoaming slows down towards the end of
    // the track.
    enum WaitingAnimation { WA_None, WA_TickedRoaming, WA_LinearRoaming };
    Q_ENUM(WaitingAnimation)
    enum ProgressAnimation { PA_None, PA_QuickFollow, PA_SlowFollow };
    Q_ENUM(ProgressAnimation)
    // The state of the roaming shape. When progress has begun, the shape finishes the present sweep, or one
    // more.
    enum RoamingState {
        RS_None,
        RS_RoamingOnWait,
        RS_RoamingForDelay,
        RS_DelayedRoaming,
        RS_RestartRoaming,
    };
    Q_ENUM(RoamingState)
    enum PercentageTextFormat { PTF_None, PTF_SuffixPercentage };
    Q_ENUM(PercentageTextFormat)

    explicit NuvoProgressWidget(QWidget* parent, bool unused = false);
    ~NuvoProgressWidget() override;

    const NuvoThemeSupports* constThemeSupports() const;
    void setFont(const QFont& font);

    int value() const;
    int minimum() const;
    int maximum() const;
    int valueRange() const;
    // Returns the progress from 0 to 1. setPercentageValue() treats a value above 1 as percent.
    double percentageValue() const;
    void setPercentageValue(double percentage);
    int percentageIntValue() const;
    void setPercentageIntValue(int percentage);
    // Returns whether the value is still at its minimum.
    bool isWaiting() const;

    ProgressAnimation progressingAnimation() const;
    void setProgressingAnimation(ProgressAnimation animation);
    WaitingAnimation waitingAnimation() const;
    void setWaitingAnimation(WaitingAnimation animation);
    // Returns whether the roaming shape fades out towards its tail.
    bool isWaitingTailStyle() const;
    void setWaitingTailStyle(bool tail);
    bool isStartingPointVisible() const;
    void setStartingPointVisible(bool visible);
    // Returns the speed as a share of the track per millisecond. In contrast, setWaitingRoamSpeed() expects
    // the speed per second: as a share or, if it is above 1, in percent.
    double waitingRoamSpeed() const;
    void setWaitingRoamSpeed(double speed);
    double slowFollowSpeed() const;
    void setSlowFollowSpeed(double speed);

    // Returns whether the percentage is shown. While the shape roams, the text is empty.
    bool isPercentageTextVisible() const;
    void setPercentageTextVisible(bool visible);
    PercentageTextFormat percentageTextFormat() const;
    void setPercentageTextFormat(PercentageTextFormat format);
    QString displayPercentageText() const;

    // Returns the progress that is shown at the moment. During an animation, it differs from the value.
    double displayPercentage() const;
    double displayPercentageValue() const;
    RoamingState roamingState() const;
    double roamingProgress() const;
    // Starts the next sweep at `progress`, so that this indicator continues where another one was.
    void setRestartRoaming(double progress);

    QSize minimumSizeHint() const override;
    void styledDraw(const QStyleOption* option, QPainter* painter) const override;

public Q_SLOTS:
    void setMinimum(int minimum);
    void setMaximum(int maximum);
    void setRange(int minimum, int maximum);
    void setValue(int value);
    void reset();

Q_SIGNALS:
    void valueChanged(int value);
    // Emitted when complete progress has been visible long enough and the widget may be hidden.
    void displayEnded();

protected:
    virtual void draw(const KStyleOptionLiteProgress* option, QPainter* painter) const;
    virtual void drawShape(const KStyleOptionLiteProgress* option, QPainter* painter, const QRect& rect,
                           double percentage) const = 0;
    virtual void drawText(const KStyleOptionLiteProgress* option, QPainter* painter, const QRect& rect,
                          double percentage) const;
    // Called last, for anything that a derived class draws over shape and text.
    virtual void drawExtra(const KStyleOptionLiteProgress* option, QPainter* painter, const QRect& shapeRect,
                           const QRect& textRect, double percentage) const;
    virtual void initStyleOption(KStyleOptionLiteProgress& option) const;
    virtual int informingDisplayEndDelayMSecs() const;
    // Returns the length of the roaming shape as a share of the track.
    virtual double waitingAnimationShapePercentage() const;
    virtual double waitingTickedRoamTailSpeedScaler() const;
    virtual double getPercentage(const KStyleOptionLiteProgress* option) const;
    virtual QRect getShapeRect(const KStyleOptionLiteProgress* option) const = 0;
    virtual QRect getTextRect(const KStyleOptionLiteProgress* option) const;
    virtual QBrush getBackgroundBrush(const KStyleOptionLiteProgress* option) const;
    virtual QBrush getForegroundBrush(const KStyleOptionLiteProgress* option) const;
    virtual QGradient tailTransparentGradient(const KStyleOptionLiteProgress* option,
                                              const QColor& color) const;
    // Returns the progress that the text shows.
    virtual double caclPercentage() const;
    virtual QString percentageText() const;
    QString textOf(double share) const;
    virtual void startWaiting();
    virtual void stopWaiting(bool immediately);
    virtual void delayInformDisplayEnd();
    // Called when the progress is no longer complete. Prevents displayEnded() from being emitted.
    virtual void withdrawDisplayEnd();

    void assignValue(int value, bool force);
    void setDisplayPercentage(double percentage);
    void setRoamingProgress(double progress);
    // Sets the number of ticks of the roaming animation after which the shape is painted again. There are 60
    // ticks per second.
    void setRoamingTicksPerFrame(int ticks);
    static QByteArray propDisplayPercentage();
    static QByteArray propRoamingProgress();
    // Enlarges the widget if a new text needs it.
    void makeRoom();
    // Returns whether the roaming shape is shown instead of the progress.
    bool isRoaming() const;

    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

protected Q_SLOTS:
    void onProgressingAnimFinish();
    void onThemePropertiesRefreshed();
    void onThemePropertiesRefresh() override { onThemePropertiesRefreshed(); }

private:
    class Private;
    const std::unique_ptr<Private> d;
};
