using Engine.Interface;

namespace Veyra.Play.Hud;

/// Somebody who needs help, and for how long it can still come. Out of sight he is marked at the edge of the picture, with an arrow.
public sealed class PedNearDeathCDWidget : PedMarkWidget<PedNearDeathCDWidgetView>
{
    /// From the middle of the mark down to what it hangs over, and to its arrow.
    const float Raise = 108, ToArrow = 56;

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
