using Engine.Drawing;
using Engine.Interface;

namespace Veyra.Play.Hud;

/// <summary>Points to where a hit came from. Its place on the screen doesn't change when the camera turns.</summary>
public sealed class HudHitMarkWidget : UIWidget<HudHitMarkWidgetView>
{
    /// <summary>
    /// Hit marks lie on the edge of a rectangle around the centre of the screen. This is half of its width and height, in canvas pixels.
    /// </summary>
    static readonly Vector2 halfSize = new(570, 240);

    /// <summary>Seconds until the mark disappears.</summary>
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

    /// <summary>
    /// Returns the horizontal angle in degrees from the camera's direction to the direction of the hit, clockwise. Returns 0 if the hit
    /// came from straight above or below.
    /// </summary>
    internal static float AngleTo(Vector3 way, Vector3 forward) =>
        way is { X: 0, Z: 0 } ? 0 : Angles.Wrap((MathF.Atan2(way.X, way.Z) - MathF.Atan2(forward.X, forward.Z)) * Angles.ToDegrees);

    /// <summary>
    /// Returns the point where a ray from the centre at this angle meets the edge of the rectangle, relative to the centre. X points right
    /// and Y down.
    /// </summary>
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
