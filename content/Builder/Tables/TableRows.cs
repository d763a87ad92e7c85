using Engine.Assets;

namespace Content.Tables;

/// <summary>Reads tables for the checks that follow links between them.</summary>
static class TableRows
{
    internal static string PathOf(string table) => $"Config/Tables/{table}.csv";

    /// <summary>Returns the rows of a table by id. Broken rows are left out; the table's own step reports them.</summary>
    internal static Dictionary<string, (int Line, Dictionary<string, string> Cells)> Read(string content, string table)
    {
        var rows = Csv.Read(File.ReadAllText(Path.Combine(content, PathOf(table)))).ToArray();
        return rows.Skip(1).Where(row => row.Cells.Count == rows[0].Cells.Count)
            .Select(row => (row.Line,
                Cells: rows[0].Cells.Zip(row.Cells).ToDictionary(static cell => cell.First, static cell => cell.Second)))
            .DistinctBy(static row => row.Cells["id"]).ToDictionary(static row => row.Cells["id"]);
    }
}
