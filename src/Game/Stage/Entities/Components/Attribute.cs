namespace Veyra.Stage.Entities;

/// A number that stays within its limits.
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

    /// As the server has it, limits or not.
    public void UpdateData(int current, int maxValue, int minValue)
    {
        Value = current;
        MaxValue = maxValue;
        MinValue = minValue;
    }
}
