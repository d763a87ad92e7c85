namespace Engine.Assets;

/// <summary>Thrown for an error in a data file, with the number of the line.</summary>
public sealed class DataException(int line, string fault) : Exception($"line {line}: {fault}")
{
    public int Line { get; } = line;

    public string Fault { get; } = fault;
}
