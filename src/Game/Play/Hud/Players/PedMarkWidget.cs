using Engine.Interface;

namespace Veyra.Play.Hud;

/// <summary>Base class for marks that follow another player on the screen.</summary>
public abstract class PedMarkWidget<TView> : UIWidget<TView>, IPedMark where TView : UIView, new()
{
    /// <summary>Height in metres of the mark above the player's feet.</summary>
    private protected const float Height = 2;

    public PedController? FocusedPed { get; private set; }

    public void SetFocusedPed(PedController? ped)
    {
        FocusedPed = ped;
        RootElement!.IsShown = ped != null;
        if (ped != null)
            Fill(ped);
    }

    public virtual void Refresh()
    {
        var place = Vector2.Zero;
        var isOnScreen = FocusedPed.Alive() is { } ped
            && MuiUtil.CalcWorldPosToUiPos(ped.Transform.Position + Vector3.UnitY * Height, out place);
        RootElement!.Style.Visibility = isOnScreen ? Visibility.Visible : Visibility.Hidden;
        RootElement.Style.Translate = new Length2(place.X, place.Y);
    }

    /// <summary>Fills in the content that doesn't change while the mark belongs to this player.</summary>
    protected virtual void Fill(PedController ped) { }

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        RootElement!.Style.Position = Position.Absolute;
        return Task.CompletedTask;
    }
}
