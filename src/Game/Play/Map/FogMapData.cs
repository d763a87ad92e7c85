using System.Buffers.Binary;
using System.Collections;
using System.IO.Compression;
using Engine.Drawing;

namespace Veyra.Play.Map;

/// Which cells of a map somebody has seen, row after row.
public sealed class FogMapData
{
    const int Header = 8;

    public FogMapData()
    {
    }

    /// What is wholly green has been seen.
    public FogMapData(Color32[] FogBuffer, int wight, int height)
    {
        CheckSize(wight, height);
        RevealStatusBitArray = new BitArray(wight * height);
        CloneFrom(FogBuffer, wight, height);
    }

    public int MapWight { get; private set; }

    public int MapHeight { get; private set; }

    public BitArray RevealStatusBitArray { get; private set; } = new(0);

    /// Of the same size as before.
    public void CloneFrom(Color32[] FogBuffer, int wight, int height)
    {
        CheckSize(wight, height);
        if (FogBuffer.Length > RevealStatusBitArray.Length || wight * height > RevealStatusBitArray.Length)
            throw new ArgumentException($"A map of {wight} × {height} cells has no room for {FogBuffer.Length}.");
        (MapWight, MapHeight) = (wight, height);
        for (var i = 0; i < FogBuffer.Length; i++)
            RevealStatusBitArray[i] = FogBuffer[i].G == 255;
    }

    public byte[] ToBinary()
    {
        var bytes = new byte[Header + (MapWight * MapHeight + 7) / 8];
        BinaryPrimitives.WriteInt32LittleEndian(bytes, MapWight);
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(4), MapHeight);
        for (var i = 0; i < MapWight * MapHeight; i++)
            if (RevealStatusBitArray[i])
                bytes[Header + i / 8] |= (byte)(1 << i % 8);
        using var packed = new MemoryStream();
        using (var zip = new GZipStream(packed, CompressionMode.Compress))
            zip.Write(bytes);
        return packed.ToArray();
    }

    /// Nothing is made of a size until that many cells are there.
    public static FogMapData FromBinary(byte[] data)
    {
        using var zip = new GZipStream(new MemoryStream(data), CompressionMode.Decompress);
        var header = new byte[Header];
        zip.ReadExactly(header);
        var (wight, height) = (BinaryPrimitives.ReadInt32LittleEndian(header), BinaryPrimitives.ReadInt32LittleEndian(header.AsSpan(4)));
        CheckSize(wight, height);
        var cells = new byte[(wight * height + 7) / 8];
        zip.ReadExactly(cells);
        return new FogMapData { MapWight = wight, MapHeight = height, RevealStatusBitArray = new BitArray(cells) };
    }

    /// White is what has been seen.
    public static void StatusToPng(FogMapData fogMapData, string path)
    {
        var pixels = new byte[fogMapData.MapWight * fogMapData.MapHeight * 4];
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = i % 4 == 3 || fogMapData.RevealStatusBitArray[i / 4] ? (byte)255 : (byte)0;
        new Picture(fogMapData.MapWight, fogMapData.MapHeight, pixels).Save(path);
    }

    static void CheckSize(int wight, int height)
    {
        if (wight < 0 || height < 0 || (long)wight * height > 1 << 26)
            throw new IOException($"A map can't have {wight} × {height} cells.");
    }
}
