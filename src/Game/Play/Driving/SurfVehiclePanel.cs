using Engine.Interface;

namespace Veyra.Play.Driving;

/// How he stands on the roof: a dial, and the seconds that he has kept himself there.
public sealed class SurfVehiclePanel : UIPanel<SurfVehicleView>
{
    /// Of 40 degrees, from which on it is close.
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
