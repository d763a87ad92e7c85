/*
 * Checks that the bytes TableWriter and AttributeWriter make from CSV text come back unchanged
 * through the game's own loaders, and that faulty text is reported with its line and column. The
 * round trip takes one row per table from the schema: Sample writes a cell for each column type,
 * reflection finds the loader, and Show turns the value it read into text again. Sample and Show
 * must agree on one notation, since strings are compared. The writers report faults through a
 * callback, which the tests collect in lists.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using Content.Tables;
using Veyra.Config;

namespace BuilderTests;

public class TableWriterTests
{
    /// <summary>Writes a row with a different value in every column of every table, and reads it back through the game's classes.</summary>
    [Fact]
    public void Every_table_is_read_back_as_it_was_written()
    {
        var faults = new List<string>();
        foreach (var name in TableSchema.Instance.TableNames)
        {
            var schema = TableSchema.Instance.Find(name)!;
            // The value depends on the column's position, so two swapped number columns show up.
            // The sampled cells hold no comma or quote and can be joined without escaping.
            var cells = schema.Entries.Select((column, i) => Sample(column[1], i + 1)).ToList();
            var csv = string.Join(',', schema.Entries.Select(column => column[0])) + "\n" + string.Join(',', cells) + "\n";
            var bytes = TableWriter.Write(name, csv, (line, fault) => faults.Add($"{name}({line}): {fault}"));

            var type = typeof(ConfigLoader).Assembly.GetType("Veyra.Config." + name)!;
            Assert.Equal(TableSchema.FileName(schema), type.GetMethod("GetFileName")!.Invoke(null, null));
            var read = type.GetMethod("LoadCfg")!.Invoke(null, [bytes]);
            // A table with ids loads as a dictionary, where Single also proves that one row came
            // back; other tables load as the row itself.
            var row = read is IDictionary map ? map.Values.Cast<object>().Single() : read!;
            for (var i = 0; i < cells.Count; i++)
            {
                var member = schema.Entries[i][0];
                var value = type.GetField(member)?.GetValue(row) ?? type.GetProperty(member)!.GetValue(row);
                if (Show(value!) != cells[i])
                    faults.Add($"{name}.{member}: wrote {cells[i]}, read {Show(value!)}");
            }
        }
        Assert.Empty(faults);
    }

    [Theory]
    [InlineData("id,fov\n1,wide", "(2): column 'fov' (int) can't hold 'wide'")]
    [InlineData("id,imagePath\n1,a\n1,b", "(3): column 'id' (int) can't hold '1': this id appears twice")]
    [InlineData("id,colour\n1,red", "(1): table Ads has no column 'colour'")]
    [InlineData("id,fov\n1", "(2): 1 cells under 2 columns")]
    [InlineData("id,imagePath\n1,\"a", "(2): a quote is never closed")]
    public void Faults_name_line_and_column(string csv, string expected)
    {
        var errors = new List<string>();
        TableWriter.Write("Ads", csv, (line, fault) => errors.Add($"({line}): {fault}"));
        Assert.StartsWith(expected, Assert.Single(errors));
    }

    [Fact]
    public void Attributes_are_read_back_as_they_were_written()
    {
        var faults = new List<string>();
        var rows = ConfigLoader.LoadCfgAttributeMap(AttributeWriter.Write(
            "id,gas_attribute_item_base_weight,GAS_ATTRIBUTE_ITEM_BASE_PRICE\n7,0.5,\n8,,12\n", (line, fault) => faults.Add(fault)));
        // The empty cell must leave no entry: row 7 holds 1 attribute, not 2. Its column was also
        // found by a name in lower case.
        Assert.Equal((0.5, 1), (rows[7][ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_WEIGHT], rows[7].Count));
        Assert.Equal(12, rows[8][ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_PRICE]);
        // The list still holds whatever the first write reported, so the equality below proves
        // that it reported nothing.
        AttributeWriter.Write("id,colour\nx,1\n", (line, fault) => faults.Add($"({line}): {fault}"));
        Assert.Equal(["(1): there is no attribute 'colour'", "(2): an id and 1 attributes were expected"], faults);
    }

    static string Sample(string type, int n)
    {
        if (type.StartsWith("list<"))
            return $"{Sample(type[5..^1], n)}|{Sample(type[5..^1], n + 1)}";
        // The slice from 8 skips "map<" and four more characters, such as "int,". With n = 2,
        // map<int,float> gives 2:2.5|3:2.5.
        if (type.StartsWith("map<"))
            return $"{n}:{Sample(type[8..^1], n)}|{n + 1}:{Sample(type[8..^1], n)}";
        // Enum names that share a value count once, because the value read back can't tell which
        // name was written. The last case takes the number of parts from the final digit of the
        // type: Vector3 with n = 2 gives "2.5 3.5 4.5", IVector2 gives "2 3".
        return type switch
        {
            "int" or "uint" or "long" or "ulong" => $"{n}",
            "float" or "double" => $"{n}.5",
            "bool" => n % 2 == 0 ? "true" : "false",
            "string" or "asset" => $"文{n}",
            "DayTime" => $"{n}:{n + 1}:{n + 2}",
            _ when TableSchema.Instance.Members(type) is { } members =>
                members.DistinctBy(member => member.Value).ElementAt(n % members.Values.Distinct().Count()).Key,
            _ => string.Join(' ', Enumerable.Range(n, type[^1] - '0').Select(part => type[0] == 'I' ? $"{part}" : $"{part}.5")),
        };
    }

    /// <summary>
    /// The order of the cases matters: strings and dictionaries are IEnumerable too, so they must
    /// be caught before lists.
    /// </summary>
    static string Show(object value) => value switch
    {
        string text => text,
        bool truth => truth ? "true" : "false",
        IDictionary map => string.Join('|', map.Keys.Cast<object>().Select(key => $"{key}:{Show(map[key]!)}")),
        IEnumerable list => string.Join('|', list.Cast<object>().Select(Show)),
        DayTime time => $"{time.hour}:{time.minute}:{time.second}",
        IFormattable and not Enum when value.GetType().Name.StartsWith("Vector") =>
            string.Join(' ', Parts<FieldInfo>(value, part => part.GetValue(value)!)),
        IVector2 or IVector3 or IVector4 => string.Join(' ', Parts<PropertyInfo>(value, part => part.GetValue(value)!)),
        _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
    };

    static IEnumerable<string> Parts<T>(object value, Func<T, object> read) where T : MemberInfo =>
        value.GetType().GetMembers(BindingFlags.Public | BindingFlags.Instance).OfType<T>().Select(part => Show(read(part)));
}
