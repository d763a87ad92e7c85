using AttributeMap = System.Collections.Generic.Dictionary<int, System.Collections.Generic.Dictionary<int, double>>;

namespace Veyra.Config;

/// <summary>Loads each table when it is first used and keeps it for the rest of the run. Main thread only.</summary>
public static partial class ConfigLoader
{
    static Func<string, byte[]?>? loadConfig;
    static AttributeMap? entityBaseAttributeMap;
    static AttributeMap? itemBaseAttributeMap;
    static AttributeMap? roleLvAttributeMap;
    static AttributeMap? vehicleBaseAttributeMap;

    public static AttributeMap EntityBaseAttributeMap => entityBaseAttributeMap ??= LoadCfgAttributeMap(Load("attribute_entitybase.bytes"));

    public static AttributeMap ItemBaseAttributeMap => itemBaseAttributeMap ??= LoadCfgAttributeMap(Load("attribute_itembase.bytes"));

    public static AttributeMap RoleLvAttributeMap => roleLvAttributeMap ??= LoadCfgAttributeMap(Load("attribute_rolelv.bytes"));

    public static AttributeMap VehicleBaseAttributeMap =>
        vehicleBaseAttributeMap ??= LoadCfgAttributeMap(Load("attribute_vehiclebase.bytes"));

    /// <summary>Sets the function that returns the bytes of a table file, or null while no file can be read yet.</summary>
    public static void RegLoader(Func<string, byte[]?> loadConfig) => ConfigLoader.loadConfig = loadConfig;

    /// <summary>
    /// Loads the map with this name (such as "Gun" or "ItemBaseAttribute") into the cache. Returns false if there is none.
    /// </summary>
    public static bool Preload(string name)
    {
        if (maps.TryGetValue(name, out var read))
            read();
        return read != null || PreloadAttributes(name);
    }

    /// <summary>Reads attributes by the id of their row. If the data is damaged, everything before the damage is returned.</summary>
    public static AttributeMap LoadCfgAttributeMap(byte[]? data)
    {
        var rows = new AttributeMap();
        try
        {
            var decoder = new Decoder { data = data ?? throw new InvalidDataException("There is no data for an attribute table.") };
            var count = decoder.ReadInt();
            if (count < 0)
                ConfigLog.Error("LoadCfgAttributeMap: cfg_total_num is negative, data might be corrupted.");
            for (var i = 0; i < count; i++)
                ReadAttributes(decoder, rows);
        }
        catch (EndOfStreamException exception)
        {
            ConfigLog.Error($"LoadCfgAttributeMap: Attempted to read past end of data. File might be truncated or corrupted. "
                + $"Details: {exception.Message}");
        }
        catch (Exception exception)
        {
            ConfigLog.Error(exception.ToString());
        }
        return rows;
    }

    static void ReadAttributes(Decoder decoder, AttributeMap rows)
    {
        var id = decoder.ReadInt();
        var count = decoder.ReadInt();
        if (count < 0)
        {
            ConfigLog.Error($"LoadCfgAttributeMap: attribute_num is negative for ID {id}, data might be corrupted.");
            return;
        }
        var attributes = new Dictionary<int, double>();
        for (var i = 0; i < count; i++)
        {
            var key = decoder.ReadInt();
            var value = decoder.ReadDouble();
            if (!attributes.TryAdd(key, value))
            {
                ConfigLog.Error($"LoadCfgAttributeMap: Duplicate attribute key {key} for ID {id}. Overwriting previous value.");
                attributes[key] = value;
            }
        }
        if (rows.TryAdd(id, attributes))
            return;
        ConfigLog.Error($"LoadCfgAttributeMap: Duplicate ID {id} encountered. Merging attributes.");
        foreach (var (key, value) in attributes)
            rows[id][key] = value;
    }

    static bool PreloadAttributes(string name) => name switch
    {
        "EntityBaseAttribute" => EntityBaseAttributeMap != null,
        "ItemBaseAttribute" => ItemBaseAttributeMap != null,
        "RoleLvAttribute" => RoleLvAttributeMap != null,
        "VehicleBaseAttribute" => VehicleBaseAttributeMap != null,
        _ => false,
    };

    /// <summary>Returns the bytes of a file. Throws if no file can be read yet, so that no table is cached as empty.</summary>
    static byte[] Load(string fileName) =>
        (loadConfig ?? throw new InvalidOperationException($"{fileName} was asked for before a loader was registered."))(fileName)
        ?? throw new InvalidOperationException($"{fileName} was asked for before the asset packages could be read.");
}
