namespace CitySim.Crowd;

/// <summary>The movement that a person plays, and how far it has got.</summary>
public struct AnimationStateComponent : IComponent
{
    public CrowdMove Move;

    /// <summary>Progress of the clip, from 0 to 1.</summary>
    public float Share;

    /// <summary>Frame of the previous clip from which the person changes smoothly to the current one.</summary>
    public int LastFrame;
    /// <summary>Progress of the change from the previous clip to the current one, from 0 to 1.</summary>
    public float Change;

    /// <summary>Game time in seconds until which the person flinches from a hit.</summary>
    public double FlinchesUntil;
}
