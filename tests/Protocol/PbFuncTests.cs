/*
 * Checks the static functions that write and read single values of the wire format. Writers take a
 * position and return the one after the value. The varint reader moves its position and returns 0
 * or a negative code, while the skipping functions return where a field ends. Their array and
 * pointer versions differ in the codes for some cut-off input.
 */
using Veyra.Protocol;

namespace ProtocolTests;

public unsafe class PbFuncTests
{
    [Theory]
    [InlineData(0, "00")]
    [InlineData(127, "7f")]
    [InlineData(128, "8001")]
    [InlineData(300, "ac02")]
    [InlineData(ulong.MaxValue, "ffffffffffffffffff01")]
    public void Varints_take_seven_bits_a_byte(ulong value, string hex)
    {
        // Writing starts at 1 to show that positions count from the start of the array. For 300
        // the low seven bits, 0x2c, come first with the top bit set, as 0xac, then the remaining
        // 2.
        var bytes = new byte[12];
        var end = PbFunc.encodeVarint(bytes, 1, value);
        Assert.Equal(hex, Convert.ToHexStringLower(bytes[1..end]));
        Assert.Equal(end - 1, PbFunc.encodeVarintSize(value));

        var position = 1;
        ulong read = 0;
        Assert.Equal(0, PbFunc.decodeVarVal(bytes, ref position, ref read, end));
        Assert.Equal((value, end), (read, position));

        // An int takes the low 32 bits, so the largest ulong reads as -1.
        position = 1;
        var low = 0;
        Assert.Equal(0, PbFunc.decodeVarVal(bytes, ref position, ref low, end));
        Assert.Equal((int)value, low);

        position = 1;
        Assert.Equal(-2, PbFunc.decodeVarVal(bytes, ref position, ref read, end - 1));
    }

    /// <summary>The kind of a field determines its length. Results from -1 to -5 are error codes.</summary>
    [Theory]
    [InlineData(1, "ffff01", 3, 3)]
    [InlineData(1, "ffffffffffffffffffffff", -1, -1)]
    [InlineData(1, "ff", -2, -2)]
    [InlineData(2, "00", 4, 4)]
    [InlineData(3, "00", 8, 8)]
    [InlineData(4, "05", 6, 6)]
    [InlineData(5, "ffffffff07", int.MaxValue, int.MaxValue)]
    [InlineData(4, "ffffffff0f", -4, -4)]
    [InlineData(4, "ff", -2, -1)]
    [InlineData(6, "00", -3, -3)]
    [InlineData(2, "", -5, 4)]
    public void Unknown_fields_are_skipped_by_their_kind(ulong kind, string hex, int inArray, int inMemory)
    {
        // The last digit of the key is the kind. A result may lie behind the end of the bytes:
        // kind 4 with a length of 5 gives 1 + 5 = 6, though only one byte exists. A sum above
        // int.MaxValue stops there.
        var bytes = Convert.FromHexString(hex);
        Assert.Equal(inArray, PbFunc.skipDefaultField(0x630100 | kind, bytes, 0, bytes.Length));
        fixed (byte* data = bytes)
            Assert.Equal(inMemory, PbFunc.SkipDefaultFieldFromPtr(0x630100 | kind, data, 0, bytes.Length));
    }

    [Fact]
    public void Fixed_values_are_little_endian_and_0_when_cut_off()
    {
        var bytes = new byte[12];
        // The inner call runs first and returns 4, where the double begins.
        Assert.Equal(12, PbFunc.Convert(-2.5, bytes, PbFunc.Convert(1f, bytes, 0)));
        Assert.Equal("0000803f00000000000004c0", Convert.ToHexStringLower(bytes));
        fixed (byte* data = bytes)
        {
            PbFunc.DecodeFixed32FromPtr(data, 0, out float single, 12);
            PbFunc.DecodeFixed64FromPtr(data, 4, out double whole, 12);
            // The double needs the bytes 4 to 11, so an end of 11 is one too low.
            PbFunc.DecodeFixed64FromPtr(data, 4, out double cut, 11);
            Assert.Equal((1f, -2.5, 0), (single, whole, cut));
        }
    }

    [Theory]
    [InlineData(-7, 1)]
    [InlineData(1, 1)]
    [InlineData(64, 64)]
    [InlineData(65, 128)]
    public void Buffers_grow_to_powers_of_two(int size, int length) => Assert.Equal(length, PbFunc.FindNextPowerOf2(size));
}
