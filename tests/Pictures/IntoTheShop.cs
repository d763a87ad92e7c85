/*
 * Follows a list of walking steps into one kind of shop, then runs a fitting there at different
 * hours and joins all pictures into a sheet. Subclasses supply the sign that selects the house and
 * the steps in Ways. Positions are checked in the room's own coordinates, where the street lies
 * towards positive Z and the room towards negative Z. The walk has to trigger the event that
 * yields the store place, because the fitting is built from it.
 */
using City;
using City.Rooms;
using Engine.Sound;
using PicturesTests.Walking;
using Veyra.World.Shops;
using Xunit;

namespace PicturesTests;

/// <summary>
/// The player walks from the street into a shop and out again, and the camera stays in the room with him. Then he is served there.
/// </summary>
public abstract class IntoTheShop(string sign) : PictureTest
{
    /// <summary>The keys held and for how many seconds, and the direction of the view in degrees from the street's side.</summary>
    protected abstract (string Keys, double Seconds, float Heading)[] Ways { get; }

    /// <summary>
    /// Empty because Take sets up the city itself.
    /// </summary>
    protected override void Build() { }

    protected override Picture Take()
    {
        var house = CityPlan.Make(1024).Houses.First(house => house.Sign == sign);
        var origin = ShopRoom.PlaceIn(house);
        // Turns first and then moves, so that the room's origin lands on the house's place. The
        // inverse brings the camera back into room coordinates for the check below.
        var toCity = Matrix4x4.CreateRotationY(house.Turn * Angles.ToRadians) * Matrix4x4.CreateTranslation(origin);
        Matrix4x4.Invert(toCity, out var toRoom);
        var start = Vector3.Transform(new Vector3(1.5f, 0.1f, 3), toCity);
        Engine.Assets.AssetStore.Open("city", new Engine.Assets.ContentFolder(BuildContent()));
        LookFrom(start + new Vector3(0, 2, 0), origin);
        CityPicture.Open(start);
        Camera.Object.DestroyNow();
        TestGround.Enter(BuildContent(), start);
        TestGround.WaitFor(Veyra.Play.Wardrobe.StoreOffers.CreateInstance());
        StorePlace? reached = null;
        // Subscribed before the first step, so that no arrival on the way is missed. A later
        // arrival replaces an earlier one.
        EventManager.Subscribe(StoreEvents.ReachStorePlace, place => reached = place);

        var moments = new List<Picture>();
        foreach (var (keys, seconds, heading) in Ways)
        {
            TestGround.Player.SetRotation(Angles.ToRotation(new Vector3(0, house.Turn + heading, 0)));
            CameraManager.SwitchTarget(PlayerManager.PlayerTransform!, false, true);
            TestGround.Hold(keys, seconds);
            Shoot();
            var eye = Vector3.Transform(CameraManager.CameraKit.CameraTrans.Position, toRoom);
            // In front of Z = -0.5 the camera may be anywhere. Behind that it must be within half
            // the room's width on either side, before the back wall and below the ceiling.
            Assert.True(eye.Z > -0.5f || MathF.Abs(eye.X) < house.Design.Room.X / 2
                && eye.Z > -ShopRoom.Front - house.Design.Room.Y && eye.Y < ShopRoom.Height,
                $"The camera is inside a wall, at {eye}.");
        }
        Assert.NotNull(reached);
        // The volume is read only after 60 updates at the player's place. The street must then be
        // quieter but still audible.
        for (var i = 0; i < 60; i++)
            SoundRooms.Update(TestGround.Player.Transform.Position + Vector3.UnitY);
        Assert.InRange(SoundRooms.Outside.Volume, 0.05f, 0.7f);

        foreach (var (hour, seconds) in new[] { (12f, 0.5), (12, 1), (23.9f, 2) })
        {
            Graphics.Daylight = Daylight.At(hour);
            // Created in the first pass only, so the same fitting lasts through noon and night
            // until End.
            fitting ??= new Veyra.Play.Wardrobe.Fitting(TestGround.Player, reached, static () => { });
            TestGround.Hold("", seconds);
            Shoot();
        }
        fitting!.End();
        TestGround.Hold("", 0.6);
        Shoot();
        TestGround.Hold("", 1.5);
        Shoot();
        Assert.IsType<MoveState>(TestGround.Player.FsmComp.CurrentState);
        // The outfitters give 11 steps + 3 hours + 2 after the end = 16 pictures, hence 4; the
        // salon gives 4 + 3 + 2 = 9, hence 3.
        return Sheet.Of(moments, moments.Count % 4 == 0 ? 4 : 3);

        void Shoot()
        {
            // Things that have just come into view appear a moment later.
            Stage.Step();
            Stage.Step();
            moments.Add(Graphics.Read().Resized(480, 270));
        }
    }

    Veyra.Play.Wardrobe.Fitting? fitting;
}

public class IntoTheOutfitters() : IntoTheShop("CLOTHES")
{
    /// <summary>
    /// Heading 180 leads into the room and 0 back towards the street, so the fourth step turns him
    /// round before he enters again.
    /// </summary>
    protected override (string, double, float)[] Ways =>
        [("", 0.6, 180), ("W", 0.9, 180), ("W", 0.7, 180), ("W", 1.1, 0), ("W", 1.1, 180), ("W", 0.95, 230), ("", 0.5, 230),
            // The player stands behind the counter.
            ("W", 0.55, 90), ("W", 0.45, 180), ("W", 0.35, 270), ("", 0.6, 270)];
}

public class IntoTheSalon() : IntoTheShop("HAIR")
{
    protected override (string, double, float)[] Ways => [("W", 1, 180), ("W", 0.8, 180), ("W", 0.7, 240), ("", 0.5, 240)];
}
