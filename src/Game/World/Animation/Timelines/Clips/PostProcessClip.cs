using Engine.Animation;
using Engine.Drawing;

namespace Veyra.World.Animation;

/// <summary>Applies a colour and lens look to the picture while the clip plays.</summary>
public sealed class PostProcessClip : TimelineClipAsset
{
    public PictureLook? profile;

    /// <summary>Strength of the look over the clip's length, both from 0 to 1.</summary>
    public Curve weightCurve = Curve.Linear;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new PostProcessBehaviour(profile, weightCurve);

    sealed class PostProcessBehaviour(PictureLook? profile, Curve weightCurve) : TimelineBehaviour
    {
        readonly LookLayer layer = new(profile ?? new PictureLook()) { Weight = 0 };

        public override void OnClipStart()
        {
            if (profile != null)
                Graphics.Looks.Add(layer);
        }

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            if (weight > 0)
                layer.Weight = weightCurve.Evaluate(duration > 0 ? time / duration : 1);
        }

        public override void OnClipEnd() => Graphics.Looks.Remove(layer);
    }
}
