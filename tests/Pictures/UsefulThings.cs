/*
 * Photographs the use of many kinds of things, by the player through his own states and by a twin
 * 3 m beside him. Tell plays the server: it creates a thing or changes the one with the same
 * entity number, and things are removed before others take their place. Between the scenes the
 * player goes back to MoveState and mostly to the origin, because the things and cameras are
 * placed around it. Twin.Follow runs while time passes, so that the twin takes part, and Shoot
 * collects the pictures for the sheet.
 */
using PicturesTests.Walking;
using Veyra.Base.Authored;
using Veyra.Protocol;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace PicturesTests;

/// <summary>Things that players use: closed, in use by the player and his twin, and open.</summary>
public class UsefulThings : GroundPicture
{
    const int Across = 480, Down = 270;

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        // The tables and managers must be ready before the first thing is told.
        TestGround.WaitFor(Task.WhenAll(FlagData.Init(), EditorConfigManager.Init(), EffectManager.CreateInstance(),
            ObjectPoolUtility.CreateInstance()));
        var twin = new Twin(3);
        TestGround.WaitFor(NetManager.CreateInstance());
        TestGround.WaitFor(NetObjectManager.CreateInstance());
        var camera = TestGround.AddCamera(34);
        var pictures = new List<Picture>();
        // Each thing stands beside the player, and a second one beside his twin.
        Tell(10, 2, 0, 0.72f);
        Tell(11, 2, 3, 0.72f);
        var player = TestGround.Player;
        // Puts the player exactly at the origin, facing straight ahead, as the thing beside him is
        // placed relative to it.
        player.Motor.SetPositionAndRotation(default, System.Numerics.Quaternion.Identity);
        TestGround.Hold("", 1, twin.Follow);
        Shoot(new Vector3(1.5f, 0.8f, 0.4f), new Vector3(4.6f, 2.2f, -4.6f));
        // The interacting state is entered before the hold on thing 10 begins, and left only after
        // the hold has ended.
        player.FsmComp.ChangeState<NewInteractState>();
        player.PlayerNewInteractComp.Operation<HoldOperation>().Begin(10, 0, 6010021);
        // Long enough for the third round of the movement: both players repeat it until the game is won.
        TestGround.Hold("", 3.8, twin.Follow);
        Shoot(new Vector3(1.5f, 0.8f, 0.4f), new Vector3(4.6f, 2.2f, -4.6f));
        player.PlayerNewInteractComp.Operation<HoldOperation>().End();
        player.FsmComp.ChangeState<MoveState>();
        // The same numbers are told again with one more flag, so the two things open instead of
        // new ones appearing.
        Tell(10, 2, 0, 0.72f, Flag.ENTITY_ITEM_STATE_OPENED);
        Tell(11, 2, 3, 0.72f, Flag.ENTITY_ITEM_STATE_OPENED);
        TestGround.Hold("", 1, twin.Follow);
        Shoot(new Vector3(1.5f, 0.8f, 0.4f), new Vector3(4.6f, 2.2f, -4.6f));

