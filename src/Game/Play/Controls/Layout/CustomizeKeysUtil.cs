using System.Text.Json;
using System.Text.Json.Serialization;
using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>The player's layout of the buttons on a touch screen: their positions and sizes. Stored on the device.</summary>
public static class CustomizeKeysUtil
{
    const string Positions = "CUSTOMIZEKEYS_DATA", Scales = "CUSTOMIZEKEYS_DATA2";

    static readonly JsonSerializerOptions options = new() { Converters = { new DecimalConverter() } };

    static readonly Dictionary<KeyType, KeyPosition> defaults = [];

    /// <summary>Positions of the buttons that the player has moved.</summary>
    public static Dictionary<KeyType, KeyPosition> CurrentKeyPosition { get; private set; } = [];

    /// <summary>Scales of the buttons that the player has resized.</summary>
    public static Dictionary<KeyType, float> CurrentKeyScale { get; private set; } = [];

    public static void SaveData()
    {
        PlayerPrefsUtil.SetStringValue(Positions, JsonSerializer.Serialize(CurrentKeyPosition, options));
        PlayerPrefsUtil.SetStringValue(Scales, JsonSerializer.Serialize(CurrentKeyScale, options));
        EventManager.SendEvent(ControlEvents.CustomizeKeysUpdate);
        MuiUtil.ShowNotification("#按键布局已保存", true);
    }

    /// <summary>Loads the stored layout. If it can't be read, the current one stays.</summary>
    public static void LoadData()
    {
        try
        {
            if (Read<KeyPosition>(Positions) is not { } positions)
                return;
            CurrentKeyPosition = positions;
            CurrentKeyScale = Read<float>(Scales) ?? CurrentKeyScale;
        }
        catch (JsonException fault)
        {
            MLog.Error?.Log(LogModule.UI + "CustomizeKeysUtil Load Data Error: " + fault.Message);
        }
    }

    public static void SetDefault(KeyType key, KeyPosition position) => defaults[key] = position;

    public static KeyPosition? GetDefault(KeyType key) => defaults.TryGetValue(key, out var position) ? position : null;

    public static void ResetAll()
    {
        foreach (var key in CurrentKeyPosition.Keys.ToArray())
            CurrentKeyPosition[key] = defaults[key];
        foreach (var key in CurrentKeyScale.Keys.ToArray())
            CurrentKeyScale[key] = 1;
    }

    /// <summary>Forgets the default positions and the layout in memory, when the editor closes.</summary>
    public static void Clear()
    {
        defaults.Clear();
        CurrentKeyPosition.Clear();
        CurrentKeyScale.Clear();
    }

    /// <summary>Moves and resizes buttons according to the player's layout. A moved button becomes a direct child of the canvas.</summary>
    public static void Apply(Element canvas, params ReadOnlySpan<(KeyType Key, Element Button)> keys)
    {
        if (Define.platformType != EPlatformType.Mobile)
            return;
        LoadData();
        foreach (var (key, button) in keys)
        {
            if (CurrentKeyPosition.TryGetValue(key, out var place))
                Place(canvas, button, place);
            if (CurrentKeyScale.TryGetValue(key, out var scale))
                button.Style.Scale = new Vector2(scale);
        }
    }

    internal static void Place(Element canvas, Element button, KeyPosition place)
    {
        if (button.Parent != canvas)
        {
            button.Parent?.Remove(button);
            canvas.Add(button);
        }
        var style = button.Style;
        style.Position = Position.Absolute;
        (style.Left, style.Top, style.Right, style.Bottom) = (place.Left, place.Top, Length.Auto, Length.Auto);
    }

    static Dictionary<KeyType, T>? Read<T>(string name) =>
        PlayerPrefsUtil.GetStringValue(name, "") is { Length: > 0 } text
        ? JsonSerializer.Deserialize<Dictionary<KeyType, T>>(text, options) ?? [] : null;

    /// <summary>Writes whole numbers with a decimal point: other readers of the stored text recognise floats by it.</summary>
    sealed class DecimalConverter : JsonConverter<float>
    {
        public override float Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => reader.GetSingle();

        public override void Write(Utf8JsonWriter writer, float value, JsonSerializerOptions options)
        {
            var text = value.ToString("R", System.Globalization.CultureInfo.InvariantCulture);
            writer.WriteRawValue(text.AsSpan().ContainsAny('.', 'E') ? text : text + ".0");
        }
    }
}
