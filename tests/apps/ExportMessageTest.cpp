/*
 * Checks the messages that pass between the program and its exporter as JSON texts with a size in
 * front. The first test sends two messages through writeTo, IPCMessageReader and fromText; the
 * second gives the last two what they must refuse.
 */
#include "apps/exporting/IPCMessage.h"

#include <QBuffer>
#include <QDataStream>

#include <gmock/gmock.h>

TEST(ExportMessageTest, TextsArriveWholeHoweverTheyAreCut)
{
    const IPCMessage first(IPCMessage::Request, IPCMessage::Export, {{"filename", R"(a" /x="ö.txt)"}});
    const IPCMessage second(IPCMessage::Response, IPCMessage::Cancel, {{"result", "0"}});
    QBuffer all;
    all.open(QBuffer::WriteOnly);
    first.writeTo(all);
    second.writeTo(all);

    IPCMessageReader reader;
    QStringList texts;
    // Each call brings a single byte, so the reader has to keep what it has so far, and an
    // incomplete text isn't an error.
    for (const char byte : all.data()) {
        QByteArray piece(1, byte);
        QBuffer device(&piece);
        device.open(QBuffer::ReadOnly);
        ASSERT_TRUE(reader.read(device, texts));
    }
    ASSERT_EQ(texts, (QStringList{first.text(), second.text()}));
    const auto read = IPCMessage::fromText(texts[0]);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->kind, IPCMessage::Request);
    EXPECT_EQ(read->action, IPCMessage::Export);
    EXPECT_EQ(read->parameters, first.parameters);
}

TEST(ExportMessageTest, WhatIsNoMessageIsRefused)
{
    // The last four have one fault each: no uuid, a capital in the schema, an unknown action, and
    // params that are a text instead of an object.
    for (const char* text : {"", "[]", R"({"action":"export","schema":"response","params":{}})",
                             R"({"action":"export","schema":"Response","uuid":"","params":{}})",
                             R"({"action":"print","schema":"response","uuid":"","params":{}})",
                             R"({"action":"export","schema":"response","uuid":"","params":"result=0"})"})
        EXPECT_FALSE(IPCMessage::fromText(text)) << text;
    // The sizes are an odd one, one just above 2^20 and one near the top of quint32. No text
    // follows, so the size alone must be enough to refuse.
    for (const quint32 size : {3u, (1u << 20) + 2, 0xFFFFFFF0u}) {
        QBuffer device;
        device.open(QBuffer::ReadWrite);
        QDataStream(&device) << size;
        device.seek(0);
        QStringList texts;
        EXPECT_FALSE(IPCMessageReader().read(device, texts)) << size;
    }
}
