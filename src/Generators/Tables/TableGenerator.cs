/*
 * Writes C# source for configuration tables from two schema files, Enumerations.schema and
 * Tables.schema. Enumerations have an output of their own, while the tables are combined with them
 * because columns may use enumeration names as types. WriteRecord writes a class with its reading
 * code for each table, and WriteLoader writes the properties that load the tables on first use. A
 * block of the kind "settings" holds a single object; other kinds hold rows keyed by id.
 */
using System.Collections.Generic;
using System.Linq;
using System.Text;
using Generators.Schema;
using Microsoft.CodeAnalysis;

namespace Generators.Tables;

/// <summary>Generates the row class of every table, the enumerations of their columns, and the properties of ConfigLoader.</summary>
[Generator]
public sealed class TableGenerator : IIncrementalGenerator
{
    const string Head = "#nullable enable\nusing System.Collections.Generic;\nusing System.Numerics;\n\nnamespace Veyra.Config;\n\n";

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var enumerations = SchemaFile.Blocks(context, "Enumerations.schema");
        var tables = SchemaFile.Blocks(context, "Tables.schema");
        context.RegisterSourceOutput(enumerations, (output, blocks) =>
        {
            // Without blocks nothing is added, so projects that lack the schema files get no empty
            // classes.
            if (blocks.Length > 0)
                output.AddSource("ConfigEnum.g.cs", WriteEnumerations(blocks));
        });
        context.RegisterSourceOutput(tables.Combine(enumerations), (output, schema) =>
        {
            if (schema.Left.Length == 0)
                return;
            var names = new HashSet<string>(schema.Right.Select(block => block.Name));
            var records = new StringBuilder(Head);
            foreach (var table in schema.Left)
                WriteRecord(records, table, names);
            output.AddSource("Tables.g.cs", records.ToString());
            output.AddSource("ConfigLoader.g.cs", WriteLoader(schema.Left));
        });
    }

    static string WriteEnumerations(SchemaBlock[] blocks)
    {
        var code = new StringBuilder(Head).Append("public static class ConfigEnum\n{\n");
        foreach (var block in blocks)
        {
            code.Append($"    public enum {block.Name}\n    {{\n");
            foreach (var member in block.Entries)
                code.Append($"        {member[0]} = {member[1]},\n");
            code.Append("    }\n\n");
        }
        return code.Append("}\n").ToString();
    }

    static void WriteRecord(StringBuilder code, SchemaBlock table, HashSet<string> enumerations)
    {
        var isSingle = table.Kind == "settings";
        var columns = table.Entries.Select(entry => new Column(entry, enumerations)).ToArray();
        code.Append($"public sealed partial class {table.Name}\n{{\n");
        // An int column A becomes "public int A;" in a table and "public int A { get; set; }" in
        // settings. Reference types also get "= null!;" to avoid nullable warnings.
        foreach (var column in columns)
        {
            var accessors = isSingle ? " { get; set; }" : "";
            var end = column.IsReference ? " = null!;" : isSingle ? "" : ";";
            code.Append($"    public {column.Type} {column.Name}{accessors}{end}\n");
        }
        // A table ActionMap gets the file name "cfg_actionmap.bytes"; settings have "cfg_kv_" in
        // front.
        code.Append($"\n    public static string GetFileName() => "
            + $"\"cfg_{(isSingle ? "kv_" : "")}{table.Name.ToLowerInvariant()}.bytes\";\n\n");
        // The generated map uses row.id as its key, so a table needs an int column named exactly
        // "id".
        code.Append(isSingle
            ? $"    public static {table.Name}? LoadCfg(byte[]? data) => TableReader.ReadSingle(data, Read);\n"
            : $"    public static Dictionary<int, {table.Name}> LoadCfg(byte[]? data) => TableReader.ReadMap(data, Read, "
            + $"static row => row.id);\n");
        // Object initializers run from top to bottom, so the order of entries in the schema is the
        // order in which values are read from the data.
        code.Append($"\n    static {table.Name} Read(Decoder decoder) => new()\n    {{\n");
        foreach (var column in columns)
            code.Append($"        {column.Name} = {column.ReadCall},\n");
        code.Append("    };\n}\n\n");
    }

    static string WriteLoader(SchemaBlock[] tables)
    {
        // Unserved tables still get their class and LoadCfg, but no property in the loader.
        var served = tables.Where(table => !table.Has("unserved")).ToArray();
        var code = new StringBuilder(Head).Append("public static partial class ConfigLoader\n{\n");
        foreach (var table in served)
        {
            var isSingle = table.Kind == "settings";
            var property = isSingle ? table.Name : table.Name + "Map";
            var type = isSingle ? table.Name : $"Dictionary<int, {table.Name}>";
            // For the table ActionMap the property is ActionMapMap and the field _actionMapMap.
            var field = "_" + char.ToLowerInvariant(property[0]) + property.Substring(1);
            code.Append($"    static {type}? {field};\n");
            // The field caches the first result. Settings that load as null aren't cached, so the
            // next access tries again.
            code.Append($"    public static {type}{(isSingle ? "?" : "")} {property} => {field} "
                + $"??= {table.Name}.LoadCfg(Load({table.Name}.GetFileName()));\n\n");
        }
        // The map holds functions instead of tables, so building it loads nothing; a table is
        // loaded when its function is called.
        code.Append("    static readonly Dictionary<string, System.Func<object>> maps = new()\n    {\n");
        foreach (var table in served.Where(table => table.Kind == "table"))
            code.Append($"        [\"{table.Name}\"] = static () => {table.Name}Map,\n");
        return code.Append("    };\n}\n").ToString();
    }
}
