using Engine.Interface;

namespace Veyra.Play.Driving;

/// <summary>Shown while the player stands on the roof of a moving car: a dial for the balance, and the elapsed seconds.</summary>
public sealed class SurfVehiclePanel : UIPanel<SurfVehicleView>
{
    /// <summary>Angle in degrees from which the dial shows danger. The player falls at 40 degrees.</summary>
    const float Tight = 22;

    static readonly Color good = ColorEx.FromHex("#58C98B"), danger = ColorEx.FromHex("#FF5C4D");

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (PlayerManager.Controller.Alive()?.FsmComp.CurrentState is not SurfCarState { Balance: var balance })
            return;
        View.pointGroup.Style.Rotate = balance.Angle;
        View.cdLabel.text = $"{balance.Seconds:0.0}";
        View.dialVector.arcColor = MathF.Abs(balance.Angle) > Tight ? danger : good;
    }
}
