/*
 * Plays the same actions with two guns and then a throw, and photographs each moment twice. See
 * carries out one action and adds a picture of the player to own and one of his twin to other.
 * Follow runs during each Hold, so that the twin keeps up with the player and the camera stays on
 * him. After each series both lists move to rows, own first, which puts the two views below each
 * other on the sheet.
 */
using PicturesTests.Walking;
using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>
/// All actions of a fight with a pistol and a rifle: above as the player's own game shows them, below as his opponent sees them.
/// </summary>
public class Duel : CoursePicture
{
    /// <summary>
    /// Must equal the number of See calls in a series: nine for each gun and nine for the throw.
    /// Otherwise the two views of a moment no longer share a column.
    /// </summary>
    const int Columns = 9;

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        TestGround.WaitFor(Task.WhenAll(EditorConfigManager.Init(), FlagData.Init(),
            EffectManager.CreateInstance(), NetManager.CreateInstance(), ObjectPoolUtility.CreateInstance()));
        TestGround.Box(new(0, 1, 12), new(50, 2, 0.4f), 0xB9674E);
        // A fixed seed makes the random numbers repeat from run to run.
        Rand.SetSeed(7);
        var twin = new Twin(12);
        var camera = TestGround.AddCamera(28);
        List<Picture> own = [], other = [], rows = [];
        foreach (var (gun, rate, rounds) in new[] { (10001, 5f, 12), (20001, 8, 30) })
        {
            Shooting.Give(gun, rate, rounds);
            // The twin learns of the gun only through this update, with a weapon made from the
            // same values as the player's.
            Ped.Data!.UpdateData(new PlayerDataUpdate { EquipProto = new EquipmentCompProto
                {
                    ActiveThrowItemCellIndex = -1, ActiveHandheldCellIndex = -1,
                    WeaponList = { new WeaponCellInfo { Weapon = Shooting.Make(gun, rate, rounds) } },
                } });
            TestGround.Hold("", 0.5, Follow);
            See("", 0.5);
            See("", 0.08, fires: true);
            See("D", 0.5);
            See("Space", 0.35);
            See("", 0.8);
            See("LeftControl", 0.3);
            // Holds without See take no picture. They let one action end before the next one
            // begins.
            TestGround.Hold("", 1, Follow);
            See("C", 0.6);
            TestGround.Hold("C", 0.7, Follow);
            InputManager.InputEvent.SendEvent(InputEventId.Reload, true);
            See("", 0.7, aims: false);
            // The button stays down during the picture, and the 2.5 s after it let the reloading
            // end.
            InputManager.InputEvent.SendEvent(InputEventId.Reload, false);
            TestGround.Hold("", 2.5, Follow);
            // A player who holds a gun can't strike a pose.
            var pose = ConfigLoader.PoseDataMap.Values.First();
            // Clip and id are set first, so that they are there when the state begins.
            TestGround.Player.GlobalDataComp.SetPoseClipPath(pose.clipFilePath);
            TestGround.Player.GlobalDataComp.SetPoseDataID(pose.id);
            TestGround.Player.FsmComp.ChangeState<PoseState>();
            See("", 0.7, aims: false);
            TestGround.Player.FsmComp.ChangeState<MoveState>();
            // AddRange copies the entries, so the lists can be cleared and used again.
            rows.AddRange(own);
            rows.AddRange(other);
            own.Clear();
            other.Clear();
        }
        Throw();
        rows.AddRange(own);
        rows.AddRange(other);
        return Sheet.Of(rows, Columns);

        // The longer the player holds the bottle, the farther it flies.
        void Throw()
        {
            Twin.Give(ThrownItems.Bottle, use: 0);
            See("", 1.5, aims: false);
            InputManager.InputEvent.SendEvent(InputEventId.UseHoldItem, true);
            See("", 0.2, aims: false);
            See("", 0.7, aims: false);
            InputManager.InputEvent.SendEvent(InputEventId.UseHoldItem, false);
            // The player's throw starts when the button is released after about 0.9 s, the twin's
            // with this message. The pauses below add up, so the six pictures span roughly the
            // first 1.25 s of the flight.
            var bottle = new ThrowHandholdSyncData { ThrowItem = ThrownItems.Bottle, ThrowDirection = new() { Y = 6, Z = 14 } };
            Ped.Data!.UpdateData(new PlayerDataUpdate { ThrowItemSyncInfo = new ThrowItemSyncData { HandholdSyncData = bottle } });
            foreach (var pause in new[] { 0.05, 0.08, 0.12, 0.2, 0.3, 0.5 })
                See("", pause, aims: false);
        }

        void See(string keys, double seconds, bool aims = true, bool fires = false)
        {
            InputManager.InputEvent.SendEvent(InputEventId.Aim, aims);
            InputManager.InputEvent.SendEvent(InputEventId.Attack, fires);
            // The attack event reaches only the player's gun, so the twin's gun is fired directly.
            if (fires)
                Ped.GetComp<WeaponComp>()!.Gun!.Gun.Fire(1);
            TestGround.Hold(keys, seconds, Follow);
            InputManager.InputEvent.SendEvent(InputEventId.Attack, false);
            own.Add(Graphics.Read().Resized(200, 200));
            // After the hold the camera still looks at the player, whose picture is already taken.
            // It needs one more step to show the twin, who is therefore seen 1/60 s later.
            LookAt(Ped.Transform);
            Stage.Step(1 / 60d);
            other.Add(Graphics.Read().Resized(200, 200));
        }

        void Follow()
        {
            twin.Follow();
            LookAt(TestGround.Player.Transform);
        }

        void LookAt(Transform body)
        {
            // The offset is in world axes and the same for both bodies, so their pictures can be
            // compared directly.
            camera.Transform.Position = body.Position + new Vector3(3.2f, 1.6f, 2.6f);
            camera.Transform.LookAt(body.Position + new Vector3(0, 1, 0.2f));
        }
    }

    static PedController Ped => PedManager.Query(Twin.Entity)!;
}
