using System.Text.Json;
using System.Text.Json.Nodes;

namespace CitySim.Gameplay.Progress;

/// <summary>Saves objects to files in the player's folder when it is disabled, and loads them when it is enabled.</summary>
public sealed class DataSaver : Behaviour
{
    static readonly JsonSerializerOptions format = new() { PropertyNamingPolicy = JsonNamingPolicy.CamelCase };

    /// <summary>Beginning of the file names: NAME_0.pso, NAME_1.pso and so on.</summary>
    public string PersisterName { get; set; } = "";

    public List<object> ObjectsToPersist { get; } = [];

    public void Save()
    {
        for (var i = 0; i < ObjectsToPersist.Count; i++)
            SavedText.Write(PathOf(i), JsonSerializer.Serialize(ObjectsToPersist[i], format));
    }

    /// <summary>
    /// Loads all objects. Properties that a file doesn't contain keep their values. A damaged file is ignored until the next save.
    /// </summary>
    public void Load()
    {
        for (var i = 0; i < ObjectsToPersist.Count; i++)
            if (SavedText.Read(PathOf(i)) is { } text)
                try
                {
                    Fill(ObjectsToPersist[i], text);
                }
                catch (JsonException fault)
                {
                    Log.Warning($"The progress in '{PathOf(i)}' can't be read: {fault.Message}");
                }
    }

    protected override void OnEnable() => Load();

    protected override void OnDisable() => Save();

    /// <summary>Sets all properties of the target, or none if the text is invalid.</summary>
    static void Fill(object target, string text)
    {
        var all = JsonSerializer.SerializeToNode(target, format)!.AsObject();
        foreach (var (name, value) in JsonNode.Parse(text) as JsonObject ?? throw new JsonException("The file must contain a JSON object."))
            all[name] = value?.DeepClone();
        var read = all.Deserialize(target.GetType(), format)!;
        foreach (var property in target.GetType().GetProperties())
            property.SetValue(target, property.GetValue(read));
    }

    string PathOf(int number) => Path.Combine(DataFolder.Path, $"{PersisterName}_{number}.pso");
}
