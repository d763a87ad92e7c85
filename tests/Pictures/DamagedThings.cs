/*
 * Photographs destructible objects by feeding hand-made frame updates to DataManager, as if a
 * server had sent them. Take starts the managers, then works in turns: Tell creates an object or
 * changes it by its entity id, TestGround.Hold lets time pass, and Shoot adds a picture to the
 * list. At the end the player himself works at the strongbox, which gives two more pictures for
 * the sheet of two columns.
 */
using PicturesTests.Walking;
using Veyra.Base.Authored;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>
/// Machines that have been shot at, before and after one bursts; a box that comes down by parachute; and a strongbox with a charge at
/// its door.
/// </summary>
public class DamagedThings : GroundPicture
{
    const int Machine = 41, Airdrop = 32, Cabinet = 66, Strongbox = 63;

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        TestGround.WaitFor(Task.WhenAll(FlagData.Init(), EditorConfigManager.Init(),
            EffectManager.CreateInstance(), ObjectPoolUtility.CreateInstance()));
        TestGround.WaitFor(NetManager.CreateInstance());
        TestGround.WaitFor(NetObjectManager.CreateInstance());
        var camera = TestGround.AddCamera(34);
        var pictures = new List<Picture>();
        // Entities 10, 11 and 12 get the damage stages 0, 11 and 12. Entity 12 is the one that is
        // reported dead later.
        for (var i = 0; i < 3; i++)
            Tell(10ul + (ulong)i, Machine, new(-3 + i * 1.6f, 0, 3), i == 0 ? 0 : 10 + i);
        Tell(20, Airdrop, new(3, 3, 3));
        Tell(21, Cabinet, new(5, 0, 3));
        TestGround.Hold("", 2.5);
        // The box keeps its entity id and is reported at heights of 3, 2 and 0 m. The first
        // picture follows 0.05 s after this report, while the box is still on its way down.
        Tell(20, Airdrop, new(3, 2, 3));
        TestGround.Hold("", 0.05);
        Shoot(new Vector3(0.5f, 1.6f, 3), new Vector3(0.5f, 2.6f, -7));
        Tell(12, Machine, new(0.2f, 0, 3), isDead: true);
        Tell(20, Airdrop, new(3, 0, 3));
        TestGround.Hold("", 1.2);
        Shoot(new Vector3(0.5f, 1.6f, 3), new Vector3(0.5f, 2.6f, -7));

        var player = TestGround.Player;
        Tell(30, Strongbox, new(0, 0, 0.82f));
        player.Motor.SetPositionAndRotation(default, System.Numerics.Quaternion.Identity);
        TestGround.Hold("", 0.5);
        // The state has to change before the operation begins. The check on Begin stops the test
        // if the interaction is refused, as the pictures would then show only an idle player.
        player.FsmComp.ChangeState<NewInteractState>();
        Xunit.Assert.True(player.PlayerNewInteractComp.Operation<OnlyTimeLineOperation>().Begin(30, 0, 6010118));
        // The waits add up: the pictures show the operation about 0.9 s and 2.1 s after its start.
        foreach (var seconds in new[] { 0.9, 1.2 })
        {
            TestGround.Hold("", seconds);
            Shoot(new Vector3(0, 0.8f, 0.3f), new Vector3(2.6f, 1.9f, -2.6f));
        }
        return Sheet.Of(pictures, 2);

        void Shoot(Vector3 at, Vector3 from)
        {
            camera.Transform.Position = from;
            camera.Transform.LookAt(at);
            // The camera has just moved, so new frames must be drawn before the picture is read.
            Stage.Step(1 / 60d);
            Stage.Step(1 / 60d);
            pictures.Add(Graphics.Read().Resized(640, 360));
        }
    }

    /// <summary>
    /// Sends a complete snapshot of one object, so a caller must repeat the place even if only the
    /// stage or the death changes. Kind 41, for example, gets the asset flag 1038141.
    /// </summary>
    static void Tell(ulong entity, int kind, Vector3 place, int stage = 0, bool isDead = false) =>
        DataManager.UpdateFrameData(new FrameDataUpdate
    {
        ObjectList =
        {
            new SceneObjectUpdate
            {
                EntityId = entity, Object = new ObjectSnapShot { CfgId = kind },
                EditorInfo = new EditorInfo { AssetFlagId = 1038100 + kind },
                Transform = new TransformSnapShot
                    { Position = new() { X = place.X, Y = place.Y, Z = place.Z }, Rotate = new() { Y = 180 } },
                GasInfo = new GASProto(), BaseStatus = new BaseStatus { IsDead = isDead },
                ObjectStatus = new DestructibleObjectStatus { DamageStageId = stage, CanUse = !isDead },
            },
        },
    }, false);
}
