#include "servers/PemFiles.h"
#include "servers/Servers.h"

#include <QDateTime>
#include <QJsonArray>
#include <QJsonDocument>
#include <QRegularExpression>
#include <QSet>
#include <QUuid>

#include <mutex>

// The service of the AI assistant. It has no model: it finds the sentences of a text that belong to a
// question. Chats are stored for each user. A request is {"user", "data", "source", "ext"}. The response
// consists of lines of JSON, the last one with "msg_finished".

namespace servers {

namespace {

constexpr qint64 StreamedBytesPerSecond = 2500; // about thirty words

QByteArray line(const QJsonObject& data, bool isFinished)
{
    const QJsonObject answer{{"data", QString::fromUtf8(QJsonDocument(data).toJson(QJsonDocument::Compact))},
                             {"msg_finished", isFinished}};
    return QJsonDocument(answer).toJson(QJsonDocument::Compact) + '\n';
}

Answer answerWith(const QByteArray& lines)
{
    return {200, lines, "application/x-ndjson"};
}

Answer refuse(const char* code, const char* message)
{
    const QJsonObject answer{{"error_code", code}, {"error_message", message}, {"msg_finished", true}};
    return answerWith(QJsonDocument(answer).toJson(QJsonDocument::Compact) + '\n');
}

// Returns the words that are long enough to tell what a sentence is about.
QSet<QString> words(const QString& text)
{
    QSet<QString> all;
    for (const QString& word : text.toLower().split(QRegularExpression("\\W+"), Qt::SkipEmptyParts)) {
        if (word.size() > 3)
            all << word;
    }
    return all;
}

QString answerTo(const QString& question, const QString& document)
{
    if (document.trimmed().isEmpty())
        return "There is no text to read. Open one, then ask me about it.";
    const QStringList sentences =
        document.simplified().split(QRegularExpression("(?<=[.!?])\\s+"), Qt::SkipEmptyParts);
    const QSet<QString> wanted = words(question);
    QStringList found;
    for (const QString& sentence : sentences) {
        if (words(sentence).intersects(wanted))
            found << sentence;
    }
    if (!found.isEmpty())
        return "The text says: " + found.mid(0, 3).join(' ');
    return QString("The text has %1 sentences and begins like this: %2")
        .arg(sentences.size())
        .arg(sentences.first());
}

// The users' chats: {"user": [{"chat_id", "msg_list": [a message as programs get it]}]}
class Chats
{
public:
    Answer session(const QString& user, const QJsonObject& data)
    {
        const std::lock_guard lock(m_mutex);
        QJsonObject all = read();
        QJsonArray chats = all[user].toArray();
        if (chats.isEmpty() || data["new"].toBool()) {
            chats << QJsonObject{{"chat_id", QUuid::createUuid().toString(QUuid::WithoutBraces)}};
            all[user] = chats;
            if (!write(all))
                return refuse("not_kept", "The chat couldn't be saved.");
        }
        return answerWith(line({{"chat_id", chats.last()["chat_id"]}}, true));
    }

    Answer history(const QString& user, const QJsonObject& data)
    {
        const std::lock_guard lock(m_mutex);
        const QJsonArray chats = read()[user].toArray();
        const int index = indexOf(chats, data["chat_id"].toString());
        return answerWith(
            line({{"chat_id", data["chat_id"]}, {"msg_list", chats[index].toObject()["msg_list"].toArray()}},
                 true));
    }

    Answer complete(const QString& user, const QJsonObject& data)
    {
        const QString question = data["question"].toString();
        const QString text = answerTo(question, data["document"].toString());
        const QString id = QUuid::createUuid().toString(QUuid::WithoutBraces);
        const QJsonObject reply{{"reply_input", QJsonObject{{"text", question}}},
                                {"reply_bubble", QJsonObject{{"text", text}}}};
        const QJsonObject message{{"msg_id", id},
                                  {"time", QDateTime::currentDateTimeUtc().toString(Qt::ISODate)},
                                  {"ext_bubble_info", QJsonObject{{"reply_data", reply}}}};
        const bool isKept = change(user, data["chat_id"].toString(), [&](QJsonArray& messages) {
            messages << message;
            return true;
        });
        if (!isKept)
            return refuse("no_such_chat", "This chat no longer exists.");

        QByteArray lines;
        for (const QString& word : text.split(' '))
            lines += line({{"text", word + ' '}}, false);
        Answer answer = answerWith(lines + line({{"msg_id", id}}, true));
        answer.bytesPerSecond = StreamedBytesPerSecond;
        return answer;
    }

