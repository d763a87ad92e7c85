/*
 * Plays one long scene with the player and his twin, and photographs both after each action. Take
 * sets up the ground, then calls Do once per action, which adds one picture to each of two lists.
 * The actions build on each other: each starts in the state and at the place where the one before
 * ended, so moving or removing one changes the later pictures. Finally the two lists are cut into
 * rows and laid in turn on one sheet.
 */
using Engine.Physics;
using PicturesTests.Walking;
using Veyra.Base.Authored;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>The actions of a player: above in his own game, below in the game of another player.</summary>
public class WhatOthersDo : GroundPicture
{
    /// <summary>
    /// The number of actions must be a multiple of this, since Take cuts both lists into full rows.
    /// </summary>
    const int Columns = 8;

    /// <summary>Three of the actions end in a ragdoll, which falls a little differently each time.</summary>
    protected override int Tolerated => 15;

    protected override void Build()
    {
        base.Build();
        // The water is invisible, so that it hides nobody.
        var pool = new SceneObject("pool") { Layer = Layers.Find("Water") }.Add<BoxCollider>();
        // The box reaches from the ground to a height of 2.2 and from z = 15 to 29, so the player
        // is out of it at the start and in it once Put moves him to z = 18.
        pool.Transform.Position = new Vector3(0, 1.1f, 22);
        (pool.Size, pool.IsTrigger) = (new Vector3(60, 2.2f, 14), true);
    }

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        TestGround.WaitFor(Task.WhenAll(FlagData.Init(), EditorConfigManager.Init(),
        EffectManager.CreateInstance(), NetManager.CreateInstance(),
            ObjectPoolUtility.CreateInstance()));
        var twin = new Twin(12);
        var camera = TestGround.AddCamera(28);
        List<Picture> own = [], other = [];
        // The player takes a gun from his back into the hand and puts it back, and offers an item to another player.
        Do("", 0.5, () => Arm(-1));
        Do("", 0.25, () => Arm(0));
        Do("", 0.2, static () => { });
        Do("", 0.8, static () => { });
        Do("", 0.25, () => Arm(-1));
        Do("", 0.8, static () => { });
        Do("", 1.2, static () => Twin.Give(101, use: 0));
        Do("", 0.45, static () => Twin.Give(101, use: 2));
        // Withdraws the offer and lets half a second pass without a picture, so that the walk
        // starts after it. Holds given twin.Follow alone leave the camera where it is.
        Twin.Give(0, use: 0);
        TestGround.Hold("", 0.5, twin.Follow);
        Do("W", 1, static () => { });
        Do("", 0.9, static () => { });
        Do("Space", 0.3, static () => { });
        Do("", 0.8, static () => { });
        Do("C", 0.6, static () => { });
        TestGround.Hold("C", 0.7, twin.Follow);
        Do("LeftControl", 0.35, static () => { });
        Do("", 1.2, static () => { });
        foreach (var pose in ConfigLoader.PoseDataMap.Values)
            Do("", 0.9, () => Strike(pose.id, pose.clipFilePath));
        Do("", 1.1, () =>
        {
            Data.SetShowItemStateId(102);
            States.ChangeState<ShowItemState>();
        });
        Do("", 0.25, () => States.ChangeState<PlayerShovedState>());
        // This changes only the other body. The player's own state stays as it was, so the two
        // pictures of this step may differ.
        Do("", 0.15, () => Ped.FsmComp.ChangeState<PedRigidize1State>());
        TestGround.Hold("", 0.5, twin.Follow);
        Do("", 0.15, () => Ped.FsmComp.ChangeState<PedRigidize3State>());
        Do("", 0.5, () => States.ChangeState<HoldUpState>());
        Do("", 0.5, () => States.ChangeState<HairStoreState>());
        Do("", 0.5, () =>
        {
            // The clip is set before the change of state, so that it is there when the state
            // begins. The hiding place below is prepared first for the same reason.
            TestGround.Player.SetCurrentInteractTransitionPath(RevivalState.Clip);
            States.ChangeState<AnimationSynchInteractState>();
        });
        Do("", 0.5, () =>
        {
            States.GetState<HideState>()!.Prepare(TestGround.PutThing(kind: 1, TestGround.Player.Transform.Position));
            States.ChangeState<HideState>();
        });
        Do("", 0.6, () => States.ChangeState<MoveState>());
        Do("", 0.15, () => Ped.FsmComp.ChangeState<PedRigidize2State>());
        Do("W LeftShift", 1.5, static () => { });
        // Lifts the player to a height of 4 and lets go. The next step begins nothing new and
        // pictures how that goes on.
        Do("", 0.5, () => Put(4));
        Do("", 0.9, static () => { });
        Do("", 1.5, () => Put(0.5f, z: 18));
        Do("W", 0.8, static () => { });
        Do("W LeftShift", 0.6, static () => { });
        // Brings him out of the pool, back to z = 0, before the ragdolls.
        Do("", 1, () => Put(0.02f));
        Do("", 1, () => States.ChangeState<RagdollState>());
        Do("", 2.5, static () => { });
        Do("", 1.6, static () => { });
        Do("", 1.6, () => States.ChangeState<DeadState>());
        var rows = new List<Picture>();
        // There are 36 calls of Do besides one per pose, so 12 poses would give 48 actions: six
        // rows of his own, each followed by the same eight actions seen by the other. With an
        // incomplete last row, the range would reach past the end of the list and throw.
        for (var first = 0; first < own.Count; first += Columns)
            foreach (var side in new[] { own, other })
                rows.AddRange(side[first..(first + Columns)]);
        return Sheet.Of(rows, Columns);

