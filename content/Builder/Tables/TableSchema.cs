using Generators.Schema;
using Veyra.Config;

namespace Content.Tables;

/// What the game's table files hold, read from the same schema that its classes are made from.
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

    /// Another schema, or another way to write it, gives other files.
    public static int Version { get; } = typeof(ConfigLoader).Module.ModuleVersionId.GetHashCode() * 31
        + typeof(TableSchema).Module.ModuleVersionId.GetHashCode();

    public IEnumerable<string> TableNames => tables.Keys;

    public SchemaBlock? Find(string table) => tables.GetValueOrDefault(table);

    /// The members of an enumeration, or null when the word names none.
    public Dictionary<string, int>? Members(string type) => enumerations.GetValueOrDefault(type);

    public static string FileName(SchemaBlock table) =>
        $"cfg_{(table.Kind == "settings" ? "kv_" : "")}{table.Name.ToLowerInvariant()}.bytes";

    static List<SchemaBlock> Read(string name)
    {
        using var text = new StreamReader(typeof(ConfigLoader).Assembly.GetManifestResourceStream(name)!);
        return SchemaReader.Read(text, name);
    }
}
