namespace Engine.Animation;

/// A movement in a timeline. It plays at its own speed, from this second on.
public sealed class AnimationAsset : TimelineClipAsset
{
    public Clip Clip = null!;
    public float From;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new Playing(this);

    sealed class Playing(AnimationAsset asset) : TimelineBehaviour
    {
        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime) =>
            (bound as LayerPlayer)?.Show(asset.Clip, (asset.From + time) / asset.Clip.Length, weight);
    }
}
