/*
 * Shows a parked car whose four seats are taken by players that arrive in a single server frame.
 * Take lets the player enter, parks the car, sends the frame with the four people, waits, and then
 * photographs the car from two sides. The car must exist before the frame is made, because each
 * person names its entity.
 */
using PicturesTests.Walking;
using Veyra.Protocol;

namespace PicturesTests;

/// Four others who sat in their car already when the player came by.
public class FullCar : PictureTest
{
    protected override void Build()
    {
        BuildContent();
        TestGround.Box(new(0, -0.5f, 0), new(60, 1, 60), 0x6B6E7A);
    }

    protected override Picture Take()
    {
        TestGround.Enter(BuildContent(), new Vector3(-9, 0.1f, 0));
        var side = new SceneObject("side") { Tag = "MainCamera" }.Add<Camera>();
        side.FieldOfView = 34;
        var car = new ParkedCar(1, new Vector3(0, 0.05f, 0), 0);
        TestGround.WaitFor(PedManager.CreateInstance());
        var frame = new FrameDataUpdate { NowServerStamp = 1_100_000 };
        // Entities 500 to 503 take seats 0 to 3, with genders 1 and 2 in turn. They are reported
        // as driving from the start, so no earlier frame shows them on foot, although their places
        // lie beside the car.
        for (var i = 0u; i < 4; i++)
            frame.Players.Add(new PlayerDataUpdate
            {
                EntityId = 500 + i, BaseInfo = new HumanBaseInfo { Id = 500 + i, RoleId = 500 + i, Gender = i % 2 + 1, Name = $"{i}" },
                Transform = new TransformSnapShot { Position = new() { X = 3 + i }, Rotate = new() },
                PersonStatus = new PersonStatusInfo { IsDriving = true, DriveVehicleId = car.Entity, VehicleSeatIndex = i },
            });
        DataManager.UpdateFrameData(frame, false);
        // Gives the people three seconds to load and sit down.
        TestGround.Hold("", 3);
        var pictures = new List<Picture>();
        foreach (var eye in new[] { new Vector3(5, 1.7f, 1.6f), new Vector3(-1, 2.3f, -6.5f) })
        {
            side.Transform.Position = eye;
            side.Transform.LookAt(new Vector3(0, 0.8f, -0.2f));
            // Lets a frame be drawn from the new place before it is read.
            TestGround.Hold("", 0.1);
            pictures.Add(Graphics.Read().Resized(640, 360));
        }
        return Sheet.Of(pictures, 2);
    }
}
