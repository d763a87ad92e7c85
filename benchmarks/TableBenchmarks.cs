/*
 * Builds encoded tables once in Fill, from CSV sheets with made-up cells, and then times in
 * DecodeAll only their loaders, so that neither reflection nor writing is measured.
 */
using BenchmarkDotNet.Attributes;
using Content.Tables;
using Engine.Assets;
using Veyra.Config;

/// <summary>Times decoding all tables, filled with some 10,000 rows.</summary>
[MemoryDiagnoser, ShortRunJob]
public class TableBenchmarks
{
    readonly List<(Func<byte[], object> Load, byte[] File)> tables = [];

    [GlobalSetup]
    public void Fill()
    {
        var names = TableSchema.Instance.TableNames.Where(name => TableSchema.Instance.Find(name)!.Kind == "table").ToList();
        foreach (var name in names)
        {
            var columns = TableSchema.Instance.Find(name)!.Entries;
            var sheet = new StringWriter();
            sheet.WriteLine(string.Join(',', columns.Select(column => column[0])));
            // The integer division rounds down and the 1 makes up for it: 40 tables would get
            // 10,000 / 40 + 1 = 251 rows each, 10,040 in all.
            for (var id = 1; id <= 10_000 / names.Count + 1; id++)
                sheet.WriteLine(string.Join(',', columns.Select(column => Cell(column[1], id))));
            var load = typeof(ConfigLoader).Assembly.GetType("Veyra.Config." + name)!.GetMethod("LoadCfg")!;
            tables.Add((load.CreateDelegate<Func<byte[], object>>(),
                TableWriter.Write(name, sheet.ToString(), (line, fault) => throw new DataException(line, fault))));
        }
    }

    [Benchmark]
    public int DecodeAll()
    {
        var rows = 0;
        foreach (var (load, file) in tables)
            rows += ((System.Collections.IDictionary)load(file)).Count;
        return rows;
    }

    /// <summary>
    /// Lists are separated by bars, since a comma would begin the next column. Types that aren't
    /// named here get an empty cell.
    /// </summary>
    static string Cell(string type, int id) => type switch
    {
        "string" or "asset" => $"UI/Sprite/Item/picture{id}.png",
        "int" or "float" => $"{id}",
        "list<int>" => $"{id}|{id + 1}|{id + 2}",
        "list<string>" => "one|two",
        _ => "",
    };
}
