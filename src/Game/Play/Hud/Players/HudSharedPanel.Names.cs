using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Play.Hud;

/// <summary>Shows names above nearby players. Players behind walls have none.</summary>
public sealed partial class HudSharedPanel
{
    /// <summary>Seconds between two checks of which names are visible.</summary>
    internal const float refreshRoleNameInterval = 1;

    /// <summary>Square of the distance in metres up to which names are shown.</summary>
    internal const float MAX_DISTANCE_SQR = 900;

    /// <summary>
    /// Names are stacked in the order of their height on the screen. Two names only swap their order when they differ by more than this
    /// distance, in canvas pixels.
    /// </summary>
    const float RoleNameTolerance = 12;

    /// <summary>Height in metres of the base of the head above the feet; used if the body has no bone for it.</summary>
    const float UsualHeadHeight = 1.5f;

    /// <summary>Distance in metres between the base of the head and the name.</summary>
    const float AboveHead = 0.4f;

    static readonly int checkLayerMask = Layers.Mask("Grounds", "Bricks", "SmallBuildings");

    /// <summary>Heights in metres above the feet that are tested for visibility. One visible point is enough.</summary>
    static readonly float[] checkHeights = [0.2f, 0.9f, 1.7f];

    readonly List<HudRoleNameWidget> roleNameWidgets = [];
    float refreshRoleNameTime;

    protected override void OnLateUpdate()
    {
        UpdateRoleName(Time.Delta);
        UpdateMoods();
    }

    void UpdateRoleName(float deltaTime)
    {
        foreach (var widget in roleNameWidgets)
            widget.Update(deltaTime);
        refreshRoleNameTime += deltaTime;
        if (PlayerManager.PlayerTransform is not { } player || Camera.Main is not { } eye)
            return;
        var isRefresh = refreshRoleNameTime >= refreshRoleNameInterval;
        foreach (var (id, ped) in PedManager.PedList)
        {
            if (ped.Alive() == null)
                continue;
            var widget = WidgetOf(id);
            var place = ped.Transform.Position;
            if (!ped.IsShown || System.Numerics.Vector3.DistanceSquared(place, player.Position) > MAX_DISTANCE_SQR
                || !MuiUtil.CalcWorldPosToUiPos(place + Vector3.UnitY * HeightOf(ped, widget, deltaTime), out var uiPos)
                || isRefresh && !IsSeen(eye.Transform.Position, place))
                widget?.Hide();
            else if (widget != null)
                widget.Place = uiPos;
            else if (isRefresh && DataManager.TryQuery(id, out PlayerData? data))
                (WidgetOf(0) ?? AddWidget())?.Show(id, data.Name, uiPos, HeightOf(ped, null, 0));
        }
        SpreadRoleNames(deltaTime);
        if (isRefresh)
            refreshRoleNameTime = 0;
    }

    /// <summary>
    /// Keeps the names of a crowd apart: the further away a player, the higher the name. A small difference in height doesn't change the
    /// order, so that the names of players who walk side by side don't flicker.
    /// </summary>
    void SpreadRoleNames(float deltaTime)
    {
        for (var i = 1; i < roleNameWidgets.Count; i++)
            if (roleNameWidgets[i].Place.Y > roleNameWidgets[i - 1].Place.Y + RoleNameTolerance)
                (roleNameWidgets[i], roleNameWidgets[i - 1]) = (roleNameWidgets[i - 1], roleNameWidgets[i]);
        for (var i = 0; i < roleNameWidgets.Count; i++)
            if (roleNameWidgets[i].EntityId != 0)
                roleNameWidgets[i].StandAbove(roleNameWidgets, i, deltaTime);
    }

    /// <summary>
    /// Returns the height of the name above the player's feet, also while he sits or lies. It is smoothed, so that the name doesn't move
    /// with every step.
    /// </summary>
    static float HeightOf(PedController ped, HudRoleNameWidget? name, float deltaTime)
    {
        var height = (ped.AnimationComp.LayerPlayer.Bone("Head")?.Position.Y - ped.Transform.Position.Y ?? UsualHeadHeight) + AboveHead;
        return name == null ? height : name.Height += (height - name.Height) * Smooth.Share(2, deltaTime);
    }

    internal static bool IsSeen(Vector3 eye, Vector3 feet)
    {
        foreach (var height in checkHeights)
        {
            var way = feet + Vector3.UnitY * height - eye;
            if (!PhysicsWorld.Ray(eye, way / way.Length(), out _, way.Length(), checkLayerMask, TriggerRule.Ignore))
                return true;
        }
        return false;
    }

    /// <summary>Returns the widget of a player; 0 finds a free one. Null if there is none.</summary>
    HudRoleNameWidget? WidgetOf(ulong id)
    {
        foreach (var widget in roleNameWidgets)
            if (widget.EntityId == id)
                return widget;
        return null;
    }

    HudRoleNameWidget? AddWidget()
    {
        if (UIManager.CreateWidgetSync<HudRoleNameWidget>() is not { RootElement: { } root } widget)
            return null;
        View.pedNameGroup.Insert(0, root);
        roleNameWidgets.Add(widget);
        return widget;
    }
}
