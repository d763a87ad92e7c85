/*
 * Plays one use of a held item on the player and on Twin, a second figure, and checks that both
 * pass through Normal, Use and Idle together. The ground, configuration and network manager are
 * awaited before Twin is made and the two hold components are read. See lets time pass and then
 * keeps a picture, so its calls also set the timing of the checks. One list collects the events,
 * and their order is compared at the end.
 */
using PicturesTests.Walking;
using Veyra.Base.Authored;
using Xunit;
using SubState = Veyra.World.Held.BaseHoldComp.SubState;

namespace PicturesTests;

/// <summary>
/// The player takes three bites of an ice cream, which gets smaller until the hand is empty. Food that forbids walking keeps the player in
/// place.
/// </summary>
public class IceCream : CoursePicture
{
    const int Ice = 103, Behavior = 7;

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        TestGround.WaitFor(EditorConfigManager.Init());
        TestGround.WaitFor(NetManager.CreateInstance());
        _ = new Twin();
        var own = TestGround.Player.HoldComp;
        var other = PedManager.Query(Twin.Entity)!.GetComp<PedHoldComp>()!;
        TestGround.AddCamera(21, new Vector3(0.65f, 1.6f, 4), new Vector3(0.65f, 1.3f, 0));
        var moments = new List<Picture>();
        var heard = new List<string>();
        var listener = new EventListener();
        listener.Listen(EntityEvents.HandheldItemModified, () => heard.Add("other"));
        listener.Listen(PlayerEvents.PlayerBehaviorStateChanged, behavior => heard.Add($"behavior {behavior}"));

        Twin.Give(Ice, use: 0);
        See(1.5);
        Assert.Equal((SubState.Normal, SubState.Normal), (own.CurrentSubState, other.CurrentSubState));
        // Both values are set before the use begins, because the checks below expect this behavior
        // in the events and no step while W is held.
        var data = own.Current!.HoldItemData!;
        data.BehaviorId = Behavior;
        data.BaseInfo.CanMove = false;
        own.UseHoldItem(true);
        Twin.Give(Ice, use: 1);
        See(0.5);
        See(0.65);
        See(0.65);
        var place = TestGround.Player.Transform.Position;
        TestGround.Hold("W", 0.4);
        // About 0.52 + 0.67 + 0.67 + 0.4 = 2.26 seconds after the start, the use must still be
        // running.
        Assert.Equal((SubState.Use, SubState.Use), (own.CurrentSubState, other.CurrentSubState));
        Assert.InRange(Vector3.Distance(place, TestGround.Player.Transform.Position), 0, 0.01f);
        See(0.02);
        TestGround.Hold("W", 0.6);
        // Another 0.04 + 0.6 seconds make 2.9, so the use has to end in between.
        Assert.Equal((SubState.Idle, SubState.Idle), (own.CurrentSubState, other.CurrentSubState));
        Assert.True(Vector3.Distance(place, TestGround.Player.Transform.Position) > 0.2f);
        Twin.Give(0, use: 0);
        See(0.6);
        // The list starts with the behavior, so the first Give must not have raised the event for
        // the other's item.
        Assert.Equal([$"behavior {Behavior}", "other", "other"], heard);
        listener.StopListening();
        return Sheet.Of(moments, 3);

        void See(double seconds)
        {
            TestGround.Hold("", seconds);
            TestGround.Hold("", 0.02);
            moments.Add(Graphics.Read().Resized(420, 236));
        }
    }
}
