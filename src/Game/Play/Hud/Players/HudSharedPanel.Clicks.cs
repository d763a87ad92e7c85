using Engine.Drawing;
using Engine.Input;
using Engine.Physics;
using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// A tap on another player opens his menu, and so does a click while the cursor is shown.
public sealed partial class HudSharedPanel
{
    /// In seconds, metres and pixels.
    const double MinClickTime = 0.05, MaxClickTime = 2;
    const float MaxPlayerClickDistance = 10, MaxClickDistance = 50;

    static readonly int pedLayerMask = Layers.Mask("Ped");

    PlayerQuickMenuWidget? playerQuickMenuWidget;
    bool isPlayerClickEnabled = true;
    int? pressedBy;
    Vector2 pressPosition;
    double pressTime;

    void CheckPlayerClick()
    {
        if (playerQuickMenuWidget is not { } menu)
            return;
        var isTouch = Define.platformType == EPlatformType.Mobile;
        if (!isPlayerClickEnabled || SceneManager.UniverseType == SceneTypeEnumProto.Dungeon || !isTouch && InputManager.CanMouseInput)
        {
            pressedBy = null;
            menu.Hide();
            return;
        }
        for (var i = 0; i < Devices.Events.Count; i++)
            if (Devices.Events[i] is { Kind: InputKind.PointerDown or InputKind.PointerUp, Code: (int)MouseButton.Left } input
                && input.Device > 0 == isTouch)
                Follow(input, menu);
    }

    /// Beside the card of somebody who may be far away.
    void OpenMenuBeside(UserBaseData player, Engine.Interface.Element card)
    {
        if (!isPlayerClickEnabled || playerQuickMenuWidget is not { } menu)
            return;
        menu.SetTargetPlayer(player);
        menu.Show(new Vector2(card.WorldBox.Right, card.WorldBox.Y));
    }

    /// What is pressed outside of the menu closes it, and may open that of somebody else.
    void Follow(in InputEvent input, PlayerQuickMenuWidget menu)
    {
        if (input.Kind == InputKind.PointerDown)
        {
            var place = input.Position / MuiUtil.CanvasScale;
            if (!menu.Contains(place))
                menu.Hide();
            if (!menu.IsShown && pressedBy == null && IsOverWorld(place))
            {
                pressedBy = input.Device;
                pressPosition = input.Position;
                pressTime = Time.Now;
            }
        }
        else if (pressedBy == input.Device)
        {
            pressedBy = null;
            if (Time.Now - pressTime is >= MinClickTime and <= MaxClickTime
                && Vector2.Distance(pressPosition, input.Position) <= MaxClickDistance)
                HandlePlayerClick(input.Position, menu);
        }
    }

    /// Fingers turn the camera on an element that fills the screen.
    static bool IsOverWorld(Vector2 place) => UIManager.RootView.PickAt(place) is null or { Name: "gp-camera" };

    /// Devices count pixels from the upper left, cameras from the lower left.
    void HandlePlayerClick(Vector2 place, PlayerQuickMenuWidget menu)
    {
        if ((FindByName(place / MuiUtil.CanvasScale) ?? FindByBody(place)) is not { BaseInfo: { } player })
            return;
        menu.SetTargetPlayer(UserBaseData.Of(player));
        menu.Show(place / MuiUtil.CanvasScale);
    }

    PlayerData? FindByName(Vector2 place) =>
        roleNameWidgets.Find(name => name.Contains(place)) is { } name && DataManager.TryQuery(name.EntityId, out PlayerData? player)
            ? player : null;

    static PlayerData? FindByBody(Vector2 place)
    {
        if (Camera.Main is not { } eye)
            return null;
        var ray = eye.ScreenToRay(place with { Y = Graphics.ScreenSize.Y - place.Y });
        return PhysicsWorld.Ray(ray.Origin, ray.Direction, out var hit, MaxPlayerClickDistance, pedLayerMask)
            ? hit.Collider.Object.GetInParents<PedController>()?.Data : null;
    }
}
