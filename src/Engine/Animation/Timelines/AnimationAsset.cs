namespace Engine.Animation;

/// A movement in a timeline. It plays at its own speed, from this second on.
public sealed class AnimationAsset : TimelineClipAsset
{
    public Clip Clip = null!;
    public float From;

    /// It also carries the body, as far as the movement goes: from this place, seen from the timeline's object, and in the
    /// direction of these degrees.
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
