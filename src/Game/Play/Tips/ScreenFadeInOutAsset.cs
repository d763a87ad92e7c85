using System.Numerics;
using Engine.Animation;

namespace Veyra.Play.Tips;

/// Lays a colour over the screen, as strongly as the curve says. Its last strength stays.
public sealed class ScreenFadeInOutAsset : TimelineClipAsset
{
    /// Shares of the clip's length, and the strength there.
    public Vector2[] curve = [new(0, 0), new(1, 1)];

    public Color color = Color.Black;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new ScreenFadeInOutClip(new Curve(curve), color);

    sealed class ScreenFadeInOutClip(Curve curve, Color color) : TimelineBehaviour
    {
        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime) =>
            MuiUtil.RefreshScreenFadeInOut(color, curve.Evaluate(duration > 0 ? time / duration : 1));
    }
}
