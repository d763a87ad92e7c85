namespace CitySim.Gameplay.Progress;

/// <summary>
/// Reads and writes files that contain a single text in .NET's old binary serialisation format: a header, the text and an end record.
/// </summary>
public static class SavedText
{
    const byte TextRecord = 6, End = 11;

    /// <summary>Header record: its type, the id of the first object, no header object, and the version.</summary>
    static readonly byte[] header = [0, 1, 0, 0, 0, 255, 255, 255, 255, 1, 0, 0, 0, 0, 0, 0, 0];

    public static void Write(string path, string text)
    {
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write(header);
        writer.Write(TextRecord);
        writer.Write(1);
        writer.Write(text);
        writer.Write(End);
        File.WriteAllBytes(path + ".new", file.ToArray());
        File.Move(path + ".new", path, overwrite: true);
    }

    /// <summary>Returns the text, or null if the file doesn't exist or contains anything else.</summary>
    public static string? Read(string path)
    {
        if (!File.Exists(path))
            return null;
        try
        {
            using var reader = new BinaryReader(File.OpenRead(path));
            if (reader.ReadBytes(header.Length) is not [0, ..] || reader.ReadByte() != TextRecord)
                return null;
            reader.ReadInt32();
            return reader.ReadString();
        }
        catch (Exception exception) when (exception is IOException or FormatException)
        {
            return null;
        }
    }
}
