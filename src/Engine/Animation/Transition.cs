using Engine.Assets;

namespace Engine.Animation;

/// <summary>Describes an animation that can be played: one clip, or a mixer of several clips that blend by a parameter.</summary>
public sealed class Transition : DataAsset
{
    public Motion[] Motions = [];

    /// <summary>Seconds in which the animation fades in.</summary>
    public float FadeTime = 0.2f;

    public float Speed = 1;

    /// <summary>Share of the length at which the animation starts.</summary>
    public float StartTime;

    /// <summary>Events by name, each with the share of the length at which it is called.</summary>
    public Dictionary<string, float> Events = [];

    public bool IsMixer => Motions.Length > 1;

    /// <summary>One clip of a transition. For mixers, <see cref="At"/> is the parameter at which only this clip is visible.</summary>
    public sealed class Motion
    {
        public Clip Clip = null!;
        public Vector2 At;
        public float Speed = 1;

        /// <summary>
        /// If true, the clip runs at its own speed instead of in step with the others. Used for clips without steps, such as standing.
        /// </summary>
        public bool IsFree;
    }
}
