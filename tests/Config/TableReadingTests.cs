/*
 * Checks how binary tables are read when they are damaged, cut short or hold an id twice, and how
 * flags are found by name. The constructor starts a new log in a folder of its own for each case,
 * and Logged reads the errors back from that file, so a test can check both the rows that were
 * kept and what was reported.
 */
using System.Text;
using Core.Logging;
using Veyra.Config;
using Decoder = Veyra.Config.Decoder;

namespace ConfigTests;

public class TableReadingTests
{
    public TableReadingTests()
    {
        // The log is static, so the one of the previous test is closed first. The new folder then
        // holds a single file, which Logged relies on.
        MLog.Destroy();
        DataFolder.Path = Directory.CreateTempSubdirectory().FullName;
        MLog.Init(true, Core.Logging.LogLevel.Info);
    }

    /// <summary>Returns each error with its channel, without the lines of its stack trace.</summary>
    static List<string> Logged => [.. File.ReadLines(Directory.GetFiles(Path.Combine(DataFolder.Path, "Log")).Single())
        .Where(line => line.StartsWith('E')).Select(line => line[(line.IndexOf(']') + 2)..])];

    /// <summary>
    /// A row takes 22 bytes. With "cut" the last byte is missing, so the final number of row 2 is
    /// incomplete and only row 1 is kept. A repeated id also ends the reading: in 1,2,1,3 the row 3
    /// is not reached.
    /// </summary>
    [Theory]
    [InlineData("1,2", "1 2", 0)]
    [InlineData("1,2 cut", "1", 1)]
    [InlineData("1,2,1,3", "1 2", 1)]
    [InlineData("", "", 0)]
    public void A_damaged_table_keeps_the_rows_before_the_damage(string rows, string ids, int errors)
    {
        var file = new MemoryStream();
        foreach (var id in rows.Replace(" cut", "").Split(',', StringSplitOptions.RemoveEmptyEntries))
            file.Write(Ad(int.Parse(id)));
        var bytes = file.ToArray();
        if (rows.EndsWith("cut"))
            bytes = bytes[..^1];
        Assert.Equal(ids, string.Join(' ', Ads.LoadCfg(bytes).Keys));
        Assert.Equal(errors, Logged.Count);
    }

    [Fact]
    public void Settings_need_a_whole_record_and_ignore_further_bytes()
    {
        var bytes = new byte[32];
        bytes[0] = 7;
        Assert.NotNull(UICfg.LoadCfg(bytes));
        Assert.Null(UICfg.LoadCfg(bytes[..24]));
        Assert.Null(UICfg.LoadCfg(null));
        // The short record and the null each log one error.
        Assert.Equal(2, Logged.Count);
    }

    /// <summary>A count that is larger than the file must end the reading before memory is taken.</summary>
    [Theory]
    [InlineData("ReadListInt")]
    [InlineData("ReadString")]
    [InlineData("ReadMapIntInt")]
    [InlineData("ReadListDayTime")]
    public void Counts_beyond_the_end_of_the_file_are_refused(string read)
    {
        // The first four bytes are the count 0x7FFFFFFF, lowest byte first, which is over two
        // billion, but only eight more bytes follow.
        var decoder = new Decoder { data = [0xFF, 0xFF, 0xFF, 0x7F, 1, 0, 0, 0, 2, 0, 0, 0] };
        var before = GC.GetAllocatedBytesForCurrentThread();
        var fault = Assert.ThrowsAny<Exception>(() => typeof(Decoder).GetMethod(read)!.Invoke(decoder, null));
        // Invoke wraps what the method throws in an exception of its own, so the real one is the
        // inner one.
        Assert.IsType<EndOfStreamException>(fault.InnerException);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100_000);
    }

    [Fact]
    public void Attributes_are_merged_by_row_and_survive_a_truncated_file()
    {
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write(4);
        Row(5, (1, 1.5), (2, 2.5));
        Row(6, (1, 9));
        Row(5, (2, 3.5), (3, 4.5));
        // The file announces four rows, but the fourth ends after its id 7. It is dropped, and the
        // rows before it are kept.
        writer.Write(7);

        var rows = ConfigLoader.LoadCfgAttributeMap(file.ToArray());
        Assert.Equal([5, 6], rows.Keys);
        // Row 5 came twice: key 1 stays at 1.5, key 2 changes from 2.5 to 3.5, and key 3 is added.
        Assert.Equal([1.5, 3.5, 4.5], rows[5].Values);
        Assert.Equal("LoadCfgAttributeMap: Duplicate ID 5 encountered. Merging attributes.", Logged[0]);
        Assert.StartsWith("LoadCfgAttributeMap: Attempted to read past end of data.", Logged[1]);

        void Row(int id, params (int Key, double Value)[] attributes)
        {
            writer.Write(id);
            writer.Write(attributes.Length);
            foreach (var (key, value) in attributes)
            {
                writer.Write(key);
                writer.Write(value);
            }
        }
    }

    /// <summary>
    /// Upper and lower case don't matter, and dots count like underscores. A leading space isn't
    /// trimmed, so that name is unknown and gives -1, as an empty text does.
    /// </summary>
    [Theory]
    [InlineData("entity.item.state", 1)]
    [InlineData("Entity_Item.State_Opened", 2)]
    [InlineData("gas.effect.applybehavior..1", 6030006)]
    [InlineData(" ENTITY_ITEM_STATE", -1)]
    [InlineData("", -1)]
    public void Flags_are_found_by_name(string text, int number) => Assert.Equal(number, ConfigConst.parse_GameplayFlag_from_str(text));

    /// <summary>
    /// The length counts bytes and not characters: the path has 6 characters but takes 10 bytes in
    /// UTF-8.
    /// </summary>
    static byte[] Ad(int id)
    {
        var path = Encoding.UTF8.GetBytes("广告.png");
        return [.. BitConverter.GetBytes(id), .. BitConverter.GetBytes(path.Length), .. path, .. BitConverter.GetBytes(60)];
    }
}
