namespace Engine.Interface;

/// <summary>An entry of a <see cref="TreeView"/> with the entries below it.</summary>
public sealed class TreeItem(object? data, params TreeItem[] children)
{
    public object? Data => data;

    public IReadOnlyList<TreeItem> Children => children;

    /// <summary>True if the entries below this one are shown.</summary>
    public bool IsExpanded { get; internal set; }

    public override string ToString() => data?.ToString() ?? "null";
}
