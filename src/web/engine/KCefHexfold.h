#pragma once

#include <QJsonObject>
#include <QObject>

#include <functional>

// Hands on what the remote configuration says in the first module of one group: once it is known, and each time that it
// changes.
class KCefChildHexfold : public QObject
{
    Q_OBJECT

public:
    // The values are never empty.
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

// Copies the browser engine's options from the remote configuration to where the next processes read them.
class KCefHexfold : public QObject
{
public:
    KCefHexfold();
};
