#pragma once

#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"

#include <QWidget>

#include <memory>

class KStyleOptionLiteProgress;

// What a progress bar and a progress ring have in common: a value in a range, and the share that shows it,
// which follows at once, quickly or slowly. While the value is at its minimum a short shape can roam along
// the track; when progress begins, it runs out before the share shows. Derived classes draw the shape.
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
    // Ticked roaming slows down in each sweep.
    enum WaitingAnimation { WA_None, WA_TickedRoaming, WA_LinearRoaming };
    Q_ENUM(WaitingAnimation)
    enum ProgressAnimation { PA_None, PA_QuickFollow, PA_SlowFollow };
    Q_ENUM(ProgressAnimation)
    // Once progress has begun, the sweep under way is the last one, or the one before it.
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
    // From 0 to 1. A share above 1 that is set means percent.
    double percentageValue() const;
    void setPercentageValue(double percentage);
    int percentageIntValue() const;
    void setPercentageIntValue(int percentage);
    // Nothing is done yet.
    bool isWaiting() const;

    ProgressAnimation progressingAnimation() const;
    void setProgressingAnimation(ProgressAnimation animation);
    WaitingAnimation waitingAnimation() const;
    void setWaitingAnimation(WaitingAnimation animation);
    // The shape that roams fades out towards its end.
    bool isWaitingTailStyle() const;
    void setWaitingTailStyle(bool tail);
    bool isStartingPointVisible() const;
    void setStartingPointVisible(bool visible);
    // Set a second, as a fraction or, above 1, in percent; read a millisecond.
    double waitingRoamSpeed() const;
    void setWaitingRoamSpeed(double speed);
    double slowFollowSpeed() const;
    void setSlowFollowSpeed(double speed);

    // The text is empty while the shape roams.
    bool isPercentageTextVisible() const;
    void setPercentageTextVisible(bool visible);
    PercentageTextFormat percentageTextFormat() const;
    void setPercentageTextFormat(PercentageTextFormat format);
    QString displayPercentageText() const;

    // What the shape shows on its way to the value.
    double displayPercentage() const;
    double displayPercentageValue() const;
    RoamingState roamingState() const;
    double roamingProgress() const;
    // The next sweep begins here: an indicator that takes the place of another goes on where that one was.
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
    // A completed progress has been shown long enough to be taken away.
    void displayEnded();

protected:
    virtual void draw(const KStyleOptionLiteProgress* option, QPainter* painter) const;
    virtual void drawShape(const KStyleOptionLiteProgress* option, QPainter* painter, const QRect& rect,
                           double percentage) const = 0;
    virtual void drawText(const KStyleOptionLiteProgress* option, QPainter* painter, const QRect& rect,
                          double percentage) const;
    // Painted last.
    virtual void drawExtra(const KStyleOptionLiteProgress* option, QPainter* painter, const QRect& shapeRect,
                           const QRect& textRect, double percentage) const;
    virtual void initStyleOption(KStyleOptionLiteProgress& option) const;
    virtual int informingDisplayEndDelayMSecs() const;
    // The length of the roaming shape, as a share of the track.
    virtual double waitingAnimationShapePercentage() const;
    virtual double waitingTickedRoamTailSpeedScaler() const;
    virtual double getPercentage(const KStyleOptionLiteProgress* option) const;
    virtual QRect getShapeRect(const KStyleOptionLiteProgress* option) const = 0;
    virtual QRect getTextRect(const KStyleOptionLiteProgress* option) const;
    virtual QBrush getBackgroundBrush(const KStyleOptionLiteProgress* option) const;
    virtual QBrush getForegroundBrush(const KStyleOptionLiteProgress* option) const;
    virtual QGradient tailTransparentGradient(const KStyleOptionLiteProgress* option,
                                              const QColor& color) const;
    // The share that the text tells.
    virtual double caclPercentage() const;
    virtual QString percentageText() const;
    QString textOf(double share) const;
    virtual void startWaiting();
    virtual void stopWaiting(bool immediately);
    virtual void delayInformDisplayEnd();
    // The progress isn't complete any more.
    virtual void withdrawDisplayEnd();

    void assignValue(int value, bool force);
    void setDisplayPercentage(double percentage);
    void setRoamingProgress(double progress);
    // Shapes that are dear to paint and move little can leave out ticks of the animation, 60 a second.
    void setRoamingTicksPerFrame(int ticks);
    static QByteArray propDisplayPercentage();
    static QByteArray propRoamingProgress();
    // For a text that has changed.
    void makeRoom();
    // The shape that roams is drawn, and not the share.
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
