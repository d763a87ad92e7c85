using Engine.Drawing;
using Engine.Interface;

namespace Veyra.Play.Hud;

/// Points to where a hit came from. It stays there when the camera turns.
public sealed class HudHitMarkWidget : UIWidget<HudHitMarkWidgetView>
{
    /// Of the rectangle around the middle of the screen on whose edge the marks stand.
    static readonly Vector2 halfSize = new(570, 240);

    /// Seconds that it still has.
    public float time;

    public void SetPosition(Vector3 hitFrom)
    {
        if (PlayerManager.PlayerTransform is not { } player || Camera.Main is not { } eye)
        {
            time = -1;
            return;
        }
        var angle = AngleTo(hitFrom - player.Position, eye.Transform.Forward);
        var place = MuiUtil.CanvasCenter + EdgePoint(angle);
        RootElement!.Style.Translate = new Length2(place.X, place.Y);
        View.hudHitImage.Style.Rotate = angle;
    }

    public void SetOpacity(float opacity) => RootElement!.Style.Opacity = opacity;

    /// Degrees from where the camera looks, to the right; 0 for what has no direction.
    internal static float AngleTo(Vector3 way, Vector3 forward) =>
        way is { X: 0, Z: 0 } ? 0 : Angles.Wrap((MathF.Atan2(way.X, way.Z) - MathF.Atan2(forward.X, forward.Z)) * Angles.ToDegrees);

    /// From the middle, down and to the right.
    internal static Vector2 EdgePoint(float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * Angles.ToRadians);
        return new Vector2(sin, -cos) * MathF.Min(halfSize.X / MathF.Abs(sin), halfSize.Y / MathF.Abs(cos));
    }

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        RootElement!.Style.Position = Position.Absolute;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (time > 0)
            time -= deltaTime;
    }
}
