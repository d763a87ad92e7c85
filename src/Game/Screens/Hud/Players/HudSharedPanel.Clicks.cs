using Engine;
using Engine.Drawing;
using Engine.Input;
using Engine.Physics;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// While the cursor is shown, a click on another player opens his menu.
[StandIn("touch screens")]
public sealed partial class HudSharedPanel
{
    /// In seconds, metres and pixels.
    const double MIN_CLICK_TIME = 0.05, MAX_CLICK_TIME = 2;
    const float MAX_PLAYER_CLICK_DISTANCE = 10, MAX_CLICK_DISTANCE = 50;

    static readonly int PedLayerMask = Layers.Mask("Ped");

    PlayerQuickMenuWidget? _playerQuickMenuWidget;
    bool _isPlayerClickEnabled = true;
    bool _isMousePressed;
    Vector2 _pressPosition;
    double _pressTime;

    void CheckPlayerClick()
    {
        _playerQuickMenuWidget?.Update(Time.Delta);
        if (_playerQuickMenuWidget is not { IsShown: false } || !_isPlayerClickEnabled || InputManager.CanMouseInput || Define.platformType != EPlatformType.Standalone)
            _isMousePressed = false;
        else if (Devices.IsPressed(MouseButton.Left))
            (_isMousePressed, _pressPosition, _pressTime) = (!MuiUtil.IsPointerOverAnyUi(), Devices.MousePosition, Time.Now);
        else if (_isMousePressed && !Devices.IsDown(MouseButton.Left))
        {
            _isMousePressed = false;
            if (Time.Now - _pressTime is >= MIN_CLICK_TIME and <= MAX_CLICK_TIME && Vector2.Distance(_pressPosition, Devices.MousePosition) <= MAX_CLICK_DISTANCE)
                HandlePlayerClick(Devices.MousePosition);
        }
    }

    /// Devices count pixels from the upper left, cameras from the lower left.
    void HandlePlayerClick(Vector2 place)
    {
        if (Camera.Main is not { } eye)
            return;
        var ray = eye.ScreenToRay(place with { Y = Graphics.ScreenSize.Y - place.Y });
        if (!PhysicsWorld.Ray(ray.Origin, ray.Direction, out var hit, MAX_PLAYER_CLICK_DISTANCE, PedLayerMask) || hit.Collider.Object.GetInParents<PedController>()?.Data is not { BaseInfo: { } player })
            return;
        _playerQuickMenuWidget!.SetTargetPlayer(player.Id, player.Name ?? "", player.Gender);
        _playerQuickMenuWidget.Show(MuiUtil.MouseUiPos);
    }
}
