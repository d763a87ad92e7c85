namespace Engine.Assets;

/// A fault in a file that somebody wrote, with its line.
public sealed class DataException(int line, string fault) : Exception($"line {line}: {fault}")
{
    public int Line { get; } = line;

    public string Fault { get; } = fault;
}
