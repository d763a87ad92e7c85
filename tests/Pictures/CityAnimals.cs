/*
 * Shows a dog and six pigeons over six moments, then lets the dog die. Take adds the animals and
 * makes them appear, and See passes time while people.Tell repeats their state, then keeps a small
 * picture.
 */
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

/// <summary>A dog that walks and rests, and pigeons that peck and fly up when the player comes.</summary>
public class CityAnimals : CoursePicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(-6, 0.02f, -8));
        var people = new Townspeople();
        var dog = people.Add(RowOf("Dog"), new Vector3(0.9f, 0, 0), -60);
        // Two rows of three: bird 4 is at x = -0.48 and z = 0.5, turned by 268 degrees.
        var birds = Enumerable.Range(0, 6)
            .Select(i => people.Add(RowOf("Pigeon"), new Vector3(-0.9f + i % 3 * 0.42f, 0, i / 3 * 0.5f), i * 67, i + 1)).ToArray();
        people.Appear();
        TestGround.AddCamera(32, new Vector3(-1.2f, 1.2f, -3.4f), new Vector3(0, 0.45f, 0));
        var moments = new List<Picture>();
        See(0.7);
        See(0.6);
        // Starts after the first two pictures, so the four that follow, 0.25 s apart, show this
        // gesture.
        foreach (var bird in birds)
            bird.Gesture(1, loops: true);
        for (var i = 0; i < 4; i++)
            See(0.25);
        dog.Die();
        TestGround.Hold("", 0.3, people.Tell);
        // The death isn't in the sheet; only the height of the head shows that the dog lies on the
        // ground.
        Assert.InRange(Townspeople.Of(dog).Transform.Find("Head")!.Position.Y, 0.05f, 0.25f);
        return Sheet.Of(moments, 3);

        void See(double seconds)
        {
            TestGround.Hold("", seconds, people.Tell);
            moments.Add(Graphics.Read().Resized(480, 270));
        }
    }

    /// <summary>
    /// Finds the row by name, and throws if the configuration has no such kind.
    /// </summary>
    static int RowOf(string name) => ConfigLoader.NpcMap.Values.First(kind => kind.name == name).id;
}
