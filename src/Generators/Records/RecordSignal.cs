namespace Generators.Records;

/// Such as "added:BackpackCellAdd(item)". Without a moment it is told whenever its value is.
sealed class RecordSignal
{
    public RecordSignal(string word)
    {
        var colon = word.IndexOf(':');
        var bracket = word.IndexOf('(');
        Moment = colon < 0 ? "" : word.Substring(0, colon);
        Name = word.Substring(colon + 1, bracket - colon - 1);
        Arguments = word.Substring(bracket + 1, word.Length - bracket - 2).Split([','], StringSplitOptions.RemoveEmptyEntries);
    }

    public string Moment { get; }

    public string Name { get; }

    public string[] Arguments { get; }

    /// The argument "new" stands for the value given.
    public string Call(string value = "") =>
        $"Notify({string.Join(", ", Arguments.Select(argument => argument == "new" ? value : argument).Prepend($"global::Core.DataSignalType.{Name}"))});";
}
