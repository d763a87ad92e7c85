namespace CitySim.Workshop;

/// Makes a setting depend on a yes or no of the same settings, by its name.
[AttributeUsage(AttributeTargets.Property)]
public abstract class VisibleFieldBaseAttribute(string condition, bool inverted) : Attribute
{
    public string Condition => condition;

    /// Hidden while it is true, not shown.
    public bool Inverted => inverted;
}

public sealed class ShowIfAttribute(string condition) : VisibleFieldBaseAttribute(condition, false);
public sealed class HideIfAttribute(string condition) : VisibleFieldBaseAttribute(condition, true);
