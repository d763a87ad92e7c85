namespace CitySim.Crowd;

/// What somebody is seen to do, and how far he is in it.
public struct AnimationStateComponent : IComponent
{
    public CrowdMove Move;

    /// As a share of the clip.
    public float Share;

    /// While he goes over from one clip to another: the frame that he leaves, and how much of the change is done.
    public int LastFrame;
    public float Change;

    /// He was hurt, and does nothing else before.
    public double FlinchesUntil;
}
