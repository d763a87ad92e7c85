using Engine.Assets;

namespace Engine.Animation;

/// What is played under a name: one clip, or several that blend by a parameter.
public sealed class Transition : DataAsset
{
    public Motion[] Motions = [];

    /// Seconds until it has taken over.
    public float FadeTime = 0.2f;

    public float Speed = 1;

    /// As a share of its length, each time that it starts afresh.
    public float StartTime;

    /// What happens on the way: a name and the share of the length.
    public Dictionary<string, float> Events = [];

    public bool IsMixer => Motions.Length > 1;

    /// A clip, and for mixers the parameter at which it is seen alone.
    public sealed class Motion
    {
        public Clip Clip = null!;
        public Vector2 At;
        public float Speed = 1;

        /// Keeps its own time instead of stepping along with the others, like somebody who stands.
        public bool IsFree;
    }
}
