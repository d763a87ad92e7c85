namespace Content;

/// <summary>Takes the results of steps and recipes. Thread-safe.</summary>
public interface IOutput
{
    /// <summary>Kind of intermediate files, which a step cooks like files in content/.</summary>
    const string Source = "source";

    /// <summary>
    /// Adds an asset. <paramref name="kind"/> names the loader that reads its bytes. Two assets with the same address are a fault.
    /// </summary>
    void Add(string address, string kind, ReadOnlySpan<byte> bytes);

    /// <summary>Tells that a file refers to an asset. If nothing makes that asset, the line gets a fault.</summary>
    void Need(string address, string path, int line);

    /// <summary>
    /// Reports an error that the author of a file has to fix. The path is relative to content/; line 0 means the whole file.
    /// </summary>
    void Fault(string path, int line, string text);

    /// <summary>Reports something that works but is more expensive for players than necessary.</summary>
    void Warn(string address, string text) { }

    /// <summary>Announces parts of a long job, so that whoever waits sees how far the build is.</summary>
    void Expect(int parts) { }

    /// <summary>Reports that one of the parts announced by <see cref="Expect"/> is finished.</summary>
    void Finish() { }
}
