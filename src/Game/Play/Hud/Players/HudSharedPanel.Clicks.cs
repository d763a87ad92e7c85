using Engine.Drawing;
using Engine.Input;
using Engine.Physics;
using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// <summary>Opens a menu when the player taps another player, or clicks him while the cursor is visible.</summary>
public sealed partial class HudSharedPanel
{
    /// <summary>Shortest duration in seconds of a press that counts as a click.</summary>
    const double MinClickTime = 0.05;

    /// <summary>Longest duration in seconds of a press that counts as a click.</summary>
    const double MaxClickTime = 2;
    /// <summary>Greatest distance in metres to the other player.</summary>
    const float MaxPlayerClickDistance = 10;

    /// <summary>Greatest distance in pixels that the pointer may move during a click.</summary>
    const float MaxClickDistance = 50;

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

    /// <summary>Opens the menu beside an element, for players who may be far away.</summary>
    void OpenMenuBeside(UserBaseData player, Engine.Interface.Element card)
    {
        if (!isPlayerClickEnabled || playerQuickMenuWidget is not { } menu)
            return;
        menu.SetTargetPlayer(player);
        menu.Show(new Vector2(card.WorldBox.Right, card.WorldBox.Y));
    }

    /// <summary>Follows a press. A press outside of the menu closes it, and can open the menu of another player.</summary>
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

    /// <summary>
    /// Whether no interface element is at this place. The element that turns the camera fills the screen on touch devices, and doesn't
    /// count.
    /// </summary>
    static bool IsOverWorld(Vector2 place) => UIManager.RootView.PickAt(place) is null or { Name: "gp-camera" };

    /// <summary>Opens the menu for the player at this place, given in screen pixels from the top left.</summary>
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
