namespace Veyra.Stage.Entities;

/// <summary>A number with a minimum and a maximum.</summary>
public sealed class Attribute
{
    public string Key { get; private init; } = "";

    public int Value { get; private set; }

    public int MinValue { get; private set; }

    public int MaxValue { get; private set; }

    public bool IsPercentage { get; private init; }

    public static Attribute Create(string key, int current, int maxValue, int minValue, bool isPercentage) =>
        new() { Key = key, Value = current, MaxValue = maxValue, MinValue = minValue, IsPercentage = isPercentage };

    public int Get() => Value;

    public void Set(int value) => Value = Math.Clamp(value, MinValue, MaxValue);

    /// <summary>Sets the values as stated by the server, without enforcing the limits.</summary>
    public void UpdateData(int current, int maxValue, int minValue)
    {
        Value = current;
        MaxValue = maxValue;
        MinValue = minValue;
    }
}
