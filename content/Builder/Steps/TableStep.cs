/*
 * Cooks a sheet by its name: those for which AttributeWriter has a file name are written as
 * attributes, and others go through AddTable, which checks them against the schema and requires
 * what they name.
 */
using Content.Tables;

namespace Content.Steps;

/// <summary>Cooks config tables: "Gun.csv" is the table Gun.</summary>
sealed class TableStep : IStep
{
    public string[] Endings => [".csv"];

    public int Version => TableSchema.Version;

    public void Cook(SourceFile file, IOutput output)
    {
        var name = Path.GetFileNameWithoutExtension(file.Path);
        if (AttributeWriter.FileName(name) is { } attributes)
        {
            output.Add($"Config/Data/{attributes}", "text",
                AttributeWriter.Write(file.Text, (line, fault) => output.Fault(file.Path, line, fault)));
            return;
        }
        output.AddTable(name, file.Text, file.Path);
    }
}
