/*
 * Drives a Decoder over the bytes of one file, either row by row into a map or once for a single
 * settings object. Missing bytes are handled like damaged ones, by an exception that is caught and
 * logged here.
 */
namespace Veyra.Config;

/// <summary>Reads whole tables. A damaged file never throws: the fault is logged, and everything before the damage is returned.</summary>
static class TableReader
{
    public static Dictionary<int, T> ReadMap<T>(byte[]? data, Func<Decoder, T> readRow, Func<T, int> idOf)
    {
        var rows = new Dictionary<int, T>();
        try
        {
            var decoder = new Decoder
                { data = data ?? throw new InvalidDataException($"There is no data for the table {typeof(T).Name}.") };
            // The file has no row count; rows follow one another until the bytes run out.
            while (decoder.HasMore)
            {
                var row = readRow(decoder);
                // Add throws on a repeated id, which ends the reading: the first row with that id
                // stays, and the rows after the repeat are not read.
                rows.Add(idOf(row), row);
            }
        }
        catch (Exception exception)
        {
            ConfigLog.Error(exception.ToString());
        }
        return rows;
    }

    /// <summary>
    /// Returns null on failure, since a half-read object can't be handed out as a partial map can.
    /// </summary>
    public static T? ReadSingle<T>(byte[]? data, Func<Decoder, T> read) where T : class
    {
        try
        {
            return read(new Decoder { data = data ?? throw new InvalidDataException("There is no data.") });
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"Settings {typeof(T).Name}");
            return null;
        }
    }
}
