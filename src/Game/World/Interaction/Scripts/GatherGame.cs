namespace Veyra.World.Interaction;

/// <summary>
/// A key game with two marks that run towards each other. The screen that shows it sets <see cref="IsShown"/> and calls <see
/// cref="Finish"/> once.
/// </summary>
public sealed class GatherGame(float seconds, Action<int> finish)
{
    public float Seconds => seconds;

    public Action<int> Finish => finish;

    public bool IsShown { get; set; }
}
