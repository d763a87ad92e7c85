/*
 * Dresses a fresh male body for each pairing of two hats and all male haircuts in the table, and
 * photographs the head closely from the side given for each hat.
 */
using PicturesTests.Walking;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace PicturesTests;

/// <summary>All haircuts under a cap and under a woolly hat. No hair pokes through them.</summary>
public class UnderHats : DressedPicture
{
    protected override void Build()
    {
        base.Build();
        Camera.FieldOfView = 20;
    }

    protected override Picture Take()
    {
        var pictures = new List<Picture>();
        foreach (var (hat, eye) in new[] { (13101, new Vector3(.7f, .1f, 1.35f)), (13106, new Vector3(1.1f, .25f, -1.05f)) })
            foreach (var hair in ConfigLoader.AvatarPartMap.Values.Where(static part => part is { partType: PartType.HairStyle,
                gender: 1 }))
            {
                var body = Dress(ConfigEnum.Gender.Male, default, [hair.id, hat, 14111, 22002, 23005]);
                LookFrom(eye + new Vector3(0, 1.56f, 0), new Vector3(0, 1.56f, 0));
                Stage.Step();
                Stage.Step();
                // The picture is shrunk to 455 × 256 and cut to its middle 256 pixels, which hold
                // the head.
                pictures.Add(Graphics.Read().Resized(455, 256).Middle(256));
                // The next body stands in the same place, so this one must be gone at once.
                body.Object.DestroyNow();
            }
        // Both hats go through the same haircuts, so half the pictures belong to each hat.
        return Sheet.Of(pictures, pictures.Count / 2);
    }
}
