using City;
using City.Rooms;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>
/// Base of pictures of a shop that players can enter, from the street and from inside, by day and by night. The view inside must not cost
/// more draw calls than the one from the street.
/// </summary>
public abstract class ShopRooms(string sign) : CityPicture
{
    Vector3 origin;
    float turn;

    /// <summary>Views relative to the room's front: x points left, z towards the street.</summary>
    protected virtual (Vector3 Eye, Vector3 Target, float Hour)[] Views =>
    [
        (new(3.2f, 1.7f, 5.5f), new(0, 1.5f, -2), 12), (new(1.4f, 1.7f, -1.2f), new(-0.6f, 1.1f, -6), 12),
        (new(-0.6f, 1.7f, -6.6f), new(0.4f, 1.3f, 0), 12), (new(1.4f, 1.7f, -1.2f), new(0.9f, 1.1f, -6), 23.9f),
        (new(-0.6f, 1.7f, -6.6f), new(0.4f, 1.3f, 0), 23.9f), (new(-2, 1.7f, 7), new(0, 1.6f, -2), 23.9f),
    ];

    protected override (Vector3, Vector3) View
    {
        get
        {
            var house = CityPlan.Make(1024).Houses.First(house => house.Sign == sign);
            (origin, turn) = (ShopRoom.PlaceIn(house), house.Turn);
            return (At(Views[0].Eye), At(Views[0].Target));
        }
    }

    Vector3 At(Vector3 place) => origin + Vector3.Transform(place, Matrix4x4.CreateRotationY(turn * Angles.ToRadians));

    protected override Picture Take()
    {
        var (draws, triangles) = (0, 0);
        foreach (var way in new Vector3[] { new(-20, 0, 0), new(20, 0, 0), new(-2, 0, 20) })
        {
            var eye = new Vector3(1.5f, 1.7f, 2.6f);
            LookFrom(At(eye), At(eye + way));
            // Some frames also draw a part of the shadow map.
            for (var frame = 0; frame < 20; frame++)
            {
                Stage.Step();
                (draws, triangles) = (Math.Max(draws, Graphics.Counters.Draws), Math.Max(triangles, Graphics.Counters.Triangles));
            }
            Console.WriteLine($"In the street: at most {draws} draws, {triangles} triangles");
        }
        var moments = new List<Picture>();
        foreach (var (eye, target, hour) in Views)
        {
            Graphics.Daylight = Daylight.At(hour);
            LookFrom(At(eye), At(target));
            Stage.Pass(0.6f);
            Console.WriteLine($"{eye}: {Graphics.Counters}");
            Assert.True(eye.Z > 0 || eye.Y > ShopRoom.Height || Graphics.Counters.Draws <= draws
                && Graphics.Counters.Triangles <= triangles, $"From {eye}: {Graphics.Counters}");
            moments.Add(Graphics.Read().Resized(640, 360));
        }
        return Sheet.Of(moments, 3);
    }
}

public class OutfittersRoom() : ShopRooms("CLOTHES");

public class SalonRoom() : ShopRooms("HAIR");

public class MarketRoom() : ShopRooms("MARKET");

public class GunRoom() : ShopRooms("GUNS");

public class CarRoom() : ShopRooms("CARS")
{
    protected override (Vector3 Eye, Vector3 Target, float Hour)[] Views =>
        [.. base.Views[..3], (Showroom.Eye, Showroom.Target, 12), .. base.Views[4..]];
}

/// <summary>The club with its stage and the room behind the curtain.</summary>
public class ClubRoom() : ShopRooms("CLUB")
{
    protected override (Vector3, Vector3, float)[] Views =>
    [
        (new(3.2f, 1.7f, 5.5f), new(0, 1.5f, -2), 23.9f), (new(1.5f, 1.7f, -1), new(-0.9f, 1, -6), 23.9f),
        (new(0.5f, 1.75f, -2.6f), new(-1.2f, 1.1f, -5.5f), 23.9f),
        (new(-2, 1.7f, -6.8f), new(1.5f, 1.2f, -2), 23.9f), (new(2.1f, 1.55f, -8.2f), new(0, 1.1f, -10), 23.9f),
        (new(0.9f, 1.8f, -11), new(0.1f, 0.8f, -8.2f), 12),
    ];
}
