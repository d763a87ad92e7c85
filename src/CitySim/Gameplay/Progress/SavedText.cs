namespace CitySim.Gameplay.Progress;

/// A file with one text in it, as records of .NET's old binary format: a header, the text and an end.
public static class SavedText
{
    const byte TextRecord = 6, End = 11;

    /// Its kind, the number of the first object, none, and the version.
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

    /// Null when there is no file, or anything else in it.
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
