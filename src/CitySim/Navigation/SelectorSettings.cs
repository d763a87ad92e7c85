namespace CitySim.Navigation;

/// <summary>Settings of the <see cref="PathSelector"/>.</summary>
public sealed record SelectorSettings
{
    /// <summary>Whether an agent stands still while it is selected.</summary>
    public bool IdleOnSelect { get; init; } = true;

    public bool ShowPathPreview { get; init; } = true;

    /// <summary>Whether an agent without a way, or at its end, continues freely when it is unselected.</summary>
    public bool ContinueRandomOnUnselect { get; init; } = true;

    /// <summary>Whether an agent sets out as soon as a way is found.</summary>
    public bool AutoStartOnFound { get; init; } = true;

    /// <summary>Distance in metres within which an agent is selected.</summary>
    public float EntitySelectionRadius { get; init; } = 2;

    public PathCompleteActionType PathCompleteAction { get; init; }
}
