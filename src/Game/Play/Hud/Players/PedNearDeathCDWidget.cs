using Engine.Interface;

namespace Veyra.Play.Hud;

/// <summary>
/// Marks a dying player and shows how much time is left to help. If the player is out of sight, the mark is at the edge of the screen, with
/// an arrow.
/// </summary>
public sealed class PedNearDeathCDWidget : PedMarkWidget<PedNearDeathCDWidgetView>
{
    /// <summary>Distance in canvas pixels by which the centre of the mark is above the point that it marks.</summary>
    const float Raise = 108;

    /// <summary>Distance in canvas pixels between the centre of the mark and its arrow.</summary>
    const float ToArrow = 56;

    /// <summary>Angle in degrees of an arrow that points down.</summary>
    const float Down = -90;

    internal void SetTimeLeft(PersonRevivalData revival) =>
        View.nearDeathCDDiamondProgress.SetValue(DyingProgressWidget.TimeLeft(revival));

    public override void Refresh()
    {
        RootElement!.Style.Visibility = FocusedPed.Alive() == null ? Visibility.Hidden : Visibility.Visible;
        if (FocusedPed.Alive() is not { } ped)
            return;
        if (MuiUtil.CalccTargetPosInEllipse(ped.Transform.Position + Vector3.UnitY * Height, out var place, out var angle))
            angle = Down;
        else
            place.Y += Raise;
        RootElement.Style.Translate = new Length2(place.X, place.Y);
        var (sin, cos) = MathF.SinCos(angle / Angles.ToDegrees);
        View.downVector.Style.Translate = new Length2(cos * ToArrow, (-sin - 1) * ToArrow);
        View.downVector.Style.Rotate = Down - angle;
    }
}
