using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Play.Hud;

/// Names over the players around. One that is hidden behind walls has none.
public sealed partial class HudSharedPanel
{
    internal const float refreshRoleNameInterval = 1, MAX_DISTANCE_SQR = 900;

    static readonly int checkLayerMask = Layers.Mask("Grounds", "Bricks", "SmallBuildings");

    /// From the feet up; one that is seen is enough.
    static readonly float[] checkHeights = [0.2f, 0.9f, 1.7f];

    readonly List<HudRoleNameWidget> roleNameWidgets = [];
    float refreshRoleNameTime;

    protected override void OnLateUpdate() => UpdateRoleName(Time.Delta);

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
            if (System.Numerics.Vector3.DistanceSquared(place, player.Position) > MAX_DISTANCE_SQR
                || !MuiUtil.CalcWorldPosToUiPos(place + Vector3.UnitY * 2.05f, out var uiPos)
                || isRefresh && !IsSeen(eye.Transform.Position, place))
                widget?.Hide();
            else if (widget != null)
                widget.UpdatePosition(uiPos);
            else if (isRefresh && DataManager.TryQuery(id, out PlayerData? data))
                (WidgetOf(0) ?? AddWidget())?.Show(id, data.Name, uiPos);
        }
        if (isRefresh)
            refreshRoleNameTime = 0;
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

    /// 0 finds a free one.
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
