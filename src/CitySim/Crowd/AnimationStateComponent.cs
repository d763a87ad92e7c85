namespace CitySim.Crowd;

/// <summary>The movement that a person plays, and how far it has got.</summary>
public struct AnimationStateComponent : IComponent
{
    public CrowdMove Move;

    /// <summary>Progress of the clip, from 0 to 1.</summary>
    public float Share;

    /// <summary>Frame from which the person changes to the current clip.</summary>
    public int LastFrame;
    /// <summary>Progress of this change, from 0 to 1.</summary>
    public float Change;

    /// <summary>Game time in seconds until which the person flinches from a hit.</summary>
    public double FlinchesUntil;
}