        // The player and the twin carry a box over the head, the twin by the server's word alone. Then both get into a container and out of
        // it.
        foreach (var entity in new ulong[] { 10, 11 })
            DataManager.UpdateFrameRemoveEntity(new FrameDataUpdate { RemoveEntity = { entity } });
        Tell(30, 12, 0, 0.7f);
        // This box has the twin as its holder from the start, while the player has to pick up box
        // 30 himself.
        Tell(31, 12, 3, 0.7f, holder: Twin.Entity);
        TestGround.Hold("", 0.5, twin.Follow);
        NetObjectManager.Query(30)!.Get<FSCHandler>()!.OnStartSpecialInteract(player);
        TestGround.Hold("W", 0.7, twin.Follow);
        // He has walked for 0.7 s, so the camera is placed relative to him and not to the origin.
        Shoot(player.Transform.Position + new Vector3(1.5f, 1, 0), player.Transform.Position + new Vector3(4.6f, 2.2f, -5));
        player.FsmComp.ChangeState<MoveState>();
        TestGround.Hold("", 1, twin.Follow);
        // Both boxes go, and the player returns to the origin, before the containers appear in the
        // same places.
        DataManager.UpdateFrameRemoveEntity(new FrameDataUpdate { RemoveEntity = { 30, 31 } });
        player.Motor.SetPositionAndRotation(default, System.Numerics.Quaternion.Identity);
        Tell(40, 11, 0, 0.95f);
        Tell(41, 11, 3, 0.95f);
        TestGround.Hold("", 0.5, twin.Follow);
        // Both containers are marked as in use. Then only the player starts the interaction by a
        // call.
        Tell(40, 11, 0, 0.95f, Flag.ENTITY_FEATURE_TEST_INTERACTING);
        Tell(41, 11, 3, 0.95f, Flag.ENTITY_FEATURE_TEST_INTERACTING);
        NetObjectManager.Query(40)!.Get<FSCHandler>()!.OnStartSpecialInteract(player);
        // The first picture comes 0.35 s after the start, while he is still getting in, and the
        // second a second later. Then W takes him out again.
        TestGround.Hold("", 0.35, twin.Follow);
        Shoot(new Vector3(1.5f, 0.8f, 0.4f), new Vector3(4.6f, 2.2f, -4.6f));
        TestGround.Hold("", 1, twin.Follow);
        Shoot(new Vector3(1.5f, 0.8f, 0.4f), new Vector3(4.6f, 2.2f, -4.6f));
        TestGround.Hold("W", 1, twin.Follow);

        // The player and the twin work at a bench, and then lie down on a bed.
        DataManager.UpdateFrameRemoveEntity(new FrameDataUpdate { RemoveEntity = { 40, 41 } });
        player.FsmComp.ChangeState<MoveState>();
        player.Motor.SetPositionAndRotation(default, System.Numerics.Quaternion.Identity);
        Tell(50, 18, 0, 0.8f);
        Tell(51, 18, 3, 0.8f);
        player.FsmComp.ChangeState<NewInteractState>();
        // The movement is played from its asset directly, without an operation on the bench.
        player.FsmComp.GetState<NewInteractState>()!.Play("Animation/Transitions/Player/Interact/anim_chr_use_hammer.asset");
        TestGround.Hold("", 0.8, twin.Follow);
        Shoot(new Vector3(1.5f, 0.8f, 0.4f), new Vector3(4.6f, 2.2f, -4.6f));
        player.FsmComp.ChangeState<MoveState>();
        DataManager.UpdateFrameRemoveEntity(new FrameDataUpdate { RemoveEntity = { 50, 51 } });
        // Each bed is two boxes, a mattress with its top at 0.46 m and a pillow, at x = 0 for the
        // player and x = 3 for the twin.
        var beds = new[] { 0, 3 }.SelectMany(static x => new[]
            { TestGround.Box(new Vector3(x, 0.23f, -0.87f), new Vector3(1, 0.46f, 2.1f), 0x6FA8A0),
                TestGround.Box(new Vector3(x, 0.5f, -1.65f), new Vector3(0.6f, 0.1f, 0.4f), 0xF7EFE0) }).ToArray();
        foreach (var bed in beds)
            bed.Get<Engine.Physics.BoxCollider>()!.IsEnabled = false;
        // Prepare chooses the transition that the state plays, so it comes before the change of
        // state.
        player.FsmComp.GetState<AnimationSynchInteractState>()!.Prepare(FlagData.InteractTransitionDB[2], 0);
        player.FsmComp.ChangeState<AnimationSynchInteractState>();
        // The pictures are taken 1.3, 2.2 and 4.2 s after he begins to lie down.
        foreach (var seconds in new[] { 1.3, 0.9, 2 })
        {
            TestGround.Hold("", seconds, twin.Follow);
            Shoot(new Vector3(1.5f, 0.6f, -0.4f), new Vector3(5.6f, 2.6f, 3.6f));
        }
        // Walking gets him up again, and the beds stay until he has had time for it.
        TestGround.Hold("W", 3.5, twin.Follow);
        foreach (var bed in beds)
            bed.Destroy();

