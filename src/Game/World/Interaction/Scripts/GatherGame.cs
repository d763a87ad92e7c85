namespace Veyra.World.Interaction;

/// A game of two marks that run towards each other. Who shows it says so, and tells the result once.
public sealed class GatherGame(float seconds, Action<int> finish)
{
    public float Seconds => seconds;

    public Action<int> Finish => finish;

    public bool IsShown { get; set; }
}
