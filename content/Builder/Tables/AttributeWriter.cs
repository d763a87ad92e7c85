using System.Globalization;
using Engine.Assets;
using Veyra.Config;

namespace Content.Tables;

/// <summary>
/// Turns a sheet of attributes into the file that the game reads. Columns are flags of attributes, and cells their values; an empty cell
/// means that the row doesn't have the attribute.
/// </summary>
static class AttributeWriter
{
    const string Ending = "Attribute";

    /// <summary>Returns the name of the file, such as attribute_itembase.bytes for "ItemBaseAttribute"; null for other tables.</summary>
    public static string? FileName(string table) =>
        table is "ItemBaseAttribute" or "EntityBaseAttribute" or "RoleLvAttribute" or "VehicleBaseAttribute"
        ? $"attribute_{table[..^Ending.Length].ToLowerInvariant()}.bytes"
        : null;

    public static byte[] Write(string csv, Action<int, string> fault)
    {
        var rows = new List<(int Id, List<(int Flag, double Value)> Attributes)>();
        int[]? flags = null;
        try
        {
            foreach (var (line, cells) in Csv.Read(csv))
            {
                if (flags == null)
                {
                    flags = [.. cells.Skip(1).Select(ConfigConst.parse_GameplayFlag_from_str)];
                    if (Array.IndexOf(flags, -1) is >= 0 and var unknown)
                        fault(line, $"there is no attribute '{cells[unknown + 1]}'");
                    continue;
                }
                if (cells.Count != flags.Length + 1 || !int.TryParse(cells[0], CultureInfo.InvariantCulture, out var id))
                {
                    fault(line, $"an id and {flags.Length} attributes were expected");
                    continue;
                }
                rows.Add((id, []));
                for (var i = 0; i < flags.Length; i++)
                    if (double.TryParse(cells[i + 1], CultureInfo.InvariantCulture, out var value))
                        rows[^1].Attributes.Add((flags[i], value));
                    else if (cells[i + 1] != "")
                        fault(line, $"'{cells[i + 1]}' isn't a number");
            }
        }
        catch (DataException exception)
        {
            fault(exception.Line, exception.Fault);
        }
        var bytes = new MemoryStream();
        var writer = new BinaryWriter(bytes);
        writer.Write(rows.Count);
        foreach (var (id, attributes) in rows)
        {
            writer.Write(id);
            writer.Write(attributes.Count);
            foreach (var (flag, value) in attributes)
            {
                writer.Write(flag);
                writer.Write(value);
            }
        }
        return bytes.ToArray();
    }
}
