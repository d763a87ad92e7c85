/*
 * Checks that a fog map survives being written and read again, and that binary data with an
 * impossible size fails with an IOException.
 */
using System.IO.Compression;
using Engine.Drawing;
using Veyra.Play.Map;

namespace GameTests;

public class FogMapTests
{
    [Fact]
    public void A_fog_map_is_read_back_and_a_wrong_size_is_refused()
    {
        // Green 255 means revealed, and 254 must still read as hidden.
        var cells = Enumerable.Range(0, 15).Select(static i => new Color32(9, (byte)(i % 4 == 0 ? 255 : 254), 0)).ToArray();
        var map = new FogMapData(cells, 5, 3);
        var read = FogMapData.FromBinary(map.ToBinary());
        Assert.Equal((5, 3), (read.MapWight, read.MapHeight));
        Assert.Equal(Enumerable.Range(0, 15).Select(static i => i % 4 == 0), read.RevealStatusBitArray.Cast<bool>().Take(15));

        // Negative, overflowing when squared, huge (1.6 billion cells), and 64 cells with only one
        // byte of data.
        foreach (var size in new[] { -1, int.MaxValue, 40_000, 8 })
        {
            using var packed = new MemoryStream();
            using (var zip = new GZipStream(packed, CompressionMode.Compress))
                zip.Write([.. BitConverter.GetBytes(size), .. BitConverter.GetBytes(size), 1]);
            Assert.ThrowsAny<IOException>(() => FogMapData.FromBinary(packed.ToArray()));
        }
    }
}
