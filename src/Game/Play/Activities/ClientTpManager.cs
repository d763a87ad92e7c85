/*
 * Creates one trigger box for each ClientTp row of the scene that was entered, and moves the
 * player to the row's target when they step into it. EnterScene leads to MakePoints, which clears
 * the old boxes and gives each new one a ClientTpMono with its row. That component calls Travel,
 * where IsTeleporting admits one transport at a time.
 */
using Engine.Physics;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.Play.Activities;

/// <summary>
/// Lifts. They move the player between two places of the same scene, as listed in the table ClientTp, while the screen is dark.
/// </summary>
public sealed class ClientTpManager : BaseManager<ClientTpManager>
{
    /// <summary>Seconds in which the screen fades to black, and back again.</summary>
    const float Fade = 0.6f;

    /// <summary>Size in metres of the area that triggers the transport. It begins at the floor.</summary>
    static readonly Vector3 cabin = new(1.1f, 2, 0.9f);

    readonly List<SceneObject> points = [];

    public static bool IsTeleporting { get; private set; }

    internal static async Task Travel(ClientTp point)
    {
        // A player who is driving, or in a state other than MoveState and CrouchState, isn't
        // moved. The flag stays set until the screen is visible again, so arriving inside another
        // lift's box doesn't start a second transport.
        if (IsTeleporting || PlayerManager.Controller.Alive() is not { Data.PersonStatus.IsDriving: false } player
            || player.FsmComp.CurrentState is not (MoveState or CrouchState))
            return;
        IsTeleporting = true;
        Trace.PostEvent("ClientTpMono_TpStart", $"{DayTimeManager.GetServerTimeSeconds()}",
            new Dictionary<string, string> { ["tp_position"] = $"{point.tpPosition}" });
        using var hold = InputManager.Hold<DisableAllMode>();
        UIManager.EnableFloatMask();
        player.InputComp.ResetInput();
        try
        {
            MuiUtil.ShowBlackFadeIn(Fade);
            AudioManager.Play3DAudioAtPos("Door_Close", player.Transform.Position);
            await Frame.Delay(Fade);
            // The player may have gone during the fade. The finally block still removes the mask
            // and the black screen.
            if (player.Alive() == null)
                return;
            player.Motor.SetPositionAndRotation(point.tpPosition, Angles.ToRotation(point.tpRotation));
            CameraControlBridge.GoBehind(player.Transform);
            await Frame.Delay(Fade / 2);
            AudioManager.Play3DAudioAtPos("Door_Open", point.tpPosition);
        }
        finally
        {
            UIManager.DisableFloatMask();
            MuiUtil.HideBlackFadeOut(Fade, static () => IsTeleporting = false);
        }
    }

    protected override Task OnInit()
    {
        Listen(PlaceEvents.EnterScene, scene => MakePoints(scene.SceneCfgId));
        return Task.CompletedTask;
    }

    protected override void OnShutdown() => Clear();

    void MakePoints(int scene)
    {
        Clear();
        foreach (var row in ConfigLoader.ClientTpMap.Values)
            if (row.sceneId == scene)
            {
                var point = new SceneObject($"Lift{row.id}");
                point.Transform.SetPose(row.prefabPosition, Angles.ToRotation(row.prefabRotation));
                // The centre lies at half the height, 1 m, so the box of 2 m reaches from the
                // floor upwards.
                var room = point.Add<BoxCollider>();
                (room.IsTrigger, room.Center, room.Size) = (true, new Vector3(0, cabin.Y / 2, 0), cabin);
                point.Add<ClientTpMono>().Point = row;
                points.Add(point);
            }
    }

    void Clear()
    {
        // Points that have already been destroyed are skipped.
        foreach (var point in points)
            point.Alive()?.Destroy();
        points.Clear();
    }
}
