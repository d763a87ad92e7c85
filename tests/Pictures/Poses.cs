using PicturesTests.Walking;
using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.World.Interaction.Seats;
using SceneObject = Engine.SceneObject;
using Xunit;

namespace PicturesTests;

/// <summary>The twelve poses of the wheel, one after the other, and an item that the player holds up.</summary>
public class Poses : CoursePicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0), gender: 2);
        TestGround.WaitFor(Task.WhenAll(NetManager.CreateInstance(), FlagData.Init(),
            ObjectPoolUtility.CreateInstance(), EffectManager.CreateInstance()));
        var player = TestGround.Player;
        TestGround.AddCamera(32, new Vector3(1.2f, 1.5f, 3.7f), new Vector3(0, 1.05f, 0));
        var moments = new List<Picture>();
        var lengths = new List<float>();
        var listener = new EventListener();
        listener.Listen(PlayerEvents.StartPose, lengths.Add);
        // The player sits on a swivel chair. It doesn't turn without the server's permission, and he can leave it at any time.
        player.FsmComp.GetState<InteractState>()!.Prepare(new SceneObject("chair").Add<Chair>());
        player.FsmComp.ChangeState<InteractState>();
        TestGround.Hold("", 3);
        TestGround.Hold("A", 0.3);
        Assert.Equal(System.Numerics.Quaternion.Identity, player.Transform.Rotation);
        TestGround.Hold("", 0.1);
        player.FsmComp.ChangeState<MoveState>();
        TestGround.Hold("", 0.3);

        foreach (var pose in ConfigLoader.PoseDataMap.Values.OrderBy(static pose => pose.wheelIndex))
        {
            player.GlobalDataComp.SetPoseDataID(pose.id);
            player.GlobalDataComp.SetPoseClipPath(pose.clipFilePath);
            if (player.FsmComp.CurrentState is PoseState)
                EventManager.SendEvent(PlayerEvents.ChangePose);
            else
                player.FsmComp.ChangeState<PoseState>();
            See(1.3);
            Assert.IsType<PoseState>(player.FsmComp.CurrentState);
        }
        TestGround.Hold("", lengths[^1]);
        Assert.IsType<MoveState>(player.FsmComp.CurrentState);
        player.GlobalDataComp.SetShowItemStateId(102);
        player.FsmComp.ChangeState<ShowItemState>();
        See(1.6);
        TestGround.Hold("W", 0.1);
        Assert.IsType<MoveState>(player.FsmComp.CurrentState);
        Assert.Equal(0, player.GlobalDataComp.ShowItemStateId);
        listener.StopListening();
        Assert.Equal(12, lengths.Count);
        return Sheet.Of(moments, 5);

        void See(double seconds)
        {
            // Flying particles move only in drawn frames, so the last ones are drawn.
            TestGround.Hold("", seconds - 0.8);
            for (var i = 0; i < 8; i++)
                TestGround.Hold("", 0.1);
            moments.Add(Graphics.Read().Resized(420, 236));
        }
    }
}
