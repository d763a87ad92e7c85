namespace Core;

public interface ICompOwner
{
    CompCollection? Comps { get; }

    /// 0 near the player, 1 further away, 2 far: how often the by-rate ticks run.
    int DistanceLevel => 0;
}
