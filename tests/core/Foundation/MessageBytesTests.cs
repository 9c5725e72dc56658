/*
 * Compares serialised messages and packed arrays with exact hex strings, and checks that unpacking
 * and converting lose nothing.
 */
using Google.Protobuf;
using Kelvo.Engine;
using KelvoCore.Common.Types.Serializable;
using KelvoCore.Unsafe;

namespace KelvoCore.Tests.Foundation;

/// <summary>Stored files rely on these bytes, whichever version of the generator makes the message classes.</summary>
public sealed class MessageBytesTests
{
    /// <summary>
    /// Zero numbers are left out, so (1, 0, 2) writes fields 1 and 3 alone, and a negative zero is
    /// left out too. A sub-message or a oneof string that is set but empty still writes its tag and
    /// a length of 0. An unknown field, here number 5, is kept and written after the known ones,
    /// and map entries keep the order in which they were added.
    /// </summary>
    [Fact]
    public void Messages_are_written_as_stored_files_hold_them()
    {
        (IMessage Message, string Hex)[] cases =
        [
            (new Vector3(1, 0, 2).ToKelvo(), "0D0000803F1D00000040"),
            (new Vector3(-0f, 0, 0).ToKelvo(), ""),
            (Matrix4x4.CreateTranslation(1, 0, 0).ToKelvo(), "0D0000803F250000803F350000803F5D0000803F85010000803F"),
            (new Pb.Bounds { Center = new() }, "0A00"),
            (new Pb.LocalizedString { UserDefinedString = "" }, "0A00"),
            (new Pb.AssetHeader { SchemaVersion = 3, ResourceName = "a" }, "0803220161"),
            (Pb.AssetHeader.Parser.ParseFrom(Convert.FromHexString("28070803")), "08032807"),
            (new Pb.Attachment { VrmSpringBoneAttachment = new() }, "1A00"),
            (new Pb.Submesh { Indices = { 1, 2, 3 } }, "1A03010203"),
            (new Pb.Part { MaterialIds = { ["b"] = "", ["a"] = "m" } }, "32030A0162" + "32060A016112016D"),
        ];

        Assert.All(cases, c => Assert.Equal(c.Hex, Convert.ToHexString(c.Message.ToByteArray())));
    }

    /// <summary>
    /// Four floats come first, then four integers, 32 bytes in all.
    /// </summary>
    [Fact]
    public void A_packed_bone_weight_holds_its_weights_before_its_indices() => Assert.Equal(
        "0000003F0000003F0000000000000000" + "03000000070000000000000000000000",
        Convert.ToHexString(UnsafeArrayConversionUtil.ConvertToBytes([new BoneWeight(0.5f, 0.5f, 0, 0, 3, 7, 0, 0)])));

    [Fact]
    public void Unpacking_keeps_null_and_empty_apart_and_refuses_a_broken_element()
    {
        Assert.Null(UnsafeArrayConversionUtil.ConvertFromBytes<Vector3>(null));
        Assert.Empty(UnsafeArrayConversionUtil.ConvertFromBytes<Vector3>([]));
        // Thirteen bytes are one vector of twelve and a stray byte, which is refused rather than
        // dropped.
        var error = Assert.Throws<InvalidOperationException>(
            () => UnsafeArrayConversionUtil.ConvertFromBytes<Vector3>(new byte[13]));
        Assert.Equal("bytes.Length % sizeOfT != 0", error.Message);
    }

    [Fact]
    public void A_matrix_keeps_every_element_through_its_message()
    {
        // Sixteen different values, so that two elements changing places would show.
        var matrix = new Matrix4x4(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16);

        Assert.Equal(matrix, matrix.ToKelvo().ToEngine());
        // The round trip would pass with any consistent layout; this fixes that the message swaps
        // the two indices.
        Assert.Equal(matrix[1, 0], matrix.ToKelvo().M01);
    }
}
