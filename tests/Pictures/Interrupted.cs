using PicturesTests.Walking;
using Veyra.Base.Authored;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

/// <summary>Something ends the player's work at a thing before it is done. Afterwards, he must be the same as before.</summary>
public sealed class Interrupted
{
    [Fact]
    public void Nothing_remains_of_a_state_that_was_interrupted()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        Stage.IsUnseen = true;
        TestGround.Box(new(0, -0.5f, 0), new(200, 1, 200), 0x6B6E7A);
        TestGround.Enter(content, new Vector3(0, 0.1f, 0));
        TestGround.WaitFor(Task.WhenAll(FlagData.Init(), EditorConfigManager.Init(), EffectManager.CreateInstance(),
            NetManager.CreateInstance(), ObjectPoolUtility.CreateInstance()));
        TestGround.WaitFor(NetObjectManager.CreateInstance());
        DataManager.EnterScene(new EnterSceneRes { EntityId = 1, SelfInfo = new PlayerDataUpdate { EntityId = 1 } });
        UsefulThings.Tell(10, kind: 2, x: 0, z: 0.72f);
        TestGround.Hold("", 1);
        var states = TestGround.Player.FsmComp;
        foreach (var interrupt in (Action[])[() => Tell(isDead: true), states.ChangeState<Rigidize1State>, states.ChangeState<CrashState>])
        {
            states.ChangeState<NewInteractState>();
            Assert.True(TestGround.Player.PlayerNewInteractComp.Operation<HoldOperation>().Begin(10, 0, 0));
            TestGround.Hold("", 0.5);
            interrupt();
            TestGround.Hold("", 0.5);
            Assert.IsNotType<MoveState>(states.CurrentState);
            Tell(isDead: false);
            states.ChangeState<MoveState>();
            TestGround.Hold("", 1);
            // Nobody can jump while rolling, only while standing.
            TestGround.Hold("LeftControl", 0.1);
            TestGround.Hold("Space", 0.1);
            Assert.IsType<RollState>(states.CurrentState);
            TestGround.Hold("", 2);
        }

        // The police catch the player while he lies on the ground. He can't run away after getting up.
        states.ChangeState<CrashState>();
        PlayerManager.PlayerArrestFsm.Start();
        TestGround.Hold("W", 5);
        Assert.IsType<MoveState>(states.CurrentState);
        Assert.False(TestGround.Player.InputComp.IsMoving);

        static void Tell(bool isDead) => DataManager.Player_Update(new() { EntityId = 1, Status = new() { IsDead = isDead } });
    }
}
