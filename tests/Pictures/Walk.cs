using Engine.Physics;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>
/// The player is steered by keys over the test ground. After each stretch a picture is taken, and he must be in the right place and state.
/// </summary>
public class Walk : CoursePicture
{
    /// <summary>
    /// The keys held and for how many seconds, and the player's expected state and place after it: metres along the course, and height.
    /// </summary>
    static readonly (string Keys, double Seconds, string State, float Along, float Up)[] stretches =
    [
        ("", 0.6, "Idle", 0, 0),
        ("W", 0.3, "RunStart", 0.3f, 0),
        ("W", 1.2, "Move", 5, 0),
        ("W", 1.95, "Move", 12.7f, 0.6f),
        ("W", 1.55, "Move", 18.8f, 1.2f),
        ("", 0.3, "RunStop", 19.7f, 0.9f),
        ("", 0.7, "Idle", 20.1f, 0.8f),
        ("W LeftShift", 0.5, "Sprint", 22.4f, 0),
        ("W LeftShift Space", 0.3, "MoveJumpLoop", 24.4f, 1.2f),
        ("W", 1.3, "Idle", 25.4f, 0),
        ("D", 0.9, "Move", 25.4f, 0),
        ("W", 4, "Swimming", 36.6f, -1.5f),
        ("W", 1.3, "Swimming", 39.7f, -1.5f),
        ("W", 3.5, "Move", 51.3f, 0),
        ("LeftControl", 0.45, "Roll", 52.6f, 0),
        ("C", 1.2, "Crouch", 54.3f, 0),
    ];

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        var side = TestGround.AddCamera(24);
        var moments = new List<Picture>();
        var faults = new List<string>();
        var inWalls = 0;
        var touched = new Collider[1];
        foreach (var (keys, seconds, state, along, up) in stretches)
        {
            TestGround.Hold(keys, seconds, Follow);
            moments.Add(Graphics.Read().Resized(320, 180));
            var place = TestGround.Player.Transform.Position;
            if (!NameOfState().StartsWith(state) || Math.Abs(place.Z - along) > 0.3f || Math.Abs(place.Y - up) > 0.3f)
                faults.Add($"after {seconds} s of '{keys}': {NameOfState()} at {place.Z:0.0}, {place.Y:0.0} and not {state} "
                    + $"at {along}, {up}");
        }
        if (inWalls > 0)
            faults.Add($"the camera was inside walls for {inWalls} frames");
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        return Sheet.Of(moments, 4);

        void Follow()
        {
            var place = TestGround.Player.Transform.Position + Vector3.UnitY * 0.9f;
            side.Transform.Position = place + new Vector3(7, 1, -1.5f);
            side.Transform.LookAt(place + new Vector3(0, 0, 0.2f));
            inWalls += PhysicsWorld.Overlap(Capsule.Sphere(0.05f), CameraManager.CameraKit.CameraTrans.Position, touched,
                Layers.Mask("Grounds"), TriggerRule.Ignore);
        }
    }

    /// <summary>Returns the player's state, or the part of it that he is in.</summary>
    static string NameOfState() => TestGround.Player.FsmComp.CurrentState switch
    {
        Veyra.World.Player.MoveState move => ((Veyra.World.Player.MoveState.SubState)move.GetSubStateId()).ToString(),
        Veyra.World.Player.ActionJumpState jump => jump.CurrentSubState.ToString(),
        var other => other!.GetType().Name,
    };
}
