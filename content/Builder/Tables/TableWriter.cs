/*
 * Write finds the table's schema, takes the first row as the header, and then writes the cells of
 * each row in the order of the schema, not of the sheet. WriteValue turns a cell into bytes by its
 * type, and calls itself for the elements of lists and maps. Bad cells throw, and WriteColumn
 * reports them with their line, so that one run can find many faults. The bytes hold neither
 * column names nor a count of rows, so their reader has to know the same schema.
 */
using System.Globalization;
using System.Text;
using Engine.Assets;
using Generators.Schema;

namespace Content.Tables;

/// <summary>
/// Turns a CSV file into the table file that the game reads. The first row names the columns, in any order; missing columns are empty.
/// Within a cell, | separates the elements of a list, a blank the parts of a vector, and : a key from its value or hours from minutes and
/// seconds. Enumerations are written by the names of their members.
/// </summary>
static class TableWriter
{
    /// <summary>
    /// Calls need with the address and line of each filled cell in an asset column. After a fault
    /// the bytes may lack a value or hold part of one, so they no longer follow the schema.
    /// </summary>
    public static byte[] Write(string tableName, string csv, Action<int, string> fault, Action<string, int>? need = null)
    {
        var schema = TableSchema.Instance;
        var table = schema.Find(tableName);
        if (table == null)
        {
            fault(0, $"there is no table '{tableName}'");
            return [];
        }
        var bytes = new MemoryStream();
        var writer = new BinaryWriter(bytes, new UTF8Encoding(false));
        List<string>? header = null;
        var ids = new HashSet<string>();
        var rows = 0;
        try
        {
            foreach (var (line, cells) in Csv.Read(csv))
            {
                if (header == null)
                {
                    header = cells;
                    foreach (var name in header)
                        if (!table.Entries.Exists(column => column[0] == name))
                            fault(line, $"table {tableName} has no column '{name}'");
                    continue;
                }
                rows++;
                if (cells.Count != header.Count)
                    fault(line, $"{cells.Count} cells under {header.Count} columns");
                foreach (var column in table.Entries)
                    WriteColumn(column, header.IndexOf(column[0]), line, cells);
            }
        }
        catch (DataException exception)
        {
            fault(exception.Line, exception.Fault);
        }
        // The header isn't counted, so rows is 1 for a header and one record.
        if (table.Kind == "settings" && rows != 1)
            fault(1, $"{tableName} must have one record, not {rows}");
        return bytes.ToArray();

        void WriteColumn(SchemaEntry column, int place, int line, List<string> cells)
        {
            // The place is -1 if the sheet lacks the column, and too large if the row is short;
            // both count as an empty cell.
            var cell = place >= 0 && place < cells.Count ? cells[place] : "";
            try
            {
                if (column[0] == "id" && table.Kind == "table" && !ids.Add(cell))
                    throw new FormatException("this id appears twice");
                if (column[1] == "asset" && cell != "")
                    need?.Invoke(cell, line);
                WriteValue(column[1], cell, writer);
            }
            catch (Exception exception) when (exception is FormatException or OverflowException)
            {
                fault(line, $"column '{column[0]}' ({column[1]}) can't hold '{cell}': {exception.Message}");
            }
        }
    }

    static void WriteValue(string type, string cell, BinaryWriter writer)
    {
        if (type.StartsWith("list<") || type.StartsWith("map<"))
        {
            // Splitting an empty cell would give one empty element instead of none. In a
            // list<int>, "4|7" is written as 2, 4, 7.
            var elements = cell == "" ? [] : cell.Split('|');
            writer.Write(elements.Length);
            foreach (var element in elements)
            {
                if (type.StartsWith("list<"))
                {
                    // Cuts off "list<" and ">", so list<int> leaves int.
                    WriteValue(type[5..^1], element, writer);
                    continue;
                }
                // Only the first colon ends the key, so the value may have its own: in a
                // map<int,DayTime>, "3:8:30" is key 3 with the time 8:30.
                var colon = element.IndexOf(':');
                if (colon < 0)
                    throw new FormatException($"'{element}' must have the form key:value");
                writer.Write(Whole<int>(element[..colon]));
                WriteValue(type["map<int,".Length..^1], element[(colon + 1)..], writer);
            }
            return;
        }
        switch (type)
        {
            case "int": writer.Write(Whole<int>(cell)); break;
            case "uint": writer.Write(Whole<uint>(cell)); break;
            case "long": writer.Write(Whole<long>(cell)); break;
            case "ulong": writer.Write(Whole<ulong>(cell)); break;
            case "float": writer.Write(Number(cell)); break;
            case "double": writer.Write(cell == "" ? 0 : double.Parse(cell, CultureInfo.InvariantCulture)); break;
            case "bool": writer.Write(Truth(cell)); break;
            case "string" or "asset":
                var text = Encoding.UTF8.GetBytes(cell);
                // The length counts bytes, not characters, and takes four bytes, unlike the prefix
                // that BinaryWriter puts before a string.
                writer.Write(text.Length);
                writer.Write(text);
                break;
            case "Vector2" or "Vector3" or "Vector4":
                // The last digit of the type is the number of parts: "Vector3" gives 3.
                foreach (var part in Parts(cell, ' ', type[^1] - '0'))
                    writer.Write(Number(part));
                break;
            case "IVector2" or "IVector3" or "IVector4":
                foreach (var part in Parts(cell, ' ', type[^1] - '0'))
                    writer.Write(Whole<int>(part));
                break;
            case "DayTime":
                // Seconds may be left out: "8:30" becomes "8:30:0". An empty cell gives three
                // zeros.
                foreach (var part in Parts(cell.Split(':').Length == 2 ? cell + ":0" : cell, ':', 3))
                    writer.Write(Whole<int>(part));
                break;
            default:
                // Any other type has to be an enumeration, whose members are written as their
                // numbers.
                writer.Write(Member(type, cell));
                break;
        }
    }

    /// <summary>
    /// Apart from a leading sign only digits are allowed, so blanks throw. A number outside the
    /// type's range, such as -1 for a uint, throws OverflowException, which WriteColumn catches
    /// too.
    /// </summary>
    static T Whole<T>(string cell) where T : struct, System.Numerics.IBinaryInteger<T> =>
        cell == "" ? T.Zero : T.Parse(cell, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture);

    static float Number(string cell) => cell == "" ? 0 : float.Parse(cell, CultureInfo.InvariantCulture);

    static bool Truth(string cell) => cell.ToLowerInvariant() switch
    {
        "true" or "1" => true,
        "false" or "0" or "" => false,
        _ => throw new FormatException("expected true or false"),
    };

    static string[] Parts(string cell, char separator, int count)
    {
        // An empty cell stands for a vector or time of zeros, as its empty parts are then read as
        // 0; splitting it would give a single part and fail.
        if (cell == "")
            return [.. Enumerable.Repeat("", count)];
        var parts = cell.Split(separator);
        return parts.Length == count ? parts : throw new FormatException($"expected {count} parts");
    }

    static int Member(string type, string cell)
    {
        // Looked up before the test for an empty cell, so an unknown type is reported even where
        // the cell is empty.
        var members = TableSchema.Instance.Members(type) ?? throw new FormatException($"there is no type '{type}'");
        if (cell == "")
            return 0;
        return members.TryGetValue(cell, out var value) ? value : throw new FormatException($"{type} has no such member");
    }
}
