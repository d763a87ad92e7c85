using System.Globalization;
using Engine.Interface;

namespace Veyra.Play.Tips;

/// <summary>Shows an amount of money that rises beside the vehicle that earned it.</summary>
public sealed class EarnIncomeTipsWidget : UIWidget<EarnIncomeTipsWidgetView>
{
    static readonly Vector2 besideVehicle = new(150, -300);

    float life;

    /// <summary>Whether the animation has ended. The owner then removes the widget.</summary>
    public bool IsEnd { get; private set; }

    public void SetTip(int value, Transform? vehicle)
    {
        View.earnIncomeTipsLabelPro.value = string.Create(CultureInfo.InvariantCulture, $"¥{value:N0}");
        if (vehicle.Alive() is { } seen && MuiUtil.CalcWorldPosToUiPos(seen.Position, out var place))
            SetScreenPos(place);
    }

    public void SetScreenPos(Vector2 uiPos)
    {
        RootElement!.Style.Left = uiPos.X + besideVehicle.X;
        RootElement.Style.Top = uiPos.Y + besideVehicle.Y;
    }

    public void ShowFloatMotion()
    {
        life = TryPlay("ShowEarnIncomTipsWidget");
        IsEnd = false;
    }

    protected override Task OnCreate()
    {
        RootElement!.Style.Position = Position.Absolute;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime) => IsEnd = IsEnd || (life -= deltaTime) <= 0;
}
