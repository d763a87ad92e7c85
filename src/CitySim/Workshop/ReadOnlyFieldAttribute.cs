namespace CitySim.Workshop;

/// <summary>Marks a setting that the road editor shows, but doesn't let anybody change.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ReadOnlyFieldAttribute : Attribute;
