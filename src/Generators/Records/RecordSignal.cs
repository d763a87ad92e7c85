namespace Generators.Records;

/// <summary>
/// A signal of a record, such as "added:BackpackCellAdd(item)". The word before the colon tells when it is sent; without one, it is sent
/// whenever the value changes.
/// </summary>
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

    /// <summary>Returns the code that sends the signal. The argument "new" is replaced by the given value.</summary>
    public string Call(string value = "")
    {
        var arguments = Arguments.Select(argument => argument == "new" ? value : argument);
        return $"Notify({string.Join(", ", arguments.Prepend($"global::Core.DataSignalType.{Name}"))});";
    }
}
