/*
 * Places the player and a twin at the same point, lets them push each other apart, and then has
 * the twin's gun fire at the player. Each call of See moves the camera, lets time pass while the
 * twin's state is told again, and keeps a picture, so the order of the calls is the timeline. The
 * gun must be given to the twin, and a second must pass, before bullets can be fired from it.
 */
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>
/// Two players who stand in the same place move apart. Then one is hit by the other's bullets: dust stays on the body, moves with it, and
/// disappears after three seconds.
/// </summary>
public class TwoInOnePlace : GroundPicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        TestGround.WaitFor(Task.WhenAll(NetManager.CreateInstance(), EffectManager.CreateInstance(), ObjectPoolUtility.CreateInstance()));
        var twin = new Twin(0);
        var camera = TestGround.AddCamera(24);
        var moments = new List<Picture>();
        See(0.05, new Vector3(0, 1.2f, -6));
        See(1.5, new Vector3(0, 1.2f, -6));
        var player = TestGround.Player.Transform;
        // Both started at the origin, so this distance is how far the player was pushed away.
        Assert.InRange(player.Position.Length(), 0.58f, 0.7f);

        var ped = PedManager.Query(Twin.Entity)!;
        ped.Data!.UpdateData(new Veyra.Protocol.PlayerDataUpdate { EquipProto = new()
            { ActiveThrowItemCellIndex = -1, ActiveHandheldCellIndex = -1,
                WeaponList = { new() { Weapon = Shooting.Make(20001, 8, 30) } } } });
        See(1, new Vector3(0, 1.2f, -6));
        // The bullets start 3 m in front of the player and fly along z, so they hit at three
        // heights.
        foreach (var (x, y) in new[] { (0.04f, 1.3f), (-0.08f, 1.1f), (0.1f, 0.65f) })
            Bullet.Fire(ped.GetComp<WeaponComp>()!.Gun!, player.Position + new Vector3(x, y, -3), Vector3.UnitZ);
        // The pictures are taken 0.7, 1.9 and 3.4 s after the shots: two with dust, and one after
        // its three seconds are over.
        foreach (var seconds in new[] { 0.7, 1.2, 1.5 })
            See(seconds, player.Position + new Vector3(1.2f, 1.4f, -3.4f));
        return Sheet.Of(moments, 3);

        void See(double seconds, Vector3 from)
        {
            camera.Transform.Position = from;
            camera.Transform.LookAt(TestGround.Player.Transform.Position + new Vector3(0, 0.95f, 0));
            TestGround.Hold("", seconds, () => twin.Tell((default, default, 0)));
            moments.Add(Graphics.Read().Resized(640, 360));
        }
    }
}
