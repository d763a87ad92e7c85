using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Play.Hud;

/// Names over the players around. One that is hidden behind walls has none.
public sealed partial class HudSharedPanel
{
    internal const float refreshRoleNameInterval = 1, MAX_DISTANCE_SQR = 900;

    /// Pixels of the canvas.
    const float RoleNameTolerance = 12;

    /// Metres, counted from where head and neck meet.
    const float UsualHeadHeight = 1.5f, AboveHead = 0.4f;

    static readonly int checkLayerMask = Layers.Mask("Grounds", "Bricks", "SmallBuildings");

    /// From the feet up; one that is seen is enough.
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

    /// Where people stand close, the names of those behind are above the others. Who is hardly lower than another doesn't pass
    /// him, or two who walk side by side would change places all the time.
    void SpreadRoleNames(float deltaTime)
    {
        for (var i = 1; i < roleNameWidgets.Count; i++)
            if (roleNameWidgets[i].Place.Y > roleNameWidgets[i - 1].Place.Y + RoleNameTolerance)
                (roleNameWidgets[i], roleNameWidgets[i - 1]) = (roleNameWidgets[i - 1], roleNameWidgets[i]);
        for (var i = 0; i < roleNameWidgets.Count; i++)
            if (roleNameWidgets[i].EntityId != 0)
                roleNameWidgets[i].StandAbove(roleNameWidgets, i, deltaTime);
    }

    /// Above his head, also when he sits or lies. It takes no part in his steps.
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
