using Generators.Schema;
using Veyra.Config;

namespace Content.Tables;

/// <summary>The columns of all config tables, read from the schema that also defines their classes.</summary>
sealed class TableSchema
{
    readonly Dictionary<string, SchemaBlock> tables;
    readonly Dictionary<string, Dictionary<string, int>> enumerations;

    TableSchema()
    {
        tables = Read("Tables.schema").ToDictionary(block => block.Name);
        enumerations = Read("Enumerations.schema").ToDictionary(
            block => block.Name,
            block => block.Entries.ToDictionary(member => member[0], member => int.Parse(member[1])));
    }

    public static TableSchema Instance { get; } = new();

    /// <summary>Version of the schema and of the code that writes tables.</summary>
    public static int Version { get; } = typeof(ConfigLoader).Module.ModuleVersionId.GetHashCode() * 31
        + typeof(TableSchema).Module.ModuleVersionId.GetHashCode();

    public IEnumerable<string> TableNames => tables.Keys;

    public SchemaBlock? Find(string table) => tables.GetValueOrDefault(table);

    /// <summary>Returns the members of an enumeration, or null if the type isn't one.</summary>
    public Dictionary<string, int>? Members(string type) => enumerations.GetValueOrDefault(type);

    public static string FileName(SchemaBlock table) =>
        $"cfg_{(table.Kind == "settings" ? "kv_" : "")}{table.Name.ToLowerInvariant()}.bytes";

    static List<SchemaBlock> Read(string name)
    {
        using var text = new StreamReader(typeof(ConfigLoader).Assembly.GetManifestResourceStream(name)!);
        return SchemaReader.Read(text, name);
    }
}
