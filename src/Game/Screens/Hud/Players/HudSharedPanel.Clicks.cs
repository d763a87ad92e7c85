using Engine;
using Engine.Drawing;
using Engine.Input;
using Engine.Physics;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// A tap on another player opens his menu, and so does a click while the cursor is shown.
public sealed partial class HudSharedPanel
{
    /// In seconds, metres and pixels.
    const double MIN_CLICK_TIME = 0.05, MAX_CLICK_TIME = 2;
    const float MAX_PLAYER_CLICK_DISTANCE = 10, MAX_CLICK_DISTANCE = 50;

    static readonly int PedLayerMask = Layers.Mask("Ped");

    PlayerQuickMenuWidget? _playerQuickMenuWidget;
    bool _isPlayerClickEnabled = true;
    int? _pressedBy;
    Vector2 _pressPosition;
    double _pressTime;

    void CheckPlayerClick()
    {
        if (_playerQuickMenuWidget is not { } menu)
            return;
        var isTouch = Define.platformType == EPlatformType.Mobile;
        if (!_isPlayerClickEnabled || !isTouch && InputManager.CanMouseInput)
        {
            _pressedBy = null;
            menu.Hide();
            return;
        }
        for (var i = 0; i < Devices.Events.Count; i++)
            if (Devices.Events[i] is { Kind: InputKind.PointerDown or InputKind.PointerUp, Code: (int)MouseButton.Left } input && input.Device > 0 == isTouch)
                Follow(input, menu);
    }

    /// What is pressed outside of the menu closes it, and may open that of somebody else.
    void Follow(in InputEvent input, PlayerQuickMenuWidget menu)
    {
        if (input.Kind == InputKind.PointerDown)
        {
            var place = input.Position / MuiUtil.CanvasScale;
            if (!menu.Contains(place))
                menu.Hide();
            if (!menu.IsShown && _pressedBy == null && IsOverWorld(place))
                (_pressedBy, _pressPosition, _pressTime) = (input.Device, input.Position, Time.Now);
        }
        else if (_pressedBy == input.Device)
        {
            _pressedBy = null;
            if (Time.Now - _pressTime is >= MIN_CLICK_TIME and <= MAX_CLICK_TIME && Vector2.Distance(_pressPosition, input.Position) <= MAX_CLICK_DISTANCE)
                HandlePlayerClick(input.Position, menu);
        }
    }

    /// Fingers turn the camera on an element that fills the screen.
    static bool IsOverWorld(Vector2 place) => UIManager.RootView.PickAt(place) is null or { Name: "gp-camera" };

    /// Devices count pixels from the upper left, cameras from the lower left.
    static void HandlePlayerClick(Vector2 place, PlayerQuickMenuWidget menu)
    {
        if (Camera.Main is not { } eye)
            return;
        var ray = eye.ScreenToRay(place with { Y = Graphics.ScreenSize.Y - place.Y });
        if (!PhysicsWorld.Ray(ray.Origin, ray.Direction, out var hit, MAX_PLAYER_CLICK_DISTANCE, PedLayerMask) || hit.Collider.Object.GetInParents<PedController>()?.Data is not { BaseInfo: { } player })
            return;
        menu.SetTargetPlayer(player.Id, player.Name ?? "", player.Gender);
        menu.Show(place / MuiUtil.CanvasScale);
    }
}
