using System.Text.Json;

namespace Veyra.Play.Workshop.Grounds;

/// <summary>The stored selection and settings of the menu of test grounds. Only values that differ from the defaults are stored.</summary>
public sealed class PlayerMenuSettings
{
    const string PrefsKey = "PlayerMenuSettingsKey";

    /// <summary>Name of the selected ground. Unlike an index, it stays valid if the list changes.</summary>
    public string SelectedScene { get; set; } = "";

    public SortedDictionary<string, string> Params { get; set; } = [];

    /// <summary>Loads the settings. Returns the defaults if the stored data is damaged.</summary>
    public static PlayerMenuSettings Load()
    {
        try
        {
            return JsonSerializer.Deserialize<PlayerMenuSettings>(Preferences.GetString(PrefsKey, "{}")) ?? new();
        }
        catch (JsonException)
        {
            return new();
        }
    }

    public void Save() => Preferences.SetString(PrefsKey, JsonSerializer.Serialize(this));

    public bool HasConfig(Type settings) => Params.Keys.Any(key => key.StartsWith($"{settings.Name}:", StringComparison.Ordinal));

    /// <summary>Creates settings with the stored values.</summary>
    public object Make(Type type)
    {
        var settings = Activator.CreateInstance(type)!;
        foreach (var property in SettingValue.Of(type))
            if (Params.TryGetValue(KeyOf(type, property.Name), out var text))
                SettingValue.TryRead(settings, property, text);
        return settings;
    }

    public void SaveData(object settings)
    {
        var usual = Activator.CreateInstance(settings.GetType())!;
        foreach (var property in SettingValue.Of(settings.GetType()))
            if (SettingValue.Write(settings, property) is var text && text != SettingValue.Write(usual, property))
                Params[KeyOf(settings.GetType(), property.Name)] = text;
            else
                Params.Remove(KeyOf(settings.GetType(), property.Name));
    }

    public void Reset(Type settings)
    {
        foreach (var property in SettingValue.Of(settings))
            Params.Remove(KeyOf(settings, property.Name));
    }

    static string KeyOf(Type settings, string name) => $"{settings.Name}:{name}";
}
