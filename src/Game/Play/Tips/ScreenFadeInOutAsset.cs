using System.Numerics;
using Engine.Animation;

namespace Veyra.Play.Tips;

/// <summary>Timeline clip that covers the screen with a colour. A curve sets the opacity, whose last value stays after the clip.</summary>
public sealed class ScreenFadeInOutAsset : TimelineClipAsset
{
    /// <summary>Points of the curve: fraction of the clip's length, and opacity.</summary>
    public Vector2[] curve = [new(0, 0), new(1, 1)];

    public Color color = Color.Black;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new ScreenFadeInOutClip(new Curve(curve), color);

    sealed class ScreenFadeInOutClip(Curve curve, Color color) : TimelineBehaviour
    {
        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime) =>
            MuiUtil.RefreshScreenFadeInOut(color, curve.Evaluate(duration > 0 ? time / duration : 1));
    }
}
