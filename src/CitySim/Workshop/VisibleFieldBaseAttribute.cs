namespace CitySim.Workshop;

/// <summary>Makes a setting visible only if another setting is true. <see cref="Condition"/> is the name of that property.</summary>
[AttributeUsage(AttributeTargets.Property)]
public abstract class VisibleFieldBaseAttribute(string condition, bool inverted) : Attribute
{
    public string Condition => condition;

    /// <summary>Whether the setting is hidden instead of shown while the condition is true.</summary>
    public bool Inverted => inverted;
}

public sealed class ShowIfAttribute(string condition) : VisibleFieldBaseAttribute(condition, false);
public sealed class HideIfAttribute(string condition) : VisibleFieldBaseAttribute(condition, true);