        // Shows the other kinds, closed in the upper picture and open in the lower one.
        for (var i = 0; i < 2; i++)
        {
            var kinds = new[] { 3, 4, 6, 7 };
            // The four kinds stand 1.5 m apart, at x = -9, -7.5, -6 and -4.5. The second round
            // uses the same entity numbers, so the same things open.
            for (var k = 0; k < kinds.Length; k++)
                Tell(20ul + (ulong)k, kinds[k], -9 + k * 1.5f, 6, i == 0 ? 0 : Flag.ENTITY_ITEM_STATE_OPENED, turn: 180);
            TestGround.Hold("", 1, twin.Follow);
            Shoot(new Vector3(-6.8f, 0.9f, 6), new Vector3(-6.4f, 2.2f, 0.2f));
        }
        // Twelve items in two rows of six, 0.5 m apart. Item 208, for example, has index 7 and
        // stands at x = -11.5, z = -6.6. The item's number also serves as the entity's.
        for (var item = 201; item <= 212; item++)
            Tell((ulong)item, 8, -12 + (item - 201) % 6 * 0.5f, (item - 201) / 6 * -0.6f - 6, item: item);
        TestGround.Hold("", 1, twin.Follow);
        Shoot(new Vector3(-10.75f, 0, -6.3f), new Vector3(-10.7f, 2.1f, -8.9f));

        // The player reaches for a small thing with one hand: first as if it were at hand height, then as if it lay on the ground.
        player.Motor.SetPositionAndRotation(default, System.Numerics.Quaternion.Identity);
        foreach (var liesOnGround in new[] { false, true })
        {
            // The second gives the reach before time to end. The picture 0.3 s after each new
            // reach catches the arm on its way.
            TestGround.Hold("", 1, twin.Follow);
            new ReachOut(player).To(NetObjectManager.Query(201)!, liesOnGround);
            TestGround.Hold("", 0.3, twin.Follow);
            Shoot(new Vector3(1.5f, 0.8f, 0.4f), new Vector3(4.6f, 2.2f, -4.6f));
        }
        return Sheet.Of(pictures, 3);

        void Shoot(Vector3 at, Vector3 from)
        {
            camera.Transform.Position = from;
            camera.Transform.LookAt(at);
            // The camera has just jumped, so frames are drawn from its new place before the
            // picture is read.
            Stage.Step(1 / 60d);
            Stage.Step(1 / 60d);
            pictures.Add(Graphics.Read().Resized(Across, Down));
        }
    }

    internal static void Tell(ulong entity, int kind, float x, float z, int flag = 0, float turn = 180, int item = 0, ulong holder = 0)
    {
        // A complete snapshot, as the server would send it: things stand on the ground and can be
        // opened. The asset is the item if there is one, or else follows from the kind, so kind 2
        // gives 1038102.
        var thing = new SceneObjectUpdate
        {
            EntityId = entity, Object = new ObjectSnapShot { CfgId = kind },
            EditorInfo = new EditorInfo { AssetFlagId = item > 0 ? item : 1038100 + kind },
            Transform = new TransformSnapShot { Position = new() { X = x, Z = z }, Rotate = new() { Y = turn } },
            GasInfo = new GASProto { GameplayFlagList = { new GameplayFlagProto { Flag = Flag.ENTITY_OPENABLE, Stack = 1 } } },
        };
        // 0 means that nobody holds the thing, and the message then has no holder at all.
        if (holder > 0)
            thing.HoldupInfo = new HoldUpInfo { HoldUpList = { new HoldUpProto { HoldByEntity = holder } } };
        // A flag of 0 adds nothing, which leaves the thing closed and unused.
        if (flag > 0)
            thing.GasInfo.GameplayFlagList.Add(new GameplayFlagProto { Flag = flag, Stack = 1 });
        DataManager.UpdateFrameData(new FrameDataUpdate { ObjectList = { thing } }, false);
    }
}
