/*
 * Pins down the byte format of the chat records and how their reader treats input that does not
 * fit it. One test compares a message byte for byte and reads it back, one damages valid bytes at
 * random, and one writes a text that is too long, which only the reader refuses.
 */
using System.Text;
using Kelvo.Studio.World.Network;

namespace Kelvo.Tests;

public sealed class ChatRecordTests
{
    [Fact]
    public void A_message_has_the_published_layout_with_a_reference_for_a_repeated_text()
    {
        var id = "あ";
        // Latin-1 turns each character into the byte of the same value, so the escapes stand for
        // raw bytes. The * is 42, the length of the type name behind it. Id and name are the same
        // text, so the second is written as a reference to the first.
        var expected = "\0\x01\0\0\0\xff\xff\xff\xff\x01\0\0\0\0\0\0\0" + "\x0c\x02\0\0\0\x05Kelvo"
            + "\x05\x01\0\0\0*Kelvo.Studio.World.Network.ChatMessageData\x03\0\0\0"
            + "\x0csenderUserId\x0asenderName\x07message\x01\x01\x01\x02\0\0\0"
            + "\x06\x03\0\0\0\x03\xe3\x81\x82" + "\x09\x03\0\0\0" + "\x0a" + "\x0b";
        var bytes = ChatMessageData.Serialize(new ChatMessageData(id, id, null));

        Assert.Equal(Encoding.Latin1.GetBytes(expected), bytes);
        Assert.Equal(new ChatMessageData(id, id, null), ChatMessageData.Deserialize(bytes));
    }

    [Fact]
    public void Mutated_bytes_are_read_or_refused_with_one_kind_of_error()
    {
        var original = ChatMessageData.Serialize(new ChatMessageData("id", "みお", new string('a', 200)));
        var random = new Random(17);
        var refused = 0;
        for (var round = 0; round < 5000; round++)
        {
            // A range of an array is a copy, so the original stays whole for the next round. Every
            // tenth round also cuts the end off.
            var bytes = original[..(round % 10 == 0 ? random.Next(1, original.Length) : original.Length)];
            for (var count = random.Next(1, 4); count > 0; count--)
                bytes[random.Next(Math.Min(bytes.Length, 150))] = (byte)random.Next(round % 2 == 0 ? 24 : 256);

            if (Record.Exception(() => ChatMessageData.Deserialize(bytes)) is not { } error)
                continue;

            Assert.IsType<InvalidDataException>(error);
            refused++;
        }

        // At least half must be refused and at least one round must be readable; otherwise the
        // test would exercise only one of the two outcomes.
        Assert.InRange(refused, 2500, 4999);
    }

    [Fact]
    public void A_text_that_no_honest_player_sends_is_refused() => Assert.Throws<InvalidDataException>(
        () => UserJoinData.Deserialize(UserJoinData.Serialize(new UserJoinData("park", new string('a', 501)))));
}
