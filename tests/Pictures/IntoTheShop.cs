using City;
using City.Rooms;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// The player goes in from the street, to the mirror and out again, as he sees it himself. The view stays in the room with him.
public class IntoTheShop : PictureTest
{
    protected override void Build() { }

    protected override Picture Take()
    {
        var house = CityPlan.Make(1024).Houses.First(static house => house.Sign == "CLOTHES");
        var origin = ShopRoom.PlaceIn(house);
        var turn = Matrix4x4.CreateRotationY(house.Turn * Angles.ToRadians);
        Camera.Object.DestroyNow();
        var start = At(new Vector3(1.5f, 0.1f, 3));
        var content = BuildContent();
        var eye = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        eye.Transform.SetPose(start + new Vector3(0, 2, 0), Angles.ToRotation(new Vector3(0, house.Turn + 180, 0)));
        Engine.Assets.AssetStore.Open("city", new Engine.Assets.ContentFolder(content));
        CityPicture.Open(start);
        eye.Object.DestroyNow();
        TestGround.Enter(content, start);
        var player = TestGround.Player;
        var moments = new List<Picture>();
        foreach (var (keys, seconds, heading) in new[]
            { ("", 0.6, 180f), ("W", 0.9, 180), ("W", 1, 180), ("", 0.7, 180), ("W", 0.5, 250), ("W", 1.2, 0), ("W", 1.3, 0) })
        {
            player.SetRotation(Angles.ToRotation(new Vector3(0, house.Turn + heading, 0)));
            CameraManager.SwitchTarget(PlayerManager.PlayerTransform!, false, true);
            TestGround.Hold(keys, seconds);
            moments.Add(Graphics.Read().Resized(640, 360));
            Matrix4x4.Invert(turn, out var back);
            Console.WriteLine($"{keys} {seconds}: he at {Vector3.Transform(player.Transform.Position - origin, back)}, eye at "
                + $"{Vector3.Transform(CameraManager.CameraKit.CameraTrans.Position - origin, back)}; {Graphics.Counters}");
        }
        return Sheet.Of(moments, 4);

        Vector3 At(Vector3 place) => origin + Vector3.Transform(place, turn);
    }
}
