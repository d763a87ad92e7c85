/*
 * Keeps all settings in memory as text and converts numbers on each access. Open loads the file
 * and has to come before Save, which does nothing without a path. Setters and Delete only mark a
 * change; Save writes it to disk.
 */
using System.Globalization;
using System.Text.Json;

namespace Engine;

/// <summary>The player's settings: numbers and texts by name, stored in a file. Main thread only.</summary>
public static class Preferences
{
    static readonly JsonSerializerOptions options = new() { WriteIndented = true };

    /// <summary>
    /// Sorting by ordinal value keeps the order in the file stable, whatever the system's language.
    /// </summary>
    static SortedDictionary<string, string> values = new(StringComparer.Ordinal);
    static string? path;
    /// <summary>
    /// While hasFailed is set, further failures to save aren't logged. A successful save resets it.
    /// </summary>
    static bool isChanged, hasFailed;

    /// <summary>Reads the settings. A damaged file is renamed and kept, and all settings get their defaults.</summary>
    public static void Open(string file)
    {
        // Set before reading, so that Save can create a file that doesn't exist yet.
        path = file;
        isChanged = false;
        values = new(StringComparer.Ordinal);
        if (!File.Exists(file))
            return;
        try
        {
            // A file that contains just "null" deserialises to null and counts as empty.
            values = new(JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(file)) ?? [], StringComparer.Ordinal);
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"The preferences in {file} can't be read, so the default values are used; "
                + $"the old file is kept as {DamagedFile.KeepAside(file)}: {exception.Message}");
        }
    }

    public static bool Has(string name) => values.ContainsKey(name);

    /// <summary>
    /// A missing name and a text that is no integer both give the fallback: "12.5" returns
    /// "otherwise".
    /// </summary>
    public static int GetInt(string name, int otherwise = 0) =>
        int.TryParse(values.GetValueOrDefault(name), CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    public static float GetFloat(string name, float otherwise = 0) =>
        float.TryParse(values.GetValueOrDefault(name), CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    public static string GetString(string name, string otherwise = "") => values.GetValueOrDefault(name) ?? otherwise;

    public static void SetInt(string name, int value) => SetString(name, value.ToString(CultureInfo.InvariantCulture));

    /// <summary>
    /// "R" writes enough digits to read back the identical float.
    /// </summary>
    public static void SetFloat(string name, float value) => SetString(name, value.ToString("R", CultureInfo.InvariantCulture));

    public static void SetString(string name, string value)
    {
        // Setting an equal value causes no write.
        if (values.TryGetValue(name, out var old) && old == value)
            return;
        values[name] = value;
        isChanged = true;
    }

    /// <summary>
    /// "|=" keeps an earlier unsaved change when the name doesn't exist.
    /// </summary>
    public static void Delete(string name) => isChanged |= values.Remove(name);

    /// <summary>
    /// Writes the settings if they have changed. If that fails, the previous file stays intact and the next call tries again.
    /// </summary>
    public static void Save()
    {
        if (!isChanged || path == null)
            return;
        try
        {
            // Writing to a second file first means that a failure halfway leaves the old one
            // whole. isChanged is then still true, which causes the retry.
            File.WriteAllText(path + ".new", JsonSerializer.Serialize(values, options));
            File.Move(path + ".new", path, overwrite: true);
            isChanged = hasFailed = false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            if (!hasFailed)
                Log.Warning($"The preferences can't be saved to {path}: {exception.Message}");
            hasFailed = true;
        }
    }
}