        // Runs one action and takes its two pictures. The time is split in two Holds, so an action
        // of 1.2 s is held for 0.78 s and then 0.42 s with the same keys.
        void Do(string keys, double seconds, System.Action begin)
        {
            begin();
            // The last frame of each Hold is drawn, so effects continue from the first picture to the second.
            TestGround.Hold(keys, seconds * 0.65, Follow);
            TestGround.Hold(keys, seconds * 0.35, Follow);
            own.Add(Graphics.Read().Resized(180, 180));
            LookAt(Ped.Transform);
            // One frame has to be drawn after the camera has turned to the other body, or the
            // second picture would repeat the first.
            Stage.Step(1 / 60d);
            other.Add(Graphics.Read().Resized(180, 180));
        }

        // Handed to Hold, so that twin and camera keep up with the player while the time passes.
        void Follow()
        {
            twin.Follow();
            LookAt(TestGround.Player.Transform);
        }

        void LookAt(Transform body)
        {
            camera.Transform.Position = body.Position + new Vector3(2.8f, 1.5f, 3.8f);
            camera.Transform.LookAt(body.Position + new Vector3(0, 0.9f, 0));
        }
    }

    static PlayerFsmComp States => TestGround.Player.FsmComp;

    static GlobalDataComp Data => TestGround.Player.GlobalDataComp;

    /// <summary>
    /// Looked up anew at each use. The twin must exist by then, as a missing one would end in a
    /// null reference.
    /// </summary>
    static PedController Ped => PedManager.Query(Twin.Entity)!;

    /// <summary>Gives both players a rifle, in the hand or (-1) on the back.</summary>
    static void Arm(int place)
    {
        // The list holds one weapon, so 0 is the only place that picks it. The other two indices
        // stay at -1, so that nothing else is in the hand, and both players receive the same
        // message.
        var news = new Veyra.Protocol.PlayerDataUpdate
        {
            EquipProto = new()
            {
                ActiveWeaponCellIndex = place, ActiveThrowItemCellIndex = -1, ActiveHandheldCellIndex = -1,
                WeaponList = { new() { Weapon = Shooting.Make(20001, 8, 30) } },
            },
        };
        TestGround.Player.Data!.UpdateData(news);
        Ped.Data!.UpdateData(news);
    }

    static void Put(float height, float z = 0) => TestGround.Player.Motor.SetPosition(new Vector3(0, height, z));

    static void Strike(int id, string clip)
    {
        Data.SetPoseClipPath(clip);
        Data.SetPoseDataID(id);
        // Path and id are stored by now, as both branches need them. The first pose enters the
        // state; a pose that follows another finds the state active and is only announced by the
        // event.
        if (States.CurrentState is PoseState)
            EventManager.SendEvent(PlayerEvents.ChangePose);
        else
            States.ChangeState<PoseState>();
    }
}
