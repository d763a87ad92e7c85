namespace Core;

public interface ICompOwner
{
    CompCollection? Comps { get; }

    /// <summary>Distance from the player: 0 is near, 1 farther away and 2 far. It decides how often reduced-rate updates run.</summary>
    int DistanceLevel => 0;
}
