using System.Buffers.Binary;
using System.Collections;
using System.IO.Compression;
using Engine.Drawing;

namespace Veyra.Play.Map;

/// <summary>Records which cells of a map the player has explored, row by row.</summary>
public sealed class FogMapData
{
    const int Header = 8;

    public FogMapData()
    {
    }

    /// <summary>Creates a map from pixels. Cells whose green value is 255 are explored.</summary>
    public FogMapData(Color32[] FogBuffer, int wight, int height)
    {
        CheckSize(wight, height);
        RevealStatusBitArray = new BitArray(wight * height);
        CloneFrom(FogBuffer, wight, height);
    }

    public int MapWight { get; private set; }

    public int MapHeight { get; private set; }

    public BitArray RevealStatusBitArray { get; private set; } = new(0);

    /// <summary>Reads the cells from pixels. Throws if there are more than before.</summary>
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

    /// <summary>Reads a map from compressed data. Throws if the header gives an impossible size or if cells are missing.</summary>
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

    /// <summary>Saves the map as a picture in which explored cells are white.</summary>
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
