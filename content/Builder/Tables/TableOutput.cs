namespace Content.Tables;

static class TableOutput
{
    /// <summary>
    /// Adds a config table as the game reads it, and requires the texts and assets that it names. <paramref name="place"/> is the file or
    /// table that faults are reported for.
    /// </summary>
    internal static void AddTable(this IOutput output, string name, string sheet, string place)
    {
        TextKeys.Need(sheet, place, output);
        var bytes = TableWriter.Write(name, sheet, (line, fault) => output.Fault(place, line, fault),
            (address, line) => output.Need(address, place, line));
        if (TableSchema.Instance.Find(name) is { } table)
            output.Add($"Config/Data/{TableSchema.FileName(table)}", "text", bytes);
    }

    /// <summary>Adds a table that is made by code.</summary>
    internal static void AddTable(this IOutput output, string name, string sheet) => output.AddTable(name, sheet, name);
}
