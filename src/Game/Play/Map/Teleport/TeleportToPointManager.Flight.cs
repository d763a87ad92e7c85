/*
 * Moves the camera for the flights that Fly runs: ComeFromTheSky only descends, while LeaveGround
 * rises, crosses to the destination and descends. Both hand the steps of TeleportToPointData to
 * Take, which plays them one after the other. LeaveGround waits in IsAllowed before the rise, the
 * crossing and the descent, so the callers of AddState set its pace. The player is looked up again
 * along the way, because he can be moved or vanish meanwhile.
 */
using Engine.Drawing;
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.Play.Map;

public sealed partial class TeleportToPointManager
{
    /// <summary>The player's character; null if he has left the scene during the flight.</summary>
    static Transform? Player => PlayerManager.PlayerTransform.Alive();

    static Vector3 Eye => Camera.Main?.Transform.Position ?? Vector3.Zero;

    static float Lens => Camera.Main?.FieldOfView ?? 60;

    async Task ComeFromTheSky(Transform player)
    {
        var data = teleportData!;
        var down = LookingDown(player.WorldAngles.Y);
        // Starts high enough for the falls to end at LastHeight: offsets of -100, -50 and -20 give
        // 3 + 170 = 173.
        var height = LastHeight - data.Falls.Sum(static fall => fall.Offset.Y);
        Flown.MoveCamera(CameraControlBridge.GetFollowTargetPos() + Vector3.UnitY * height, down, Lens);
        // Shows the clouds a frame later, when the camera has reached its new place.
        await Frame.Next();
        clouds.Show();
        await Frame.Delay(FirstLook);
        await Fall(down);
    }

    async Task LeaveGround()
    {
        var data = teleportData!;
        // Kept for the crossing, when the player already stands elsewhere: an eye at 110 over a
        // start at 10 goes to 130 over a destination at 30.
        var start = Player!.Position;
        var turn = Camera.Main?.Transform.Rotation ?? Quaternion.Identity;
        var down = LookingDown(Angles.FromRotation(turn).Y);
        var camera = Flown;
        camera.MoveCamera(Eye, turn, Lens);
        camera.MoveCameraToTargetAbove(CameraControlBridge.GetFollowTargetPos(), data.initCameraOffset, data.initCameraTime, Curve.Linear,
            null);
        await Frame.Delay(data.initCameraTime + data.initCameraWaitTime);
        if (!await IsAllowed(TeleportToPointState.Height))
            return;
        // Take asks for the goal when each step begins, so the offsets add up: 20 and then 50 end
        // 70 above the start.
        await Take(data.Rises[..^1], down, static step => Eye + step.Offset);
        clouds.Show();
        await Take(data.Rises[^1..], down, static step => Eye + step.Offset);
        if (!await IsAllowed(TeleportToPointState.MoveToTarget))
            return;
        // Keeps the camera at the same height above the player.
        camera.SetCamera(data.moveToTargetTime, Curve.Linear, Player!.Position with { Y = Eye.Y + Player.Position.Y - start.Y }, down,
            Lens);
        await Frame.Delay(data.moveToTargetTime + data.moveToTargetWaitTime);
        if (await IsAllowed(TeleportToPointState.Lower))
            await Fall(down);
    }

    Task Fall(Quaternion down)
    {
        clouds.Hide();
        return Take(teleportData!.Falls, down, static step => (Player?.Position ?? Eye) with { Y = Eye.Y + step.Offset.Y });
    }

    async Task Take(TeleportToPointData.Step[] steps, Quaternion down, Func<TeleportToPointData.Step, Vector3> goal)
    {
        foreach (var step in steps)
        {
            if (Player == null)
                return;
            Flown.SetCamera(step.Time, Curve.Linear, goal(step), down, Lens);
            AudioManager.Play2DAudio(step.Sound);
            await Frame.Delay(step.Time);
            // Not awaited, so the flash fades during the wait time instead of lengthening the
            // step.
            TeleportFlash.Show().Forget();
            await Frame.Delay(step.WaitTime);
        }
    }

    /// <summary>
    /// Waits until the next part of the flight may begin. Returns false if the flight ends here, because the player is gone or the camera
    /// returns to him directly.
    /// </summary>
    async Task<bool> IsAllowed(TeleportToPointState next)
    {
        // Entries stay in the list until the flight is over, so a permission given early still
        // counts. The next part is tested before End, which therefore cuts the flight short only
        // while that part isn't allowed.
        while (Player != null && !stateList.Contains(next))
        {
            if (stateList.Contains(TeleportToPointState.End))
            {
                await GoBehindPlayer(teleportData!);
                return false;
            }
            await Frame.Next();
        }
        return Player != null;
    }

    async Task GoBehindPlayer(TeleportToPointData data)
    {
        clouds.Hide();
        Flown.MoveCameraFromTopDown(CameraControlBridge.GetFollowTargetPos(), data.endCameraOffset, data.endCameraDistanceOffset,
            data.endCameraTime, Curve.Linear, null);
        await Frame.Delay(data.endCameraTime + data.endCameraWaitTime);
    }

    /// <summary>
    /// The cast relies on Fly having switched to CameraMode.DefaultStore before it starts the
    /// flight.
    /// </summary>
    static DefaultStoreMode Flown => (DefaultStoreMode)CameraManager.CurrentModeImpl!;

    static Quaternion LookingDown(float turn) => Angles.ToRotation(new Vector3(90, turn, 0));
}
