using System.Numerics;
using static Veyra.Stage.Avatar.BoneSliderData;

namespace GameTests;

public sealed class ProportionTests
{
    /// <summary>
    /// "Strong" doubles the length of the arm, and "Long" moves it outwards. The hand must end at this place and keep its size. Every
    /// change starts from the original body, so setting the same value twice changes nothing.
    /// </summary>
    [Theory]
    [InlineData("", 1, 2)]
    [InlineData("Strong 1", 1, 3)]
    [InlineData("Strong 1 Strong 1", 1, 3)]
    [InlineData("Strong 1 Strong 0", 1, 2)]
    [InlineData("Long 1", 1.5f, 2)]
    [InlineData("Long 7 Strong 1", 1.5f, 3)]
    [InlineData("Other 1", 1, 2)]
    public void A_body_takes_the_proportions_that_are_set(string settings, float x, float y)
    {
        var body = new Engine.SceneObject("body");
        body.Transform.LocalRotation = Angles.ToRotation(new Vector3(0, 90, 0));
        var arm = new Engine.SceneObject("Arm", body.Transform).Transform;
        arm.Rotation = Quaternion.Identity;
        arm.Position = new Vector3(1, 1, 0);
        var hand = new Engine.SceneObject("Hand", arm).Transform;
        hand.LocalPosition = Vector3.UnitY;
        var proportions = body.Add<BoneModification>();
        proportions.boneSliders =
        [
            new() { operation = BoneTransformOperation.Scale, bones = ["Arm"], minValue = Vector3.One, maxValue = new Vector3(1, 2, 1) },
            new() { operation = BoneTransformOperation.Move, bones = ["Arm"], maxValue = new Vector3(0, 0, .5f) },
        ];
        proportions.boneDict = new() { ["Strong"] = [0], ["Long"] = [1] };

        foreach (var setting in settings.Split(' ', StringSplitOptions.RemoveEmptyEntries).Chunk(2))
            proportions.SetValue(setting[0], float.Parse(setting[1]));

        Assert.True(Vector3.Distance(new Vector3(x, y, 0), hand.Position) < 1e-4f, $"The hand is at {hand.Position}.");
        Assert.Equal(1, Vector3.TransformNormal(Vector3.UnitY, hand.World).Length(), 4);
    }
}
