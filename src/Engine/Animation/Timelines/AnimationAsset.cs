namespace Engine.Animation;

/// <summary>Plays an animation clip in a timeline. <see cref="From"/> is the second of the clip at which it starts.</summary>
public sealed class AnimationAsset : TimelineClipAsset
{
    public Clip Clip = null!;
    public float From;

    /// <summary>
    /// If true, the root motion moves the body. It starts at <see cref="Place"/> in the local space of the timeline's object, turned by
    /// <see cref="Turn"/> degrees.
    /// </summary>
    public bool Carries;

    public Vector3 Place;
    public float Turn;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new Playing(this, player.Transform);

    sealed class Playing(AnimationAsset asset, Transform stage) : TimelineBehaviour
    {
        readonly Quaternion turn = Angles.ToRotation(new Vector3(0, asset.Turn, 0));

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            if (bound is not LayerPlayer body)
                return;
            var share = (asset.From + time) / asset.Clip.Length;
            body.Show(asset.Clip, share, weight);
            if (asset.Carries)
                body.Transform.SetPose(
                    stage.ToWorld(asset.Place
                        + Vector3.Transform(asset.Clip.WayAt(share) - asset.Clip.WayAt(asset.From / asset.Clip.Length),
                        turn)), Quaternion.Normalize(stage.Rotation * turn));
        }
    }
}
