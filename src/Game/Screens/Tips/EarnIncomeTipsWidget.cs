/*
 * Shows an amount near a vehicle and tells its owner when its animation is over. SetTip sets text
 * and place, ShowFloatMotion starts the motion and the clock, and OnUpdate sets IsEnd.
 */
using System.Globalization;
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// An amount of money that floats up beside the vehicle that earned it.
public sealed class EarnIncomeTipsWidget : UIWidget
{
    static readonly Vector2 besideVehicle = new(150, -300);

    float _life;

    public override WidgetEnum Name => WidgetEnum.EarnIncomeTipsWidget;

    public override Type ViewType => typeof(EarnIncomeTipsWidgetView);

    /// Then its owner takes it away.
    public bool IsEnd { get; private set; }

    public void SetTip(int value, Transform? vehicle)
    {
        ((EarnIncomeTipsWidgetView)_baseView!).earnIncomeTipsLabelPro.value = string.Create(CultureInfo.InvariantCulture, $"${value:N0}");
        // Without a living vehicle, or when its position has no place on the screen, the widget
        // stays where it was.
        if (vehicle.Alive() is { } seen && MuiUtil.CalcWorldPosToUiPos(seen.Position, out var place))
            SetScreenPos(place);
    }

    /// <summary>
    /// Moves right by 150 and up by 300: (400, 500) becomes (550, 200).
    /// </summary>
    public void SetScreenPos(Vector2 uiPos) => (RootElement!.Style.Left, RootElement.Style.Top) = (uiPos.X + besideVehicle.X, uiPos.Y + besideVehicle.Y);

    /// <summary>
    /// The value returned by TryPlay serves as the lifetime.
    /// </summary>
    public void ShowFloatMotion() => (_life, IsEnd) = (TryPlay("ShowEarnIncomTipsWidget"), false);

    protected override Task OnCreate()
    {
        RootElement!.Style.Position = Position.Absolute;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime) => IsEnd = IsEnd || (_life -= deltaTime) <= 0;
}
