using PicturesTests.Walking;
using Veyra.Base.Authored;
using Xunit;
using SubState = Veyra.World.Held.BaseHoldComp.SubState;

namespace PicturesTests;

/// <summary>The player uses a fan for some time, and another player sees all of it: taken, used, lowered and put away.</summary>
public class HandFan : CoursePicture
{
    const int Fan = 104;

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        TestGround.WaitFor(EditorConfigManager.Init());
        TestGround.WaitFor(NetManager.CreateInstance());
        _ = new Twin();
        var ped = PedManager.Query(Twin.Entity)!;
        TestGround.AddCamera(30, new Vector3(0.6f, 1.7f, 4), new Vector3(0.6f, 1.1f, 0));
        var own = TestGround.Player.HoldComp;
        var other = ped.GetComp<PedHoldComp>()!;
        var moments = new List<Picture>();

        Twin.Give(Fan, use: 0);
        See(1.5, SubState.Normal);
        own.UseHoldItem(true);
        Twin.Give(Fan, use: 1);
        See(0.8, SubState.Use);
        See(3.2, SubState.Use);
        own.UseHoldItem(true);
        Twin.Give(Fan, use: 0);
        See(0.2, SubState.Use);
        See(0.8, SubState.Normal);
        Twin.Give(0, use: 0);
        See(0.6, SubState.Idle);
        return Sheet.Of(moments, 3);

        void See(double seconds, SubState state)
        {
            TestGround.Hold("", seconds);
            // A thing that was removed since the last picture is still visible in the first drawn frame.
            TestGround.Hold("", 0.02);
            moments.Add(Graphics.Read().Resized(420, 236));
            Assert.Equal((state, state), (own.CurrentSubState, other.CurrentSubState));
        }
    }
}
