namespace CitySim.Navigation;

/// What happens to whom one picks to send him somewhere.
public sealed record SelectorSettings
{
    /// He stands still as long as he is picked.
    public bool IdleOnSelect { get; init; } = true;

    public bool ShowPathPreview { get; init; } = true;

    /// Whoever is let go without a way, or at its end, goes on as he likes.
    public bool ContinueRandomOnUnselect { get; init; } = true;

    /// He sets out as soon as a way is found.
    public bool AutoStartOnFound { get; init; } = true;

    /// Metres from a place within which somebody is picked.
    public float EntitySelectionRadius { get; init; } = 2;

    public PathCompleteActionType PathCompleteAction { get; init; }
}
