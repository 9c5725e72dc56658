/*
 * Turns objects into bytes by way of their message, and bytes into objects by decoding the whole
 * message before a new object is filled from it. Every reader goes through
 * ConvertBytesToProtobufObject, so damaged lengths are reported alike.
 */
using Google.Protobuf;

namespace KelvoCore.Common;

/// <summary>The one place where objects and messages become bytes and back: a bare message, without prefix or header.</summary>
public static class BinarySerializationUtil
{
    public static byte[] ConvertProtobufObjectToBytes<P>(P o) where P : IMessage => o.ToByteArray();

    /// <summary>
    /// P picks the format where T converts to several messages: a Submesh gives other bytes for
    /// Pb.Submesh than for Pb.RawSubmesh. The call goes through the interface, so explicit
    /// implementations are found too.
    /// </summary>
    public static byte[] ConvertObjectToBytes<T, P>(T o) where T : IProtobufConvertibleObject<P> where P : IMessage =>
        ConvertProtobufObjectToBytes(o.ToProtobuf());

    public static T ConvertBytesToProtobufObject<T>(byte[] bytes) where T : IMessage, new()
    {
        var message = new T();
        try
        {
            // Fields absent from the bytes keep their defaults. Other decoding errors, such as
            // InvalidProtocolBufferException for truncated input, pass through the filter
            // unchanged.
            message.MergeFrom(bytes);
        }
        catch (Exception exception) when (exception is IndexOutOfRangeException or ArgumentOutOfRangeException)
        {
            // The decoder's own check overflows when a nested message claims a length close to 2 GiB.
            throw new InvalidDataException(
                $"The {message.Descriptor.Name} message is damaged: a length is impossible.", exception);
        }

        return message;
    }

    public static T ConvertBytesToObject<T, P>(byte[] bytes)
        where T : IProtobufConvertibleObject<P>, new() where P : IMessage, new() =>
        Read<T, P>(ConvertBytesToProtobufObject<P>(bytes));

    /// <summary>
    /// Read can't serve here, since its constraint asks for IProtobufConvertibleObject, which also
    /// demands writing.
    /// </summary>
    public static T ConvertBytesToAsset<T, P>(byte[] bytes)
        where T : IProtobufConvertibleAsset<P>, new() where P : IMessage, new()
    {
        var message = ConvertBytesToProtobufObject<P>(bytes);
        var asset = new T();
        asset.FromProtobuf(message);
        return asset;
    }

    public static T ConvertBytesToTransferable<T, P>(byte[] bytes)
        where T : IProtobufConvertibleTransferable<P>, new() where P : IMessage, new()
    {
        var message = ConvertBytesToProtobufObject<P>(bytes);
        var transferable = new T();
        transferable.FromProtobuf(message);
        return transferable;
    }
}
