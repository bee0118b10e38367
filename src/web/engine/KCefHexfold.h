#pragma once

#include <QJsonObject>
#include <QObject>

#include <functional>

// Passes on the values of the first module in a group of the remote configuration, when they are first known
// and each time they change.
class KCefChildHexfold : public QObject
{
    Q_OBJECT

public:
    // Called with the values, which are never empty.
    using Apply = std::function<void(const QJsonObject& values)>;

    KCefChildHexfold(qint64 groupId, Apply apply, QObject* parent);

private Q_SLOTS:
    void onHexfoldChanged(qint64 projectId, qint64 groupId);
    void onHexfoldInitFinished(qint64 projectId);

private:
    void apply() const;

    const qint64 m_groupId;
    const Apply m_apply;
};

// Copies the browser engine's options from the remote configuration to the place where processes read them
// when they start.
class KCefHexfold : public QObject
{
public:
    KCefHexfold();
};
