namespace Content;

/// Takes what steps and recipes make. From any thread.
public interface IOutput
{
    /// The kind of what isn't for the game: a step makes that from it, as from a file in content/.
    const string Source = "source";

    /// Kind names the loader that will read the bytes. An address that two of them make is a fault.
    void Add(string address, string kind, ReadOnlySpan<byte> bytes);

    /// The file names this asset. When nothing makes it, that is a fault of the line.
    void Need(string address, string path, int line);

    /// Something the author of a file has to mend. The path lies below content/; line 0 means the whole file.
    void Fault(string path, int line, string text);

    /// Something that works but costs the player more than it should.
    void Warn(string address, string text) { }
}