    Answer comment(const QString& user, const QJsonObject& data)
    {
        const bool isKept = change(user, data["chat_id"].toString(), [&](QJsonArray& messages) {
            for (int index = 0; index < messages.size(); ++index) {
                QJsonObject message = messages[index].toObject();
                if (message["msg_id"] != data["msg_id"])
                    continue;
                message["comment"] = data["comment"];
                messages[index] = message;
                return true;
            }
            return false;
        });
        return isKept ? answerWith(line({}, true)) : refuse("no_such_message", "There is no such answer.");
    }

private:
    static QString path() { return Servers::usualFolder() + "/chats.json"; }

    static QJsonObject read() { return QJsonDocument::fromJson(readFile(path())).object(); }

    static bool write(const QJsonObject& chats)
    {
        return writePrivateFile(path(), QJsonDocument(chats).toJson());
    }

    static int indexOf(const QJsonArray& chats, const QString& id)
    {
        int index = chats.size() - 1;
        while (index >= 0 && chats[index].toObject()["chat_id"] != id)
            --index;
        return index;
    }

    bool change(const QString& user, const QString& id,
                const std::function<bool(QJsonArray& messages)>& change)
    {
        const std::lock_guard lock(m_mutex);
        QJsonObject all = read();
        QJsonArray chats = all[user].toArray();
        const int index = indexOf(chats, id);
        if (index < 0)
            return false;
        QJsonObject chat = chats[index].toObject();
        QJsonArray messages = chat["msg_list"].toArray();
        if (!change(messages))
            return false;
        chat["msg_list"] = messages;
        chats[index] = chat;
        all[user] = chats;
        return write(all);
    }

    std::mutex m_mutex; // requests arrive on several threads
};

Answer guide(const QString&, const QJsonObject&)
{
    return answerWith(line({{"text", "Ask me about the text next to this chat."}}, true));
}

Answer prompts(const QString&, const QJsonObject&)
{
    return answerWith(line({{"list", QJsonArray{"How does it begin?", "What is it about?"}}}, true));
}

// Returns questions that the user may want to ask next.
Answer guesses(const QString&, const QJsonObject& data)
{
    QStringList topics = words(data["question"].toString()).values();
    topics.sort();
    QJsonArray list;
    for (const QString& topic : topics.mid(0, 2))
        list << QString("What else does it say about “%1”?").arg(topic);
    return answerWith(line({{"list", list}}, true));
}

} // namespace

void addAssistantServer(Servers& servers)
{
    using Method = std::function<Answer(const QString& user, const QJsonObject& data)>;

    const auto chats = std::make_shared<Chats>();
    const auto method = [chats](Answer (Chats::*function)(const QString&, const QJsonObject&)) -> Method {
        return [=](const QString& user, const QJsonObject& data) { return (*chats.*function)(user, data); };
    };
    const std::tuple<const char*, const char*, Method> methods[] = {
        {"get_guide_content", "The assistant's greeting", guide},
        {"get_prompt_tpl_list", "Suggested first questions", prompts},
        {"get_guess_tpl_list", "Suggested follow-up questions", guesses},
        {"get_chat_session", "The user's last chat, or a new one", method(&Chats::session)},
        {"send_completion_msg", "Answers a question about a text", method(&Chats::complete)},
        {"chat_msg_comment", "Stores feedback on an answer", method(&Chats::comment)},
        {"get_sess_msg_history", "The messages of a chat", method(&Chats::history)},
    };
    for (const auto& [name, purpose, answer] : methods) {
        servers.on("POST", QLatin1String("/assistant/") + name, purpose,
                   [answer = answer](const Request& request) {
                       const QJsonObject question = QJsonDocument::fromJson(request.body).object();
                       return answer(question["user"].toString(),
                                     QJsonDocument::fromJson(question["data"].toString().toUtf8()).object());
                   });
    }
    servers.setProductValue("Value/Assistant", "Url", "%1/assistant/");
}

} // namespace servers
