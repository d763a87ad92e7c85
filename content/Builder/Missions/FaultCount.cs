namespace Content.Missions;

/// <summary>Passes everything on to another output and counts the faults.</summary>
sealed class FaultCount(IOutput output) : IOutput
{
    internal int Count { get; private set; }

    public void Add(string address, string kind, ReadOnlySpan<byte> bytes) => output.Add(address, kind, bytes);

    public void Need(string address, string path, int line) => output.Need(address, path, line);

    public void Fault(string path, int line, string text)
    {
        Count++;
        output.Fault(path, line, text);
    }
}
